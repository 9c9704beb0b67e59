/** Random-state scrambles of the master tetraminx: the edges are paired, then wide turns solve it like a pyraminx. */
import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import { createMoveHash, type MoveTable, setNOri } from '@tavrinel/puzzle-math/permutations.ts';
import { createPrun, getPruning, pruningTable, Searcher } from '@tavrinel/puzzle-math/pruning-search.ts';
import { orientationNumber } from '@tavrinel/puzzle-math/tracked-pieces.ts';
import { randomBelow } from '../random-below.ts';
import { randomEvenPermutation } from '../random-permutation.ts';
import { solveInTwoPhases, type TwoPhases } from '../two-phases.ts';
import { moveNames, solvedState, type TetraminxState, turn, WIDE_TURNS } from './model.ts';
import { createPairing } from './pairing.ts';

/** Numbers what wide turns make of one aspect of the solved puzzle. */
function coordinate(keyOf: (state: TetraminxState) => number) {
  const [rows, indexOf] = createMoveHash(solvedState, [0, 1, 2, 3], keyOf, turn);
  const moves: MoveTable = rows.map((row) => Int32Array.from(row));
  const distances = pruningTable(indexOf.size);
  createPrun(distances, 0, indexOf.size, 14, moves, WIDE_TURNS, 2);
  return { moves, distances, of: (state: TetraminxState) => indexOf.get(keyOf(state))! };
}

/** The first call builds the tables. */
export const masterTetraminxSearch = lazy((): TwoPhases<TetraminxState> => {
  const edgeDigits = (mp: readonly number[], digitOf: (half: number) => number) => mp.slice(0, 6).map(digitOf);
  const places = coordinate(({ mp, cp }) =>
    orientationNumber([cp.indexOf(0), ...edgeDigits(mp, (half) => half % 6)], 6),
  );
  const twists = coordinate(({ mp, co }) =>
    orientationNumber([...co, ...edgeDigits(mp, (half) => Number(half >= 6))], 3),
  );
  const finish = new Searcher<number>(
    null,
    (state) => Math.max(getPruning(places.distances, state >> 12), getPruning(twists.distances, state & 4095)),
    (state, axis) => (places.moves[axis]![state >> 12]! << 12) | twists.moves[axis]![state & 4095]!,
    WIDE_TURNS,
    2,
  );
  return {
    moveNames,
    candidates: 22,
    turn,
    phase1: createPairing(),
    phase2: (state, limit) => finish.solve((places.of(state) << 12) | twists.of(state), 0, limit),
  };
});

function randomState(): TetraminxState {
  const co = Array.from({ length: 4 }, () => randomBelow(3));
  const flips = setNOri([], randomBelow(32), 6, -2);
  const halves = randomEvenPermutation(6).map((edge, place) => edge + 6 * flips[place]!);
  const mp = [...halves, ...halves.map((half) => (half + 6) % 12)];
  return { co, mp, wp: randomEvenPermutation(12), cp: randomEvenPermutation(4) };
}

/** The solution of a random state leads from solved to that state's inverse, which is as random. */
export const randomMasterTetraminxScrambleString = (): string =>
  solveInTwoPhases(masterTetraminxSearch(), randomState());
