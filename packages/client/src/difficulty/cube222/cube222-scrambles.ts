/**
 * Of all the 2x2x2 scrambles of one length that lead to a state, the one that is easiest on the right hand.
 *
 * The hand holds the cube at home, a quarter turn lower or a quarter turn higher. R turns shift that grip, and a
 * move that can't be made from it costs a regrip.
 */
import {
  inverseOf,
  MAX_MOVES,
  PERMUTATIONS,
  parse222Scramble,
  permutationOf,
  quarterTurnsOf,
  scrambleOfSolution,
  TWISTS,
  twistOf,
} from './cube222-model.ts';
import { findSolution222, optimalLength222 } from './cube222-search.ts';

/** A 3 stands for the prime; `Ulow` is U made from the low grip. */
export const ERGO_MOVE_COSTS = Object.freeze({
  ...{ U: 8, Ulow: 20, U2: 10, U3: 7, R: 6, R2: 10, R3: 6 },
  ...{ F: 10, F2: 30, F3: 19, regrip: 20 },
});

const [LOW, HOME, HIGH] = [0, 1, 2] as const;
const { U, Ulow, U2, U3, R, R2, R3, F, F2, F3, regrip } = ERGO_MOVE_COSTS;

/** The ways to make each of the nine moves. */
// biome-ignore format: one row a move
const waysToTurn: readonly (readonly (readonly [from: number, to: number, cost: number])[])[] = [
  [[HOME, HOME, U], [LOW, HOME, regrip + U], [LOW, LOW, Ulow], [HIGH, HOME, regrip + U]],
  [[LOW, LOW, U2], [HOME, HOME, U2], [HIGH, HIGH, U2]],
  [[LOW, LOW, U3], [HOME, HOME, U3], [HIGH, HIGH, U3]],
  [[LOW, HOME, R], [HOME, HIGH, R], [HIGH, HIGH, regrip + R]],
  [[HOME, LOW, regrip + R2], [HOME, HIGH, regrip + R2], [LOW, HIGH, R2], [HIGH, LOW, R2]],
  [[HOME, LOW, R3], [HIGH, HOME, R3], [LOW, LOW, regrip + R3]],
  [[LOW, LOW, F], [HOME, LOW, regrip + F], [HIGH, LOW, regrip + F]],
  [[LOW, LOW, F2], [HOME, LOW, regrip + F2], [HIGH, LOW, regrip + F2]],
  [[HOME, LOW, regrip + F3], [HOME, HIGH, regrip + F3], [LOW, LOW, F3], [HIGH, HIGH, F3]],
];

const costByGrip = new Float64Array(3);
const costAfterMove = new Float64Array(3);

/** The least hand cost of the scramble that a solution undoes. */
export function ergoCost222(path: readonly number[], length = path.length): number {
  costByGrip.fill(Infinity)[HOME] = 0;
  for (let i = length - 1; i >= 0; i--) {
    costAfterMove.fill(Infinity);
    for (const [from, to, cost] of waysToTurn[inverseOf(path[i]!)]!)
      costAfterMove[to] = Math.min(costAfterMove[to]!, costByGrip[from]! + cost);
    costByGrip.set(costAfterMove);
  }
  return Math.min(costByGrip[LOW]!, costByGrip[HOME]!, costByGrip[HIGH]!);
}

function easiestScramble(permutation: number, twist: number, length: number, fewestQuarterTurns: boolean): string {
  let best = { path: [] as number[], turns: Infinity, cost: Infinity };
  findSolution222(permutation, twist, length, (path) => {
    const turns = fewestQuarterTurns ? path.reduce((sum, move) => sum + quarterTurnsOf(move), 0) : 0;
    const cost = ergoCost222(path);
    if (turns < best.turns || (turns === best.turns && cost < best.cost)) best = { path: [...path], turns, cost };
    return false;
  });
  return scrambleOfSolution(best.path);
}

/** "wca" has 11 moves, every other style the fewest; "optimal" then takes the fewest quarter turns. */
function scrambleInStyle(permutation: number, twist: number, style: string): string {
  const length = style === 'wca' ? MAX_MOVES : optimalLength222(permutation, twist);
  return easiestScramble(permutation, twist, length, style === 'optimal');
}

/** Another scramble to the same state; nothing for a text of other moves than U, R and F. */
export function solve222InStyle(text: string, style: string): string | undefined {
  const state = parse222Scramble(text);
  return state && scrambleInStyle(permutationOf(state), twistOf(state), style);
}

const randomScramble = (style: string, rng: () => number): string =>
  scrambleInStyle(Math.floor(rng() * PERMUTATIONS), Math.floor(rng() * TWISTS), style);

export const randomScramble222Wca = (rng: () => number = Math.random): string => randomScramble('wca', rng);

export const randomScramble222Optimal = (rng: () => number = Math.random): string =>
  randomScramble('optimal', rng) || randomScramble222Optimal(rng);
