/**
 * The window statistics that a user can put beside the solves: "mo3", or "ao" and a size.
 *
 * Two are shown at a time, smallest window first.
 */
export const MAX_ROLLING_SIZE = 100_000;

export interface RollingColumn {
  readonly key: string;
  readonly kind: 'mean' | 'average';
  readonly size: number;
}

export const DEFAULT_ROLLING_COLUMNS: readonly string[] = Object.freeze(['ao5', 'ao12']);

export function parseRollingColumn(value: unknown): RollingColumn | undefined {
  if (value === 'mo3') return { key: value, kind: 'mean', size: 3 };
  const digits = typeof value === 'string' ? /^ao([0-9]+)$/.exec(value)?.[1] : undefined;
  const size = Number(digits);
  return size >= 3 && size <= MAX_ROLLING_SIZE ? { key: `ao${size}`, kind: 'average', size } : undefined;
}

const bySize = (a: RollingColumn, b: RollingColumn): number =>
  a.size - b.size || Number(a.kind === 'average') - Number(b.kind === 'average');

export function normalizeRollingColumns(value: unknown, limit = 2): string[] {
  if (!Array.isArray(value)) return [];
  const columns = value.map(parseRollingColumn).filter((column) => column !== undefined);
  return [...new Set(columns.sort(bySize).map(({ key }) => key))].slice(0, limit);
}

/** Always two columns: what is missing is filled up with the usual ones. */
export function withDefaultRollingColumns(value: unknown): string[] {
  const columns = normalizeRollingColumns(value);
  const missing = DEFAULT_ROLLING_COLUMNS.filter((key) => !columns.includes(key));
  return normalizeRollingColumns([...columns, ...missing.slice(0, 2 - columns.length)]);
}
