/** The texts in the table of figures, for the solves of one event. */

import {
  bestMeanOf,
  bestOfAnyWindow,
  meanOfAll,
  standardDeviationOf,
  worstSingle,
} from '../records/results/list-figures.ts';
import { bestMbldAttempt } from '../records/results/mbld-results.ts';
import {
  bestOfLast,
  bestPossibleAverage,
  bestSingle,
  formatEventResult,
  formatMbldResult,
  formatSolveResult,
  meanOfLast,
  type StatisticValue,
  worstPossibleAverage,
} from '../records/results/solve-results.ts';
import { parseRollingColumn } from '../records/settings/rolling-column-keys.ts';
import type { SolveRecord } from '../records/timer-records.ts';
import { bestRollingColumnValue, rollingColumnValue } from './rolling-columns.ts';
import type { HistoryLabels } from './stats-words.ts';

type Solves = readonly SolveRecord[];

/**
 * Both values are finished texts. The panel compares them as texts to see whether the current
 * result is the best.
 */
export interface FigureRow {
  /** "single", or the key of a rolling column. */
  readonly rowKey: string;
  readonly current: string;
  readonly best: string;
}

/**
 * Both dashes occur: the hyphen where there is no current solve, the long one where a best or a
 * deviation is lacking. Code that looks for empty figures has to accept either.
 */
export const isPlaceholder = (text: string): boolean => text === '-' || text === '—';

/**
 * In multi-blind the best is an attempt with its points and time, such as `3/3 10:00`, so it is
 * formatted from the record and not from a single number.
 */
function bestSingleFigure(solves: Solves, event: string): string {
  if (event !== '333mbld') return formatEventResult(event, bestSingle(solves, event));
  const attempt = bestMbldAttempt(solves);
  return attempt ? formatMbldResult(attempt) : '—';
}

/**
 * The current single is the last of the list, so the solves must be oldest first. The row `single`
 * comes first and is there even for an empty list; the others follow the order of `columns`.
 */
export function figureRows(solves: Solves, event: string, columns: readonly string[]): FigureRow[] {
  const last = solves.at(-1);
  return [
    { rowKey: 'single', current: last ? formatSolveResult(last) : '-', best: bestSingleFigure(solves, event) },
    ...columns.map((rowKey) => ({
      rowKey,
      current: formatEventResult(event, rollingColumnValue(solves, rowKey)),
      best: formatEventResult(event, bestRollingColumnValue(solves, rowKey)),
    })),
  ];
}

/**
 * Only `undefined` gives the dash; a deviation of 0 is a real figure and is formatted. Rounding
 * comes first because the deviation is seldom a whole number.
 */
export function sigmaFigure(solves: Solves, event: string): string {
  const sigma = standardDeviationOf(solves);
  return sigma === undefined ? '—' : formatEventResult(event, Math.round(sigma));
}

/** What is folded away at first; an average that lacks one solve adds what it can still become. */
export function extraFigures(
  solves: Solves,
  event: string,
  columns: readonly string[],
  labels: HistoryLabels,
): [label: string, value: string][] {
  const text = (value: StatisticValue) => formatEventResult(event, value);
  // The size of the window that the next solve would fill: 4 solves give 5, so an `ao5` column is
  // what matches below.
  const size = solves.length + 1;
  const figures: [string, string][] = [
    [labels.mean, text(meanOfAll(solves))],
    [labels.worst, text(worstSingle(solves))],
    ['mo3', text(meanOfLast(solves, 3))],
    [labels.bestMo3, text(bestMeanOf(solves, 3))],
    ['bo3', text(bestOfLast(solves, 3))],
    [labels.bestBo3, text(bestOfAnyWindow(solves, 3))],
  ];
  // Means do not count, as they drop no solve, and neither does an average that is already full or
  // lacks two or more.
  if (columns.map(parseRollingColumn).some((column) => column?.kind === 'average' && column.size === size)) {
    // The best outcome stands before the worst, in the order of the label.
    const reach = [bestPossibleAverage(solves, size), worstPossibleAverage(solves, size)];
    figures.push([`BPA/WPA(${size})`, reach.map(text).join(' / ')]);
  }
  return figures;
}
