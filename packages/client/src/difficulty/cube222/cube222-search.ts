/**
 * Solutions of the 2x2x2, found in the order of their moves' numbers.
 *
 * That order is part of the result: a seed must give the same scramble on every device.
 */
import {
  type Cube222State,
  faceOf,
  MAX_MOVES,
  MOVE_COUNT,
  permutationOf,
  quarterTurnsOf,
  scrambleOfSolution,
  tables222,
  twistOf,
} from './cube222-model.ts';

const MAX_QUARTER_TURNS = 14;

/** Shows `accept` every solution of exactly this length until it answers true. It must copy a path that it keeps. */
export function findSolution222(
  permutation: number,
  twist: number,
  length: number,
  accept: (path: readonly number[]) => boolean,
): number[] | undefined {
  const { moved: permutationAfter, distance: permutationDistance } = tables222().permutations;
  const { moved: twistAfter, distance: twistDistance } = tables222().twists;
  const path: number[] = new Array(length).fill(0);
  const descend = (p: number, t: number, left: number, lastFace: number): boolean => {
    if (left === 0) return p === 0 && t === 0 && accept(path);
    for (let move = 0; move < MOVE_COUNT; move++) {
      if (faceOf(move) === lastFace) continue;
      const nextP = permutationAfter[p * MOVE_COUNT + move]!;
      const nextT = twistAfter[t * MOVE_COUNT + move]!;
      if (permutationDistance[nextP]! >= left || twistDistance[nextT]! >= left) continue;
      path[length - left] = move;
      if (descend(nextP, nextT, left - 1, faceOf(move))) return true;
    }
    return false;
  };
  return descend(permutation, twist, length, -1) ? path : undefined;
}

function shortestFrom(permutation: number, twist: number, minLength: number): number[] {
  for (let length = minLength; length <= MAX_MOVES; length++) {
    const path = findSolution222(permutation, twist, length, () => true);
    if (path) return path;
  }
  throw new Error(`2x2 state has no reduced solution at depth ${minLength}..${MAX_MOVES}`);
}

/** The shortest solution among those of `minLength` moves or more. */
export const solve222AtLeast = (state: Cube222State, minLength: number): number[] =>
  shortestFrom(permutationOf(state), twistOf(state), minLength);

export const solve222Optimal = (state: Cube222State): number[] => solve222AtLeast(state, 0);

export const optimalLength222 = (permutation: number, twist: number): number =>
  shortestFrom(permutation, twist, 0).length;

export const scrambleFor222State = (state: Cube222State): string => scrambleOfSolution(solve222Optimal(state));

export function qtmDistance222(state: Cube222State): number {
  const { permutations, twists } = tables222();
  const solves = (p: number, t: number, left: number, lastFace: number): boolean => {
    if (permutations.distance[p]! > left || twists.distance[t]! > left) return false;
    if (p === 0 && t === 0) return true;
    for (let move = 0; move < MOVE_COUNT; move++) {
      if (faceOf(move) === lastFace) continue;
      const nextP = permutations.moved[p * MOVE_COUNT + move]!;
      if (solves(nextP, twists.moved[t * MOVE_COUNT + move]!, left - quarterTurnsOf(move), faceOf(move))) return true;
    }
    return false;
  };
  let turns = 0;
  while (turns < MAX_QUARTER_TURNS && !solves(permutationOf(state), twistOf(state), turns, -1)) turns++;
  return turns;
}
