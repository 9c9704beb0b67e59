import { expect, test } from 'vitest';
import { normalizeScrambleText } from './scramble-text.ts';

test.each([
  ...[...'\u2018\u2019\u02BC\u2032\u00B4\u0060\uFF07'].map((prime) => [` R${prime} U2${prime} `, "R' U2'"]),
  ['R\u00A0U\u202FF\u3000D', 'R U F D'],
  ["3x3: R'\n2x2: U ", "3x3: R'\n2x2: U"],
  ['(1,0) / (-3,3) UR3+ ALL2-', '(1,0) / (-3,3) UR3+ ALL2-'],
])('the scramble %j', (text, read) => {
  expect(normalizeScrambleText(text)).toBe(read);
});
