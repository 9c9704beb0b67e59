/*
 * Sets each registered case up by running its algorithm backwards on a solved cube, then asks the
 * recognizers for its id. They take their signatures from the same algorithms, so that round trip
 * can't show a case filed under its neighbour's name; the second algorithms and the PLL list
 * written out by hand serve for that. The solutions are then run to their end.
 */
import { expect, test } from 'vitest';
import { faceletCubeFromScramble } from '../cube/facelet-cube.ts';
import { invertAlgText } from '../notation/invert-alg-text.ts';
import { recognizeOllCase, recognizePllCase } from './case-recognition.ts';
import { scrambleToFacelets } from './packed-cubie.ts';
import { OLL_RECOGNITION_CASES, PLL_RECOGNITION_SCRAMBLES } from './recognition-cases.ts';
import { isStageSolved } from './stage-masks.ts';

const turns = ['', 'U', 'U2', "U'"];
const cubeAfter = (...texts: string[]) => faceletCubeFromScramble(3, texts.join(' '));

test('every OLL is known from all four sides, on any colour, and by its second algorithm', () => {
  for (const [id, { alg, alg2 }] of Object.entries(OLL_RECOGNITION_CASES)) {
    for (const turn of turns) {
      const found = recognizeOllCase(cubeAfter('x y', invertAlgText(alg), turn));
      expect(found?.case).toBe(id);
      // `auf` counts clockwise turns, so it is also the place in `turns`: 3 stands for U'.
      const solved = cubeAfter(invertAlgText(alg), turn, turns[found!.auf]!, alg);
      expect(recognizeOllCase(solved)?.case, `${id} ${turn}`).toBe('skip');
    }
    if (!alg2) continue;
    expect(recognizeOllCase(cubeAfter(invertAlgText(alg2)))?.case).toBe(id);
    // Recognition looks at the top layer only, so harm done further down has to be sought
    // separately.
    expect(isStageSolved('f2l', scrambleToFacelets(alg2)!), id).toBe(true);
  }
});

test('every PLL is known from all four sides, and solved by the algorithm for that side', () => {
  for (const [id, solutions] of Object.entries(PLL_RECOGNITION_SCRAMBLES)) {
    const setUp = invertAlgText(solutions.noAuf);
    for (const [side, alg] of Object.entries(solutions)) {
      const turn = side === 'noAuf' ? '' : side;
      for (const before of turns) expect(recognizePllCase(cubeAfter('z', before, setUp, turn))?.case).toBe(id);
      // An algorithm may leave the top layer turned, so one of the four last turns has to finish
      // the cube.
      const ends = turns.map((last) => scrambleToFacelets(`${setUp} ${turn} ${alg} ${last}`)!);
      expect(
        ends.some((facelets) => isStageSolved('solved', facelets)),
        `${id} ${side}`,
      ).toBe(true);
    }
  }
});

// Each of these undoes its neighbour, so a table that mistakes a case for its solution swaps their names.
test.each([
  ['Aa', "x R' U R' D2 R U' R' D2 R2 x'"],
  ['Ab', "x R2 D2 R U R' D2 R U' R x'"],
  ['Ua', "R U' R U R U R U' R' U' R2"],
  ['Ub', "R2 U R U R' U' R' U' R' U R'"],
  ['Ga', "R2 U R' U R' U' R U' R2 U' D R' U R D'"],
  ['Gb', "R' U' R U D' R2 U R' U R U' R U' R2 D"],
  ['Gc', "R2 U' R U' R U R' U R2 U D' R U' R' D"],
  ['Gd', "R U R' U' D R2 U' R U' R' U R' U R2 D'"],
])('%s is the case that solvers call so', (id, alg) => {
  expect(recognizePllCase(cubeAfter(invertAlgText(alg)))?.case).toBe(id);
});

const sune = "R U2 R' U' R U' R'";
const t = invertAlgText(PLL_RECOGNITION_SCRAMBLES.T!.noAuf);

// Expected are OLL, then PLL. After U' one more U shows the case as registered, after U three
// more. A solved layer counts as `skip` with `auf` 0 even when turned.
test.each([
  ['U', { case: 'skip', auf: 0 }, { case: 'skip', auf: 0 }],
  [`${sune} U'`, { case: 'OLL 27', auf: 1 }, undefined],
  [`${t} U`, { case: 'skip', auf: 0 }, { case: 'T', auf: 3 }],
  ['R', undefined, undefined],
])('after %s', (scramble, oll, pll) => {
  expect([recognizeOllCase(cubeAfter(scramble)), recognizePllCase(cubeAfter(scramble))]).toEqual([oll, pll]);
});
