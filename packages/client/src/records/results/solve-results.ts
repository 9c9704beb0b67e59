/**
 * The app's rules of scoring: what a list of solves is worth, and how results are written.
 *
 * Lists hold one event, oldest solve first. A value is a number of ms (fewest moves: moves times 1000), endless for a
 * DNF, and none where the list is too short. Singles are shown truncated; averages and means are rounded first, as in
 * competition. Windows are compared by their unrounded values, and of equal ones the earliest counts.
 */
import { knownSharedLength } from '../appended-lists.ts';
import { effectiveTimeMs, type SolveRecord, timeWithPlusTwoMs } from '../timer-records.ts';
import { ExactSum } from './exact-sum.ts';
import { bestMbldAttemptIndex, isMbldDnf } from './mbld-results.ts';
import { roundResultMs } from './result-rounding.ts';
import { slidingAverages } from './sliding-averages.ts';

export type Solves = readonly SolveRecord[];
/** None where the list is too short. */
export type StatisticValue = number | undefined;
export type TimePrecision = 0 | 1 | 2 | 3;

export interface ResultFormat {
  readonly kind: 'single' | 'mo3' | 'bo3' | 'ao5';
  readonly n: 1 | 3 | 5;
}

const DNF = Number.POSITIVE_INFINITY;

export function effectiveTimes(solves: Solves): Float64Array {
  const times = new Float64Array(solves.length);
  for (let index = 0; index < times.length; index++) times[index] = effectiveTimeMs(solves[index] as SolveRecord);
  return times;
}

const countsAlike = (a: SolveRecord, b: SolveRecord): boolean =>
  a.timeMs === b.timeMs && a.penalty === b.penalty && a.event === b.event && a.mbld === b.mbld;

/** How many solves both lists begin with that count alike in every result and average. */
export function commonLength(a: Solves, b: Solves): number {
  const shorter = Math.min(a.length, b.length);
  for (let index = knownSharedLength(a, b); index < shorter; index++) {
    const [one, other] = [a[index] as SolveRecord, b[index] as SolveRecord];
    // Mostly the same record, which `Object.is` tells in half the time of `===`.
    if (!Object.is(one, other) && !countsAlike(one, other)) return index;
  }
  return shorter;
}

/** How many values an average drops at each end: a twentieth, and at least one. */
export const trimCount = (n: number): number => (n < 3 ? 0 : Math.max(1, Math.ceil(n / 20)));

export function plainMean(values: ArrayLike<number>): number {
  const total = new ExactSum();
  for (let index = 0; index < values.length; index++) total.add(values[index] as number);
  return total.value / values.length;
}

/** Not rounded. More DNFs than values dropped at one end make the average a DNF. */
export function trimmedAverage(times: ArrayLike<number>): number {
  const trim = trimCount(times.length);
  const sorted = new Float64Array(times).sort();
  return plainMean(sorted.subarray(trim, times.length - trim));
}

function isAllFmc(solves: Solves, from = 0, to = solves.length): boolean {
  for (let index = from; index < to; index++) if (solves[index]?.event !== '333fm') return false;
  return to > from;
}

/** Averages of moves keep two decimals of a move. */
export const roundAverageValue = (value: number, inMoves: boolean): number =>
  inMoves && Number.isFinite(value) ? Math.round(value / 10) * 10 : roundResultMs(value);

export const roundAverageResult = (solves: Solves, value: number): number => roundAverageValue(value, isAllFmc(solves));

export const lastOf = (solves: Solves, n: number): Solves | undefined =>
  n >= 1 && solves.length >= n ? solves.slice(-n) : undefined;

export const smallest = (times: Float64Array): number => times.reduce((best, time) => Math.min(best, time), DNF);

export function averageOfLast(solves: Solves, n: number): StatisticValue {
  const window = lastOf(solves, n);
  if (!window) return undefined;
  const average = trimmedAverage(effectiveTimes(window));
  return n === 1 ? average : roundAverageResult(window, average);
}

export function meanOfLast(solves: Solves, n: number): StatisticValue {
  const window = lastOf(solves, n);
  return window && roundAverageResult(window, plainMean(effectiveTimes(window)));
}

export function bestOfLast(solves: Solves, n: number): StatisticValue {
  const window = lastOf(solves, n);
  return window && smallest(effectiveTimes(window));
}

export interface WindowRecord {
  readonly start: number;
  /** Not rounded. */
  readonly value: number;
}

/** Adds to the records every window, from the given start on, that is better than all before it. */
export function addWindowRecords(
  records: WindowRecord[],
  times: Float64Array,
  size: number,
  trim: number,
  from = 0,
): void {
  let best = records.at(-1)?.value ?? DNF;
  slidingAverages(times.subarray(from), size, trim).forEach((value, index) => {
    if (value >= best) return;
    records.push({ start: from + index, value });
    best = value;
  });
}

/** The result that the record's window is shown with. */
export const roundedRecord = (solves: Solves, size: number, record: WindowRecord | undefined): number =>
  record ? roundAverageValue(record.value, isAllFmc(solves, record.start, record.start + size)) : DNF;

function averageWithLast(solves: Solves, n: number, lastMs: number): StatisticValue {
  if (n < 3 || solves.length !== n - 1) return undefined;
  return roundAverageResult(solves, trimmedAverage([...effectiveTimes(solves), lastMs]));
}

/** The average of n if the last solve, still missing, took no time. */
export const bestPossibleAverage = (solves: Solves, n: number): StatisticValue => averageWithLast(solves, n, 0);

/** The average of n if the last solve, still missing, were a DNF. */
export const worstPossibleAverage = (solves: Solves, n: number): StatisticValue => averageWithLast(solves, n, DNF);

/** Where the best single stands, the earliest of equals; -1 when there is none. */
export function bestSingleIndex(solves: Solves, event?: string): number {
  if (event === '333mbld') return bestMbldAttemptIndex(solves);
  const times = effectiveTimes(solves);
  const best = smallest(times);
  return best === DNF ? -1 : times.indexOf(best);
}

export function bestSingle(solves: Solves, event?: string): StatisticValue {
  if (solves.length === 0) return undefined;
  const best = solves[bestSingleIndex(solves, event)];
  return best ? effectiveTimeMs(best) : DNF;
}

export const formatPercentOrDash = (percent: number | null | undefined): string =>
  percent == null ? '—' : `${percent.toFixed(1)}%`;

const formatsByEvent: Readonly<Record<string, ResultFormat>> = {
  '333fm': { kind: 'mo3', n: 3 },
  '333mbld': { kind: 'single', n: 1 },
  '444bld': { kind: 'bo3', n: 3 },
  '555bld': { kind: 'bo3', n: 3 },
  '666bld': { kind: 'bo3', n: 3 },
  '777bld': { kind: 'bo3', n: 3 },
};

export const defaultResultFormat = (event: string): ResultFormat => formatsByEvent[event] ?? { kind: 'ao5', n: 5 };

const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** The one time text of the app. Decimals are cut off, never rounded up: nobody is shown a time they did not reach. */
export function formatSolveTime(value: number | null | undefined, precision: TimePrecision = 2): string {
  if (value == null) return '-';
  if (!Number.isFinite(value)) return 'DNF';
  const ms = Math.round(Math.max(0, value));
  const hours = Math.floor(ms / 3_600_000);
  const minutes = Math.floor(ms / 60_000) % 60;
  const seconds = Math.floor(ms / 1000) % 60;
  const fraction =
    precision === 0
      ? ''
      : `.${String(ms % 1000)
          .padStart(3, '0')
          .slice(0, precision)}`;
  if (hours > 0) return `${hours}:${twoDigits(minutes)}:${twoDigits(seconds)}${fraction}`;
  return minutes > 0 ? `${minutes}:${twoDigits(seconds)}${fraction}` : `${seconds}${fraction}`;
}

/** The time of a part of a solve in seconds alone, cut off like every other. */
export const formatSeconds = (ms: number): string => (Math.floor(Math.round(ms) / 10) / 100).toFixed(2);

/** Fewest moves: the number of moves, with two decimals where it is not whole. */
export function formatEventResult(
  event: string,
  value: number | null | undefined,
  precision: TimePrecision = 2,
): string {
  if (event !== '333fm' || value == null || !Number.isFinite(value)) return formatSolveTime(value, precision);
  const moves = Math.max(0, value) / 1000;
  return Number.isInteger(moves) ? String(moves) : (Math.round(moves * 100) / 100).toFixed(2);
}

export function formatSolveResult(solve: SolveRecord, precision: TimePrecision = 2): string {
  if (solve.penalty === 'DNS') return 'DNS';
  return solve.mbld ? formatMbldResult(solve) : formatEventResult(solve.event, effectiveTimeMs(solve), precision);
}

export function formatMbldResult(solve: SolveRecord): string {
  if (!solve.mbld || solve.penalty === 'DNS') return formatSolveResult(solve);
  const { solved, attempted } = solve.mbld;
  const text = `${solved}/${attempted} ${formatSolveTime(timeWithPlusTwoMs(solve), 0)}`;
  return solve.penalty === 'DNF' || isMbldDnf(solve) ? `DNF (${text})` : text;
}
