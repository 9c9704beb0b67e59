/*
 * Pins the sticker codes that named masks give on a 3x3x3, and checks that the menus offer nothing
 * that cannot be resolved. The helpers turn a name into a mask function, put it on a real cube,
 * apply moves and read the codes back as three groups of nine digits. The digits are the FM_
 * codes: 0 regular, 1 dim, 2 ignored, 3 oriented.
 */
import { expect, test } from 'vitest';
import { Cube } from '../cube/cube.ts';
import { faceletDisplayColor, mergeStickeringMaskFns, type StickeringMaskFn } from './facelet-codes.ts';
import {
  cubeImageMaskForStickering,
  cubeImageStageGroups,
  stickeringGroupsFor,
  stickeringSelectGroupsFor,
  stickeringValueForVcMask,
  VC_MASK_LABEL,
} from './mask-menus.ts';
import { resolveStageMaskFn } from './stage-masks.ts';
import { stickeringMaskFn } from './stickerings.ts';

/** U, F and D. */
function codes(maskFn: StickeringMaskFn | undefined, moves = ''): string {
  const cube = new Cube(3);
  cube.twister.setup(moves);
  const all = cube.serializeStickering(maskFn!).join('');
  return [0, 18, 27].map((start) => all.slice(start, start + 9)).join(' ');
}
const maskOf = (name: string, orientation = '') =>
  stickeringMaskFn(3, name, orientation) ?? resolveStageMaskFn(3, name, orientation);

test.each([
  ['OLL', '', '000000000 222111111 111111111'],
  ['Cross', '', '222202222 222212202 202000202'],
  ['F2L', 'x2', '000000000 000000222 222222222'],
  ['F2L', 'x', '222000000 000000000 000000222'],
  ['EO', '', '232303232 222303222 232303232'],
  ['CMLL', '', '020222020 020121121 121121121'],
  ['fl', '', '222202222 222212000 000000000'],
  ['fl', 'x2', '000000000 000212222 222222222'],
])('%s held %j', (name, orientation, expected) => expect(codes(maskOf(name, orientation))).toBe(expected));

test('a mask follows the pieces, and merged masks show the most', () => {
  // R carries F's right column, 2 0 0 under this mask, up to U, whose rows then end in 2, 0 and 0.
  expect(codes(maskOf('F2L'), 'R')).toBe('222220220 220000000 000000002');
  // F's top row is ignored by both masks and stays 2; below it F2L's regular beats OLL's dim and
  // gives 0.
  expect(codes(mergeStickeringMaskFns([maskOf('OLL'), undefined, maskOf('F2L')]))).toBe(
    '000000000 222000000 000000000',
  );
  // Plain objects inherit a member called constructor, so this name shows that the lookups ignore
  // inherited members.
  expect(['', 'full', 'custom', 'constructor'].map((name) => maskOf(name)).filter(Boolean)).toEqual([]);
});

test.each([2, 3, 4, 5, 6, 7, 8, 9])('all that the menu of order %i offers exists', (order) => {
  const names = stickeringSelectGroupsFor(order).flatMap(({ items }) => items);
  // These two are menu entries without a mask of their own, and they come first because the
  // Stickering group does.
  expect(names.filter((name) => !(stickeringMaskFn(order, name) ?? resolveStageMaskFn(order, name)))).toEqual([
    'full',
    'custom',
  ]);
});

test('the menu lists each step once', () => {
  expect(cubeImageStageGroups(3)[0]?.items.slice(0, 8).join()).toBe('fl,oell,ocell,f2b,line,wv,vh,112');
  expect(stickeringSelectGroupsFor(3).filter(({ items }) => items.includes('fl'))).toEqual([
    { group: 'LBL', items: ['Daisy', 'fl'] },
  ]);
  expect([
    stickeringGroupsFor(1),
    cubeImageMaskForStickering(3, 'OLL'),
    cubeImageMaskForStickering(4, '2x2x2'),
  ]).toEqual([[], 'oll', '']);
});

test('dim colours are the same flat and in 3D', () => {
  const { instancedRenderer } = new Cube(3);
  // Code 1 is dim: EE0000 halves to 770000, while white becomes dddddd instead of half its value.
  instancedRenderer.setStickering(() => 1);
  const solid = ['U', 'R'].map((key) => `#${instancedRenderer.resolveStickerColor(0, key).getHexString()}`);
  expect([solid, ['#FFFFFF', '#EE0000'].map((color) => faceletDisplayColor(1, color))]).toEqual([
    solid,
    ['#dddddd', '#770000'],
  ]);
  expect(solid).toEqual(['#dddddd', '#770000']);
});

// The third case has a twin, Cross, but the menu of order 2 does not list it, so the mask keeps
// its own name.
test.each([
  [3, 'oll', 'OLL'],
  [3, 'fl', 'fl'],
  [2, 'cross', 'cross'],
])('in the menu of order %i the mask %s stands as %s', (order, mask, value) => {
  expect([stickeringValueForVcMask(order, mask), VC_MASK_LABEL.has(mask)]).toEqual([value, true]);
});
