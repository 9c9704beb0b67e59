/*
 * Holds the piece model against the sticker model, which computes the same turns in another way,
 * and then checks inverses and the strict reader.
 */
import { expect, test } from 'vitest';
import { faceletCubeFromScramble, toFaceletString } from '../cube/facelet-cube.ts';
import { faceletsToCubie } from '../cube/facelet-cubies.ts';
import {
  applyCubieMoves,
  CUBIE_MOVE_NAMES,
  formatCubieMoves,
  invertCubieMoves,
  invertCubieState,
  isCubieStateSolved,
  multiplyCubieStates,
  parseCubieMoves,
  solvedCubieState,
} from './cubie-state.ts';

const stateAfter = (text: string) => applyCubieMoves(solvedCubieState(), parseCubieMoves(text));
const scramble = "R U2 F' D L2 B U' R2 F D' L B2";

// The single names test each move's table on its own; the scramble tests how they combine.
test('every move does to the pieces what it does to the stickers', () => {
  for (const text of [...CUBIE_MOVE_NAMES, scramble])
    expect(stateAfter(text), text).toEqual(faceletsToCubie(toFaceletString(faceletCubeFromScramble(3, text))));
});

// The first result shows that the scramble leaves the cube unsolved, so the second is no trivial
// pass.
test('the inverse of a state is the state of the inverse moves, and undoes it', () => {
  const state = stateAfter(scramble);
  const inverse = invertCubieState(state);
  expect(inverse).toEqual(stateAfter(formatCubieMoves(invertCubieMoves(parseCubieMoves(scramble)))));
  expect([state, multiplyCubieStates(state, inverse)].map(isCubieStateSolved)).toEqual([false, true]);
});

// Numbers are face × 3 + k: R is 3, U' is 0 + 2, F2 is 6 + 1. The refused words are ones that the
// sticker reader accepts.
test('reads plain face turns between any blanks, and nothing else', () => {
  expect([" R \t U'  F2 ", '', '  '].map(parseCubieMoves)).toEqual([[3, 2, 7], [], []]);
  for (const token of ['r', "U2'", 'R3', 'x', 'M'])
    expect(() => parseCubieMoves(`R ${token}`)).toThrow(`Bad move token: ${token}`);
});
