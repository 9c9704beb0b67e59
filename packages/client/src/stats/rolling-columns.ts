/** What the rolling columns show: the value of the last window, the best one, and one beside every solve. */

import { bestAverageOf, bestMeanOf } from '../records/results/list-figures.ts';
import { slidingAverages } from '../records/results/sliding-averages.ts';
import {
  averageOfLast,
  effectiveTimes,
  meanOfLast,
  roundAverageValue,
  type StatisticValue,
  trimCount,
} from '../records/results/solve-results.ts';
import { parseRollingColumn, type RollingColumn } from '../records/settings/rolling-column-keys.ts';
import type { SolveRecord } from '../records/timer-records.ts';

type Solves = readonly SolveRecord[];

export interface RollingEntry {
  /** Better than every value before it. */
  readonly isPb: boolean;
  readonly value: StatisticValue;
}

export function rollingColumnValue(solves: Solves, key: string): StatisticValue {
  const column = parseRollingColumn(key);
  return column && (column.kind === 'mean' ? meanOfLast : averageOfLast)(solves, column.size);
}

export function bestRollingColumnValue(solves: Solves, key: string): StatisticValue {
  const column = parseRollingColumn(key);
  return column && (column.kind === 'mean' ? bestMeanOf : bestAverageOf)(solves, column.size);
}

type Windows = Pick<RollingColumn, 'kind' | 'size'>;

function valuesOfWindows(solves: Solves, { kind, size }: Windows): Float64Array {
  const values = slidingAverages(effectiveTimes(solves), size, kind === 'mean' ? 0 : trimCount(size));
  let nextOtherEvent = -1;
  for (let start = 0; start < values.length; start++) {
    while (nextOtherEvent < start || solves[nextOtherEvent]?.event === '333fm') nextOtherEvent++;
    values[start] = roundAverageValue(values[start] as number, nextOtherEvent >= start + size);
  }
  return values;
}

/** Columns, badges and charts ask for the same values. Lists are replaced, never changed, so they are kept by list. */
const knownValues = new WeakMap<Solves, Map<string, Float64Array>>();

/** The column's value for every window, by the window's start. */
export function rollingValues(solves: Solves, windows: Windows): Float64Array {
  const known = knownValues.get(solves) ?? new Map<string, Float64Array>();
  knownValues.set(solves, known);
  const name = `${windows.kind} ${windows.size}`;
  const values = known.get(name) ?? valuesOfWindows(solves, windows);
  known.set(name, values);
  return values;
}

export const NO_VALUE: RollingEntry = Object.freeze({ isPb: false, value: undefined });

/** One entry for each solve: the value of the window that it ends. */
export function rollingColumnSeriesFor(solves: Solves, key: string): RollingEntry[] {
  const series = new Array<RollingEntry>(solves.length).fill(NO_VALUE);
  const column = parseRollingColumn(key);
  if (!column) return series;
  let best = Number.POSITIVE_INFINITY;
  rollingValues(solves, column).forEach((value, start) => {
    const isPb = value < best;
    if (isPb) best = value;
    series[start + column.size - 1] = { isPb, value };
  });
  return series;
}

export const rollingColumnSeries = (solves: Solves, keys: readonly string[]): Map<string, RollingEntry[]> =>
  new Map(keys.map((key) => [key, rollingColumnSeriesFor(solves, key)]));
