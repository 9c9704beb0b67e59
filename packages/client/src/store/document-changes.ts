/**
 * The difference between two documents, small enough to hand to another thread after every solve.
 *
 * Unchanged solves are the same objects in both, so a list differs in one stretch, found by walking in from its ends.
 */
import { createRandomId } from '../base/timer-environment.ts';
import type { TimerEventId } from '../catalogue/timer-events.ts';
import { knownSharedLength } from '../records/appended-lists.ts';
import type { TimerSettings } from '../records/settings/timer-settings.ts';
import { rememberCleanList } from '../records/solve-lists.ts';
import type { SolveList, SolveRecord, SolvesByEvent, TimerData, TimerSession } from '../records/timer-records.ts';

/**
 * So many solves stay at the list's two ends, and the added ones take the place of all between; an unchanged list has
 * none. Counting what stays lets a change that was described from nothing replace whatever it meets.
 */
interface Splice {
  head: number;
  tail: number;
  added: SolveRecord[];
}

export interface DocumentChange {
  /** By this a change that is handed in twice is made once. */
  id: string;
  settings: TimerSettings;
  sessions: TimerSession[];
  activeSessionId: string;
  /** Every list that the new document has, session by session. */
  solves: { sessionId: string; lists: { event: TimerEventId; splice: Splice | undefined }[] }[];
}

function spliceBetween(before: SolveList, after: SolveList): Splice | undefined {
  if (before === after) return undefined;
  const shorter = Math.min(before.length, after.length);
  let head = knownSharedLength(before, after);
  while (head < shorter && before[head] === after[head]) head++;
  let tail = 0;
  while (tail < shorter - head && before[before.length - 1 - tail] === after[after.length - 1 - tail]) tail++;
  return { head, tail, added: after.slice(head, after.length - tail) };
}

const listsOf = (byEvent: SolvesByEvent = {}) => Object.entries(byEvent) as [TimerEventId, SolveList][];

const listIn = (document: TimerData | undefined, sessionId: string, event: TimerEventId): SolveList =>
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
  return { id: createRandomId(), settings, sessions, activeSessionId, solves };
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
          const { head, tail, added } = splice;
          return [event, rememberCleanList(list.slice(0, head).concat(added, list.slice(list.length - tail)), event)];
        }),
      ),
    ]),
  );
  return { schemaVersion: 2, database: { version: 3, sessions, activeSessionId, dataBySession }, settings };
}
