/**
 * Random-state scrambles of the Redi Cube: twelve edges that move, eight corners that only twist.
 *
 * Phase 1 solves the four bottom edges and corners; phase 2 finishes with the four top turns, which touch neither.
 */
import { moveSkipMasks } from '@tavrinel/puzzle-math/move-skip-masks.ts';
import { createMove, getNPerm, type MoveTable, permOriMult, setNPerm } from '@tavrinel/puzzle-math/permutations.ts';
import { createPrun, getPruning, pruningTable, Searcher } from '@tavrinel/puzzle-math/pruning-search.ts';
import { Alg } from '../../notation/alg.ts';
import { randomBelow } from '../random-below.ts';
import { randomEvenPermutation } from '../random-permutation.ts';
import { fromDigits, permuted, solveInTwoPhases, sourcesOf, type TwoPhases, twisted } from '../two-phases.ts';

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
const bottomEdges = [8, 9, 10, 11];
const TOP_TURNS = 4;
const TWISTS = 81;

/** A state of a search is its edge coordinate above the seven bits of its four twists. */
const pack = (edges: number, twists: number) => (edges << 7) | twists;

function moveTable(size: number, axes: number, turn: (value: number, axis: number) => number): MoveTable {
  const table: MoveTable = [];
  createMove(table, size, turn, axes);
  return table;
}

function distances(size: number, goal: number, axes: number, turn: MoveTable | ((at: number, axis: number) => number)) {
  const table = pruningTable(size);
  createPrun(table, goal, size, 14, turn, axes, 2);
  return table;
}

/** The places of the four bottom edges, as digits. */
const bottomPlaces = (edges: readonly number[]) =>
  fromDigits(
    bottomEdges.map((edge) => edges.indexOf(edge)),
    12,
  );

/** Of four places: which they are, and whether they are listed in an odd order. */
function setKey(places: number): number {
  let set = 0;
  let inversions = 0;
  for (let i = 0, rest = places; i < 4; i++, rest = Math.floor(rest / 12)) {
    for (let higher = set >> (rest % 12); higher !== 0; higher &= higher - 1) inversions++;
    set |= 1 << (rest % 12);
  }
  return set * 2 + (inversions & 1);
}

function createPhase1(twistTurns: MoveTable): Searcher<number> {
  const size = 12 ** 4;
  const goal = fromDigits(bottomEdges, 12);
  const targets = sources.map((from) => from.map((_, place) => from.indexOf(place)));
  const placeTurns = moveTable(size, 8, (places, axis) => {
    const to = targets[axis]!;
    let next = 0;
    for (let weight = 1; weight < size; weight *= 12) next += weight * to[((places / weight) | 0) % 12]!;
    return next;
  });
  const placeDistances = distances(size, goal, 8, placeTurns);

  // Twists are measured together with a coarser view of the edges: 990 sets with a parity.
  const examples: number[] = [];
  const setNumbers = new Map<number, number>();
  const setOf = new Uint16Array(size);
  for (let places = 0; places < size; places++) {
    if (getPruning(placeDistances, places) === 15) continue;
    const key = setKey(places);
    if (!setNumbers.has(key)) setNumbers.set(key, examples.push(places) - 1);
    setOf[places] = setNumbers.get(key)!;
  }
  const turn = (state: number, axis: number) =>
    pack(placeTurns[axis]![state >> 7]!, axis < TOP_TURNS ? state & 127 : twistTurns[axis - TOP_TURNS]![state & 127]!);
  const coarse = (state: number) => pack(setOf[state >> 7]!, state & 127);
  const setDistances = distances(pack(examples.length, 0), coarse(pack(goal, 0)), 8, (at, axis) =>
    coarse(turn(pack(examples[at >> 7]!, at & 127), axis)),
  );

  const bound = (state: number) =>
    Math.max(getPruning(placeDistances, state >> 7), getPruning(setDistances, coarse(state)));
  const turnIfItMatters = (state: number, axis: number) => {
    const next = turn(state, axis);
    return next === state ? null : next;
  };
  return new Searcher<number>(null, bound, turnIfItMatters, 8, 2, skipMasks);
}

function createPhase2(twistTurns: MoveTable): Searcher<number> {
  const size = 20160;
  const topSources = sources.map((from) => from.slice(0, 8));
  const [before, after] = [new Array<number>(8).fill(0), new Array<number>(8).fill(0)];
  const edgeTurns = moveTable(size, TOP_TURNS, (rank, axis) => {
    permOriMult(setNPerm(before, rank, 8, -1), topSources[axis]!, after);
    return getNPerm(after, 8, -1);
  });
  const edgeDistances = distances(size, 0, TOP_TURNS, edgeTurns);
  const twistDistances = distances(TWISTS, 0, TOP_TURNS, twistTurns);
  return new Searcher<number>(
    null,
    (state) => Math.max(getPruning(edgeDistances, state >> 7), getPruning(twistDistances, state & 127)),
    (state, axis) => pack(edgeTurns[axis]![state >> 7]!, twistTurns[axis]![state & 127]!),
    TOP_TURNS,
    2,
    skipMasks,
  );
}

function createSearch(): TwoPhases<RediState> {
  const twistTurns = moveTable(TWISTS, 4, (twists, corner) => {
    const weight = 3 ** corner;
    return twists + (Math.floor(twists / weight) % 3 === 0 ? 2 * weight : -weight);
  });
  const [first, second] = [createPhase1(twistTurns), createPhase2(twistTurns)];
  return {
    moveNames: Object.keys(cycles),
    candidates: 25,
    turn: ({ edges, twists }, axis) => ({ edges: permuted(edges, sources[axis]!), twists: twisted(twists, axis) }),
    phase1: ({ edges, twists }, isEnough) =>
      first.solve(pack(bottomPlaces(edges), fromDigits(twists.slice(4), 3)), 0, Number.POSITIVE_INFINITY, isEnough),
    phase2: ({ edges, twists }, limit) =>
      second.solve(pack(getNPerm(edges, 8, -1), fromDigits(twists.slice(0, 4), 3)), 0, limit),
  };
}

let search: TwoPhases<RediState> | undefined;

/** The first call builds the tables. */
export function rediSearch(): TwoPhases<RediState> {
  search ??= createSearch();
  return search;
}

/** The solution of a random state leads from solved to that state's inverse, which is as random. */
export function getRandomRediCubeScramble(): Alg {
  const state = { edges: randomEvenPermutation(12), twists: Array.from({ length: 8 }, () => randomBelow(3)) };
  return Alg.fromString(solveInTwoPhases(rediSearch(), state));
}
