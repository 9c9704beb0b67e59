/**
 * The difference between two documents, small enough to hand to another thread after every solve.
 *
 * Unchanged solves are the same objects in both, so a list differs in one stretch, found by walking in from its ends.
 */
import type { TimerEventId } from '../catalogue/timer-events.ts';
import type { TimerSettings } from '../settings/timer-settings.ts';
import { rememberCleanList } from './solve-lists.ts';
import type { SolveRecord, SolvesByEvent, TimerData, TimerSession } from './timer-records.ts';

/** From `start` on, `removed` solves make place for the added ones; an unchanged list has none. */
interface Splice {
  start: number;
  removed: number;
  added: SolveRecord[];
}

export interface DocumentChange {
  settings: TimerSettings;
  sessions: TimerSession[];
  activeSessionId: string;
  /** Every list that the new document has, session by session. */
  solves: { sessionId: string; lists: { event: TimerEventId; splice: Splice | undefined }[] }[];
}

function spliceBetween(before: readonly SolveRecord[], after: readonly SolveRecord[]): Splice | undefined {
  if (before === after) return undefined;
  const shorter = Math.min(before.length, after.length);
  let start = 0;
  while (start < shorter && before[start] === after[start]) start++;
  let tail = 0;
  while (tail < shorter - start && before[before.length - 1 - tail] === after[after.length - 1 - tail]) tail++;
  return { start, removed: before.length - start - tail, added: after.slice(start, after.length - tail) };
}

const listsOf = (byEvent: SolvesByEvent = {}) => Object.entries(byEvent) as [TimerEventId, SolveRecord[]][];

const listIn = (document: TimerData | undefined, sessionId: string, event: TimerEventId): SolveRecord[] =>
  document?.database.dataBySession[sessionId]?.[event] ?? [];

export function describeChange(
  before: TimerData | undefined,
  { database: { sessions, activeSessionId, dataBySession }, settings }: TimerData,
): DocumentChange {
  const solves = sessions.map(({ id: sessionId }) => ({
    sessionId,
    lists: listsOf(dataBySession[sessionId]).map(([event, list]) => ({
      event,
      splice: spliceBetween(listIn(before, sessionId, event), list),
    })),
  }));
  return { settings, sessions, activeSessionId, solves };
}

/** The new document. Only checked documents are described, so its lists count as clean. */
export function applyChange(before: TimerData | undefined, change: DocumentChange): TimerData {
  const { settings, sessions, activeSessionId, solves } = change;
  const dataBySession = Object.fromEntries(
    solves.map(({ sessionId, lists }) => [
      sessionId,
      Object.fromEntries(
        lists.map(({ event, splice }) => {
          const list = listIn(before, sessionId, event);
          if (!splice) return [event, list];
          const { start, removed, added } = splice;
          return [event, rememberCleanList(list.slice(0, start).concat(added, list.slice(start + removed)), event)];
        }),
      ),
    ]),
  );
  return { schemaVersion: 2, database: { version: 3, sessions, activeSessionId, dataBySession }, settings };
}
