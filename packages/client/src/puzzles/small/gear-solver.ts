/**
 * The gear cube: 41,472 states, each an order of four corners and three rings of four edges with their spin.
 *
 * Of nine million such keys few can be reached, so the states are numbered as they are found, nearest first.
 */
import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import { acycle, getNPerm, setNPerm } from '@tavrinel/puzzle-math/permutations.ts';
import { competitionScramble, distanceAfter, type ListedPuzzle, listStates, scrambleInBand } from './listed-puzzle.ts';

/**
 * Indexed by distance. The length sets the greatest distance and the sum sizes the tables, so both
 * must match what the search finds.
 */
export const GEAR_DISTANCE_COUNTS: readonly number[] = Object.freeze([1, 33, 579, 5921, 18072, 13977, 2889]);

/** The names of one to eleven steps. */
const amounts = ["'", "2'", "3'", "4'", "5'", '6', '5', '4', '3', '2', ''];
/**
 * One step moves all four edges of one ring round and swaps two edges in each of the others.
 */
const ringCycles = [
  [0, 3, 2, 1],
  [0, 1],
  [0, 3],
];

function cycled(rank: number, places: number[]): number {
  const pieces = setNPerm([], rank, 4);
  acycle(pieces, places);
  return getNPerm(pieces, 4);
}

/**
 * A key is corners * 72^3 plus three rings as base-72 digits, each ring being 3 * order + spin.
 * Only the first ring table adds spin: ring 5, order 1 with spin 2, goes to spin 0.
 */
function keyStepper(): (key: number, axis: number) => number {
  const corners = [0, 1, 2].map((axis) => Array.from({ length: 24 }, (_, rank) => cycled(rank, [0, axis + 1])));
  const rings = ringCycles.map((places, axis) =>
    Array.from(
      { length: 72 },
      (_, ring) => 3 * cycled(Math.floor(ring / 3), places) + ((ring + Number(axis === 0)) % 3),
    ),
  );
  // The tables shift by one digit per axis, so the one with spin meets the first ring on axis 0,
  // the third on axis 1 and the second on axis 2.
  return (key, axis) =>
    corners[axis]![Math.floor(key / 72 ** 3)]! * 72 ** 3 +
    rings[axis]![Math.floor(key / 72 ** 2) % 72]! * 72 ** 2 +
    rings[(axis + 1) % 3]![Math.floor(key / 72) % 72]! * 72 +
    rings[(axis + 2) % 3]![key % 72]!;
}

const gear: ListedPuzzle = {
  label: 'gear-solver',
  moveNames: [...'URF'].flatMap((face) => amounts.map((amount) => face + amount)),
  movesPerAxis: amounts.length,
  maxDistance: GEAR_DISTANCE_COUNTS.length - 1,
  states: lazy(() => {
    // Reads gear itself, so this must not run before the constant is assigned.
    const size = GEAR_DISTANCE_COUNTS.reduce((sum, count) => sum + count);
    const moveCount = gear.moveNames.length;
    const step = keyStepper();
    const moved = new Uint16Array(size * moveCount);
    const numbers = new Map([[0, 0]]);
    // A Map loop also visits entries added while it runs, which makes the map its own
    // breadth-first queue.
    for (const [key, state] of numbers) {
      for (let move = 0, next = key; move < moveCount; move++) {
        // Each move is one step beyond the previous one, and a new axis starts again from the key.
        // Twelve steps come full circle, so one step (U') is undone by eleven (U).
        next = step(move % amounts.length === 0 ? key : next, Math.floor(move / amounts.length));
        const number = numbers.get(next) ?? numbers.size;
        if (number === numbers.size) numbers.set(next, number);
        moved[state * moveCount + move] = number;
      }
    }
    return listStates(gear, size, (state, move) => moved[state * moveCount + move]!);
  }),
};

export const gearStates = gear.states;

export const generateGearTimerScramble = (rng: () => number = Math.random): string =>
  competitionScramble(gear, 0, 4, rng);

export const generateGearBySteps = (lo: number, hi: number, rng: () => number): string =>
  scrambleInBand(gear, lo, hi, rng) || "U' U";

export const gearDistance = (text: string): number => distanceAfter(gear, text);
