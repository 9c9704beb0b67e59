/** The goals that are small enough for a complete table: the cross, the 2x2x2 block, and those with oriented edges. */

import { blockDistances } from '@tavrinel/puzzle-math/block-distances.ts';
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { lazy, lazyEach } from '@tavrinel/puzzle-math/lazy.ts';
import { bitCount } from '@tavrinel/puzzle-math/permutations.ts';
import { applyCubieMove, CUBIE_MOVES, solvedCubieState } from '../cubie/cubie-state.ts';
import { type DepthLayers, depthLayers, depthsFrom, pieceDepthTable, sampleFromLayers } from './depth-tables.ts';
import { DOWN, FACE_EDGES } from './face-pieces.ts';
import {
  arrangementCount,
  CODES,
  CORNER_CODE_MOVES,
  cornerCodeOf,
  crossMoveTable,
  decodeEdges,
  edgesCoordOf,
  edgesMoveTable,
  MOVES,
  rankArrangement,
  unrankArrangement,
} from './piece-codes.ts';
import { completeRandomState, cornerPin, edgePin, type PiecePin, type Random } from './random-states.ts';
import type { StageGoal } from './stage-goal.ts';

export interface TableGoal extends StageGoal {
  /**
   * The same layers that `sample` draws from, so a caller sees just the depths that can be drawn.
   */
  readonly layers: DepthLayers;
}

/**
 * `coordOf` and `stateAt` must be inverses: a state built for a coordinate has to read back as
 * that coordinate, or the depth given with a sample would differ from what `depth` says of it.
 */
function tableGoal(
  dist: Uint8Array,
  coordOf: (state: CubieState) => number,
  stateAt: (coord: number, random: Random) => CubieState,
): TableGoal {
  const layers = depthLayers(dist);
  return {
    layers,
    depth(state, maxDepth) {
      // The depth is looked up, not searched for, so `maxDepth` saves no work and only turns
      // larger depths into -1.
      const depth = dist[coordOf(state)]!;
      return depth <= maxDepth ? depth : -1;
    },
    sample(lo, hi, random) {
      const drawn = sampleFromLayers(layers, lo, hi, random);
      return drawn && { state: stateAt(drawn.value, random), depth: drawn.depth };
    },
  };
}

/**
 * The codes come in the order of `pieces`, so this must be the list, in the same order, that the
 * coordinate was made with.
 */
export const edgePinsAt = (coord: number, pieces: readonly number[]): PiecePin[] =>
  decodeEdges(coord, pieces.length).map((code, i) => edgePin(pieces[i]!, code));

/** A pseudo cross may still need a turn of its own face. */
export const crossGoal = lazyEach((face: number, pseudo: boolean) => {
  const pieces = FACE_EDGES[face]!;
  // Each of these counts as depth 0. A pseudo cross starts from four states, solved and the face's
  // three turns; for face 3 those are moves 9 to 11.
  const solved = [solvedCubieState(), ...(pseudo ? CUBIE_MOVES.slice(face * 3, face * 3 + 3) : [])];
  const coordOf = (state: CubieState) => edgesCoordOf(state, pieces);
  return tableGoal(depthsFrom(crossMoveTable(), solved.map(coordOf)), coordOf, (coord, random) =>
    completeRandomState(edgePinsAt(coord, pieces), [], random),
  );
});

const BLOCK_CORNER = 4;
const BLOCK_EDGES = [4, 5, 8];

/** The block round DFR. */
export const blockGoal = lazy(() => {
  // The corner is the low digit, and `stateAt` below takes the two apart again with the same
  // `CODES`.
  const blockCoord = (state: CubieState) =>
    edgesCoordOf(state, BLOCK_EDGES) * CODES + cornerCodeOf(state, BLOCK_CORNER);
  const dist = pieceDepthTable(edgesMoveTable(3), CORNER_CODE_MOVES, [blockCoord(solvedCubieState())]);
  return tableGoal(dist, blockCoord, (coord, random) => {
    const edges = edgePinsAt(Math.floor(coord / CODES), BLOCK_EDGES);
    return completeRandomState(edges, [cornerPin(BLOCK_CORNER, coord % CODES)], random);
  });
});

/**
 * Two to the eleventh, as eleven flips are free.
 */
const FLIPS = 2048;

/** The flips of all places but the first, which follows from the others. */
const eoCoord = ({ eo }: CubieState): number => eo.reduce((bits, flip, place) => bits | (flip << place), 0) >> 1;

/**
 * Undoes `eoCoord`. The number of flipped edges is even, so the parity of the other eleven gives
 * the first: coordinate 1 has one bit set, `bits` becomes 3, and places 0 and 1 are flipped.
 */
function expandEo(coord: number): number[] {
  const bits = (coord << 1) | (bitCount(coord) & 1);
  const flips: number[] = [];
  for (let place = 0; place < 12; place++) flips.push((bits >> place) & 1);
  return flips;
}

/**
 * The other pieces can stay solved here, because the flips after a move depend on nothing but the
 * flips before it.
 */
const eoMoveTable = lazy(() =>
  Uint16Array.from({ length: FLIPS * MOVES }, (_, entry) =>
    eoCoord(applyCubieMove({ ...solvedCubieState(), eo: expandEo(Math.floor(entry / MOVES)) }, entry % MOVES)),
  ),
);

/** Every edge oriented to F/B, and these in their places. */
function orientedGoal(pieces: readonly number[]): TableGoal {
  const edges = pieces.length;
  const width = arrangementCount(edges);
  const [flipMoves, edgeMoves] = [eoMoveTable(), edgesMoveTable(edges)];
  // An edge coordinate keeps one flip bit for each piece below the rank. Where a piece goes
  // doesn't depend on its flip, so the row with all flips 0 will do: for two edges, rank 5 is read
  // at row 20, and the shift back drops the new flips.
  const placeMoves = CUBIE_MOVES.map((_, move) =>
    new Uint16Array(width).map((_, rank) => edgeMoves[(rank << edges) * MOVES + move]! >> edges),
  );
  const coordinate = {
    ...{ blocks: FLIPS, width, moves: MOVES },
    nextBlock: (flips: number, move: number) => flipMoves[flips * MOVES + move]!,
    // The places move alike whatever the flips are, so the block is ignored and one row serves all
    // 2048.
    nextPlaces: (_: number, move: number) => placeMoves[move]!,
  };
  return tableGoal(
    blockDistances(coordinate, [rankArrangement(pieces)]),
    (state) => eoCoord(state) * width + rankArrangement(pieces.map((piece) => state.ep.indexOf(piece))),
    (coord, random) => {
      const pins = unrankArrangement(coord % width, edges).map((place, i) => edgePin(pieces[i]!, place * 2));
      // `eo` has to come after the spread, to replace the flips that the pins and the random
      // filling gave. Its flips are even in number, so the cube stays solvable.
      return { ...completeRandomState(pins, [], random), eo: expandEo(Math.floor(coord / width)) };
    },
  );
}

/**
 * With no pieces to place, the flips alone make up the coordinate.
 */
export const eoGoal = lazy(() => orientedGoal([]));
/** With DF and DB. */
export const eolineGoal = lazy(() => orientedGoal([5, 7]));
/** 24 million bytes. */
export const eoCrossGoal = lazy(() => orientedGoal(FACE_EDGES[DOWN]!));
