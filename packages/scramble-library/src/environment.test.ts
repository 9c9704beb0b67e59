import { expect, test } from 'vitest';
import { execMain, execWorker, format } from './environment.ts';

test('away from a page only the work of a worker is done', () => {
  const double = (value: number) => value * 2;
  expect([execMain(double, [2]), execWorker(double, [2])]).toEqual([{}, 4]);
});

test('a template leaves out what is missing or zero', () => {
  expect(format('{0}-{1}{10}', ['a', 0])).toBe('a-');
});
