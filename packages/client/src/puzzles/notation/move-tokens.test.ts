/*
 * Follows move text from single tokens through metrics to whole algs with notes, groups and
 * repeats. Bad input must not throw: it comes back as junk, or with its brackets turned into
 * blanks.
 */
import { expect, test } from 'vitest';
import { algQtmCount, formatMove, moveMetric, normalizeAlgText, parseMoves } from './move-tokens.ts';

// Amount comes before prime, so "R'2" reads as R' and leaves 2 as junk.
test.each([
  ["RU'2-3Rw02", "R U' 2-3Rw2", []],
  ["R2' R0", "R2' R0", []],
  ["R'2 R 2", "R' R", ['2', '2']],
  ['R?U X', 'R', ['?U', 'X']],
])('%j reads as %j beside the junk %j', (text, moves, junk) => {
  const read = parseMoves(text);
  expect([read.moves.map(formatMove).join(' '), read.junk]).toEqual([moves, junk]);
});

test.each([
  ["R2'", 'face', [1, 1, 2, 1, 2]],
  ['R0', 'face', [1, 1, 0, 1, 0]],
  ['2R', 'wide', [1, 1, 1, 1, 1]],
  ['M2', 'slice', [1, 1, 2, 2, 4]],
  ['x2', 'rotation', [1, 0, 0, 0, 0]],
])('%s is a %s and counts %j', (text, kind, counts) => {
  // Same order as the expected counts: M2 is 4 in qtm, two faces by two quarters, but 2 in sqtm,
  // where a slice counts once.
  const metrics = ['etm', 'stm', 'sqtm', 'htm', 'qtm'] as const;
  const read = parseMoves(text).moves.map((move) => [move.kind, metrics.map((metric) => moveMetric(move, metric))]);
  expect(read).toEqual([[kind, counts]]);
});

// The 400 nines become Infinity, and times an empty group that is NaN, which slips past the length
// limit; repeat then throws, so the fallback still applies.
test.each([
  ['R [cross] U // first pair\nF', 'R U F'],
  ['R↑U2p ·F* = [open', 'R U2 F [open'],
  ['R(U)2 (F)0', 'R U U'],
  ["(R U)2'", "U' R' U' R'"],
  ["((R U)2 F2')'", "F2 U' R' U' R'"],
  ['[R, U] F [x-cross on D]', '[R, U] F'],
  ["[U'] R [x] U", 'R U'],
  ["[F2L 1] R [blue cross] U [RUR'U']", "R U [RUR'U']"],
  ['(2R U', '2R U'],
  ["R U)2' F", "R U 2' F"],
  ["(R ?)'", "R ? '"],
  ['(R)999999999 U', 'R 999999999 U'],
  ['((((R)999)999)999)999', 'R 999 999 999 999'],
  [`R ()${'9'.repeat(400)}`, `R ${'9'.repeat(400)}`],
])('%j is normalised to %j', (text, normal) => expect(normalizeAlgText(text)).toBe(normal));

test('quarter turns are counted over the expanded text, junk aside', () => {
  // R2 and M count 2 each, so a thousand repeats make 4000.
  expect(['(R U)2', '(R2 M)1000 ? y', '', undefined].map(algQtmCount)).toEqual([4, 4000, 0, 0]);
});
