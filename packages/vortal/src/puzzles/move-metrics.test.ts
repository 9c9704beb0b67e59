/*
 * Holds countMetricMoves against written-out numbers: all five metrics on the 3x3x3, then those
 * that a generated puzzle and the clock accept, then the errors. The last test calls the counters
 * of count-moves directly.
 */
import { expect, it } from 'vitest';
import { Alg } from '../notation/alg.ts';
import { countAllLeaves, countAnimatedLeaves, countMoves } from '../notation/count-moves.ts';
import { puzzles } from './catalogue.ts';
import { countMetricMoves } from './move-metrics.ts';

const count = (id: string, metric: string, text: string) => countMetricMoves(puzzles[id]!, metric, new Alg(text));

// Groupings count as if written out: [R, U] is four moves and [R2: U] three, which makes 7, or 4 +
// 5 = 9 by amount.
it.each([
  ['M2', [2, 4, 1, 2, 1]],
  ["2R' Rw2", [3, 4, 2, 3, 2]],
  ['x Uv', [0, 0, 0, 0, 2]],
  ['R0 .', [0, 0, 0, 0, 1]],
  ['[R, U] [R2: U]', [7, 9, 7, 9, 7]],
  ["(R U)2' (F)0", [4, 4, 4, 4, 4]],
])('%s on the 3x3x3 counts %j in OBTM, OBQTM, RBTM, RBQTM and ETM', (text, counts) => {
  expect(['OBTM', 'OBQTM', 'RBTM', 'RBQTM', 'ETM'].map((metric) => count('3x3x3', metric, text))).toEqual(counts);
});

it('counts blocks on generated puzzles, and executed moves on any', () => {
  expect(['RBTM', 'RBQTM', 'ETM'].map((metric) => count('fto', metric, "Uv T R3' 2U"))).toEqual([2, 4, 4]);
  expect(count('clock', 'ETM', 'UR3+ y2')).toBe(2);
});

it.each([
  ['3x3x3', 'OBTM', '2Rw', 'Invalid move for 3x3x3 OBTM: 2Rw'],
  ['3x3x3', 'constructor', 'R', 'Unsupported puzzle or metric.'],
  ['4x4x4', 'OBTM', 'R', 'Unsupported puzzle or metric.'],
  ['clock', 'RBTM', 'y2', 'Unsupported puzzle or metric.'],
])('refuses %s in %s: %s', (id, metric, text, message) => {
  expect(() => count(id, metric, text)).toThrow(message);
});

// The rotation x is a leaf but no move, and the comment and the line break count only among all
// leaves, hence the 2 more.
it('counts moves and leaves without expanding', () => {
  const alg = new Alg('(R x .)1000000000 // again\nU');
  expect([countMoves(alg), countAnimatedLeaves(alg), countAllLeaves(alg)]).toEqual([1e9 + 1, 3e9 + 1, 3e9 + 3]);
});
