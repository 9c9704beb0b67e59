/*
 * Talks to the table worker and the solver worker by plain messages from inside the page, without
 * the app's own screens. A table made or found by the first worker is stored, then handed as bytes
 * to the second, whose values are compared with known ones. The steps of the test share one cache
 * and must keep their order: the first fills it, the second reads it, and the last finds it
 * damaged.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

/** Runs one route of the table worker; a table that comes of it is stored and put to work in a solver worker. */
const viaRoute = (page: Page, mode: string) =>
  page.evaluate(async (route) => {
    const home = `${location.origin}/tools/solver/cross-engine`;
    const module = { glueUrl: `${home}/cross_solver.js`, moduleUrl: `${home}/cross_solver_bg.wasm` };
    // Takes over the worker's handlers on each call, so requests to one worker must go one after
    // the other. A message of type 'error' also settles the promise, and the caller then finds no
    // bytes in it.
    const ask = (worker: Worker, request: object, awaited: string) =>
      new Promise<Record<string, unknown>>((answer, fail) => {
        worker.onerror = fail;
        worker.onmessage = ({ data }) => [awaited, 'error'].includes(data.type) && answer(data);
        worker.postMessage(request);
      });
    const tables = new Worker(`${home}/xcross-table-worker.js`, { type: 'module' });
    const tableUrl = `${home}/tables/pt_cross_C4E0.bin.gz`;
    const { bytes, source } = await ask(tables, { type: 'start', mode: route, tableUrl, ...module }, 'ready');
    if (!bytes) return 'no table';
    // Awaited, so that the next route finds the table in the cache.
    await ask(tables, { type: 'persist' }, 'stored');
    // Each route serves one of the two needs that use the table.
    const [need, type, reply] =
      route === 'generate' ? ['cross', 'solve', 'result'] : ['variant', 'variant_stage', 'variant'];
    const solver = new Worker(`${home}/cross-solver-worker.js`, { type: 'module' });
    const init = { type: 'init', need, tablesBase: `${home}/tables`, xcross: true, xcrossBytes: bytes };
    await ask(solver, { ...init, ...module }, 'ready');
    const scramble = "D2 F' R2 B U2 L2 F' D2 B2 R' U B' L D' F2 R U' L2 B R'";
    const { values } = await ask(solver, { type, id: 1, scramble, variant: 1, stage: 1 }, reply);
    solver.terminate();
    return `${source}: ${values}`;
  }, mode);

test('without a static host the xcross table is made, kept, and dropped when it is damaged', async () => {
  const page = await app.open();
  expect(await viaRoute(page, 'generate')).toBe('generated: 7,8,8,8,8,7');
  // The download route names 'cache' as its source, so the table kept by the first route was used.
  expect(await viaRoute(page, 'download')).toBe('cache: 9,9,9,9,9,8');
  await page.evaluate(async () => {
    const cache = await caches.open('tavrinel-solver-tables-v1');
    await cache.put((await cache.keys())[0]!, new Response('damaged'));
  });
  expect(await viaRoute(page, 'download')).toBe('no table');
  // None left means that the damaged entry was removed, not merely passed over.
  expect(await page.evaluate(async () => (await (await caches.open('tavrinel-solver-tables-v1')).keys()).length)).toBe(
    0,
  );
});
