/*
 * Checks the texts and figures of the overview and of the daily rows against solves built on fixed
 * days of March 2026. The expectations are largely final texts, so calculation, rounding, arrow
 * and tone are pinned down together. Times go in as seconds and are held as milliseconds, 9 as
 * 9000.
 */
import { expect, test } from 'vitest';
import { mbldSolve, type Result, solvesOf } from '../../records/solve-fixtures.ts';
import type { SolveList } from '../../records/timer-records.ts';
import { dailyRows } from './daily-figures.ts';
import { overviewOf, overviewText } from './overview-figures.ts';

const now = new Date(2026, 2, 14, 20).getTime();
const on = (day: number, ...results: Result[]) =>
  solvesOf(results).map((solve) => ({ ...solve, ts: new Date(2026, 2, day, 12).getTime() }));

test('the overview sets today against yesterday, and is copied whole', () => {
  // The ao5 of today's 10 to 14 drops the best and the worst, (11 + 12 + 13) / 3 = 12.00, while σ
  // takes in all five: √(10 / 5) = 1.41. Yesterday's ao5 is 14.00, hence ▲ 2.00. Both days lie in
  // one week, so that row counts 10 and has no earlier week to compare with.
  const solves = [...on(13, 9, 14, 14, 14, 14), ...on(14, 10, 11, 12, 13, 14)];
  const overview = overviewOf(solves, '333', '3x3', 'en', now);
  expect(overview).toMatchObject({ single: 9000, average: 12_000 });
  expect(overview.periods.slice(0, 2)).toMatchObject([
    { bestMark: { text: '▼ 1.00', tone: 'worse' }, ao5Mark: { text: '▲ 2.00', tone: 'better' } },
    { count: 10, bestMark: undefined },
  ]);
  expect(overviewText(overview, solves, '3x3', 'en').split('\n')).toEqual(
    expect.arrayContaining([
      '3x3 — Stats (n=10)',
      'ao5: 12.00 (σ 1.41)',
      'Best ao5: 12.00 (σ 1.41)',
      'ao12: -',
      'Longest streak: 2 days',
      '  sub-10.00: 10.0%',
      '  Today: n=5  best=10.00  ao5=12.00  ao12=-  mean=12.00',
    ]),
  );
});

test.each([
  ['333', ['Event', 'Count', 'Mean', 'σ', 'ao5', 'ao12']],
  ['333fm', ['Event', 'Count', 'Mean', 'σ', 'mo3', 'Best mo3']],
  ['444bld', ['Event', 'Count', 'Mean', 'σ', 'bo3', 'Best bo3']],
])('an empty overview of %s has the rows of its format', (event, labels) => {
  // Without solves the rows for the best single and its date drop out, so the averages follow σ
  // directly.
  const { rows } = overviewOf([], event, event, 'en');
  expect(rows.slice(0, 6).map(([label]) => label)).toEqual(labels);
});

test('the best multi-blind attempt is the one with the best score, not the shortest', () => {
  const solves = [mbldSolve(2, 2, 60), mbldSolve(5, 5, 600)].map((solve) => ({ ...solve, ts: now }));
  const { rows, periods } = overviewOf(solves, '333mbld', 'MBLD', 'en', now);
  const days = dailyRows(solves, solves.slice(0, 1), '333mbld');
  expect([rows[2]?.[1], periods[0]?.best, days[1]?.value]).toEqual(Array(3).fill('5/5 10:00'));
  expect(days[1]?.change).toBeUndefined();
});

test('a day says which way each figure went, and whether that is good', () => {
  const turned = (solves: SolveList, ...times: number[]) =>
    solves.with(0, { ...solves[0]!, moves: times.map((ts, at) => ({ m: 'RUFD'.charAt(at), ts })) });
  // Here ▼ means a lower figure, not a worse one as in the overview. Four turns in 11 s against
  // two in 12 s give 0.364 − 0.167 = 0.197, written 0.20: the change is rounded after the
  // subtraction.
  const rows = dailyRows(turned(on(14, 11, 12, 11.5), 0, 100, 200, 1200), turned(on(13, 12, 'DNF'), 0, 100), '333');
  expect(rows.map(({ value, change, note }) => [value, change?.text, change?.tone, note?.en].join(' ').trim())).toEqual(
    [
      '11.50',
      '11.00 ▼ 1.00 better',
      '3 ▲ 1 better',
      '4.0 ▲ 2.0 worse 1 with a move log',
      '0.36 ▲ 0.20 better',
      '25% ▼ 75% worse',
    ],
  );
});

test('a change too small to be written is not marked', () => {
  expect(dailyRows(on(14, 12.002), on(13, 12), '333').filter(({ change }) => change)).toEqual([]);
});
