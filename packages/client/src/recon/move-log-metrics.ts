/** How much and how evenly a smart cube was turned. Of a blindfolded solve only the execution counts. */
import type { MoveRecord } from '../records/timer-records.ts';
import { classifyMoveToken, groupFaceTurns, isFaceTurn } from './net-turns.ts';

export interface MoveLogMetrics {
  readonly totalMs: number;
  readonly memoMs: number | undefined;
  readonly executionMs: number;
  /** Net turns of faces. */
  readonly htmCount: number;
  /** Quarter turns of faces; slices and rotations count for nothing. */
  readonly qtmCount: number;
  readonly htps: number;
  readonly qtps: number;
  /**
   * Counted from the end of the memo, not from the start of the solve; 0 when no move counts.
   */
  readonly firstMoveLatencyMs: number;
  readonly longestPauseMs: number;
  readonly pauseCount: number;
}

/**
 * A gap of exactly this length is not yet a pause.
 */
const PAUSE_MS = 500;

function quarterTurns({ m }: MoveRecord): number {
  if (!isFaceTurn(m)) return 0;
  return classifyMoveToken(m)?.suffix === '2' ? 2 : 1;
}

export function computeMoveLogMetrics(moves: readonly MoveRecord[], totalMs: number, memoMs?: number): MoveLogMetrics {
  const startMs = memoMs ?? 0;
  // A memo longer than the total gives 0, not a negative time.
  const executionMs = Math.max(0, totalMs - startMs);
  const counted = moves.filter(({ ts }) => ts >= startMs);
  // The sliced list starts at the second move, so `before` is the index of the move preceding each
  // one.
  const gaps = counted.slice(1).map(({ ts }, before) => ts - counted[before]!.ts);
  // R R is one turn here and two quarters below; R R' cancels here but still makes two quarters.
  const htmCount = groupFaceTurns(counted).filter(({ m }) => isFaceTurn(m)).length;
  const qtmCount = counted.reduce((count, move) => count + quarterTurns(move), 0);
  // Under one millisecond the rate is 0 instead of huge or infinite; 60 turns in 12,000 ms give 5.
  const perSecond = (count: number) => (executionMs >= 1 ? count / (executionMs / 1000) : 0);
  return {
    totalMs,
    memoMs,
    executionMs,
    htmCount,
    qtmCount,
    htps: perSecond(htmCount),
    qtps: perSecond(qtmCount),
    firstMoveLatencyMs: (counted[0]?.ts ?? startMs) - startMs,
    longestPauseMs: gaps.reduce((longest, gap) => Math.max(longest, gap), 0),
    pauseCount: gaps.filter((gap) => gap > PAUSE_MS).length,
  };
}
