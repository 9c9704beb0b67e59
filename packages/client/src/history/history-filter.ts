/** Which solves the history shows, and how its typed bounds are read. */
import { effectiveTimeMs, type Penalty, type SolveRecord } from '../records/timer-records.ts';

export const PENALTIES: readonly Penalty[] = Object.freeze(['ok', '+2', 'DNF', 'DNS']);

export interface HistoryFilter {
  /** Searched in comments and scrambles. */
  query: string;
  /** Local days such as 2024-02-29, both included; empty for no bound. */
  dateFrom: string;
  dateTo: string;
  /** Times such as 12.3 or 1:05.5, both included; empty for no bound. */
  timeMin: string;
  timeMax: string;
  /** All four mean no filter. */
  penalties: ReadonlySet<Penalty>;
  ollCase: string;
  pllCase: string;
  /** Badge ids; none means no filter. */
  tags: ReadonlySet<string>;
}

export interface FilteredHistory {
  /** Newest first. */
  solves: SolveRecord[];
  activeStructuredFilterCount: number;
  hasAnyFilter: boolean;
}

/** The local midnight at which a day begins, or at which it `end`s. */
export function parseFilterDate(text: string | undefined, end = false): number | undefined {
  const [, year, month, day] = /^(\d{4})-(\d{2})-(\d{2})$/.exec(text ?? '') ?? [];
  if (!year) return undefined;
  const midnight = new Date(2000, 0, 1);
  midnight.setFullYear(Number(year), Number(month) - 1, Number(day) + (end ? 1 : 0));
  return midnight.getTime();
}

export function parseFilterTime(text: string): number | undefined {
  const [, minutes, rest] = /^(\d+):(\d+(?:\.\d*)?)$/.exec(text.trim()) ?? [];
  const seconds = minutes ? Number(minutes) * 60 + Number(rest) : Number.parseFloat(text);
  return Number.isFinite(seconds) && seconds >= 0 ? Math.round(seconds * 1000) : undefined;
}

const noBadges: readonly string[] = [];

export function filterHistory(
  solves: readonly SolveRecord[],
  filter: HistoryFilter,
  badges: ReadonlyMap<string, readonly string[]> = new Map(),
): FilteredHistory {
  const searched = (text: string) => text.trim().toLowerCase();
  const query = filter.query.trim();
  const [ollCase, pllCase] = [searched(filter.ollCase), searched(filter.pllCase)];
  const [from, to] = [parseFilterDate(filter.dateFrom), parseFilterDate(filter.dateTo, true)];
  const [min, max] = [parseFilterTime(filter.timeMin), parseFilterTime(filter.timeMax)];
  const { penalties, tags } = filter;

  /** The tests that the filter asks for: a history without a filter runs none. */
  const structured: ((solve: SolveRecord) => boolean)[] = [];
  if (from !== undefined) structured.push(({ ts }) => ts >= from);
  if (to !== undefined) structured.push(({ ts }) => ts < to);
  // A solve without a result lies within no bounds.
  if (min !== undefined) structured.push((solve) => effectiveTimeMs(solve) >= min && hasResult(solve));
  if (max !== undefined) structured.push((solve) => effectiveTimeMs(solve) <= max);
  if (!PENALTIES.every((penalty) => penalties.has(penalty))) structured.push(({ penalty }) => penalties.has(penalty));
  if (ollCase) structured.push(({ stageSegments }) => searched(stageSegments?.ollCase ?? '').includes(ollCase));
  if (pllCase) structured.push(({ stageSegments }) => searched(stageSegments?.pllCase ?? '').includes(pllCase));
  if (tags.size > 0) structured.push(({ id }) => (badges.get(id) ?? noBadges).some((badge) => tags.has(badge)));

  // A pattern, since a lower-case copy of every scramble would cost more than the search itself.
  const pattern = new RegExp(query.replace(/[$()*+.?[\\\]^{|}]/g, '\\$&'), 'i');
  const matchesQuery = ({ comment, scramble }: SolveRecord) =>
    pattern.test(scramble) || (comment !== undefined && pattern.test(comment));
  const tests = query ? [matchesQuery, ...structured] : structured;
  return {
    solves: tests.reduce((left, test) => left.filter(test), solves).toReversed(),
    activeStructuredFilterCount: structured.length,
    hasAnyFilter: tests.length > 0,
  };
}

const hasResult = (solve: SolveRecord): boolean => Number.isFinite(effectiveTimeMs(solve));

/** Turns one penalty on or off; taking the last one away brings all back. */
export function togglePenaltyFilter(penalties: ReadonlySet<Penalty>, penalty: Penalty): Set<Penalty> {
  const toggled = new Set(penalties);
  if (!toggled.delete(penalty)) toggled.add(penalty);
  return toggled.size > 0 ? toggled : new Set(PENALTIES);
}
