/**
 * What can be done with sessions: pure functions from a database to the next one.
 *
 * An operation that refuses says why and gives the database back as it was.
 */
import type { TimerEventId } from '../catalogue/timer-events.ts';
import { holdsId, withoutSolves, withSolve } from './solve-lists.ts';
import type { SolveList, SolveRecord, SolvesByEvent, TimerDatabase, TimerSession } from './timer-records.ts';

export type SessionFailure =
  | ('write-failure' | 'unknown-session' | 'duplicate-session-id' | 'no-matching-session')
  | ('last-session' | 'same-session' | 'unknown-solve' | 'empty-name');

/**
 * A refusal carries `failure`, while a call that finds nothing to do does not; both have `changed`
 * false and hand back the very same database object.
 */
export interface SessionMutation {
  database: TimerDatabase;
  changed: boolean;
  failure?: SessionFailure;
  activeSessionId: string;
  /** The session that was selected or created. */
  sessionId?: string;
}

/**
 * The id and the creation time come from the caller, so the operations need neither a clock nor a
 * source of ids.
 */
export interface NewSession {
  id: string;
  name: string;
  createdTs: number;
  fallbackName: string;
  event?: TimerEventId | undefined;
}

/**
 * `activeSessionId` is read from the database given, so after a switch this must be the new one.
 * Without a session to name, the key `sessionId` is left out rather than set to undefined.
 */
const answer = (database: TimerDatabase, changed: boolean, sessionId?: string): SessionMutation => ({
  database,
  changed,
  activeSessionId: database.activeSessionId,
  ...(sessionId !== undefined && { sessionId }),
});

const refusal = (database: TimerDatabase, failure: SessionFailure): SessionMutation => ({
  ...answer(database, false),
  failure,
});

const sessionOf = ({ sessions }: TimerDatabase, id: string): TimerSession | undefined =>
  sessions.find((session) => session.id === id);

/**
 * Keeps the order of the sessions. An unknown id would still yield a new object with nothing
 * replaced, so callers look the session up first.
 */
const withSession = (database: TimerDatabase, changed: TimerSession): TimerDatabase => ({
  ...database,
  sessions: database.sessions.map((session) => (session.id === changed.id ? changed : session)),
});

/**
 * The other sessions' solves are shared with the old database, not copied; an id without an entry
 * gets one.
 */
export const withSessionSolves = (database: TimerDatabase, id: string, solves: SolvesByEvent): TimerDatabase => ({
  ...database,
  dataBySession: { ...database.dataBySession, [id]: solves },
});

/**
 * Own keys only: an id such as `toString` would otherwise find an inherited method and pass for a
 * known session.
 */
export const solvesOfSession = ({ dataBySession }: TimerDatabase, id: string): SolvesByEvent | undefined =>
  Object.hasOwn(dataBySession, id) ? dataBySession[id] : undefined;

export function selectSessionIn(database: TimerDatabase, id: string): SessionMutation {
  if (!sessionOf(database, id)) return refusal(database, 'unknown-session');
  // Nothing changes, but the session is still named, so a caller learns which one its request
  // ended at.
  if (database.activeSessionId === id) return answer(database, false, id);
  return answer({ ...database, activeSessionId: id }, true, id);
}

export function addSessionIn(database: TimerDatabase, input: NewSession): SessionMutation {
  const { id, createdTs, event } = input;
  if (sessionOf(database, id)) return refusal(database, 'duplicate-session-id');
  // Blanks trim to an empty string, which is falsy: `'  '` with the fallback `' Default '` gives
  // `Default`. Only two blank names are refused.
  const name = input.name.trim() || input.fallbackName.trim();
  if (!name) return refusal(database, 'empty-name');
  const session: TimerSession = { id, name, createdTs, ...(event && { event }) };
  // The empty entry in `dataBySession` is needed: clearing the session or moving a solve into it
  // refuses an id without one.
  return answer(withSessionSolves({ ...database, sessions: [...database.sessions, session] }, id, {}), true, id);
}

export function createAndSelectSessionIn(database: TimerDatabase, input: NewSession): SessionMutation {
  const added = addSessionIn(database, input);
  // Selecting has to start from `added.database`; the old one does not know the id and would
  // refuse it.
  return added.failure ? added : selectSessionIn(added.database, input.id);
}

export function renameSessionIn(database: TimerDatabase, id: string, name: string): SessionMutation {
  const session = sessionOf(database, id);
  if (!session) return refusal(database, 'unknown-session');
  const trimmed = name.trim();
  if (!trimmed) return refusal(database, 'empty-name');
  // Compared after trimming, so `' Main '` is no change for a session called `Main`.
  if (trimmed === session.name) return answer(database, false);
  return answer(withSession(database, { ...session, name: trimmed }), true);
}

export function clearSessionIn(database: TimerDatabase, id: string): SessionMutation {
  const solves = solvesOfSession(database, id);
  if (!solves) return refusal(database, 'unknown-session');
  // Counts event keys, not solves: `{ '444': [] }` is still cleared to `{}` and reported as a
  // change.
  if (Object.keys(solves).length === 0) return answer(database, false);
  return answer(withSessionSolves(database, id, {}), true);
}

export function clearSessionEventIn(database: TimerDatabase, id: string, event: TimerEventId): SessionMutation {
  const solves = solvesOfSession(database, id);
  if (!solves) return refusal(database, 'unknown-session');
  // Holds for an event without a list as well as for an empty list.
  if (!solves[event]?.length) return answer(database, false);
  return answer(withSessionSolves(database, id, { ...solves, [event]: [] }), true);
}

export function deleteSessionIn(database: TimerDatabase, id: string): SessionMutation {
  if (!sessionOf(database, id)) return refusal(database, 'unknown-session');
  // With unique ids, this leaves at least one session after the deletion, which `sessions[0]!`
  // below relies on.
  if (database.sessions.length === 1) return refusal(database, 'last-session');
  const sessions = database.sessions.filter((session) => session.id !== id);
  // The solves leave with their session, so a later session with the same id does not inherit
  // them.
  const { [id]: _deleted, ...dataBySession } = database.dataBySession;
  if (database.activeSessionId !== id) return answer({ ...database, sessions, dataBySession }, true);
  // The first of the remaining sessions, in stored order, takes over, whatever its event.
  const next = sessions[0]!.id;
  return answer({ ...database, sessions, activeSessionId: next, dataBySession }, true, next);
}

/**
 * Only the binding changes; solves of other events stay in the session.
 */
export function setSessionEventIn(database: TimerDatabase, id: string, event: TimerEventId): SessionMutation {
  const session = sessionOf(database, id);
  if (!session) return refusal(database, 'unknown-session');
  if (session.event === event) return answer(database, false);
  return answer(withSession(database, { ...session, event }), true);
}

/** The event a session belongs to: its own, or the only one it has solves of. */
export function sessionEffectiveEvent(database: TimerDatabase, id: string): TimerEventId | undefined {
  const session = sessionOf(database, id);
  if (!session) return undefined;
  // A bound event wins even where all the solves are of another one.
  if (session.event) return session.event;
  // Clearing an event or moving its last solve away leaves an empty list behind, so lists without
  // solves must not count: `{ '222': [e], '333': [] }` gives 222. Solves of two events, or of
  // none, give undefined.
  const solved = Object.entries(solvesOfSession(database, id) ?? {}).filter(([, solves]) => solves.length > 0);
  return solved.length === 1 ? (solved[0]![0] as TimerEventId) : undefined;
}

export function activateSessionForEventIn(database: TimerDatabase, event: TimerEventId): SessionMutation {
  const { activeSessionId, sessions } = database;
  // The active session is put first so that it wins over those listed before it. It occurs twice,
  // which is harmless, as `find` stops at the first match.
  const candidates = [activeSessionId, ...sessions.map(({ id }) => id)];
  const id = candidates.find((candidate) => sessionEffectiveEvent(database, candidate) === event);
  if (id === undefined) return refusal(database, 'no-matching-session');
  // A session matched by its solves alone is bound here, so that a later solve of another event
  // does not alter what it stands for.
  const bound = setSessionEventIn(database, id, event);
  const selected = selectSessionIn(bound.database, id);
  // Selecting the session already active reports no change although the binding may have made one,
  // so both flags count.
  return { ...selected, changed: bound.changed || selected.changed };
}

export function selectEventIn(
  database: TimerDatabase,
  event: TimerEventId,
  autoSessionForEvent: boolean,
): SessionMutation {
  if (autoSessionForEvent) {
    const activated = activateSessionForEventIn(database, event);
    // Only the lack of a match goes on to rebind the active session.
    if (activated.failure !== 'no-matching-session') return activated;
  }
  const bound = setSessionEventIn(database, database.activeSessionId, event);
  return bound.failure ? bound : { ...bound, sessionId: database.activeSessionId };
}

/**
 * Goes through the events in turn, as the caller knows only the id. `index` is a position in the
 * `list` returned with it and holds for that list alone.
 */
export function findSolveInSessionData(
  byEvent: SolvesByEvent,
  id: string,
): { event: TimerEventId; solve: SolveRecord; index: number; list: SolveList } | undefined {
  for (const [event, list] of Object.entries(byEvent)) {
    const index = list.findIndex((solve) => solve.id === id);
    if (index >= 0) return { event: event as TimerEventId, solve: list[index]!, index, list };
  }
  return undefined;
}

/** A solve and the session it belongs to. */
export interface PlacedSolve {
  sessionId: string;
  solve: SolveRecord;
}

/** The solve as it is stored now, in whichever session; the active one is asked first. */
export function locateSolve(
  { activeSessionId, dataBySession }: TimerDatabase,
  { event, id }: Pick<SolveRecord, 'event' | 'id'>,
): PlacedSolve | undefined {
  for (const sessionId of [activeSessionId, ...Object.keys(dataBySession)]) {
    const solves = dataBySession[sessionId]?.[event];
    // The scan runs from the end of the list, so of solves with equal ids the last one is
    // returned.
    const solve = solves && holdsId(solves, id) && solves.findLast((stored) => stored.id === id);
    if (solve) return { sessionId, solve };
  }
  return undefined;
}

/**
 * The source is whichever session is active; a solve held by another one is answered with
 * `unknown-solve`.
 */
export function moveSolveToSessionIn(database: TimerDatabase, solveId: string, targetId: string): SessionMutation {
  const sourceId = database.activeSessionId;
  const source = solvesOfSession(database, sourceId);
  const target = solvesOfSession(database, targetId);
  const session = sessionOf(database, targetId);
  if (!source || !target || !session) return refusal(database, 'unknown-session');
  // Needed for the object built below: with equal ids the entry for the target would overwrite the
  // one from which the solve was taken out.
  if (targetId === sourceId) return refusal(database, 'same-session');
  const found = findSolveInSessionData(source, solveId);
  if (!found) return refusal(database, 'unknown-solve');
  const { event, solve, list } = found;
  // Both sessions change in one new object, so no database is handed out with the solve in neither
  // or in both.
  const dataBySession = {
    ...database.dataBySession,
    [sourceId]: { ...source, [event]: withoutSolves(list, new Set([solveId])) },
    [targetId]: { ...target, [event]: withSolve(target[event] ?? [], solve) },
  };
  // A target without an event is bound to that of the solve. One bound to another event keeps it,
  // and the solve is listed under its own event all the same.
  return answer(withSession({ ...database, dataBySession }, { ...session, event: session.event ?? event }), true);
}

/** The event to show after the session changed. */
export const eventAfterSessionSwitch = (
  database: TimerDatabase,
  sessionId: string | undefined,
  currentEvent: TimerEventId,
  autoEventForSession: boolean,
): TimerEventId =>
  (autoEventForSession && sessionId !== undefined && sessionEffectiveEvent(database, sessionId)) || currentEvent;
