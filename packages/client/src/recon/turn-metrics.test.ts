/*
 * Checks how logged moves become net turns, a pace and means over several solves. Moves are 100 ms
 * apart unless times are given, and `logged` joins such a log to a solve made from a result.
 */
import { expect, test } from 'vitest';
import { type Result, solvesOf } from '../records/solve-fixtures.ts';
import { groupFaceTurns } from './net-turns.ts';
import { averageTurnMetrics, solveTurnMetrics, splitTurningAndPausing } from './turn-metrics.ts';

const log = (text: string, times: number[] = []) => text.split(' ').map((m, at) => ({ m, ts: times[at] ?? at * 100 }));
const logged = (result: Result, text: string, times?: number[]) => ({
  ...solvesOf([result])[0]!,
  moves: log(text, times),
});

test.each([
  ["R R U' U' F F F", "R2 U2' F'"],
  ["R R' U2 U2'", ''],
  ['R r R x R 2R 3Rw', 'R r R R 3Rw'],
])('the log %s means "%s"', (text, meant) => {
  const turns = groupFaceTurns(log(text)).map(({ m }) => m);
  expect(turns.join(' ')).toBe(meant);
});

test.each([
  ['a lone pair is two turns', "R L' U", 3],
  ['a slice there and back', "R L' F F L R'", 3],
  ['half slices, sent as quarters', "R R L' L' D R R L' L'", 3],
  ['a turn belongs to one pair', "R L' R U L R' L", 5],
  ["x y x' z' brings the centres home", "R L' U D' R' L F' B", 4],
  ["x y x' z does not", "R L' U D' R' L F B'", 6],
])('%s', (_, text, stm) => {
  expect(solveTurnMetrics(logged(10, text))?.stm).toBe(stm);
});

// Gaps under 40 ms set the pace only if there are no longer ones. In the second case the pace is
// 100, so the gap of 200 holds a pause of 100, and 310 - 100 is turning.
test.each([
  [[0, 100, 200, 1200], { turningMs: 300, pausingMs: 900, turnMs: 100 }],
  [[0, 10, 110, 310], { turningMs: 210, pausingMs: 100, turnMs: 100 }],
  [[0, 10, 30, 60], { turningMs: 30, pausingMs: 30, turnMs: 10 }],
  [[5, 5, 5, 5], undefined],
])('turning and pausing of moves at %j', (times, split) => {
  expect(splitTurningAndPausing(log('R U F D', times), times.at(-1)!)).toEqual(split);
});

test('the means count the penalty, and leave out what was not finished or not logged', () => {
  const unusable = [logged('DNF', 'R U'), logged(5, 'R'), logged(5, "R R'"), ...solvesOf([9])];
  const plusTwo = { ...logged(2, 'R U', [0, 0]), penalty: '+2' as const };
  const solves = [...unusable, plusTwo, logged(2, 'R U F D', [0, 100, 200, 1200])];
  // 2 turns in 2 + 2 seconds and 4 turns in 2 give 0.5 and 2 a second, 1.25 on average. The first
  // solve spans no time, so 25 is the fluency of the second alone.
  expect(averageTurnMetrics(solves)).toEqual({ n: 2, stm: 3, tps: 1.25, fluency: 25 });
  expect(averageTurnMetrics(unusable)).toEqual({ n: 0 });
});
