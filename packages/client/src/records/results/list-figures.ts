/** What statistics and exports tell of a list: its best windows and its spread. The first screen needs none of it. */
import {
  addWindowRecords,
  bestSingle,
  effectiveTimes,
  lastOf,
  meanOfLast,
  roundedRecord,
  type Solves,
  type StatisticValue,
  smallest,
  trimCount,
  type WindowRecord,
} from './solve-results.ts';

export interface Spread {
  mean: number;
  /** Of the whole population: divided by the count. */
  sd: number;
  /** In percent; none when the mean is not positive. */
  cv: number | undefined;
}

function bestWindow(solves: Solves, size: number, trim: number): WindowRecord | undefined {
  const records: WindowRecord[] = [];
  addWindowRecords(records, effectiveTimes(solves), size, trim);
  return records.at(-1);
}

export function bestAverageOf(solves: Solves, n: number): StatisticValue {
  if (n < 1 || solves.length < n) return undefined;
  return n === 1 ? bestSingle(solves) : roundedRecord(solves, n, bestWindow(solves, n, trimCount(n)));
}

export const bestMeanOf = (solves: Solves, n: number): StatisticValue =>
  n < 1 || solves.length < n ? undefined : roundedRecord(solves, n, bestWindow(solves, n, 0));

/** Every solve is in some window, so this is the best single of a list that is long enough. */
export const bestOfAnyWindow = (solves: Solves, n: number): StatisticValue =>
  n >= 1 && solves.length >= n ? smallest(effectiveTimes(solves)) : undefined;

export const meanOfAll = (solves: Solves): StatisticValue => meanOfLast(solves, solves.length);

export const worstSingle = (solves: Solves): StatisticValue =>
  solves.length === 0 ? undefined : effectiveTimes(solves).reduce((worst, time) => Math.max(worst, time));

/** Over the finite numbers, of which there must be two. */
export function meanSdCv(values: ArrayLike<number>): Spread | undefined {
  let count = 0;
  let total = 0;
  for (let index = 0; index < values.length; index++) {
    const value = values[index] as number;
    if (!Number.isFinite(value)) continue;
    count++;
    total += value;
  }
  if (count < 2) return undefined;
  const mean = total / count;
  let squares = 0;
  for (let index = 0; index < values.length; index++) {
    const value = values[index] as number;
    if (Number.isFinite(value)) squares += (value - mean) ** 2;
  }
  const sd = Math.sqrt(squares / count);
  return { mean, sd, cv: mean > 0 ? (sd / mean) * 100 : undefined };
}

export const standardDeviationOfValues = (values: ArrayLike<number>): number | undefined => meanSdCv(values)?.sd;

export const standardDeviationOf = (solves: Solves): number | undefined =>
  standardDeviationOfValues(effectiveTimes(solves));

export function standardDeviationOfLast(solves: Solves, n: number): number | undefined {
  const window = lastOf(solves, n);
  return window && standardDeviationOf(window);
}

/** Over all solves of the window with the best average, the dropped ones included. */
export function bestAverageStandardDeviation(solves: Solves, n: number): number | undefined {
  if (n < 1 || solves.length < n) return undefined;
  const best = bestWindow(solves, n, trimCount(n));
  return best && standardDeviationOf(solves.slice(best.start, best.start + n));
}

export const coefficientOfVariation = (solves: Solves): number | undefined => meanSdCv(effectiveTimes(solves))?.cv;
