/*
 * Checks the two text exports against literal output. The table tests go through buildSolvesCsv
 * and cover row order, quoting, stage columns and formula escaping, while one test gives
 * buildTimesText a shuffled list. Solves mostly come from solvesOf, with single fields overridden
 * where a case needs them.
 */
import { expect, it } from 'vitest';
import { solvesOf } from '../../records/solve-fixtures.ts';
import type { SolveRecord, StageSegments } from '../../records/timer-records.ts';
import { buildSolvesCsv, buildTimesText } from './solve-tables.ts';

// The 222 group is given first, yet the 333 row is expected first.
it('writes a line a solve, events in the order of the catalogue', () => {
  const commented = { ...solvesOf(['DNF'], '222')[0]!, comment: 'a, "b"\r\nc' };
  expect(buildSolvesCsv({ '222': [commented], '333': solvesOf(['9.876+2']) }).csv.split('\n')).toEqual([
    '\uFEFFid,event,ts,scramble,time_ms,penalty,effective_time_ms,comment,move_count,htm,qtm,cross_ms,f2l_ms,oll_ms,pll_ms,oll_case,pll_case,cross_side',
    "solve-1,333,2026-01-01T00:00:00.000Z,R U R',9876,+2,11876,,,,,,,,,,,",
    `solve-1,222,2026-01-01T00:00:00.000Z,R U R',9999,DNF,,"a, ""b"" c",,,,,,,,,,`,
    '',
  ]);
});

/**
 * Partial on purpose: the null f2lMs must give an empty cell, and crossHtm 6 plus pllHtm 12 must
 * give 18.
 */
const stageSegments = {
  crossMs: 5,
  f2lMs: null,
  crossHtm: 6,
  pllHtm: 12,
  pllCase: 'T',
  crossSide: 'D',
} as StageSegments;

it.each<[Partial<SolveRecord>, string]>([
  [{ stages: { cross: 1000, f2l: 4000, oll: 6000, pll: 7000 } }, ',,,1000,3000,2000,1000,,,'],
  [{ stages: { f2l: 4000, pll: 7000 }, moves: [] }, '0,,0,,4000,,,,,'],
  [{ stages: { f2l: 4000, pll: 7000 }, stageSegments, moves: [{ m: 'R2', ts: 0 }] }, '1,18,2,5,,,,,T,D'],
])('writes the stages of %j', (fields, ending) => {
  const [, row] = buildSolvesCsv({ '333': [{ ...solvesOf([7])[0]!, ...fields }] }).csv.split('\n');
  // Drops the eight columns from id to comment. Splitting at commas works because these solves
  // have none inside a cell.
  expect(row?.split(',').slice(8).join()).toBe(ending);
});

it('lists times from the oldest, in minutes', () => {
  // Reversed, so that the test fails if the function keeps the order it was given.
  const solves = solvesOf(['9.876+2', 3723.004, 59.9996, 'DNF', 'DNS']).reverse();
  expect(buildTimesText(solves)).toBe('00:11.876+\n62:03.004\n01:00.000\nDNF\nDNS\n');
});

it.each([
  ['=1+1', "'=1+1"],
  [' @SUM(A1,A2)', `"' @SUM(A1,A2)"`],
  ['-2+cmd|x', "'-2+cmd|x"],
  ['+2', '+2'],
])('the comment %j is no formula in a spreadsheet', (comment, cell) => {
  const { csv } = buildSolvesCsv({
    '333': [{ id: 'a', event: '333', ts: 0, scramble: 'R', timeMs: 1000, penalty: '+2', comment }],
  });
  expect(csv).toContain(`,R,1000,+2,3000,${cell},`);
});
