/** Where the page finds the solver's scripts and tables. */

export const CROSS_ENGINE_PATH = '/tools/solver/cross-engine';
export const CROSS_ENGINE_ASSET_QUERY = 'v=20261004a';
export const XCROSS_TABLE_QUERY = 'tv=1';

export type EngineFile =
  'cross-solver-worker.js' | 'xcross-table-worker.js' | 'cross_solver.js' | 'cross_solver_bg.wasm';

export const TABLES_PATH = `${CROSS_ENGINE_PATH}/tables`;

let tablesBase = TABLES_PATH;

const onPage = (url: string) => (globalThis.location ? new URL(url, location.href).href : url);

export const engineFileUrl = (file: EngineFile): string =>
  onPage(`${CROSS_ENGINE_PATH}/${file}?${CROSS_ENGINE_ASSET_QUERY}`);

/** Every table but the xcross table comes with the app, so that solving needs no network. */
export const bundledTablesUrl = (): string => onPage(TABLES_PATH);

export function setXCrossTablesBase(url: string): void {
  tablesBase = url;
}

export const xcrossTablesBaseUrl = (): string => onPage(tablesBase);
