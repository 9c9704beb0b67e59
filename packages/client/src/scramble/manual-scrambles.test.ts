/*
 * Checks how pasted text is split into scrambles, by round trip and by awkward lists.
 */
import { expect, test } from 'vitest';
import { bulkListText } from './bulk/bulk-scrambles.ts';
import { parseManualScrambles } from './manual-scrambles.ts';

// Two of these contain line breaks, so only the list numbers can hold their rows together.
test('a list of bulk scrambles gives each of them back', () => {
  const scrambles = [
    "3Rw U2 R'",
    '(1,0)/ (3,-3)/',
    '1,0/3,3/',
    "R++ D-- U'\nR-- D++ U",
    "2x2: R U'\n3x3: F2 D",
    '/(3,0)',
  ];
  expect(parseManualScrambles(bulkListText(scrambles))).toEqual(scrambles);
});

// "10/-33" and "1.5 R" begin with digits yet are no list numbers: one lacks the mark, the other
// has a digit behind it.
test.each([
  ['1. R U\r\n 2.F D\n\n10） L2,\n11、B', ['R U', 'F D', 'L2,', 'B']],
  ['Round 1\nHeat 2\n1)\nR U\n2)', ['Round 1', 'Heat 2', 'R U']],
  ['1) R U\n2) F D\r\n \r\nExtra\n1) L', ['R U', 'F D', 'Extra', 'L']],
  ['1) (1, 0) / (3,\n3) / (0, 3)\n2) /', ['(1, 0) / (3,\n3) / (0, 3)', '/']],
  ['3Rw U\n1,0/\n(1,0)/\n10/-33\n2\n1.5 R', ['3Rw U', '1,0/', '(1,0)/', '10/-33', '2', '1.5 R']],
])('the list %j', (text, scrambles) => {
  expect(parseManualScrambles(text)).toEqual(scrambles);
});
