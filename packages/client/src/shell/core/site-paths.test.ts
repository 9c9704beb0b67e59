/*
 * Checks a table of addresses against the in-app rule, all resolved from one site.
 */
import { expect, test } from 'vitest';
import { isInAppSitePath } from './site-paths.ts';

// The cut-off escape makes decoding throw, which counts as inside.
test.each([
  ['https://www.site.example/zh/music/', true],
  ['https://site.example/music', true],
  ['/alg/sq1/pbl', true],
  ['/pets?pet=clawd', true],
  ['/%E0%A4%A', true],
  ['/pets?pet=other', false],
  ['/musical', false],
  ['https://example.org/music', false],
])('%s belongs inside the app: %s', (href, inside) => {
  expect(isInAppSitePath(href, 'https://www.site.example')).toBe(inside);
});
