/*
 * Plays moves on a sticker model of the cube and feeds the stickers to the functions for progress,
 * case recognition and move texts. Expected results are written out, or reached by other moves
 * that must lead to the same stickers. One library serves all the tests, so they share its seed
 * and its properties.
 */
import { CubieCube, SOLVED_FACELET } from '@tavrinel/puzzle-math/library-cubie.ts';
import { faceletsOf, stickerCube } from '@tavrinel/puzzle-math/sticker-fixtures.ts';
import { expect, test } from 'vitest';
import { createScrambleLibrary } from '../library.ts';
import { parseScramble } from '../parse-scramble.ts';
import {
  getConjMoves,
  getPrettyMoves,
  getPrettyReconstruction,
  getScrambledState,
  moveSeq2str,
  type TimedMove,
} from './move-texts.ts';
import { getIdentData, getProgress, getStepCount, getStepProgress, identStep } from './step-progress.ts';

const { getScramble, setSeed, context } = createScrambleLibrary();
const cube = stickerCube(3);
const after = (moves: string) => faceletsOf(cube.after(moves));
const methods = ['cfop', 'fp', 'cf4op', 'roux', 'cf4o2p2', 'cf3zb', 'n'];

test.each([
  ['', [0, 0, 0, 0, 0, 0, 0]],
  ["R2 U R U R' U' R' U' R' U R'", [1, 1, 1, 1, 1, 1, 1]],
  ["R' F R' B2 R F' R' B2 R2", [1, 1, 1, 2, 2, 1, 1]],
  ["R U R' U R U2 R'", [2, 1, 2, 2, 3, 1, 1]],
  ["F R U R' U' F'", [2, 1, 2, 2, 4, 2, 1]],
  ["R U R' U2 R U R' L' U L U2 L' U' L", [3, 2, 4, 3, 6, 3, 1]],
  ["R U F D2 L' B U2 R F' D", [4, 2, 7, 4, 9, 6, 1]],
])('after "%s" the methods have %j steps left, any way up', (moves, left) => {
  // Turning the whole cube must change nothing, as stickers are compared only with each other.
  for (const hold of ['', 'z2', "x y'"]) {
    expect(methods.map((method) => getProgress(after(`${moves} ${hold}`), method))).toEqual(left);
  }
});

test('single steps, and names that are none', () => {
  const crossOnTop = after("R' D R F' D2 F");
  // The solved cross lies on U. The first three ways have D, R and B at the bottom and miss it;
  // the fourth has U there.
  expect([getStepProgress('cross', crossOnTop, 3), getStepProgress('cross', crossOnTop, 4)]).toEqual([1, 0]);
  expect([getStepProgress('pll', new CubieCube()), getStepProgress('pll', after('U'))]).toEqual([0, 1]);
  expect([getStepCount('cf4op'), getStepCount('constructor')]).toEqual([7, 0]);
  // The chain passes on only null or undefined, so all three calls must find nothing. Plain
  // objects inherit the name "constructor", which makes it a telling key.
  expect(
    getProgress(SOLVED_FACELET, 'x') ?? identStep('x', SOLVED_FACELET) ?? getIdentData('constructor'),
  ).toBeUndefined();
  // 21 is the solved layer, listed after the 21 real cases; after R U no face shows an oriented
  // last layer, hence -1.
  expect([identStep('PLL', SOLVED_FACELET), identStep('PLL', after('R U'))]).toEqual([21, -1]);
});

test.each([
  ['PLL', 'pll', 21, 1],
  ['OLL', 'oll', 58, 1],
  ['COLL', 'coll', 43, 1],
  ['ZBLL', 'zbll', 493, 7],
  ['C2CLL', '222eg0', 40, 1],
])('%s knows each case that %s makes, on any face', (family, type, count, step) => {
  setSeed(family);
  const cases = Array.from({ length: count }, (_, index) => index).filter((index) => index % step === 0);
  // Two neighbouring corners twisted in place leave a second layer solved, and seen from that one U-2 is T-4.
  const expected = cases.map((index) => (family === 'C2CLL' && index === 29 ? 25 : index));
  expect(cases.map((index) => identStep(family, after(getScramble(type, 0, index, 6))))).toEqual(expected);
});

test('moves of any size are read, the rest passed over', () => {
  context.properties.setProp('preScr', 'f');
  // The f of preScr comes first, M becomes a wide L turn and an L turn back, and the question mark
  // yields nothing.
  expect(parseScramble("Rw2 3Uw' ? x M 2-3Fw L&sup3;", 'URFDLB', context.properties).join(' ')).toBe(
    '2,2,1,-1 1,2,2,-1 0,3,3,-1 1,-1,-1,-1 4,2,1 4,1,3 2,2,1,3 4,3,1,-1',
  );
});

// Rotations change what later letters mean: x brings the front face up, so U turns F, and after y
// the old top is on the right, so R turns U.
test.each([
  ["R U2 F'", "R U2 F'"],
  ['x U y R', 'F U'],
  ['Rw U', 'L F'],
  ["M' U", "R' L F"],
  ['2-2Rw U', "R' L F"],
])('the scramble %s leaves the pieces as %s does', (scramble, turns) => {
  expect(getScrambledState(['333', scramble], true)).toBe(after(turns));
  expect(getScrambledState(['444', scramble])).toBeUndefined();
});

const timed = (text: string) =>
  text.split(' ').map((item): TimedMove => [item.split('@')[0]!.padEnd(2), Number(item.split('@')[1])]);

// Opposite turns 100 apart join into a slice, 101 apart do not. A slice moves the centres, so U is
// written F after M. Cancelled turns vanish before their neighbours merge: R U U' R gives R2, one
// move.
test.each([
  ["R@0 L'@100 U@300", 'M F ', 2],
  ["R@0 L'@101", "R L'", 2],
  ["U'@0 D@10 F@300", "E'L ", 2],
  ["F@0 B'@10 U@300", "S'L ", 2],
  ['U@0 U@200', 'U2', 1],
  ["R@0 U@200 U'@400 R@600", 'R2', 1],
])('%s is written "%s"', (moves, text, count) => {
  expect(getPrettyMoves([timed(moves)])).toEqual([[text, count]]);
  expect(moveSeq2str(timed(moves))).toBe(moves);
});

test('a reconstruction names its steps, and keeps to the way a slice has left the centres', () => {
  // The lists run in solving order, cf first, although the method names its last step first. The
  // slice of the first list still renames the U of the second.
  expect(getPrettyReconstruction([timed("R@0 L'@50"), timed('U@500 R2@700'), []], 'fp')).toEqual({
    prettySolve: 'M // cf 1 move(s)\nFR2 // op 2 move(s)\n\n',
    totalMoves: 3,
  });
});

test('turns are renamed for the cube as the moves before every scramble hold it', () => {
  context.properties.setProp('preScr', 'x y');
  const upright = getConjMoves(context.properties, "R U2 F'");
  // Renamed moves and then the rotations must equal the rotations and then the moves: x y brings
  // the old top to the right, so R becomes U.
  expect(after(`${upright} x y`)).toBe(after("x y R U2 F'"));
  expect(getConjMoves(context.properties, upright, true)).toBe("R U2 F'");
});
