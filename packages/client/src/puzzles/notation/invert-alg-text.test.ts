/*
 * Checks readable and empty text, and that an unclosed group yields an empty string.
 */
import { expect, test } from 'vitest';
import { invertAlgText } from './invert-alg-text.ts';

test.each([
  ["R U R'", "R U' R'"],
  ['', ''],
  ['R (U', ''],
])('%j is undone by %j', (text, inverse) => expect(invertAlgText(text)).toBe(inverse));
