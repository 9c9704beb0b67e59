import { expect, test } from 'vitest';
import { siteHost } from '../../base/site-host.ts';
import { isInAppSitePath } from './site-paths.ts';

test.each([
  [`https://www.${siteHost}/zh/music/`, true],
  ['/alg/sq1/pbl', true],
  ['/pets?pet=clawd', true],
  ['/%E0%A4%A', true],
  ['/pets?pet=other', false],
  ['/musical', false],
  ['https://example.org/music', false],
])('%s belongs inside the app: %s', (href, inside) => {
  expect(isInAppSitePath(href)).toBe(inside);
});
