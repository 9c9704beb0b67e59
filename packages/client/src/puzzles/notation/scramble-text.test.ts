/*
 * Pins which signs become plain primes, minuses, brackets and blanks, and which texts must stay as
 * they are, such as a dash standing alone.
 */
import { expect, test } from 'vitest';
import { normalizeScrambleText } from './scramble-text.ts';

// The acute accent U+00B4 must be replaced before NFKC, which would split it into a blank and a
// combining mark.
test.each([
  ...[...'\u2018\u2019\u02BC\u2032\u00B4\u0060\uFF07'].map((prime) => [` R${prime} U2${prime} `, "R' U2'"]),
  ['R\u00A0U\u202FF\u3000D\tL\u2009B', 'R U F D L B'],
  ['（3，−3）／ (–1, ‑2)／', '(3,-3)/ (-1, -2)/'],
  ['R– D— R−− D–– R＋＋ D–\nR−', 'R-- D-- R-- D-- R++ D--\nR-'],
  ['UR3− ALL2– 1–2BL’', "UR3- ALL2- 1-2BL'"],
  ["3x3: R'\n2x2: U ", "3x3: R'\n2x2: U"],
  ...['(1,0) / (-3,3) UR3+ ALL2-', '– R U – F2', 'turn the top face twice –'].map((text) => [text, text]),
])('the scramble %j', (text, read) => {
  expect(normalizeScrambleText(text)).toBe(read);
});
