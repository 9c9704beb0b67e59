/** How solve B differs from solve A, in words, and whether that is for the better. */

import { compareMbldAttempts } from '../../records/results/mbld-results.ts';
import { effectiveTimeMs, type SolveRecord } from '../../records/timer-records.ts';
import type { CompareLabels } from './compare-words.ts';

export interface Delta {
  readonly text: string;
  readonly verdict: 'better' | 'worse' | 'neither';
}

type Value = number | undefined;

/**
 * Shared by every comparison that has no answer, so it needs no labels.
 */
const unknown: Delta = { text: '—', verdict: 'neither' };
const tie = (labels: CompareLabels): Delta => ({ text: labels.tie, verdict: 'neither' });

interface Measure {
  /**
   * Gets the size without its sign, which delta puts in front.
   */
  write: (size: number) => string;
  /** Smaller differences are a tie. */
  tieThreshold?: number;
  /**
   * Left out, the lower value is better, as for times and moves.
   */
  higherIsBetter?: boolean;
}

function delta(a: Value, b: Value, labels: CompareLabels, measure: Measure): Delta {
  const { write, tieThreshold = 0, higherIsBetter = false } = measure;
  // A missing side becomes NaN, and an infinite one leaves the difference infinite or NaN, so both
  // end as the dash.
  const difference = (b ?? Number.NaN) - (a ?? Number.NaN);
  if (!Number.isFinite(difference)) return unknown;
  const size = Math.abs(difference);
  // Equal values tie even without a threshold. For times, 4 ms would otherwise read as "−0.00s".
  if (size === 0 || size < tieThreshold) return tie(labels);
  const isHigher = difference > 0;
  // From 12340 ms to 12300 ms the difference is −40: isHigher is false, as is higherIsBetter, so
  // the verdict is better.
  return { text: `${isHigher ? '+' : '−'}${write(size)}`, verdict: isHigher === higherIsBetter ? 'better' : 'worse' };
}

export const timeDelta = (a: Value, b: Value, labels: CompareLabels): Delta =>
  delta(a, b, labels, { write: (ms) => `${(ms / 1000).toFixed(2)}s`, tieThreshold: 5 });

export const htmDelta = (a: Value, b: Value, labels: CompareLabels): Delta =>
  delta(a, b, labels, { write: (moves) => `${moves.toFixed(0)} ${labels.htm}` });

export const tpsDelta = (a: Value, b: Value, labels: CompareLabels): Delta =>
  delta(a, b, labels, { write: (tps) => tps.toFixed(2), tieThreshold: 0.05, higherIsBetter: true });

export function overallDelta(a: SolveRecord, b: SolveRecord, labels: CompareLabels): Delta {
  if (a.event !== b.event) return unknown;
  if (a.event === '333mbld') {
    if (!a.mbld || !b.mbld) return unknown;
    // B goes in first, so a negative order means that B ranks ahead.
    const order = compareMbldAttempts(b, a);
    if (order === 0) return tie(labels);
    return order < 0 ? { text: labels.bBetter, verdict: 'better' } : { text: labels.bWorse, verdict: 'worse' };
  }
  const [valueA, valueB] = [effectiveTimeMs(a), effectiveTimeMs(b)];
  // A 333fm value holds 1000 for each move: 30000 against 28000 gives "−2 moves".
  return a.event === '333fm'
    ? delta(valueA, valueB, labels, { write: (value) => `${(value / 1000).toFixed(0)} ${labels.moves}` })
    : timeDelta(valueA, valueB, labels);
}
