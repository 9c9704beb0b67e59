/*
 * Reads a text under one puzzle's spec and writes the moves back, expecting undefined when the
 * text is refused and an empty string when it holds no moves.
 */
import { expect, test } from 'vitest';
import { formatSquareFamilyMove, parseSquareFamilyMoves, SQUARE_FAMILY_SPECS } from './square-family-notation.ts';

test.each([
  ['sq4', '(1,0) / (-3, 3)', '(1,0) / (-3,3)'],
  ['sq4', '(11,-10)', '(-9,10)'],
  ['sq4', '13', undefined],
  ['sq2', '13 / -2', '(1,3) / (-2,0)'],
  ['sq2', '-6-1/', '(6,-1) /'],
  ['sq2', '123', undefined],
  ['sq2', '(1,0) x', undefined],
  ['sq2', '// nothing', ''],
] as const)('the %s reads %s as %s', (kind, text, moves) => {
  expect(parseSquareFamilyMoves(text, SQUARE_FAMILY_SPECS[kind])?.map(formatSquareFamilyMove).join(' ')).toBe(moves);
});
