/*
 * The tests run under Node, which counts as a worker, so work meant for a page is answered with an
 * empty object.
 */
import { expect, test } from 'vitest';
import { execMain, execWorker, format, TWISTY_RE } from './environment.ts';

test('away from a page only the work of a worker is done', () => {
  const double = (value: number) => value * 2;
  expect([execMain(double, [2]), execWorker(double, [2])]).toEqual([{}, 4]);
});

test('a template leaves out what is missing or zero', () => {
  expect(format('{0}-{1}{10}', ['a', 0])).toBe('a-');
});

test('the twisty keys are those of puzzles that are no plain cubes', () => {
  // Without the group, ^ and $ would bind only the first and the last alternative.
  const twisty = new RegExp(`^(?:${TWISTY_RE})$`);
  expect(['333', 'sq1', 'mpyr', 'helicv', '444'].filter((key) => twisty.test(key))).toEqual(['sq1', 'mpyr', 'helicv']);
});
