/**
 * The depth of a cross on D with one or two F2L pairs, too many states for a table.
 *
 * The search deepens step by step. Each pair has a table of what its corner needs with the cross, and its edge with
 * the cross; the two share their bytes, so that both bounds come with one trip to memory.
 */
import { lazyEach } from '@tavrinel/puzzle-math/lazy.ts';
import { applyCubieMoves, solvedCubieState } from '../cubie/cubie-state.ts';
import { pieceDepthTable } from './depth-tables.ts';
import { CORNER_FACES, DOWN, FACE_CORNERS, FACE_EDGES, faceSlots, type SlotInfo } from './face-pieces.ts';
import {
  CODES,
  CORNER_CODE_MOVES,
  cornerCodeOf,
  crossMoveTable,
  EDGE_CODE_MOVES,
  edgeCodeOf,
  edgesCoordOf,
  MOVES,
} from './piece-codes.ts';

/** A pair is "paired" when it is solved or three moves from it, after a turn of U at most. */
export type PairAim = 'solved' | 'paired';

export interface PairTables extends SlotInfo {
  /** The values of cross, corner and edge that count as done. */
  readonly goals: ReadonlySet<number>;
  /** By cross × 24 + code: the corner's depth in the low four bits, the edge's in the high. */
  readonly depths: Uint8Array;
}

export const CROSS_EDGES = FACE_EDGES[DOWN]!;

const pairValue = (cross: number, corner: number, edge: number): number => (cross * CODES + corner) * CODES + edge;

/** No turn of a face, and its three. */
const turnsOf = (face: number): number[][] => [[], [face * 3], [face * 3 + 1], [face * 3 + 2]];

/** The sixteen ways to take a pair out of its slot: lift it, turn it aside, put the cross back, turn U at will. */
function extractions(corner: number): number[][] {
  const lifts = CORNER_FACES[corner]!.filter((face) => face !== DOWN)
    .flatMap((face) => [face * 3, face * 3 + 2])
    .filter((move) => FACE_CORNERS[0]!.includes(Math.floor(CORNER_CODE_MOVES[move * CODES + corner * 3]! / 3)));
  return lifts.flatMap((lift) =>
    [0, 2].flatMap((aside) => turnsOf(0).map((top) => [lift, aside, lift % 3 === 0 ? lift + 2 : lift - 2, ...top])),
  );
}

/** With `pseudo`, D may still need a turn. */
export const pairTables = lazyEach((slot: number, aim: PairAim, pseudo: boolean): PairTables => {
  const pair = faceSlots(DOWN)[slot]!;
  const done = [[], ...(aim === 'paired' ? extractions(pair.corner) : [])]
    .flatMap((moves) => (pseudo ? turnsOf(DOWN).map((turn) => [...moves, ...turn]) : [moves]))
    .map((moves) => applyCubieMoves(solvedCubieState(), moves))
    .map((state) => ({
      cross: edgesCoordOf(state, CROSS_EDGES),
      corner: cornerCodeOf(state, pair.corner),
      edge: edgeCodeOf(state, pair.edge),
    }));
  const sources = (piece: 'corner' | 'edge') => done.map((goal) => goal.cross * CODES + goal[piece]);
  const depths = pieceDepthTable(crossMoveTable(), CORNER_CODE_MOVES, sources('corner'));
  pieceDepthTable(crossMoveTable(), EDGE_CODE_MOVES, sources('edge'), depths, 4);
  return { ...pair, depths, goals: new Set(done.map(({ cross, corner, edge }) => pairValue(cross, corner, edge))) };
});

/** From the cross and the codes of corner and edge, pair by pair; −1 when deeper than `maxDepth`. */
export type SlotDepth = (cross: number, codes: ArrayLike<number>, maxDepth: number) => number;

export function createSlotSearch(first: PairTables, second?: PairTables): SlotDepth {
  const moves = crossMoveTable();
  const [cornerMoves, edgeMoves] = [CORNER_CODE_MOVES, EDGE_CODE_MOVES];
  const [firstDepths, secondDepths] = [first.depths, second?.depths];

  const isGoal = (cross: number, c0: number, e0: number, c1: number, e1: number) =>
    first.goals.has(pairValue(cross, c0, e0)) && (!second || second.goals.has(pairValue(cross, c1, e1)));

  function boundOf(cross: number, c0: number, e0: number, c1: number, e1: number, enough: number): number {
    const row = cross * 24;
    const bound = Math.max(firstDepths[row + c0]! & 15, firstDepths[row + e0]! >> 4);
    if (!secondDepths || bound >= enough) return bound;
    return Math.max(bound, secondDepths[row + c1]! & 15, secondDepths[row + e1]! >> 4);
  }

  function reaches(cross: number, c0: number, e0: number, c1: number, e1: number, left: number, last: number): boolean {
    if (left === 0) return isGoal(cross, c0, e0, c1, e1);
    for (let face = 0; face < 6; face++) {
      // Opposite faces turn in one order only: U before D.
      if (face === last || face + 3 === last) continue;
      for (let move = face * 3; move < face * 3 + 3; move++) {
        const row = move * 24;
        const next = moves[cross * MOVES + move]!;
        const nextC0 = cornerMoves[row + c0]!;
        const nextE0 = edgeMoves[row + e0]!;
        const nextC1 = cornerMoves[row + c1]!;
        const nextE1 = edgeMoves[row + e1]!;
        const bound = boundOf(next, nextC0, nextE0, nextC1, nextE1, left);
        // The face's other turns are one move from this one, so they are too far as well.
        if (bound > left) break;
        if (bound < left && reaches(next, nextC0, nextE0, nextC1, nextE1, left - 1, face)) return true;
      }
    }
    return false;
  }

  return (cross, codes, maxDepth) => {
    const c0 = codes[0]!;
    const e0 = codes[1]!;
    const c1 = second ? codes[2]! : 0;
    const e1 = second ? codes[3]! : 0;
    for (let depth = boundOf(cross, c0, e0, c1, e1, maxDepth + 1); depth <= maxDepth; depth++)
      if (reaches(cross, c0, e0, c1, e1, depth, -1)) return depth;
    return -1;
  };
}
