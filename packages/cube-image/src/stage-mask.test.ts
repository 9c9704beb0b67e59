/*
 * Writes masks as groups of 0 and 1, one group per face in the order U, R, F, D, L, B, and
 * compares them with known pictures. It also holds the list of mask constants to the tables and
 * rules that define the masks.
 */
import { expect, test } from 'vitest';
import { stageMask } from './stage-mask.ts';
import { CUBE_IMAGE_MASKS } from './stage-mask-names.ts';
import { STAGE_MASK_RULES } from './stage-mask-rules.ts';
import { STAGE_MASK_TABLES } from './stage-mask-tables.ts';

const flags = (name: string, n: number) =>
  stageMask(name, n)
    .map((face) => face.map(Number).join(''))
    .join(' ');

// `cross_full` is another name for the rule `cross`.
test.each([
  ['cross_full', 3, '000000000 000010010 000010010 010111010 000010010 000010010'],
  ['els', 3, '010111010 000111011 000111110 110111111 000111111 000111111'],
  ['cmll', 3, '101000101 101111111 101101101 111111111 101111111 101101101'],
  ['xcross', 3, '000000000 000110110 000011011 011111010 000010010 000010010'],
  ['dr', 3, '111101111 000000000 000101000 111101111 000000000 000101000'],
  ['ff', 2, '0000 0000 0000 1111 0000 0000'],
  ['no_corner', 4, Array(6).fill('0110111111110110').join(' ')],
])('%s on size %i', (name, n, expected) => expect(flags(name, n)).toBe(expected));

test('the constants name exactly the masks there are, and none of those is empty', () => {
  const sizes = Object.entries(STAGE_MASK_TABLES).flatMap(([n, table]) =>
    Object.keys(table).map((name) => [name, Number(n)] as const),
  );
  // The rules are tried on size 5, where ends and inner lines are distinct; on a small cube some
  // would be empty. Sized masks are tried on their own size.
  const masks = [...sizes, ...Object.keys(STAGE_MASK_RULES).map((name) => [name, 5] as const)];
  expect(new Set(Object.values(CUBE_IMAGE_MASKS))).toEqual(new Set(masks.map(([name]) => name)));
  expect(masks.filter(([name, n]) => !flags(name, n).includes('1'))).toEqual([]);
});

// `constructor` is a property that plain objects inherit, so a lookup without an own-key check
// would find it.
test.each([
  ['center', 3],
  ['2x2x2', 4],
  ['constructor', 3],
])('%s is no mask of size %i', (name, n) => expect(() => stageMask(name, n)).toThrow(`invalid masking ${name}`));
