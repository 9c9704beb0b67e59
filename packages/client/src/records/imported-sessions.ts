/** Sessions of another timer's file on their way into the store: always added, never merged into existing ones. */
import type { TimerEventId } from '../catalogue/timer-events.ts';
import { locateSolve } from './session-operations.ts';
import { byTime, isCleanList } from './solve-lists.ts';
import type { SolveList, SolveRecord, TimerDatabase, TimerSession } from './timer-records.ts';

export interface ImportedSession {
  /** The group's number in its file. */
  sessionId: string;
  name: string;
  event: TimerEventId;
  /** Whether the event was found; 333 stands in where it was not. */
  matched: boolean;
  solves: SolveRecord[];
}

/** An imported session whose event is settled; without solves it may stay without one. */
export interface ResolvedSession {
  name: string;
  event?: TimerEventId | undefined;
  solves: SolveList;
}

export interface MergeOptions {
  createId: () => string;
  now: () => number;
  defaultName: string;
}

/** Whether these very sessions were merged before: each reading of a file gives its solves ids of their own. */
export function holdsImportedSessions(database: TimerDatabase, imported: readonly ResolvedSession[]): boolean {
  const samples = imported.flatMap(({ event, solves: [first] }) => (event && first ? [{ event, id: first.id }] : []));
  return samples.length > 0 && samples.every((sample) => locateSolve(database, sample));
}

const asListOf = (event: TimerEventId, solves: SolveList): SolveList =>
  isCleanList(solves, event) ? solves : solves.map((solve) => ({ ...solve, event })).sort(byTime);

export function mergeImportedSessions(
  database: TimerDatabase,
  imported: readonly ResolvedSession[],
  { createId, now, defaultName }: MergeOptions,
): TimerDatabase {
  if (imported.length === 0 || imported.some(({ event, solves }) => !event && solves.length > 0)) {
    throw new Error('Unresolved import');
  }
  const sessions = [...database.sessions];
  const dataBySession = { ...database.dataBySession };
  for (const { name, event, solves } of imported) {
    let id = createId();
    while (Object.hasOwn(dataBySession, id)) id = createId();
    const session: TimerSession = { id, name: name.trim() ? name : defaultName, createdTs: now() };
    sessions.push(event ? { ...session, event } : session);
    dataBySession[id] = event ? { [event]: asListOf(event, solves) } : {};
  }
  return { ...database, sessions, dataBySession };
}
