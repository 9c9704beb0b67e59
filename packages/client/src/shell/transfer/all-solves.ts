/**
 * What leaves the device holds every solve that the person sees, also those that could not be saved: a full disk is
 * the very moment at which a backup is made.
 */
import { locateSolve } from '../../records/session-operations.ts';
import { insertSolveSorted } from '../../records/solve-lists.ts';
import { serializeTimerData } from '../../records/timer-document.ts';
import type { TimerData } from '../../records/timer-records.ts';
import { withEventSolves } from '../../store/timer-store.ts';
import type { AppServices } from '../app-services.ts';
import { failedSaves, hasFailed } from '../core/root-selectors.ts';

type Holders = Pick<AppServices, 'root' | 'changes'>;

/** A solve whose session is gone stands in the active one, where a retry would put it. */
export async function documentWithPending({ root, changes }: Holders): Promise<TimerData> {
  const pending = root.getState().pendingSolves.filter(hasFailed);
  let data = await changes.store.load();
  for (const { sessionId, solve } of pending) {
    if (locateSolve(data.database, solve)) continue;
    const { sessions, activeSessionId } = data.database;
    const home = sessions.some(({ id }) => id === sessionId) ? sessionId : activeSessionId;
    data = withEventSolves(data, home, solve.event, (solves) => insertSolveSorted(solves, solve).solves);
  }
  return data;
}

/** With nothing pending the store's worker writes it, and the screen is not held. */
export async function backupWithPending(holders: Holders): Promise<Blob> {
  if (failedSaves(holders.root.getState()) === 0) return holders.changes.store.exportJson();
  return new Blob([serializeTimerData(await documentWithPending(holders))]);
}
