/*
 * Checks the counting of cubes that fit a sticker pattern against known numbers, then draws from
 * those counts and tests the results. One seeded source serves the whole file, so each draw
 * depends on the ones before it.
 */
import { CubieCube, SOLVED_FACELET } from '@tavrinel/puzzle-math/library-cubie.ts';
import { createRandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { expect, test } from 'vitest';
import { calcPattern, genPattern, genPatternGroup } from './pattern-sampler.ts';

const random = createRandomSource();
random.setSeed(0, 'patterns');

const anything = '?'.repeat(54);
const orientedTop = 'UUUUUUUUU???RRRRRR???FFFFFFDDDDDDDDD???LLLLLL???BBBBBB';

// Even and odd orders are counted apart because corners and edges must agree in parity. Four free
// pieces have 24 orders, 12 of each kind.
test.each([
  [SOLVED_FACELET, [1, 0], [1, 0]],
  [orientedTop, [12, 12], [12, 12]],
  [anything, [20160 * 3 ** 7, 20160 * 3 ** 7], [239500800 * 2 ** 11, 239500800 * 2 ** 11]],
])('%s is filled in so many even and odd ways', (pattern, corners, edges) => {
  const counts = calcPattern(pattern);
  expect([counts.corners.counts, counts.edges.counts]).toEqual([corners, edges]);
  const drawn = genPattern(random, counts);
  expect(drawn).toMatch(new RegExp(pattern.replaceAll('?', '.')));
  expect((new CubieCube().fromFacelet(drawn) as CubieCube).verify()).toBe(0);
});

test('every matching cube is drawn, and an impossible pattern is refused', () => {
  const counts = calcPattern(orientedTop);
  // Even with even and odd with odd: 12 × 12 + 12 × 12 = 288.
  expect(new Set(Array.from({ length: 3000 }, () => genPattern(random, counts))).size).toBe(288);
  expect(() => genPattern(random, calcPattern('U'.repeat(54)))).toThrow('no cube matches the pattern');
});

test.each([
  [orientedTop.replaceAll('?', '-'), 288n],
  [anything, 43252003274489856000n],
])('the group of %s has its known size', (pattern, size) => {
  expect(genPatternGroup(random, pattern).size(true)).toBe(size);
});
