/*
 * Checks what lists made from one another are known to share, and that each different addition
 * gets a list of its own even when room was prepared.
 */
import { expect, test } from 'vitest';
import { appended, knownSharedLength, prepareToAppend } from './appended-lists.ts';

const origin = [1, 2, 3];
const [longer, sibling] = [appended(origin, [4]), appended(origin, [5, 6])];

test.each([
  ['its origin', origin, 3],
  ['another of the same origin', sibling, 3],
  ['one made of it', appended(longer, [7]), 4],
  ['one made of a list that only begins alike', appended([1, 2, 9], [4]), 0],
])('a list shares with %s no more than is certain', (_name, other, shared) => {
  expect([knownSharedLength(longer, other), knownSharedLength(other, longer)]).toEqual([shared, shared]);
});

test('a list made ready for one more keeps its items, and gives a list of its own to each that is added', () => {
  prepareToAppend(origin);
  const lists = [[7], [8], [8, 9]].map((more) => appended(origin, more));
  expect(lists).toEqual([
    [1, 2, 3, 7],
    [1, 2, 3, 8],
    [1, 2, 3, 8, 9],
  ]);
  expect(origin).toEqual([1, 2, 3]);
  // The last list made from `origin` is remembered, so the same request returns that very list.
  expect(appended(origin, [8, 9])).toBe(lists[2]);
});
