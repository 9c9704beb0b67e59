/*
 * Checks the sign, unit, rounding and verdict of the differences between two solves, using the
 * English labels.
 */
import { expect, test } from 'vitest';
import { mbldSolve, solvesOf } from '../../records/solve-fixtures.ts';
import { htmDelta, overallDelta, tpsDelta } from './compare-deltas.ts';
import { compareLabels } from './compare-words.ts';

const labels = compareLabels.en;

// Less time and fewer moves are better. A gap of 4 ms is a tie, and a DNF or two different events
// give a dash.
test.each([
  [solvesOf([12.34, 12.3]), '−0.04s', 'better'],
  [solvesOf([12, '11+2']), '+1.00s', 'worse'],
  [solvesOf([12.34, 12.344]), 'tie', 'neither'],
  [solvesOf([12, 'DNF']), '—', 'neither'],
  [[...solvesOf([12]), ...solvesOf([3], '222')], '—', 'neither'],
  [solvesOf([30, 28], '333fm'), '−2 moves', 'better'],
  [[mbldSolve(2, 3, 600), mbldSolve(3, 3, 900)], 'B better', 'better'],
  [[mbldSolve(2, 3, 600), mbldSolve(2, 3, 600)], 'tie', 'neither'],
])('two results differ (%#)', ([a, b], text, verdict) => {
  expect(overallDelta(a!, b!, labels)).toEqual({ text, verdict });
});

test('fewer moves are better, and so are more of them a second', () => {
  expect(htmDelta(50, 48, labels)).toEqual({ text: '−2 HTM', verdict: 'better' });
  expect(tpsDelta(3.1, 3.5, labels)).toEqual({ text: '+0.40', verdict: 'better' });
  // The gap of 0.04 lies under the threshold of 0.05.
  expect(tpsDelta(3.1, 3.14, labels).text).toBe('tie');
});
