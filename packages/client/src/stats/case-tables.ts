/** Rows of the tables that break solves down by case, and by event or session. */

import { meanOfAll } from '../records/results/list-figures.ts';
import { averageOfLast, formatEventResult } from '../records/results/solve-results.ts';
import { effectiveTimeMs, type SolveRecord } from '../records/timer-records.ts';
import { bestSingleText } from './session-summary.ts';

type Solves = readonly SolveRecord[];

/** The times under each id, in the order in which the ids first appear. */
function timesById(entries: Iterable<readonly [string, number]>): [string, number[]][] {
  const groups = new Map<string, number[]>();
  for (const [id, time] of entries) {
    const times = groups.get(id);
    if (times) times.push(time);
    else groups.set(id, [time]);
  }
  return [...groups];
}

const sum = (values: readonly number[]): number => values.reduce((total, value) => total + value, 0);
const smallest = (values: readonly number[]): number =>
  values.reduce((least, value) => Math.min(least, value), Number.POSITIVE_INFINITY);

export interface StageCaseRow {
  id: string;
  count: number;
  avg: number;
  best: number;
  worst: number;
}

/** Fastest case first. */
export function stageCaseStats(
  solves: Solves,
  pick: (solve: SolveRecord) => { id?: string | null | undefined; ms?: number | null | undefined },
): StageCaseRow[] {
  const entries: [string, number][] = [];
  for (const solve of solves) {
    const { id, ms } = solve.stageSegments ? pick(solve) : {};
    if (id && ms != null && Number.isFinite(ms)) entries.push([id, ms]);
  }
  return timesById(entries)
    .map(([id, times]) => ({
      id,
      count: times.length,
      avg: sum(times) / times.length,
      best: smallest(times),
      worst: times.reduce((most, time) => Math.max(most, time)),
    }))
    .sort((a, b) => a.avg - b.avg);
}

export interface TrainerCaseRow {
  id: string;
  /** DNFs included; best and mean leave them out, and are endless when nothing else is left. */
  count: number;
  best: number;
  mean: number;
}

/** Most trained case first. */
export function trainerCaseStats(solves: Solves): TrainerCaseRow[] {
  const entries: [string, number][] = [];
  for (const solve of solves) if (solve.caseId) entries.push([solve.caseId, effectiveTimeMs(solve)]);
  return timesById(entries)
    .map(([id, times]) => {
      const finite = times.filter(Number.isFinite);
      const mean = finite.length > 0 ? sum(finite) / finite.length : Number.POSITIVE_INFINITY;
      return { id, count: times.length, best: smallest(finite), mean };
    })
    .sort((a, b) => b.count - a.count);
}

export interface NamedCase {
  readonly id: string;
  readonly name: string;
}

const LONGEST_CASE_ID = 20;

/** @param namedCases the trainers' cases of the events whose cases have names */
export function caseDisplayName(
  event: string,
  caseId: string,
  namedCases: { readonly oll: readonly NamedCase[]; readonly pll: readonly NamedCase[] },
): string {
  if (event === 'oll' || event === 'pll') return namedCases[event].find(({ id }) => id === caseId)?.name ?? caseId;
  return caseId.length > LONGEST_CASE_ID ? `${caseId.slice(0, LONGEST_CASE_ID)}...` : caseId;
}

export interface EventSummaryCells {
  count: number;
  best: string;
  ao5: string;
  ao12: string;
  mean: string;
}

/** The texts of the session summary that a table has room for; multi-blind attempts have no averages. */
export function eventSummaryCells(solves: Solves, event: string): EventSummaryCells {
  const cells = { count: solves.length, best: bestSingleText(solves, event) };
  if (event === '333mbld') return { ...cells, ao5: '—', ao12: '—', mean: '—' };
  return {
    ...cells,
    ao5: formatEventResult(event, averageOfLast(solves, 5)),
    ao12: formatEventResult(event, averageOfLast(solves, 12)),
    mean: formatEventResult(event, meanOfAll(solves)),
  };
}

/** Cells that hold no result. */
export const isDashText = (text: string): boolean => text === '-' || text === '—';
