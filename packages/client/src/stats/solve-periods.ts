/** Spans of time that the statistics compare, and the solves within them. */

import { meanOfAll } from '../records/results/list-figures.ts';
import { averageOfLast, bestSingle, type StatisticValue } from '../records/results/solve-results.ts';
import type { SolveRecord } from '../records/timer-records.ts';
import { weekdayMondayFirst } from './local-calendar.ts';

const DAY_MS = 86_400_000;

/**
 * The beginnings of the periods around a day, each at local midnight, in ms since the epoch. A period lasts from its
 * start up to the next one.
 */
export function calendarRanges(date: number | Date) {
  const now = new Date(date);
  const [year, month, day] = [now.getFullYear(), now.getMonth(), now.getDate()];
  const monday = day - weekdayMondayFirst(now);
  const midnight = (inYear: number, inMonth: number, onDay: number) => new Date(inYear, inMonth, onDay).getTime();
  return {
    todayStart: midnight(year, month, day),
    tomorrowStart: midnight(year, month, day + 1),
    weekStart: midnight(year, month, monday),
    nextWeekStart: midnight(year, month, monday + 7),
    monthStart: midnight(year, month, 1),
    nextMonthStart: midnight(year, month + 1, 1),
    yearStart: midnight(year, 0, 1),
    nextYearStart: midnight(year + 1, 0, 1),
    yesterdayStart: midnight(year, month, day - 1),
    prevWeekStart: midnight(year, month, monday - 7),
    prevMonthStart: midnight(year, month - 1, 1),
    prevYearStart: midnight(year - 1, 0, 1),
  };
}

const daysOfRange = { '7d': 7, '30d': 30, '90d': 90, '365d': 365 } as const;

export type SolveRange = 'all' | keyof typeof daysOfRange;

/** All solves, or those of so many times 24 hours before now. */
export function filterSolvesByRange<Solve extends Pick<SolveRecord, 'ts'>>(
  solves: readonly Solve[],
  range: SolveRange,
  now = Date.now(),
): Solve[] {
  const from = range === 'all' ? Number.NEGATIVE_INFINITY : now - daysOfRange[range] * DAY_MS;
  return solves.filter(({ ts }) => ts >= from);
}

export interface PeriodSummary {
  count: number;
  best: StatisticValue;
  ao5: StatisticValue;
  ao12: StatisticValue;
  mean: StatisticValue;
}

export function summarizeSolvesBetween(solves: readonly SolveRecord[], from: number, to: number): PeriodSummary {
  const within = solves.filter(({ ts }) => from <= ts && ts < to);
  return {
    count: within.length,
    best: bestSingle(within),
    ao5: averageOfLast(within, 5),
    ao12: averageOfLast(within, 12),
    mean: meanOfAll(within),
  };
}
