/**
 * Solves that are finished but not yet in the document.
 *
 * Writing a document of years takes a while, and the app may close meanwhile. So a solve gets its id and time at the
 * stop and is first written here, alone, in a database of its own. From here it goes into the document, once, under the
 * same id; what is left over goes in at the next start.
 */
import type { DBSchema } from 'idb';
import { deviceEnvironment, type TimerEnvironment } from '../base/timer-environment.ts';
import { isTimerEventId } from '../catalogue/timer-events.ts';
import { isRecordId, validateSolveRecord } from '../records/solve-checks.ts';
import type { SolveRecord, TimerData } from '../records/timer-records.ts';
import { askToKeepStorage } from './keep-storage.ts';
import { lastingDatabase } from './lasting-database.ts';
import type { NewSolve, TimerStore } from './timer-store.ts';

export interface PendingSolve {
  /** Whose account the solve belongs to; empty when signed out. */
  ownerAtSaveStart: string;
  sessionId: string;
  solve: SolveRecord;
}

interface PendingDatabase extends DBSchema {
  solves: { key: string; value: PendingSolve };
}

const strict: IDBTransactionOptions = { durability: 'strict' };

export class PendingSolves {
  private readonly open = lastingDatabase<PendingDatabase>('tavrinel-pending-solves', 'solves');

  constructor(private readonly environment: Pick<TimerEnvironment, 'now' | 'createId'> = deviceEnvironment) {}

  /** Gives a finished solve its id and time. */
  stamp(solve: NewSolve, sessionId: string, ownerAtSaveStart: string): PendingSolve {
    const { createId, now } = this.environment;
    return { ownerAtSaveStart, sessionId, solve: { ...solve, id: createId(), ts: now() } };
  }

  /** Resolves when the solve is safe on the disk. */
  async keep(entry: PendingSolve): Promise<void> {
    askToKeepStorage();
    const transaction = (await this.open()).transaction('solves', 'readwrite', strict);
    await Promise.all([transaction.store.put(entry, entry.solve.id), transaction.done]);
  }

  /** Strict as well: a solve that came back after a power cut could be one that was deleted since. */
  async release(solveId: string): Promise<void> {
    const transaction = (await this.open()).transaction('solves', 'readwrite', strict);
    await Promise.all([transaction.store.delete(solveId), transaction.done]);
  }

  /** What waits, oldest first. */
  async list(): Promise<PendingSolve[]> {
    const entries = await (await this.open()).getAll('solves');
    return entries.filter(isPendingSolve).sort((a, b) => a.solve.ts - b.solve.ts);
  }

  /** Puts a solve into the document and lets go of it here; a failure leaves it waiting. */
  async settle(entry: PendingSolve, store: Pick<TimerStore, 'restoreSolve'>): Promise<TimerData> {
    const data = await store.restoreSolve(entry.sessionId, entry.solve);
    await this.release(entry.solve.id).catch(() => undefined); // found again at the next start, and not added twice
    return data;
  }
}

const isPendingSolve = ({ sessionId, solve }: PendingSolve): boolean =>
  isRecordId(sessionId) && isTimerEventId(solve?.event) && validateSolveRecord(solve, solve.event) !== undefined;
