/** The two small phases of the octahedron's solver: the first completes one face, the last finishes with four. */
import { Searcher } from '../pruning-search.ts';
import { colourPattern, coordinate, cornerStickers, distances, movesOf } from './coordinates.ts';
import type { FtoCubie } from './fto-cubie.ts';
import { moveCube, skipMasksOf } from './moves.ts';

/** U, F, all but BR, BL, all but D, B, R, L: none of them moves the edge between D and BR. */
const firstMoves = [0, 2, 22, 6, 16, 10, 12, 14];
/** D, B, R, L. */
const lastMoves = [8, 10, 12, 14];

const CANDIDATES = 1000;

export interface Opening {
  /** Which of the given puzzles it is for. */
  readonly start: number;
  readonly moves: readonly number[];
}

/** Where the three edges of D are, and in which order round the face. */
function bottomEdgesKey(edges: readonly number[]): number {
  const first = edges.find((edge) => edge >= 3 && edge <= 5)!;
  return edges.reduce(
    (key, edge, place) => (edge >= 3 && edge <= 5 ? key | ((((edge - first + 3) % 3) + 1) << (2 * place)) : key),
    0,
  );
}

const bottomCentresKey = (centres: readonly number[]) =>
  centres.reduce((key, centre, place) => (centre < 3 ? key | (1 << place) : key), 0);

/** Builds the tables of a search for the shortest ways to bring the edges and centres of D together. */
export function createPhase1(): (starts: readonly FtoCubie[]) => Opening[] {
  const turns = firstMoves.map((move) => moveCube[move]!);
  const edges = coordinate(turns, ({ ep }) => ep, bottomEdgesKey);
  const centres = coordinate(turns, ({ rl }) => rl, bottomCentresKey);
  const turn = (state: number, axis: number) =>
    (centres.moves[axis]![state >> 7]! << 7) | edges.moves[axis]![state & 127]!;
  const distance = distances(centres.size << 7, turn, turns.length);
  const searcher = new Searcher<number>(null, distance, turn, turns.length, 2, skipMasksOf(turns));

  return (starts) => {
    const openings: Opening[] = [];
    const states = starts.map((cubie) => (centres.of(cubie) << 7) | edges.of(cubie));
    searcher.solveMulti(states, 0, 12, (steps, start) => {
      openings.push({ start, moves: movesOf(steps, firstMoves) });
      return openings.length === CANDIDATES;
    });
    return openings;
  };
}

/** Builds the tables of a search that solves corners and edges. The centres follow: phase 2 tied them to the corners. */
export function createPhase3(): (cubie: FtoCubie) => number[] | undefined {
  const turns = lastMoves.map((move) => moveCube[move]!);
  const edgesKey = (pieces: readonly number[]) => pieces.reduce((key, edge) => key * 12 + edge);
  const edges = coordinate(turns, ({ ep }) => ep, edgesKey);
  // No two corners have the same two colours.
  const corners = coordinate(turns, cornerStickers, colourPattern);
  const [edgeDistance, cornerDistance] = [edges, corners].map(({ size, moves }) =>
    distances(size, (value, axis) => moves[axis]![value]!, turns.length),
  );
  const searcher = new Searcher<number>(
    null,
    (state) => Math.max(cornerDistance!(state >> 7), edgeDistance!(state & 127)),
    (state, axis) => (corners.moves[axis]![state >> 7]! << 7) | edges.moves[axis]![state & 127]!,
    turns.length,
    2,
    skipMasksOf(turns),
  );

  return (cubie) => {
    const steps = searcher.solve((corners.of(cubie) << 7) | edges.of(cubie), 0, 25);
    return steps && movesOf(steps, lastMoves);
  };
}
