/*
 * Applies each slice and its two turns plus the inverted rotation from `sliceToPair` to a cube
 * model and compares the whole transformations.
 */
import { experimental3x3x3KPuzzle as cube } from '@tavrinel/vortal/puzzles/cube3x3x3.ts';
import { expect, test } from 'vitest';
import { SLICE_PAIRS, sliceToPair } from './slice-pairs.ts';

test.each(SLICE_PAIRS.map(({ slice }) => slice))('%s is its two turns and then their rotation', (slice) => {
  const { a, b, rotation } = sliceToPair(slice)!;
  expect(cube.algToTransformation(`${a} ${b} ${rotation}`).isIdentical(cube.algToTransformation(slice))).toBe(true);
});
