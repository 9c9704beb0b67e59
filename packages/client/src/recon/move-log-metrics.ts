/** How much and how evenly a smart cube was turned. Of a blindfolded solve only the execution counts. */
import type { SolveMove } from '../records/timer-records.ts';

export interface MoveLogMetrics {
  readonly executionMs: number;
  /** Quarter turns of faces; slices and rotations count for nothing. */
  readonly qtmCount: number;
  readonly qtps: number;
  readonly longestPauseMs: number;
  readonly pauseCount: number;
}

const PAUSE_MS = 500;

function quarterTurns(token: string): number {
  if (!/^[^xyzXYZMES]/.test(token)) return 0;
  return token.endsWith('2') ? 2 : 1;
}

export function computeMoveLogMetrics(moves: readonly SolveMove[], totalMs: number, memoMs = 0): MoveLogMetrics {
  const executionMs = Math.max(0, totalMs - memoMs);
  const counted = moves.filter(({ ts }) => ts >= memoMs);
  const gaps = counted.slice(1).map(({ ts }, before) => ts - counted[before]!.ts);
  const qtmCount = counted.reduce((count, { m }) => count + quarterTurns(m.trim()), 0);
  return {
    executionMs,
    qtmCount,
    qtps: executionMs >= 1 ? qtmCount / (executionMs / 1000) : 0,
    longestPauseMs: gaps.reduce((longest, gap) => Math.max(longest, gap), 0),
    pauseCount: gaps.filter((gap) => gap > PAUSE_MS).length,
  };
}
