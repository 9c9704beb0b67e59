/** What the cells of a dcTimer database mean: its event codes, and a row of results as a solve. */
import { createRandomId } from '../../base/timer-environment.ts';
import { isText } from '../../base/value-checks.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import { normalizeScrambleText } from '../../puzzles/notation/scramble-text.ts';
import { isNonNegativeNumber, isTimestamp } from '../../records/solve-checks.ts';
import { byTime } from '../../records/solve-lists.ts';
import type { SolveRecord, SolveStages } from '../../records/timer-records.ts';
import { type EventMatch, matchOf, numberIn } from './staged-sessions.ts';

/** By the columns' names in lower case. */
export type Row = Readonly<Record<string, unknown>>;

export const trimmed = (cell: unknown): string => (isText(cell) ? cell.trim() : '');

export function wholeNumberIn(cell: unknown): number | undefined {
  const number = numberIn(cell);
  return number && Math.trunc(number);
}

/** A code's upper bits name a family of scrambles; within some, its lowest five tell the events apart. */
const eventsByFamily: Readonly<Record<number, TimerEventId | Readonly<Record<number, TimerEventId>>>> = {
  [-1]: [
    ...(['333', '444', '555', '222', '333bld', '333oh', '333fm', 'mega', 'pyra', 'sq1', 'clock', 'skewb'] as const),
    ...(['666', '777', '444bld', '555bld', '333mbld'] as const),
  ],
  0: '222',
  1: '333',
  2: '444',
  3: '555',
  4: '666',
  5: '777',
  6: 'mega',
  7: 'pyra',
  8: 'sq1',
  9: 'clock',
  10: 'skewb',
  13: 'gear',
  16: { 5: 'fto', 6: 'redi', 7: 'mpyram' },
  17: '333',
  19: 'mega',
  20: { 1: 'r3', 2: 'r4', 3: 'r5' },
};

export function eventOfCode(cell: unknown): EventMatch {
  const code = wholeNumberIn(cell);
  if (code === undefined) return matchOf(undefined);
  const family = eventsByFamily[code >> 5];
  return matchOf(isText(family) ? family : family?.[code & 31]);
}

export const inIdOrder = (rows: Row[]): Row[] => rows.sort((a, b) => (numberIn(a.id) ?? 0) - (numberIn(b.id) ?? 0));

/** Local time. Nothing for a moment that never was, such as 30 February, or that a solve can't have. */
function momentOf(cell: unknown): number | undefined {
  const fields = /^(\d{4})-(\d\d)-(\d\d)[ T](\d\d):(\d\d):(\d\d)$/.exec(trimmed(cell))?.slice(1).map(Number);
  if (!fields) return undefined;
  const [year = 0, month = 0, day, hour, minute, second] = fields;
  const at = new Date(year, month - 1, day, hour, minute, second);
  const readBack = [at.getFullYear(), at.getMonth() + 1, at.getDate(), at.getHours(), at.getMinutes(), at.getSeconds()];
  const exists = readBack.every((field, place) => field === fields[place]);
  return exists && isTimestamp(at.getTime()) ? at.getTime() : undefined;
}

function stagesOf({ p1, p2, p3, p4 }: Row, timeMs: number): SolveStages | undefined {
  const phases = [p1, p2, p3, p4].map(numberIn);
  if (!phases.every(isNonNegativeNumber)) return undefined;
  const [cross = 0, f2l = 0, oll = 0] = phases;
  return cross + f2l + oll > timeMs ? undefined : { cross, f2l: cross + f2l, oll: cross + f2l + oll, pll: timeMs };
}

export interface GroupReading {
  event: TimerEventId;
  /** The time of the first row, should it have no date; each further row is a millisecond later. */
  fallbackTs: number;
  hasDnfFlag?: boolean;
  hasStages?: boolean;
}

export function solvesOfRows(rows: readonly Row[], group: GroupReading): SolveRecord[] {
  const solves = rows.flatMap((row, place): SolveRecord | [] => {
    const time = numberIn(row.rest ?? row.result);
    if (!isNonNegativeNumber(time)) return [];
    const timeMs = Math.round(time);
    const code = wholeNumberIn(row.resp ?? row.penalty);
    const isDnf = group.hasDnfFlag ? wholeNumberIn(row.resd) === 0 : code === 2;
    const scramble = row.scr ?? row.scramble;
    const [comment, moves] = [trimmed(row.note), trimmed(row.moves)];
    const stages = group.hasStages && stagesOf(row, timeMs);
    return {
      id: createRandomId(),
      timeMs,
      penalty: isDnf ? 'DNF' : code === 1 ? '+2' : 'ok',
      scramble: isText(scramble) ? normalizeScrambleText(scramble) : '',
      event: group.event,
      ts: momentOf(row.time ?? row.date) ?? group.fallbackTs + place,
      ...(comment && { comment }),
      ...(stages && { stages }),
      ...(moves && { reconstruction: [moves] }),
    };
  });
  return solves.sort(byTime);
}
