/** Another timer's groups between their file and the store: which event each has, and which still need one. */
import { pauseIfDue } from '../../base/pauses.ts';
import { isFiniteNumber, isText } from '../../base/value-checks.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import type { ImportedSession, ResolvedSession } from '../../records/imported-sessions.ts';
import { validateSolveRecord } from '../../records/solve-checks.ts';
import { byTime, rememberCleanList } from '../../records/solve-lists.ts';
import type { SolveList, SolveRecord } from '../../records/timer-records.ts';

export type EventMatch = Pick<ImportedSession, 'event' | 'matched'>;

export const matchOf = (event: TimerEventId | undefined): EventMatch => ({ event: event ?? '333', matched: !!event });

/** Other timers keep numbers as text too. */
export function numberIn(value: unknown): number | undefined {
  const number = isText(value) ? Number(value) : value;
  return isFiniteNumber(number) ? number : undefined;
}

/** The events that a person chose, by the groups' numbers. */
export type EventChoices = Readonly<Record<string, TimerEventId | ''>>;

export function mapImportSessions(
  staged: readonly ImportedSession[],
  choices: EventChoices = {},
): { sessions: ResolvedSession[]; solveCount: number; unresolvedSessionIds: string[] } {
  const unresolvedSessionIds: string[] = [];
  let solveCount = 0;
  const sessions = staged.map(({ sessionId, name, event: found, matched, solves }) => {
    const event = choices[sessionId] ?? (matched ? found : '');
    solveCount += solves.length;
    if (!event && solves.length > 0) unresolvedSessionIds.push(sessionId);
    return event ? { name, event, solves } : { name, solves };
  });
  return { sessions, solveCount, unresolvedSessionIds };
}

async function checkedList(solves: SolveList, event: TimerEventId): Promise<SolveList> {
  const list: SolveRecord[] = [];
  const ids = new Set<string>();
  for (const staged of solves) {
    if (list.length % 500 === 0) await pauseIfDue();
    const solve = validateSolveRecord({ ...staged, event }, event);
    if (!solve || ids.has(solve.id)) throw new Error('Invalid imported solve');
    ids.add(solve.id);
    list.push(Object.freeze(solve));
  }
  return rememberCleanList(list.sort(byTime), event, ids);
}

/** Does the store's check ahead and with pauses: the store would hold the screen until it is through. */
export async function checkedSessions(sessions: readonly ResolvedSession[]): Promise<ResolvedSession[]> {
  const checked: ResolvedSession[] = [];
  for (const session of sessions) {
    checked.push(session.event ? { ...session, solves: await checkedList(session.solves, session.event) } : session);
  }
  return checked;
}
