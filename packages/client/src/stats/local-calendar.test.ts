/*
 * Checks how solves are assigned to local days, and the streaks, periods and daily goals built on
 * that. The hard cases are days that do not last 24 hours, so some tests switch to a time zone
 * whose clocks change at midnight. Others cross the end of a month or year, or sit exactly on the
 * edge of a range.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import {
  countSolvesToday,
  currentDayStreak,
  groupSolvesByDay,
  localDayKey,
  longestDayStreak,
  solveDays,
  streakDays,
} from './local-calendar.ts';
import { calendarRanges, filterSolvesByRange } from './solve-periods.ts';

// Puts the time zone back, so that a stubbed one does not reach the tests that follow.
afterEach(() => vi.unstubAllEnvs());

/**
 * Months count from 1 here, unlike in `Date`, and a time left out means noon.
 */
const at = (...times: [month: number, day: number, hour?: number, minute?: number][]) =>
  times.map(([month, day, hour = 12, minute = 0]) => ({ ts: new Date(2018, month - 1, day, hour, minute).getTime() }));

/** Where clocks went forward at midnight on 4 November and back at midnight on 18 February. */
const changingAtMidnight = () => vi.stubEnv('TZ', 'America/Sao_Paulo');

describe('local days', () => {
  it('end at midnight, also where the clocks change then', () => {
    changingAtMidnight();
    // 4 November begins at one o'clock, so the solve at 1:00 is in that day's first minute.
    const solves = at([11, 3, 23, 59], [11, 4, 1], [11, 4, 23, 59], [11, 5, 0]);
    expect(groupSolvesByDay(solves).map(({ day, solves: { length } }) => [day, length])).toEqual([
      ['2018-11-03', 1],
      ['2018-11-04', 2],
      ['2018-11-05', 1],
    ]);
    // At midnight the clock returns to 23:00, so an hour after 23:30 it is 23:30 again on the
    // 17th. Only the second hour reaches the 18th.
    const longEvening = new Date(2018, 1, 17, 23, 30).getTime();
    expect([0, 3_600_000, 7_200_000].map((later) => localDayKey(longEvening + later))).toEqual([
      ...['2018-02-17', '2018-02-17', '2018-02-18'],
    ]);
    expect(calendarRanges(new Date(2018, 10, 3, 15)).tomorrowStart).toBe(new Date(2018, 10, 4, 1).getTime());
  });

  it('form streaks', () => {
    changingAtMidnight();
    // Out of order and with the 4th twice, these are five days: 3, 4, 5, 8 and 9. The longest run
    // is 3 to 5. Counted back from the 5th, 6th and 9th, the streaks are 3, 0 and 2.
    const solves = at([11, 5], [11, 3], [11, 4], [11, 4, 23], [11, 8], [11, 9]);
    expect(solveDays(solves)).toHaveLength(5);
    expect([longestDayStreak(solves), longestDayStreak([])]).toEqual([3, 0]);
    expect([5, 6, 9].map((day) => streakDays(solves, new Date(2018, 10, day, 0, 30)))).toEqual([3, 0, 2]);
  });

  it('keep the order given, so that a day can come twice', () =>
    expect(groupSolvesByDay(at([1, 2], [1, 1], [1, 2])).map(({ day }) => day)).toEqual([
      ...['2018-01-02', '2018-01-01', '2018-01-02'],
    ]));
});

describe('periods', () => {
  it('carry over into the next month and year', () => {
    // 5 January 2025 is a Sunday, the last day of a week that began on Monday 30 December.
    const { weekStart, nextWeekStart, prevMonthStart, prevYearStart } = calendarRanges(new Date(2025, 0, 5, 15));
    expect([weekStart, nextWeekStart, prevMonthStart, prevYearStart].map(localDayKey)).toEqual([
      ...['2024-12-30', '2025-01-06', '2024-12-01', '2024-01-01'],
    ]);
  });

  it('of days count back from now', () => {
    const now = new Date(2018, 0, 20, 12).getTime();
    // Seven days before noon on the 20th is noon on the 13th: the solve at 11:00 falls out and the
    // one at 12:00 stays, which leaves 2.
    const solves = at([1, 1], [1, 13, 11], [1, 13, 12], [1, 20]);
    expect((['all', '7d', '30d'] as const).map((range) => filterSolvesByRange(solves, range, now).length)).toEqual([
      ...[4, 2, 4],
    ]);
  });
});

it.each([
  { perDay: [5, 5, 3, 5], streak: 2 },
  { perDay: [4, 5, 5], streak: 0 },
  { perDay: [0, 5], streak: 0 },
  { perDay: [6, 0, 5], streak: 1 },
])('$perDay solves from today backwards keep a goal of 5 for $streak days', ({ perDay, streak }) => {
  const now = new Date(2026, 2, 2, 23);
  // A day's solves are spread over several events, the first of them at midnight.
  const lists = [0, 1, 2, 3, 4, 5].map((nth) =>
    perDay
      .flatMap((count, ago) => (nth < count ? { ts: new Date(2026, 2, 2 - ago, nth * 4).getTime() } : []))
      .reverse(),
  );
  // With 6, 0 and 5 solves the empty yesterday ends the streak at 1, and the 5 before it no longer
  // count.
  expect([countSolvesToday(lists, now), currentDayStreak(lists, 5, now)]).toEqual([perDay[0], streak]);
});
