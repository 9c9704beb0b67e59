/** Choosing the window statistics beside the solves. */
import { normalizeRollingColumns } from './rolling-column-keys.ts';

/**
 * Only what is offered: `parseRollingColumn` also accepts other sizes, such as "ao7".
 */
export const ROLLING_COLUMN_CHOICES: readonly string[] = Object.freeze([
  ...['mo3', 'ao5', 'ao12', 'ao25', 'ao50', 'ao100', 'ao200', 'ao1000', 'ao10000'],
]);

export function availableRollingColumns(columns: readonly string[]): string[] {
  const shown = normalizeRollingColumns(columns);
  return ROLLING_COLUMN_CHOICES.filter((key) => !shown.includes(key));
}

/**
 * The result is sorted again, so the new column need not take the old one's place.
 */
export function replaceRollingColumn(columns: readonly string[], from: string, to: string): string[] {
  const shown = normalizeRollingColumns(columns);
  // Putting in a column that is already shown would merge the two and leave only one.
  if (!shown.includes(from) || shown.includes(to)) return shown;
  return normalizeRollingColumns(shown.map((key) => (key === from ? to : key)));
}

/** Multi-blind attempts have no averages. */
export const rollingColumnsForEvent = (event: string, columns: unknown): string[] =>
  event === '333mbld' ? [] : normalizeRollingColumns(columns);
