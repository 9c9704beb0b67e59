/*
 * Pins down how range-thumbs corrects a key's value, picks a thumb for a press and turns a share
 * into a value.
 */
import { expect, test } from 'vitest';
import { nearerThumb, rangeAfterKey, valueAt } from './range-thumbs.ts';

/**
 * Lacks 9, which is as near to 8 as to 10, so the direction decides: from 10 it lands on 8.
 */
const gapAtNine = [0, 1, 2, 3, 4, 5, 6, 7, 8, 10];

test.each([
  [gapAtNine, [2, 10], 1, 9, [2, 8]],
  [gapAtNine, [2, 8], 1, 9, [2, 10]],
  [[4, 6], [4, 6], 0, 5, [6, 6]],
  [[3, 5, 9], [3, 9], 1, 8, [3, 9]],
  [[], [4, 4], 0, 5, [4, 4]],
  [undefined, [4, 4], 1, 3, [4, 4]],
] as const)('among %j, the range %j with thumb %d sent to %d becomes %j', (allowed, range, thumb, proposed, next) => {
  expect(rangeAfterKey({ min: 0, max: 10, allowed }, range, thumb, proposed)).toEqual(next);
});

test('thumbs on one spot part to the side of the press, and a scale of one value has no other', () => {
  expect([0.4, 0.5, 0.6].map((share) => nearerThumb({ min: 0, max: 10 }, [5, 5], share))).toEqual([0, 0, 1]);
  expect([-1, 0.7, 2].map((share) => valueAt({ min: 3, max: 3 }, share))).toEqual([3, 3, 3]);
});
