/**
 * The centres as the three phases of the reduction see them: numbers that index small tables of moves and distances.
 *
 * First only the eight centres of one axis count, wherever they are; then, with those on R and L, how the other two
 * axes share the remaining faces; last the colours themselves.
 */

import { Cnk } from '../permutations.ts';
import { type CenterColors, centerTurns, mirrorSet, SymInv, setWhere, symmetries, turnSet } from './centers.ts';
import { moveList } from './moves.ts';
import { rankOfSet, setOfRank } from './place-sets.ts';

/** The outer layers and the near wide turns: all that phase 1 and the finished scramble use. */
export const axisMoves = moveList(centerTurns.slice(0, 27).map((_, move) => move));
/** Turns that keep an axis on R and L. */
export const splitMoves = moveList([...Array(18).keys(), 19, 21, 22, 23, 25]);
/** Turns that keep every axis on its faces and every pair of wings within reach. */
export const finishMoves = moveList([0, 1, 2, 4, 6, 7, 8, 9, 10, 11, 13, 15, 16, 17, 19, 22, 25]);

const unknown = 255;

/** Breadth first over all numbers below `size`; `neighbours` are the rows of a move table, `columns` wide. */
function distancesFrom(goal: number, size: number, columns: number, neighbour: (row: number, move: number) => number) {
  const distances = new Uint8Array(size).fill(unknown);
  const queue = new Int32Array(size);
  let known = 0;
  const reach = (state: number, distance: number) => {
    if (distances[state] !== unknown) return;
    distances[state] = distance;
    queue[known++] = state;
  };
  reach(goal, 0);
  for (let next = 0; next < known; next++) {
    const state = queue[next]!;
    for (let move = 0; move < columns; move++) reach(neighbour(state, move), distances[state]! + 1);
  }
  return distances;
}

// Phase 1 -------------------------------------------------------------------------------------------------------------

/** Sets of eight places, one for each class under the 48 symmetries, as ascending ranks. */
const axisClasses = 15582;
const axisSets = 735471;

export interface AxisTables {
  /** Each class's representative: the smallest rank in it. */
  readonly Center1Sym2Raw: Int32Array;
  /** 64 × class + the symmetry that leads to its representative, at 36 × class + move. A symmetry may ask for any move. */
  readonly Center1SymMove: Int32Array;
  /** The fewest moves that bring each class's centres to two opposite faces. */
  readonly Center1SymPrun: Uint8Array;
}

export function buildAxisTables(): AxisTables {
  const Center1Sym2Raw = new Int32Array(axisClasses);
  const classOfRank = new Int32Array(axisSets).fill(-1);
  let found = 0;
  for (let rank = 0; rank < axisSets; rank++) {
    if (classOfRank[rank] !== -1) continue;
    const set = setOfRank(rank, 8);
    for (let s = 0; s < 48; s++) classOfRank[rankOfSet(mirrorSet(s, set))] = found * 64 + SymInv[s]!;
    Center1Sym2Raw[found++] = rank;
  }
  const Center1SymMove = new Int32Array(axisClasses * 36);
  for (let i = 0; i < axisClasses; i++) {
    const set = setOfRank(Center1Sym2Raw[i]!, 8);
    for (let move = 0; move < 36; move++) Center1SymMove[i * 36 + move] = classOfRank[rankOfSet(turnSet(move, set))]!;
  }
  const Center1SymPrun = distancesFrom(0, axisClasses, 27, (row, move) => Center1SymMove[row * 36 + move]! >> 6);
  return { Center1Sym2Raw, Center1SymMove, Center1SymPrun };
}

/** The places of the centres that belong on one axis. */
export const axisPlaces = (centers: CenterColors, axis: number): number =>
  setWhere(centers, (colour) => colour >> 1 === axis);

/** 64 × class + the first symmetry that leads to its representative. */
export function axisCoordinate({ Center1Sym2Raw }: AxisTables, places: number): number {
  const symmetry = symmetries.findIndex((_, s) => indexOfSorted(Center1Sym2Raw, rankOfSet(mirrorSet(s, places))) >= 0);
  return indexOfSorted(Center1Sym2Raw, rankOfSet(mirrorSet(symmetry, places))) * 64 + symmetry;
}

function indexOfSorted(list: Int32Array, value: number): number {
  let [low, high] = [0, list.length - 1];
  while (low < high) {
    const middle = (low + high) >> 1;
    if (list[middle]! < value) low = middle + 1;
    else high = middle;
  }
  return list[low] === value ? low : -1;
}

// Phase 2 -------------------------------------------------------------------------------------------------------------

const splitRanks = Cnk[15]![8]!;
export const barRanks = 2 * Cnk[7]![4]!;

/** Which places of `size` differ from the last one, whatever the two kinds are called. */
const unlikeLast = (set: number, size: number): number => (set >> (size - 1) ? set ^ ((1 << size) - 1) : set);

/** How an axis shares U, D, F and B with the other: 0 when each has its two faces. */
export const splitCoordinate = (axisPlaces: number): number => rankOfSet(unlikeLast(axisPlaces & 0xffff, 16));
/** How one colour shares R and L with its opposite, and whether the wings are an odd permutation. */
export const barCoordinate = (colourPlaces: number, wingParity: number): number =>
  2 * rankOfSet(unlikeLast(colourPlaces >> 16, 8)) + wingParity;

/** The six arrangements of R and L that phase 3 can solve, all with even wings. */
const barGoals = [0, 18, 28, 46, 54, 56];

/** A quarter turn of an inner layer is three cycles of four wings; all else is an even number. */
export const flipsWings = (move: number): boolean => move >= 18 && move % 3 !== 1;

export interface SplitTables {
  /** The split after a move of the list, at 23 × split + entry. */
  readonly splitTurns: Uint16Array;
  readonly barTurns: Uint8Array;
  /** At 70 × split + bars. */
  readonly distances: Uint8Array;
}

export function buildSplitTables(): SplitTables {
  const { moves } = splitMoves;
  const columns = moves.length;
  const splitTurns = new Uint16Array(splitRanks * columns);
  for (let split = 0; split < splitRanks; split++) {
    const set = setOfRank(split, 8);
    for (let i = 0; i < columns; i++) splitTurns[split * columns + i] = splitCoordinate(turnSet(moves[i]!, set));
  }
  const barTurns = new Uint8Array(barRanks * columns);
  for (let bars = 0; bars < barRanks; bars++) {
    const set = setOfRank(bars >> 1, 4) << 16;
    for (let i = 0; i < columns; i++)
      barTurns[bars * columns + i] = barCoordinate(turnSet(moves[i]!, set), (bars & 1) ^ Number(flipsWings(moves[i]!)));
  }
  return { splitTurns, barTurns, distances: splitDistances(splitTurns, barTurns) };
}

/** As `distancesFrom`, for ten million neighbours: a call for each would cost more than all else. */
function splitDistances(splitTurns: Uint16Array, barTurns: Uint8Array): Uint8Array {
  const columns = splitMoves.moves.length;
  const distances = new Uint8Array(splitRanks * barRanks).fill(unknown);
  const queue = new Int32Array(distances.length);
  queue.set(barGoals);
  for (const goal of barGoals) distances[goal] = 0;
  let known = barGoals.length;
  for (let next = 0; next < known; next++) {
    const state = queue[next]!;
    const split = Math.floor(state / barRanks);
    const [splitRow, barRow] = [split * columns, (state - split * barRanks) * columns];
    const distance = distances[state]! + 1;
    for (let move = 0; move < columns; move++) {
      const neighbour = splitTurns[splitRow + move]! * barRanks + barTurns[barRow + move]!;
      if (distances[neighbour] !== unknown) continue;
      distances[neighbour] = distance;
      queue[known++] = neighbour;
    }
  }
  return distances;
}

// Phase 3 -------------------------------------------------------------------------------------------------------------

const faceRanks = Cnk[7]![4]!;
/** The arrangements of R and L that occur, as ranks among all sets of four of their places. */
const finishBars = [0, 9, 14, 23, 27, 28, 41, 42, 46, 55, 60, 69];
const finishSize = faceRanks * faceRanks * finishBars.length * 2;

/** One colour of each axis as places, and a parity that each wide half turn changes. */
function finishNumber(places: number, parity: number): number {
  const [ud, fb, rl] = [places & 255, (places >> 8) & 255, places >> 16];
  const bars = (ud >> 7) ^ (fb >> 7) ? rl ^ 255 : rl;
  const faces = rankOfSet(unlikeLast(ud, 8)) * faceRanks + rankOfSet(unlikeLast(fb, 8));
  return (faces * finishBars.length + finishBars.indexOf(rankOfSet(bars))) * 2 + parity;
}

/**
 * 0 when every face shows one colour, the cube is not its own mirror image and `oddPieces` fits.
 *
 * `oddPieces` is 1 when edges and corners, taken as those of a 3x3x3, are not both odd or both even.
 */
export function finishCoordinate(centers: CenterColors, oddPieces: number): number {
  const [ud, fb, rl] = [centers[0]!, centers[8]!, centers[16]!];
  const mirrored = Number(ud > fb) ^ Number(fb > rl) ^ Number(ud > rl);
  const places = setWhere(centers, (colour) => colour % 2 === 0);
  return finishNumber(mirrored ? places ^ 0xff0000 : places, mirrored ^ oddPieces);
}

export interface FinishTables {
  /** At 17 × coordinate + entry of the list. */
  readonly turns: Uint16Array;
  readonly distances: Uint8Array;
}

export function buildFinishTables(): FinishTables {
  const { moves } = finishMoves;
  const columns = moves.length;
  const turns = new Uint16Array(finishSize * columns);
  for (let state = 0; state < finishSize; state++) {
    const faces = Math.floor(state / 2 / finishBars.length);
    const places =
      setOfRank(Math.floor(faces / faceRanks), 4) |
      (setOfRank(faces % faceRanks, 4) << 8) |
      (setOfRank(finishBars[(state >> 1) % finishBars.length]!, 4) << 16);
    for (let i = 0; i < columns; i++)
      turns[state * columns + i] = finishNumber(turnSet(moves[i]!, places), (state & 1) ^ Number(moves[i]! >= 18));
  }
  return { turns, distances: distancesFrom(0, finishSize, columns, (state, move) => turns[state * columns + move]!) };
}
