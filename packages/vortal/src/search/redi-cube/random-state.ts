/**
 * Random-state scrambles of the Redi Cube: twelve edges that move, eight corners that only twist.
 *
 * Phase 1 solves the four bottom edges and corners; phase 2 finishes with the four top turns, which touch neither.
 * Each knows its near distances exactly, so that trying many solutions of the first costs next to nothing.
 */
import { blockDistances } from '@tavrinel/puzzle-math/block-distances.ts';
import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import { moveSkipMasks } from '@tavrinel/puzzle-math/move-skip-masks.ts';
import { getNPerm, permOriMult, setNPerm } from '@tavrinel/puzzle-math/permutations.ts';
import { Searcher } from '@tavrinel/puzzle-math/pruning-search.ts';
import { orientationNumber, orientationRow, TrackedPieces } from '@tavrinel/puzzle-math/tracked-pieces.ts';
import { Alg } from '../../notation/alg.ts';
import { randomBelow } from '../random-below.ts';
import { randomEvenPermutation } from '../random-permutation.ts';
import { permuted, solveInTwoPhases, sourcesOf, type TwoPhases, twisted } from '../two-phases.ts';

export interface RediState {
  readonly edges: readonly number[];
  readonly twists: readonly number[];
}

/** Turn k twists corner k. */
const cycles = {
  UL: [0, 1, 4],
  U: [1, 2, 5],
  UR: [2, 3, 6],
  F: [3, 0, 7],
  L: [9, 8, 4],
  B: [10, 9, 5],
  R: [11, 10, 6],
  D: [8, 11, 7],
};

const sources = Object.values(cycles).map((cycle) => sourcesOf(12, cycle));
const skipMasks = moveSkipMasks(Object.values(cycles), (a, b) => !a.some((place) => b.includes(place)));
const TOP_TURNS = 4;
const TWISTS = 81;
/** Farther layers would treble the time that the tables take, and save little. */
const EXACT_DEPTH = 6;
const FIRST_BOTTOM_EDGE = 8;
const unflipped = new Array<number>(12).fill(0);

/** What a turn makes of each value, and what its inverse does. */
function bothWays(row: Uint16Array): Uint16Array[] {
  const back = new Uint16Array(row.length);
  for (let value = 0; value < row.length; value++) back[row[value]!] = value;
  return [row, back];
}

/** A state is a coordinate of edges above the seven bits of four corners' twists. */
const stateOf = (edges: number, twists: readonly number[]) => (edges << 7) | orientationNumber(twists, 3);

/** For the edges that these turns move so, and the twists of the four corners from `firstCorner` on. */
function createSearcher(edgeTurns: readonly Uint16Array[], solvedEdges: number, firstCorner: number) {
  const corners = [0, 1, 2, 3];
  const edgeRows = edgeTurns.flatMap(bothWays);
  const twistRows = edgeTurns.flatMap((_, axis) =>
    bothWays(orientationRow({ perm: corners, ori: corners.map((i) => (firstCorner + i === axis ? 2 : 0)) }, 3)),
  );
  const width = edgeRows[0]!.length;
  const nextBlock = (twists: number, move: number) => twistRows[move]![twists]!;
  const nextPlaces = (_: number, move: number) => edgeRows[move]!;
  const distances = blockDistances(
    { blocks: TWISTS, width, moves: edgeRows.length, nextBlock, nextPlaces },
    [solvedEdges],
    EXACT_DEPTH,
  );
  const edgeDistances = blockDistances({ blocks: 1, width, moves: edgeRows.length, nextBlock: () => 0, nextPlaces }, [
    solvedEdges,
  ]);
  const turn = (state: number, axis: number) => {
    const next = (edgeRows[2 * axis]![state >> 7]! << 7) | twistRows[2 * axis]![state & 127]!;
    return next === state ? null : next;
  };
  const distance = (state: number) =>
    Math.max(edgeDistances[state >> 7]!, distances[(state & 127) * width + (state >> 7)]!);
  return new Searcher<number>(null, distance, turn, edgeTurns.length, 2, skipMasks);
}

/** What a turn makes of every value of these pieces. */
function wholeRow(pieces: TrackedPieces, axis: number): Uint16Array {
  const { blocks, width } = pieces;
  const row = new Uint16Array(blocks * width);
  for (let block = 0; block < blocks; block++) {
    const to = pieces.nextBlock(block, axis) * width;
    const places = pieces.nextPlaces(block, axis);
    for (let place = 0; place < width; place++) row[block * width + place] = to + places[place]!;
  }
  return row;
}

/** What the top turns make of each even permutation of the eight upper edges. */
function upperEdgeTurns(): Uint16Array[] {
  const topSources = sources.slice(0, TOP_TURNS).map((from) => from.slice(0, 8));
  const rows = topSources.map(() => new Uint16Array(20160));
  const [before, after] = [sourcesOf(8), sourcesOf(8)];
  for (let rank = 0; rank < 20160; rank++) {
    setNPerm(before, rank, 8, -1);
    for (let axis = 0; axis < TOP_TURNS; axis++) {
      permOriMult(before, topSources[axis]!, after);
      rows[axis]![rank] = getNPerm(after, 8, -1);
    }
  }
  return rows;
}

/** The first call builds the tables. */
export const rediSearch = lazy((): TwoPhases<RediState> => {
  const four = new TrackedPieces(
    12,
    4,
    1,
    sources.map((perm) => ({ perm, ori: unflipped })),
  );
  const bottomEdges = (perm: readonly number[]) => four.get({ perm, ori: unflipped }, FIRST_BOTTOM_EDGE);
  const bottomTurns = sources.map((_, axis) => wholeRow(four, axis));
  const bottom = createSearcher(bottomTurns, bottomEdges(sourcesOf(12)), 4);
  const top = createSearcher(upperEdgeTurns(), 0, 0);
  return {
    moveNames: Object.keys(cycles),
    candidates: 25,
    turn: ({ edges, twists }, axis) => ({ edges: permuted(edges, sources[axis]!), twists: twisted(twists, axis) }),
    phase1: ({ edges, twists }, isEnough) =>
      bottom.solve(stateOf(bottomEdges(edges), twists.slice(4)), 0, Number.POSITIVE_INFINITY, isEnough),
    phase2: ({ edges, twists }, limit) => top.solve(stateOf(getNPerm(edges, 8, -1), twists.slice(0, 4)), 0, limit),
  };
});

/** The solution of a random state leads from solved to that state's inverse, which is as random. */
export function getRandomRediCubeScramble(): Alg {
  const state = { edges: randomEvenPermutation(12), twists: Array.from({ length: 8 }, () => randomBelow(3)) };
  return Alg.fromString(solveInTwoPhases(rediSearch(), state));
}
