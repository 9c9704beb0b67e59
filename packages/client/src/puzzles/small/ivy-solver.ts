/** The ivy cube: the order of its six centres (U, R, F, B, L, D) and the twists of its four corners. */
import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import { acycle, getNPerm, setNPerm } from '@tavrinel/puzzle-math/permutations.ts';
import { competitionScramble, distanceAfter, type ListedPuzzle, listStates, scrambleInBand } from './listed-puzzle.ts';

export const IVY_DISTANCE_COUNTS: readonly number[] = Object.freeze([1, 8, 48, 288, 1640, 7582, 15262, 4221, 110]);

/** For the corners R, L, D and B. A plain turn is clockwise, and carries each centre to the next of its row. */
export const IVY_CORNER_CENTERS = Object.freeze([
  [0, 3, 1],
  [0, 2, 4],
  [1, 5, 2],
  [3, 4, 5],
] as const);

const ORDERS = 720;
const TWISTS = 81;
const turnsOf = (move: number): number => 1 + (move & 1);

function orderAfter(order: number, move: number): number {
  const centers = setNPerm([], order, 6);
  acycle(centers, [...IVY_CORNER_CENTERS[move >> 1]!], turnsOf(move));
  return getNPerm(centers, 6);
}

function twistsAfter(twists: number, move: number): number {
  const weight = 3 ** (move >> 1);
  const twist = Math.floor(twists / weight) % 3;
  return twists + (((twist + turnsOf(move)) % 3) - twist) * weight;
}

const moveTable = (size: number, after: (value: number, move: number) => number) =>
  Uint16Array.from({ length: size * 8 }, (_, cell) => after(cell >> 3, cell & 7));

const ivy: ListedPuzzle = {
  label: 'ivy-solver',
  moveNames: [...'RLDB'].flatMap((corner) => [corner, `${corner}'`]),
  movesPerAxis: 2,
  maxDistance: IVY_DISTANCE_COUNTS.length - 1,
  states: lazy(() => {
    const [orders, twists] = [moveTable(ORDERS, orderAfter), moveTable(TWISTS, twistsAfter)];
    const after = (state: number, move: number) =>
      orders[Math.floor(state / TWISTS) * 8 + move]! * TWISTS + twists[(state % TWISTS) * 8 + move]!;
    return listStates(ivy, ORDERS * TWISTS, after);
  }),
};

export const ivyStates = ivy.states;

export const generateIvyTimerScramble = (rng: () => number = Math.random): string =>
  competitionScramble(ivy, 2, 6, rng);

export const generateIvyBySteps = (lo: number, hi: number, rng: () => number): string =>
  scrambleInBand(ivy, lo, hi, rng) || "R R'";

export const ivyDistance = (text: string): number => distanceAfter(ivy, text, (token) => token.toUpperCase());
