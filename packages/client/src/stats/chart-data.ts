/** What the charts draw: bins, medians, curves and their lines, and the cells of the calendar. */

import type { LocalizedText } from '../base/localized-text.ts';
import { effectiveTimes } from '../records/results/solve-results.ts';
import { effectiveTimeMs, type SolveRecord, timeWithPlusTwoMs } from '../records/timer-records.ts';
import { rollingValues } from './rolling-columns.ts';

type Solves = readonly SolveRecord[];

export interface HistogramBucket {
  lo: number;
  hi: number;
  count: number;
}

export function histogramBuckets(values: ArrayLike<number>, bucketCount: number): HistogramBucket[] {
  if (values.length === 0 || bucketCount <= 0) return [];
  const all = new Float64Array(values);
  let min = all.reduce((least, value) => Math.min(least, value));
  let max = all.reduce((most, value) => Math.max(most, value));
  if (min === max) {
    const margin = Math.max(min * 0.05, 100);
    min -= margin;
    max += margin;
  }
  const width = (max - min) / bucketCount;
  const buckets = Array.from({ length: bucketCount }, (_, index) => ({
    lo: min + index * width,
    hi: min + (index + 1) * width,
    count: 0,
  }));
  for (const value of all) {
    const bucket = buckets[Math.min(Math.floor((value - min) / width), bucketCount - 1)];
    if (bucket) bucket.count++;
  }
  return buckets;
}

export function medianOfSorted(sortedValues: ArrayLike<number>): number | undefined {
  const middle = sortedValues.length >> 1;
  const upper = sortedValues[middle];
  const lower = sortedValues[middle - 1];
  return sortedValues.length % 2 === 1 || upper === undefined || lower === undefined ? upper : (lower + upper) / 2;
}

export interface DateBucket {
  label: string;
  count: number;
  median: number | undefined;
}

/** Finished solves by their local date and time: by hour of the day, weekday or month. */
export function bucketSolvesByDate(
  solves: Solves,
  bucketCount: number,
  indexOf: (date: Date) => number,
  labelOf: (index: number) => string,
): DateBucket[] {
  const buckets = Array.from({ length: bucketCount }, (): number[] => []);
  const date = new Date();
  for (const solve of solves) {
    const time = effectiveTimeMs(solve);
    date.setTime(solve.ts);
    if (Number.isFinite(time)) buckets[indexOf(date)]?.push(time);
  }
  return buckets.map((times, index) => ({
    label: labelOf(index),
    count: times.length,
    median: medianOfSorted(new Float64Array(times).sort()),
  }));
}

export type TrendCurve = 'single' | 'ao5' | 'ao12' | 'ao100';

/** `size` is the number of solves that each point stands for. */
export const TREND_CURVES: Readonly<Record<TrendCurve, { readonly size: number; readonly legend: LocalizedText }>> =
  Object.freeze({
    single: { size: 1, legend: { en: 'single', zh: '单次' } },
    ao5: { size: 5, legend: { en: 'Ao5', zh: 'Ao5' } },
    ao12: { size: 12, legend: { en: 'Ao12', zh: 'Ao12' } },
    ao100: { size: 100, legend: { en: 'Ao100', zh: 'Ao100' } },
  });

/** The curve's value after each solve, with gaps for DNFs and where there are too few solves. */
export function rollingSeries(solves: Solves, curve: TrendCurve): (number | undefined)[] {
  const { size } = TREND_CURVES[curve];
  const values = curve === 'single' ? effectiveTimes(solves) : rollingValues(solves, { kind: 'average', size });
  return solves.map((_, index) => {
    const value = values[index - size + 1];
    return Number.isFinite(value) ? value : undefined;
  });
}

/** SVG path data: one line for each run of values without a gap. */
export function seriesSegments(
  values: readonly (number | null | undefined)[],
  xOf: (index: number) => number,
  yOf: (value: number) => number,
): string {
  let command = 'M';
  const points: string[] = [];
  values.forEach((value, index) => {
    if (value == null) {
      command = 'M';
      return;
    }
    points.push(`${command}${xOf(index).toFixed(1)} ${yOf(value).toFixed(1)}`);
    command = 'L';
  });
  return points.join(' ');
}

/** What the calendar counts: a solve that was not started keeps the time stored with it, if it has one. */
export function effectiveTimeOrNull(solve: Pick<SolveRecord, 'timeMs' | 'penalty'>): number | null {
  return solve.penalty === 'DNF' || (solve.penalty === 'DNS' && solve.timeMs === 0) ? null : timeWithPlusTwoMs(solve);
}

export interface DayAggregate {
  readonly count: number;
  readonly best: number | undefined;
  readonly validSum: number;
  readonly validCount: number;
}

export const EMPTY_DAY_AGGREGATE: DayAggregate = Object.freeze({
  count: 0,
  best: undefined,
  validSum: 0,
  validCount: 0,
});

/** The calendar has five levels; each but the last holds up to so many solves a day. */
const HEAT_BOUNDS = [0, 5, 15, 50];
const HEAT_COLORS = ['#1a1a1d', '#1f3a55', '#2f5d87', '#5b9dd9', '#8bbde8'];

export const heatLevel = (count: number): number => HEAT_BOUNDS.filter((bound) => count > bound).length;
export const heatmapColor = (count: number): string => HEAT_COLORS[heatLevel(count)] as string;

/** Prints how large a difference is, whatever its sign. */
export const absFixed =
  (decimals: number) =>
  (value: number): string =>
    Math.abs(value).toFixed(decimals);
