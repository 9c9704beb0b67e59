/*
 * Checks the way from stickers to pieces against the puzzle library's own model of the same
 * scramble, then paints single stickers of a solved cube to bring out each message in turn.
 */
import { experimental3x3x3KPuzzle } from '@tavrinel/vortal/puzzles/cube3x3x3.ts';
import { cubiePiecesFromPatternData } from '@tavrinel/vortal/puzzles/cube3x3x3-piece-order.ts';
import { expect, test } from 'vitest';
import { faceletCubeFromScramble, toFaceletString } from './facelet-cube.ts';
import { faceletsToCubie, validateFacelets } from './facelet-cubies.ts';

/**
 * Nine stickers a face, so U is 0 to 8, R 9 to 17, F 18 to 26, D 27 to 35, L 36 to 44 and B 45 to
 * 53.
 */
const solved = [...'URFDLB'].map((face) => face.repeat(9)).join('');
const painted = (letters: Record<number, string>) => [...solved].map((letter, at) => letters[at] ?? letter).join('');

// Lower-case colour letters with blanks between them must read the same, since the centres alone
// define the colours.
test('stickers in any letters give the pieces that the puzzle model has', () => {
  const scramble = "D2 L2 F' U2 B L F2 D R2 B' R U' L' B2 R F' U";
  const stickers = toFaceletString(faceletCubeFromScramble(3, scramble));
  const inColors = stickers.replace(/./g, (face) => `${'wrgyob'['URFDLB'.indexOf(face)]} `);
  const { patternData } = experimental3x3x3KPuzzle.defaultPattern().applyAlg(scramble);
  expect(faceletsToCubie(inColors)).toEqual(cubiePiecesFromPatternData(patternData));
  expect(validateFacelets(inColors)).toBeUndefined();
});

// The rows follow the order of the checks, so each text must pass all those before its own. That
// is why most paint a second or third sticker: it keeps nine of each colour. With F, U, R on
// corner 0 the U sticker is at index 1, a twist of 1.
test.each([
  [solved.slice(1), 'facelet length 53, expected 54'],
  [painted({ 7: 'X' }), "facelet 7 char 'X' not in centers 'URFDLB'"],
  [painted({ 7: 'R' }), 'facelet color counts != 9 each'],
  [painted({ 8: 'R', 10: 'U' }), 'corner 0: no U/D sticker found'],
  // White and yellow exchanged between two corners: their side colours alone would pass for solved.
  [painted({ 8: 'D', 29: 'U' }), 'corner 0: no matching piece for colors (1,2)'],
  [painted({ 10: 'D', 28: 'R' }), 'edge 0: no matching piece'],
  [painted({ 9: 'F', 20: 'L', 41: 'R' }), 'corner permutation not bijective (some piece appears twice)'],
  [painted({ 10: 'F', 25: 'R' }), 'edge permutation not bijective (some piece appears twice)'],
  [painted({ 8: 'F', 9: 'U', 20: 'R' }), 'corner orientation sum 1 not divisible by 3 (one corner is twisted)'],
  [painted({ 5: 'R', 10: 'U' }), 'edge orientation sum 1 not divisible by 2 (one edge is flipped)'],
  [painted({ 10: 'F', 19: 'R' }), 'corner/edge permutation parity mismatch (single 2-cycle swap is impossible)'],
])('%s: %s', (text, message) => {
  expect(validateFacelets(text)).toBe(message);
});
