/*
 * Checks the calendar's layout at the edges of a year, then its counts and tips around local
 * midnight.
 */
import { expect, test } from 'vitest';
import { formatSolveTime } from '../../records/results/solve-results.ts';
import { type Result, solvesOf } from '../../records/solve-fixtures.ts';
import { calendarWords } from './calendar-words.ts';
import { calendarTips, calendarYear, solveYears } from './calendar-year.ts';

/**
 * A date and time without an offset is read as local time, which is how the calendar divides days.
 */
const at = (time: string, ...results: Result[]) =>
  solvesOf(results).map((solve) => ({ ...solve, ts: new Date(time).getTime() }));

// 2018 begins on a Monday: 365 days need 53 weeks. 2012 begins on a Sunday and is a leap year: 6 +
// 366 days spill into a 54th.
test.each([
  [2018, 53, '2018-01-01', '2019-01-06'],
  [2012, 54, '2011-12-26', '2013-01-06'],
])('%i is drawn in whole weeks', (year, columns, first, last) => {
  const { weeks, cells } = calendarYear([], year);
  expect([weeks.length, cells[0]?.key, cells.at(-1)?.key]).toEqual([columns, first, last]);
});

test('days end at local midnight, and a DNS without a time is counted but is no best', () => {
  const solves = [
    ...at('2025-12-31T23:59', 5),
    ...at('2026-01-01T00:00', 12, '8+2'),
    ...at('2026-01-01T23:59', 'DNS').map((solve) => ({ ...solve, timeMs: 0 })),
    ...at('2026-01-02T00:00', 'DNF'),
    ...at('2026-02-02T12:00', 'DNS'),
  ];
  const { total, cells, weeks, months } = calendarYear(solves, 2026);
  const tips = calendarTips(calendarWords.en, formatSolveTime);
  // The solve of 2025 is not in the total, and 2028 is listed although it has none.
  expect([total, solveYears(solves, 2028)]).toEqual([5, [2028, 2026, 2025]]);
  // 2026 begins on a Thursday, so three cells come before it.
  expect([...cells.slice(3, 6).map(tips.day), ...[weeks[0]!, months[1]!].map(tips.span)]).toEqual([
    '2026-01-01 · 3 solves · best 10.00',
    '2026-01-02 · 1 solve · all DNF',
    '2026-01-03 — none',
    '2025-12-29 ~ 2026-01-04 · 4 solves · best 10.00 · avg 11.00',
    '2026-02 · 1 solve · best 9.99 · avg 9.99',
  ]);
});
