/** One year of solves as weeks of days, Monday first, with the sums of each day, week and month. */
import type { SolveList } from '../../records/timer-records.ts';
import { type DayAggregate, EMPTY_DAY_AGGREGATE, effectiveTimeOrNull } from '../chart-data.ts';
import { groupSolvesByDay, localDayKey, solveDays, weekdayMondayFirst } from '../local-calendar.ts';
import type { CalendarWords } from './calendar-words.ts';
import type { ValueText } from './plot.ts';

export interface CalendarCell {
  readonly key: string;
  /**
   * False for the days of the neighbouring years that fill up the first and last week.
   */
  readonly inYear: boolean;
  readonly sums: DayAggregate;
}

export interface CalendarSpan {
  readonly label: string;
  /** The first week that holds a day of it. */
  readonly column: number;
  /**
   * Covers solves of the shown year only, even in a week that reaches into the next.
   */
  readonly sums: DayAggregate;
}

export interface CalendarYear {
  readonly total: number;
  /** Week after week. */
  readonly cells: readonly CalendarCell[];
  readonly weeks: readonly CalendarSpan[];
  readonly months: readonly CalendarSpan[];
}

/**
 * An undefined best gives way to the other side's, so the empty sums change nothing when added. A
 * new object is returned, which leaves the frozen empty one intact.
 */
const added = (a: DayAggregate, b: DayAggregate): DayAggregate => ({
  count: a.count + b.count,
  best: a.best === undefined || b.best === undefined ? (a.best ?? b.best) : Math.min(a.best, b.best),
  validSum: a.validSum + b.validSum,
  validCount: a.validCount + b.validCount,
});

const sumsOfCells = (cells: readonly CalendarCell[]): DayAggregate =>
  cells.map(({ sums }) => sums).reduce(added, EMPTY_DAY_AGGREGATE);

function sumsByDay(solves: SolveList): Map<string, DayAggregate> {
  const days = new Map<string, DayAggregate>();
  for (const group of groupSolvesByDay(solves)) {
    // Picks up the sums so far, in case a day comes in more than one group.
    let sums = days.get(group.day) ?? EMPTY_DAY_AGGREGATE;
    for (const solve of group.solves) {
      const time = effectiveTimeOrNull(solve) ?? undefined;
      // A solve without a valid time raises the count but not the valid count, which keeps it out
      // of the average.
      sums = added(sums, { count: 1, best: time, validSum: time ?? 0, validCount: time === undefined ? 0 : 1 });
    }
    days.set(group.day, sums);
  }
  return days;
}

export function calendarYear(solves: SolveList, year: number): CalendarYear {
  const [first, next] = [new Date(year, 0, 1), new Date(year + 1, 0, 1)];
  const [from, to] = [first.getTime(), next.getTime()];
  // The start belongs to the year and the end does not, so a solve at midnight on New Year falls
  // in one year.
  const ofYear = solves.filter(({ ts }) => from <= ts && ts < to);
  const days = sumsByDay(ofYear);
  const lead = weekdayMondayFirst(first);
  // Rounded because clock changes can keep the span from being a whole number of 24-hour days.
  // With 6 leading days, 366 days give 372 / 7, hence 54 columns.
  const columns = Math.ceil((lead + Math.round((to - from) / 86_400_000)) / 7);

  const cells = Array.from({ length: columns * 7 }, (_, index): CalendarCell => {
    // The date rolls over by itself: with 3 leading days, index 0 is day -2 of January, which is
    // 29 December. Counting in calendar days stays at local dates when the clocks change.
    const date = new Date(year, 0, 1 - lead + index);
    const key = localDayKey(date);
    return { key, inYear: date.getFullYear() === year, sums: days.get(key) ?? EMPTY_DAY_AGGREGATE };
  });
  const weeks = Array.from({ length: columns }, (_, column): CalendarSpan => {
    const week = cells.slice(column * 7, column * 7 + 7);
    return { label: `${week[0]?.key} ~ ${week[6]?.key}`, column, sums: sumsOfCells(week) };
  });
  const months = Array.from({ length: 12 }, (_, month): CalendarSpan => {
    // Cuts the day off the key: 2026-02-01 becomes 2026-02, which the keys of that month's days
    // begin with.
    const label = localDayKey(new Date(year, month, 1)).slice(0, -3);
    const isOfMonth = ({ key }: CalendarCell) => key.startsWith(label);
    // February 2026 begins at cell 3 + 31 = 34, so its column is 4, though January ends in that
    // week too.
    return { label, column: Math.floor(cells.findIndex(isOfMonth) / 7), sums: sumsOfCells(cells.filter(isOfMonth)) };
  });
  return { total: ofYear.length, cells, weeks, months };
}

/** The years with solves and the current one, newest first. */
export const solveYears = (solves: SolveList, currentYear: number): number[] =>
  [...new Set([currentYear, ...solveDays(solves).map((day) => Number.parseInt(day, 10))])].sort((a, b) => b - a);

/** @param text none where a time is no result, as in multi-blind: the solves are then only counted */
export function calendarTips(words: CalendarWords, text: ValueText | undefined) {
  // Without a formatter the callers pass undefined for the figures, and the default leaves just
  // the label and the count.
  const tip = (label: string, { count }: DayAggregate, figures: readonly string[] = []) =>
    count === 0 ? `${label} — ${words.none}` : [label, words.solves(count), ...figures].join(' · ');
  return {
    day: ({ key, sums }: CalendarCell): string =>
      tip(key, sums, text && [sums.best === undefined ? words.allDnf : `${words.best} ${text(sums.best)}`]),
    // Weeks and months print a dash for a missing best or average, which also avoids dividing by
    // zero.
    span: ({ label, sums }: CalendarSpan): string =>
      tip(
        label,
        sums,
        text && [
          `${words.best} ${sums.best === undefined ? '-' : text(sums.best)}`,
          `${words.average} ${sums.validCount === 0 ? '-' : text(sums.validSum / sums.validCount)}`,
        ],
      ),
  };
}
