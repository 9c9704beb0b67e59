/*
 * Checks how Square-1 texts are read, printed and carried out on a state.
 */
import { expect, test } from 'vitest';
import {
  applySq1Token,
  formatScrambleForEvent,
  formatSq1,
  formatSq1Compact,
  isSq1Solved,
  sq1StateFromAlg,
} from './square1-state.ts';

// With no separator the first number gives up its last digit, so -33 reads as (-3, 3). Next to a
// rotation a turn keeps its zero: 10, not 1.
test.each([
  ['1/-33/0-3/', '(1, 0) / (-3, 3) / (0, -3) /', '1/-33/0-3/'],
  ["X2 z2'/ y", 'x2 z2 /', 'x2 z2 /'],
  ['/ 3 / x2 (1,0) // comment 5', '/ (3, 0) / x2 (1, 0)', '/3/ x2 10'],
  ['3 4/34/-3', '(3, 4) / (3, 4) / (-3, 0)', '34/34/-3'],
])('%j prints as %j and %j', (text, canonical, compact) => {
  expect([formatSq1(text), formatSq1Compact(canonical)]).toEqual([canonical, compact]);
});

test('only Square-1 scrambles are shown compactly', () => {
  expect(['sq1', '333'].map((event) => formatScrambleForEvent(event, '(1, 0) /'))).toEqual(['1/', '(1, 0) /']);
});

test.each([
  ...['', '/ /', '(6,0) (6,0)', '(12,0)', '(1,-25) (-1,1)', 'x2', 'y2 / y2 /', '(1,0) x2 (0,-1)'].map(
    (text) => [text, true] as const,
  ),
  ...['/', '(1,0)', '(6,6)', 'y2 /', '/ (6,6) / (6,6)'].map((text) => [text, false] as const),
])('%j is solved: %s', (text, solved) => expect(isSq1Solved(sq1StateFromAlg(text))).toBe(solved));

test('turns and slices carry the pieces, into a new state', () => {
  // The three rotations cancel, as 3 ^ 1 ^ 2 = 0. The strict comparison below then wants no grip
  // key at all, not even an undefined one.
  const turned = sq1StateFromAlg('z2 x2 y2 (1,-1)');
  expect(applySq1Token(turned, { kind: 'slice' })).toStrictEqual({
    pieces: [7, 0, 0, 1, 2, 2, 9, 9, 10, 11, 11, 12, 3, 4, 4, 5, 6, 6, 13, 13, 14, 15, 15, 8],
    sliceSolved: false,
  });
  // Slicing must not have altered the state it was given.
  expect(turned).toEqual(sq1StateFromAlg('(1,-1)'));
});
