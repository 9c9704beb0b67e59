/**
 * A short solution of any legal 3x3x3: first into the group of U, D, R2, F2, L2 and B2, then within it.
 *
 * It stands beside the search in puzzle-math because its texts are relied on: moves are tried in their own order,
 * U before D, and the first solution that is short enough is taken even where a far shorter one exists.
 */
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { getNPerm } from '@tavrinel/puzzle-math/permutations.ts';
import { getPruning } from '@tavrinel/puzzle-math/pruning-search.ts';
import { applyCubieMoves, G1_MOVE_INDICES, invertCubieMoves } from './cubie-state.ts';
import {
  cornersOf,
  flipOf,
  middleEdgesOf,
  outerEdgesOf,
  SLICE_COUNT,
  SLICE_ORDER_COUNT,
  sliceOf,
  type TwoPhaseMoveTables,
  type TwoPhasePruneTables,
  twistOf,
} from './two-phase-tables.ts';

export interface TwoPhaseOptions {
  /** The longest first solution. */
  maxTotalLen?: number;
  phase1MaxDepth?: number;
  phase2MaxDepth?: number;
  /** A solution this short ends the search at once. */
  targetLen?: number;
  /** How long a better solution is looked for. */
  timeoutMs?: number;
  /** The same in positions visited, which ends the search at one place on every device. */
  maxVisits?: number;
  /** Whether the time also ends a search that has found nothing. */
  hardTimeout?: boolean;
}

const NO_MOVE = 18;
const VISITS_BETWEEN_CLOCK_READS = 1024;
const phase2Moves = Uint8Array.from(G1_MOVE_INDICES);

/** For each last move, a bit for each move that may follow: never the same face, opposite faces in one order. */
const followers = Int32Array.from({ length: NO_MOVE + 1 }, (_, last) => {
  const face = Math.floor(last / 3);
  if (last === NO_MOVE) return -1;
  return ~((7 << (face * 3)) | (7 << ((face % 3) * 3)));
});

/** The moves that solve the state. */
export function solveTwoPhase(
  state: CubieState,
  moveTables: TwoPhaseMoveTables,
  pruneTables: TwoPhasePruneTables,
  options: TwoPhaseOptions = {},
): number[] {
  const { maxTotalLen = 23, phase1MaxDepth = 12, phase2MaxDepth = 18, targetLen = 20 } = options;
  const { timeoutMs = 200, maxVisits = Infinity, hardTimeout = false } = options;
  const { twist: twistMoves, flip: flipMoves, sliceRaw: sliceMoves, cperm, eperm, sperm } = moveTables;
  const { twistSlice, flipSlice, cpermSperm, epermSperm } = pruneTables;
  const deadline = performance.now() + timeoutMs;
  const path = new Uint8Array(phase1MaxDepth + phase2MaxDepth);
  let best: number[] | undefined;
  let visits = 0;
  let timedOut = false;

  function isInterrupted(): boolean {
    visits++;
    if (hardTimeout && visits % VISITS_BETWEEN_CLOCK_READS === 0) timedOut ||= performance.now() > deadline;
    return timedOut;
  }

  /** Whether `path` could be finished from `length` on with exactly `left` moves. */
  function phase2(corners: number, edges: number, middle: number, length: number, left: number, last: number): boolean {
    if (isInterrupted()) return false;
    if (left === 0) return true;
    const allowed = followers[last]!;
    for (let j = 0; j < 10; j++) {
      const move = phase2Moves[j]!;
      if (!((allowed >> move) & 1)) continue;
      const nextMiddle = sperm[middle * 10 + j]!;
      const nextEdges = eperm[edges * 10 + j]!;
      if (getPruning(epermSperm, nextEdges * SLICE_ORDER_COUNT + nextMiddle) >= left) continue;
      const nextCorners = cperm[corners * 10 + j]!;
      if (getPruning(cpermSperm, nextCorners * SLICE_ORDER_COUNT + nextMiddle) >= left) continue;
      path[length] = move;
      if (phase2(nextCorners, nextEdges, nextMiddle, length + 1, left - 1, move)) return true;
    }
    return false;
  }

  /** Tries to beat the best solution from the end of a first phase; says whether the search is over. */
  function finish(length: number, last: number): boolean {
    if (best && (visits > maxVisits || performance.now() > deadline)) return true;
    const bound = Math.min(phase2MaxDepth, (best ? best.length - 1 : maxTotalLen) - length);
    const reached = applyCubieMoves(state, [...path.subarray(0, length)]);
    const corners = getNPerm(cornersOf(reached));
    const edges = getNPerm(outerEdgesOf(reached));
    const middle = getNPerm(middleEdgesOf(reached));
    const atLeast = Math.max(
      getPruning(cpermSperm, corners * SLICE_ORDER_COUNT + middle),
      getPruning(epermSperm, edges * SLICE_ORDER_COUNT + middle),
    );
    for (let depth = atLeast; depth <= bound; depth++) {
      if (!phase2(corners, edges, middle, length, depth, last)) continue;
      best = [...path.subarray(0, length + depth)];
      return best.length <= targetLen;
    }
    return timedOut;
  }

  /** Walks every way into the group in exactly `left` more moves; says whether the search is over. */
  function phase1(twist: number, flip: number, slice: number, length: number, left: number, last: number): boolean {
    if (isInterrupted()) return true;
    if (left === 0) return finish(length, last);
    const allowed = followers[last]!;
    for (let move = 0; move < 18; move++) {
      if (!((allowed >> move) & 1)) continue;
      const nextSlice = sliceMoves[slice * 18 + move]!;
      const nextTwist = twistMoves[twist * 18 + move]!;
      if (getPruning(twistSlice, nextTwist * SLICE_COUNT + nextSlice) >= left) continue;
      const nextFlip = flipMoves[flip * 18 + move]!;
      if (getPruning(flipSlice, nextFlip * SLICE_COUNT + nextSlice) >= left) continue;
      path[length] = move;
      if (phase1(nextTwist, nextFlip, nextSlice, length + 1, left - 1, move)) return true;
    }
    return false;
  }

  const [twist, flip, slice] = [twistOf(state), flipOf(state), sliceOf(state)];
  const atLeast = Math.max(
    getPruning(twistSlice, twist * SLICE_COUNT + slice),
    getPruning(flipSlice, flip * SLICE_COUNT + slice),
  );
  for (let depth = atLeast; depth <= phase1MaxDepth; depth++) if (phase1(twist, flip, slice, 0, depth, NO_MOVE)) break;
  if (best) return best;
  throw new Error(
    timedOut ? `Kociemba: timed out after ${timeoutMs}ms` : 'Kociemba: no solution found within depth bound',
  );
}

/** The moves that lead from the solved cube to the state. */
export const scrambleFromState = (...request: Parameters<typeof solveTwoPhase>): number[] =>
  invertCubieMoves(solveTwoPhase(...request));
