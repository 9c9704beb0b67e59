/**
 * Quarnel's JSON export, read and written: numbered groups of solves, and a table with their names and types.
 *
 * Quarnel has no DNS, so one travels as a DNF whose comment begins with "DNS".
 */
import { createRandomId } from '../../base/timer-environment.ts';
import { asRecord, isFiniteNumber, isText } from '../../base/value-checks.ts';
import { isTimerEventId, TIMER_EVENTS, type TimerEventId } from '../../catalogue/timer-events.ts';
import { normalizeScrambleText } from '../../puzzles/notation/scramble-text.ts';
import type { ImportedSession } from '../../records/imported-sessions.ts';
import { isNonNegativeNumber, isTimestamp } from '../../records/solve-checks.ts';
import { byTime } from '../../records/solve-lists.ts';
import type { Penalty, SolveRecord, SolvesByEvent } from '../../records/timer-records.ts';
import { matchEventByName, matchQuarnelScrType } from './quarnel-events.ts';
import { QUARNEL_EXPORT_TYPES, QUARNEL_TYPE_OVERRIDES } from './quarnel-types.ts';
import { type EventMatch, matchOf, numberIn } from './staged-sessions.ts';

/**
 * DNF and DNS share a code, so reading -1 always starts as a DNF, and `importedPenalty` then looks
 * for the DNS mark in the comment.
 */
const penaltyCodes: Readonly<Record<Penalty, number>> = { ok: 0, '+2': 2000, DNF: -1, DNS: -1 };

/** The file nests JSON as text within JSON; some of its writers leave the value itself. */
function unwrapped(value: unknown): unknown {
  // Takes off one layer of text at most; anything that isn't text passes through unchanged.
  try {
    return isText(value) ? JSON.parse(value) : value;
  } catch {
    return undefined; // not JSON, so nothing to be read here
  }
}

const numberOf = (item: unknown): number | undefined => (item === null ? 0 : numberIn(item));

export function importedPenalty(penalty: Penalty, item: unknown): { penalty: Penalty; comment?: string } {
  const text = isText(item) ? item : '';
  // Only a DNF can carry the mark, and the space after it goes too: "DNS late" becomes a DNS with
  // the comment "late". A "+2" with the comment "DNS" keeps both.
  const mark = penalty === 'DNF' ? /^DNS(?:\s+|$)/.exec(text)?.[0] : undefined;
  // Without a mark, `slice(undefined)` keeps the whole text.
  const comment = text.slice(mark?.length);
  return { penalty: mark ? 'DNS' : penalty, ...(comment && { comment }) };
}

function solveOf(entry: unknown, event: TimerEventId, nowMs: number): SolveRecord | undefined {
  if (!Array.isArray(entry) || entry.length < 4 || !Array.isArray(entry[0])) return undefined;
  const [times, scramble, comment, seconds] = entry;
  // The splits follow the time in reverse: [0, 7000, 5000, 3000, 1000] is 7000 in all, with oll at
  // 5000, f2l at 3000 and cross at 1000.
  const [code, time, oll, f2l, cross] = (times as unknown[]).map(numberOf);
  if (code === undefined || time === undefined) return undefined;
  const timeMs = Math.max(0, time);
  // An unreadable date becomes NaN, which `isTimestamp` refuses, so the solve gets the time of the
  // import.
  const ts = (numberOf(seconds) ?? Number.NaN) * 1000;
  const hasStages =
    times.length === 5 && isNonNegativeNumber(cross) && isNonNegativeNumber(f2l) && isNonNegativeNumber(oll);
  return {
    id: createRandomId(),
    timeMs,
    ...importedPenalty(code === penaltyCodes.DNF ? 'DNF' : code === penaltyCodes['+2'] ? '+2' : 'ok', comment),
    scramble: isText(scramble) ? normalizeScrambleText(scramble) : '',
    event,
    ts: isTimestamp(ts) ? ts : nowMs,
    ...(hasStages && { stages: { cross, f2l, oll, pll: timeMs } }),
  };
}

/**
 * Asks our own event mark first, then the scramble type, then the group's name.
 */
function eventOf(number: string, { name, opt, scrType, tavrinelEvent }: Record<string, unknown>): EventMatch {
  const type = asRecord(opt).scrType ?? scrType;
  // The mark counts only while the type is still the one that our export writes for that event. If
  // the type has been changed since, the new type decides.
  if (isText(type) && isTimerEventId(tavrinelEvent) && QUARNEL_TYPE_OVERRIDES[tavrinelEvent] === type) {
    return matchOf(tavrinelEvent);
  }
  const byType = matchQuarnelScrType(type);
  const match = byType.matched ? byType : matchEventByName(name);
  if (!match.matched) {
    const [shownName, shownType] = [name, type].map((value) => (isText(value) ? value : '?'));
    console.warn(`[quarnel-import] session${number} (${shownName}, scrType=${shownType}) unmapped; defaulting to 333`);
  }
  return match;
}

/** The groups in their order; none when the text is no such export. What can't be read in it is passed over. */
export function parseQuarnelExport(text: string): ImportedSession[] {
  const file = asRecord(unwrapped(text));
  const dataByNumber = asRecord(unwrapped(asRecord(file.properties).sessionData));
  const nowMs = Date.now();
  const groups = Object.entries(file).flatMap(([key, value]) => {
    const sessionId = /^session(\d+)$/.exec(key)?.[1];
    if (!sessionId) return [];
    // A value that is neither text nor a list still makes a group, without solves. Text that can't
    // be parsed, or that holds no list, drops the group at the next check.
    const entries = isText(value) || Array.isArray(value) ? unwrapped(value) : [];
    if (!Array.isArray(entries)) return [];
    const data = asRecord(dataByNumber[sessionId]);
    const match = eventOf(sessionId, data);
    const name = isText(data.name) && data.name ? data.name : `Session ${sessionId}`;
    const solves = entries.flatMap((entry) => solveOf(entry, match.event, nowMs) ?? []).sort(byTime);
    const number = Number(sessionId);
    return {
      number,
      rank: isFiniteNumber(data.rank) ? data.rank : number,
      session: { sessionId, name, ...match, solves },
    };
  });
  // Equal ranks are settled by number, compared as numbers, so session2 comes before session10.
  return groups.sort((a, b) => a.rank - b.rank || a.number - b.number).map(({ session }) => session);
}

/**
 * Times are rounded to whole milliseconds and dates cut to whole seconds, so a solve read back can
 * differ by those fractions.
 */
const entryOf = ({ penalty, timeMs, scramble, comment = '', ts }: SolveRecord) => [
  [penaltyCodes[penalty], Math.max(0, Math.round(timeMs))],
  scramble,
  penalty === 'DNS' ? `DNS ${comment.trim()}`.trimEnd() : comment,
  Math.floor(ts / 1000),
];

/** One group for each event that has solves. */
export function buildQuarnelExport(byEvent: SolvesByEvent): { json: string; solveCount: number; sessionCount: number } {
  const groups: Record<string, string> = {};
  const sessionData: Record<string, unknown> = {};
  let [solveCount, rank] = [0, 0];
  // The catalogue sets the order, not `byEvent`. `rank` rises only for events with solves, so the
  // groups are numbered from 1 without gaps.
  for (const { id, nameEn } of TIMER_EVENTS) {
    const solves = byEvent[id];
    if (!solves?.length) continue;
    rank++;
    solveCount += solves.length;
    groups[`session${rank}`] = JSON.stringify(solves.map(entryOf));
    // An event that shares its scramble type with another needs this mark to be found again by
    // `eventOf`. Without an override this is undefined, and spreading it adds nothing.
    const ownEvent = QUARNEL_TYPE_OVERRIDES[id] && { tavrinelEvent: id };
    sessionData[rank] = { name: nameEn, opt: { scrType: QUARNEL_EXPORT_TYPES[id] }, rank, ...ownEvent };
  }
  // `sessionData` is stringified by itself first, as the format holds it as text;
  // `parseQuarnelExport` takes that layer off again with `unwrapped`.
  const json = JSON.stringify({ ...groups, properties: { sessionData: JSON.stringify(sessionData) } });
  return { json, solveCount, sessionCount: rank };
}
