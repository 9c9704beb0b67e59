/*
 * Pins exact values and draw counts of the seeded generator, because a change in either would turn
 * a known seed text into a different scramble.
 */
import { expect, test } from 'vitest';
import { createRandomSource, Isaac } from './library-random.ts';
import { getNParity, getNPerm } from './permutations.ts';

test('the generator gives the published test vector', () => {
  const isaac = new Isaac();
  isaac.seed([]);
  const results = Array.from({ length: 512 }, () => isaac.rand() >>> 0);
  // Two blocks of 256 are drawn, each from entry 255 down to 0, so reversing puts entries 0 to 3
  // of the second block first.
  expect(results.reverse().slice(0, 4)).toEqual([0xf650e4c8, 0xe448e96d, 0x98db2fb4, 0xf5fad54f]);
});

test('a seed and a count fix the sequence, whatever was drawn before', () => {
  const { rn, setSeed, getSeed } = createRandomSource();
  const draws = (count: number) => Array.from({ length: count }, () => rn(1000));
  setSeed(256, 'abc');
  expect(draws(8)).toEqual([367, 695, 881, 158, 876, 470, 290, 631]);
  setSeed(258, 'abc');
  expect(draws(1)).toEqual([881]);
  // Empty text reseeds nothing: 259 draws are already made, so the next is the fourth listed
  // value, 158.
  setSeed(256, '');
  expect(draws(1)).toEqual([158]);
  setSeed(262, 'abc');
  expect([getSeed(), draws(1)]).toEqual([[262, 'abc'], [290]]);
  expect(createRandomSource().random()).not.toBe(createRandomSource().random());
});

test('every operation takes a fixed number of draws', () => {
  const { rn, rndProb, rndPerm, setSeed, getSeed } = createRandomSource();
  const counted = (work: () => unknown) => {
    setSeed(0, 'count');
    return [work(), getSeed()[0]];
  };
  expect(counted(() => rn(1))).toEqual([0, 1]);
  expect(counted(() => rndProb([0, 0, 5]))).toEqual([2, 1]);
  expect(counted(() => rndProb([]))).toEqual([0, 0]);
  expect(counted(() => rndPerm(1))).toEqual([[0], 0]);
  const parities = () => new Set(Array.from({ length: 50 }, () => getNParity(getNPerm(rndPerm(4, true)), 4)));
  // Four items take three draws, so 50 permutations take 150; the swap that repairs an odd one
  // draws nothing.
  expect(counted(parities)).toEqual([new Set([0]), 150]);
});
