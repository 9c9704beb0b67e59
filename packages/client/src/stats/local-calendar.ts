/**
 * Which local day a solve belongs to, and what follows from that.
 *
 * Days are texts such as 2026-01-05 and are stepped through by calendar arithmetic: a day can have 23 or 25 hours,
 * and where the clocks change at midnight it begins at one o'clock.
 */

import { addDays, formatIsoDate, parseIsoDate } from '../base/iso-dates.ts';
import { placeOf } from '../records/solve-lists.ts';
import type { SolveRecord } from '../records/timer-records.ts';

type Timed = Pick<SolveRecord, 'ts'>;

export function localDayKey(time: number | Date): string {
  const date = new Date(time);
  return formatIsoDate(date.getFullYear(), date.getMonth() + 1, date.getDate());
}

/** 0 for a Monday. */
export const weekdayMondayFirst = (date: Date): number => (date.getDay() + 6) % 7;

/** Reads the days of many times. Neighbours mostly share their day, which is then worked out once. */
function dayReader(): (time: number) => string {
  let day = '';
  let start = 0;
  let end = 0;
  return (time) => {
    if (time < start || time >= end) {
      const date = new Date(time);
      const [year, month, dayOfMonth] = [date.getFullYear(), date.getMonth(), date.getDate()];
      day = localDayKey(date);
      start = new Date(year, month, dayOfMonth).getTime();
      end = new Date(year, month, dayOfMonth + 1).getTime();
    }
    return day;
  };
}

function stepDay(day: string, days: number): string {
  const date = parseIsoDate(day);
  if (!date) return '';
  const moved = addDays(date, days);
  return formatIsoDate(moved.year, moved.month, moved.day);
}

export interface DayGroup<Solve> {
  readonly day: string;
  readonly solves: Solve[];
}

/** In the order given: a new group begins wherever the day changes. */
export function groupSolvesByDay<Solve extends Timed>(solves: readonly Solve[]): DayGroup<Solve>[] {
  const groups: DayGroup<Solve>[] = [];
  const dayOf = dayReader();
  for (let from = 0, to = 0; from < solves.length; from = to) {
    const day = dayOf(solves[from]!.ts);
    while (to < solves.length && dayOf(solves[to]!.ts) === day) to++;
    groups.push({ day, solves: solves.slice(from, to) });
  }
  return groups;
}

/** The days with solves, in order. */
export function solveDays(solves: readonly Timed[]): string[] {
  const dayOf = dayReader();
  const days = new Set<string>();
  for (const { ts } of solves) days.add(dayOf(ts));
  return [...days].sort();
}

/** The most days in a row with solves. */
export function longestDayStreak(solves: readonly Timed[]): number {
  let longest = 0;
  let streak = 0;
  let next = '';
  for (const day of solveDays(solves)) {
    streak = day === next ? streak + 1 : 1;
    longest = Math.max(longest, streak);
    next = stepDay(day, 1);
  }
  return longest;
}

/** The days in a row with solves that end today; 0 while today has none. */
export function streakDays(solves: readonly Timed[], now: number | Date = Date.now()): number {
  const days = new Set(solveDays(solves));
  let streak = 0;
  for (let day = localDayKey(now); days.has(day); day = stepDay(day, -1)) streak++;
  return streak;
}

/** A list for each event, in time order. They are counted at every stop, so a day is searched for, not walked to. */
type TimedLists = readonly (readonly Timed[])[];

function countSolvesOfDay(lists: TimedLists, now: number | Date, daysAgo: number): number {
  const date = new Date(now);
  const lastMomentOf = (ago: number) =>
    new Date(date.getFullYear(), date.getMonth(), date.getDate() - ago + 1).getTime() - 1;
  const [before, last] = [lastMomentOf(daysAgo + 1), lastMomentOf(daysAgo)];
  return lists.reduce((count, solves) => count + placeOf(last, solves) - placeOf(before, solves), 0);
}

export const countSolvesToday = (lists: TimedLists, now: number | Date = Date.now()): number =>
  countSolvesOfDay(lists, now, 0);

/** The days in a row that reach the goal and end today; 0 until today does. */
export function currentDayStreak(lists: TimedLists, goal: number, now: number | Date = Date.now()): number {
  if (!(goal > 0)) return 0;
  let streak = 0;
  while (countSolvesOfDay(lists, now, streak) >= goal) streak++;
  return streak;
}
