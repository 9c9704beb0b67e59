/** Solves as plain text for other programs: a table for spreadsheets, and a bare list of times. */
import { isFiniteNumber, isText } from '../../base/value-checks.ts';
import { TIMER_EVENTS } from '../../catalogue/timer-events.ts';
import { algQtmCount } from '../../puzzles/notation/move-tokens.ts';
import { isTimestamp } from '../../records/solve-checks.ts';
import { byTime } from '../../records/solve-lists.ts';
import { effectiveTimeMs, type SolveList, type SolveRecord, type SolvesByEvent } from '../../records/timer-records.ts';

type Field = string | number | null | undefined;

/** Spreadsheets run such a cell, and its text may come from anybody's file. A bare number like "+2" is harmless. */
const isFormula = (text: string): boolean => /^\s*[=+\-@]/.test(text) && !/^[+-]\d+$/.test(text);

/** A line break becomes a blank, so that a solve stays one line. What is no finite number is left empty. */
function csvField(field: Field): string {
  // Missing values and NaN end up as an empty cell, and the readers below rely on that. A real 0
  // is still written as "0".
  if (!isText(field)) return isFiniteNumber(field) ? String(field) : '';
  const text = isFormula(field) ? `'${field}` : field;
  // Quotes are doubled and a CRLF pair counts as one break, so a, "b" CRLF c becomes "a, ""b"" c".
  return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""').replace(/\r\n?|\n/g, ' ')}"` : text;
}

/**
 * Adds up whichever stage counts are known: 6 for the cross and 12 for PLL give 18. With none
 * known the cell must be empty, not 0, and reduce without a start value would throw on an empty
 * list.
 */
function htmOf({ stageSegments: segments }: SolveRecord): Field {
  const counts = [segments?.crossHtm, segments?.f2lHtm, segments?.ollHtm, segments?.pllHtm].filter(isFiniteNumber);
  return counts.length > 0 ? counts.reduce((sum, count) => sum + count) : undefined;
}

/**
 * A missing end makes the difference NaN, which csvField leaves empty.
 */
const between = (from = Number.NaN, to = Number.NaN) => to - from;

/**
 * The order of the keys is the order of the columns. Header and rows are both built from this
 * object, so a column added here appears in both.
 */
const columns: Readonly<Record<string, (solve: SolveRecord) => Field>> = {
  id: ({ id }) => id,
  event: ({ event }) => event,
  // toISOString throws on an invalid date, which would lose the whole table, so the check comes
  // first.
  ts: ({ ts }) => (isTimestamp(ts) ? new Date(ts).toISOString() : ''),
  scramble: ({ scramble }) => scramble,
  time_ms: ({ timeMs }) => timeMs,
  penalty: ({ penalty }) => penalty,
  effective_time_ms: effectiveTimeMs,
  comment: ({ comment }) => comment,
  move_count: ({ moves }) => moves?.length,
  htm: htmOf,
  // An empty move list is still truthy and gives 0; only a missing one gives an empty cell.
  qtm: ({ moves }) => moves && algQtmCount(moves.map(({ m }) => m).join(' ')),
  cross_ms: ({ stageSegments: segments, stages }) => (segments ? segments.crossMs : stages?.cross),
  // If segments exist they win outright, even where their value is null. Otherwise the stages are
  // running totals: cross 1000 and f2l 4000 give 3000. A missing cross counts as 0, so the F2L
  // time then includes it.
  f2l_ms: ({ stageSegments: segments, stages }) =>
    segments ? segments.f2lMs : between(stages?.cross ?? 0, stages?.f2l),
  oll_ms: ({ stageSegments: segments, stages }) => (segments ? segments.ollMs : between(stages?.f2l, stages?.oll)),
  pll_ms: ({ stageSegments: segments, stages }) => (segments ? segments.pllMs : between(stages?.oll, stages?.pll)),
  oll_case: ({ stageSegments }) => stageSegments?.ollCase,
  pll_case: ({ stageSegments }) => stageSegments?.pllCase,
  cross_side: ({ stageSegments }) => stageSegments?.crossSide,
};

/** Begins with a byte-order mark, without which spreadsheets misread Chinese. */
export function buildSolvesCsv(byEvent: SolvesByEvent): { csv: string; solveCount: number } {
  const readers = Object.values(columns);
  // Goes by the catalogue, so solves under an event that it lacks are neither written nor counted.
  const rows = TIMER_EVENTS.flatMap(({ id }) => byEvent[id] ?? []).map(
    (solve) => `${readers.map((read) => csvField(read(solve))).join(',')}\n`,
  );
  return { csv: `\uFEFF${Object.keys(columns).join(',')}\n${rows.join('')}`, solveCount: rows.length };
}

const digits = (value: number, length: number) => String(Math.floor(value)).padStart(length, '0');

function timeLine(solve: SolveRecord): string {
  if (solve.penalty === 'DNF' || solve.penalty === 'DNS') return `${solve.penalty}\n`;
  // Rounds before splitting, so that the carry reaches the minutes: 59999.6 becomes 60000 and
  // prints as 01:00.000, not as 60 seconds.
  const ms = Math.max(0, Math.round(effectiveTimeMs(solve)));
  // Minutes are not turned into hours: 3723004 ms gives 62:03.004.
  const time = `${digits(ms / 60_000, 2)}:${digits((ms % 60_000) / 1000, 2)}.${digits(ms % 1000, 3)}`;
  return solve.penalty === '+2' ? `${time}+\n` : `${time}\n`;
}

/**
 * Sorts a copy, because sort would reorder the caller's list.
 */
export const buildTimesText = (solves: SolveList): string => [...solves].sort(byTime).map(timeLine).join('');
