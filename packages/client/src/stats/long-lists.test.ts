/*
 * Runs the widest average and the whole summary over 150,000 solves, more than one call can
 * reliably take as spread arguments.
 */
import { expect, it } from 'vitest';
import { solvesOf } from '../records/solve-fixtures.ts';
import { bestRollingColumnValue, rollingColumnValue } from './rolling-columns.ts';
import { summarizeSession } from './session-summary.ts';

it('the widest column and the summary cope with more solves than a call takes arguments', () => {
  const solves = solvesOf(Array.from({ length: 150_000 }, (_, index) => (index < 100_000 ? 10 : 20)));
  // The first 100,000 solves are all 10 s; the last 100,000 hold half of each time, so equal
  // trimming leaves 15 s.
  expect([bestRollingColumnValue(solves, 'ao100000'), rollingColumnValue(solves, 'ao100000')]).toEqual([
    10_000, 15_000,
  ]);
  expect(summarizeSession(solves)).toMatchObject({ mean: '13.33', bestAo1000: '10.00', worst: '20.00' });
});
