/** Round times about a user's own mean, with the share of solves below each: "sub-10.00", 75 %. */

import { meanSdCv } from '../records/results/list-figures.ts';
import { effectiveTimes, formatSolveTime } from '../records/results/solve-results.ts';
import type { SolveRecord } from '../records/timer-records.ts';

export interface ReferenceMark {
  /**
   * In milliseconds, as are the times it is compared with.
   */
  readonly threshold: number;
  readonly label: string;
  /** Percent of the finished solves that took less. */
  readonly pct: number;
}

const MOST_MARKS = 4;

/**
 * The step grows with the time: 500 ms below 5 s, then 1 s, 5 s from 10 s on and 10 s from a
 * minute on.
 */
const roundingUnit = (ms: number): number => {
  if (ms >= 60_000) return 10_000;
  if (ms >= 10_000) return 5000;
  return ms >= 5000 ? 1000 : 500;
};

const toRoundTime = (ms: number): number => Math.round(ms / roundingUnit(ms)) * roundingUnit(ms);

export function referenceMarks(solves: readonly SolveRecord[]): ReferenceMark[] {
  const times = effectiveTimes(solves).filter(Number.isFinite);
  const spread = times.length >= 5 ? meanSdCv(times) : undefined;
  if (!spread) return [];
  // With a mean of 12,000 and a deviation of 2000, the five places 10,000 to 14,000 round to
  // 10,000 three times and 15,000 twice.
  const thresholds = [-1, -0.5, 0, 0.5, 1].map((deviations) => toRoundTime(spread.mean + deviations * spread.sd));
  // The set merges equal marks and keeps their rising order, so the cut at the end drops the
  // slowest. Marks that none or all of the solves beat are left out.
  return [...new Set(thresholds)]
    .filter((threshold) => threshold > 0)
    .map((threshold) => ({
      threshold,
      label: `sub-${formatSolveTime(threshold)}`,
      pct: (times.filter((time) => time < threshold).length / times.length) * 100,
    }))
    .filter(({ pct }) => pct > 0 && pct < 100)
    .slice(0, MOST_MARKS);
}
