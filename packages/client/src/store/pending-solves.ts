/**
 * Solves that are finished but not yet in the document.
 *
 * Writing a document of years takes a while, and the app may close meanwhile. So a solve gets its id and time at the
 * stop and is first written here, alone, in a database of its own. From here it goes into the document, once, under the
 * same id; what is left over goes in at the next start.
 */
import type { DBSchema, IDBPDatabase } from 'idb';
import { deviceEnvironment, type TimerEnvironment } from '../base/timer-environment.ts';
import { locateSolve, type PlacedSolve } from '../records/session-operations.ts';
import { salvageSolveRecord } from '../records/solve-checks.ts';
import type { SolveRecord, TimerData, TimerDatabase } from '../records/timer-records.ts';
import { askToKeepStorage } from './keep-storage.ts';
import { lastingDatabase, writeSafely } from './lasting-database.ts';
import type { NewSolve, TimerStore } from './timer-store.ts';

export interface PendingSolve extends PlacedSolve {
  /** Whose account the solve belongs to; empty when signed out. */
  ownerAtSaveStart: string;
}

interface PendingDatabase extends DBSchema {
  solves: { key: string; value: PendingSolve };
}

interface KnownSolve {
  entry: PendingSolve;
  /** The connection on which it was seen. */
  database: IDBPDatabase<PendingDatabase>;
}

/** A detail that the document would refuse must not keep the solve waiting for ever. */
function storable(solve: unknown): SolveRecord | undefined {
  const salvaged = salvageSolveRecord(solve);
  if (salvaged?.dropped.length) console.warn('[timer] solve kept without:', salvaged.dropped.join(', '));
  return salvaged?.solve;
}

export class PendingSolves {
  private readonly open = lastingDatabase<PendingDatabase>('tavrinel-pending-solves', 'solves');
  /** What is known to lie in the database, for the times when it can't be asked. */
  private readonly known = new Map<string, KnownSolve>();

  constructor(private readonly environment: Pick<TimerEnvironment, 'now' | 'createId'> = deviceEnvironment) {}

  /** Gives a finished solve its id and time. */
  stamp(solve: NewSolve, sessionId: string, ownerAtSaveStart: string): PendingSolve {
    const { createId, now } = this.environment;
    const stamped = { ...solve, id: createId(), ts: now() };
    return { ownerAtSaveStart, sessionId, solve: storable(stamped) ?? stamped };
  }

  /** Resolves when the solve is safe on the disk. */
  async keep(entry: PendingSolve): Promise<void> {
    askToKeepStorage();
    const database = await this.open();
    await writeSafely(database, 'solves', (store) => store.put(entry, entry.solve.id));
    this.known.set(entry.solve.id, { entry, database });
  }

  /** The same for another form of one that waits here, unless another window has let go of it. */
  async replace(entry: PendingSolve): Promise<void> {
    const database = await this.open();
    const { store, done } = database.transaction('solves', 'readwrite', { durability: 'strict' });
    if ((await store.count(entry.solve.id)) > 0) await store.put(entry, entry.solve.id);
    await done;
    this.known.set(entry.solve.id, { entry, database });
  }

  /** Strict as well: a solve that came back after a power cut could be one that was deleted since. */
  async release(solveId: string): Promise<void> {
    try {
      await writeSafely(await this.open(), 'solves', (store) => store.delete(solveId));
    } catch (error) {
      // A database that never took the solve has nothing to let go of.
      if (this.known.has(solveId)) throw error;
    }
    this.known.delete(solveId);
  }

  /**
   * Whether another window has let go of a solve that waited here: it is saved, or deleted. Only the connection on
   * which it was seen can tell, since a database that was lost and made anew doesn't have it either.
   */
  async isReleasedElsewhere(solveId: string): Promise<boolean> {
    const known = this.known.get(solveId);
    try {
      return known !== undefined && (await known.database.count('solves', solveId)) === 0;
    } catch {
      return false; // that connection is lost: the solve goes on waiting
    }
  }

  /** What waits, oldest first. */
  async list(): Promise<PendingSolve[]> {
    const database = await this.open();
    const entries = (await database.getAll('solves')).flatMap((entry) => {
      const solve = storable(entry?.solve);
      return solve ? [{ ...entry, solve }] : [];
    });
    for (const entry of entries) this.known.set(entry.solve.id, { entry, database });
    return entries.sort((a, b) => a.solve.ts - b.solve.ts);
  }

  /** The same, or what is known of it while the database can't be asked. */
  listKnown(): Promise<PendingSolve[]> {
    return this.list().catch(() => [...this.known.values()].map(({ entry }) => entry));
  }

  /** Takes out, and hands over, what is too damaged to be a solve. */
  async takeUnreadable(): Promise<unknown[]> {
    const unreadable = [];
    const transaction = (await this.open()).transaction('solves', 'readwrite');
    for await (const cursor of transaction.store) {
      if (salvageSolveRecord(cursor.value?.solve)) continue;
      unreadable.push(cursor.value);
      await cursor.delete();
    }
    await transaction.done;
    return unreadable;
  }

  /**
   * Puts a solve into the document and lets go of it here; a failure leaves it pending. `isKept` tells that it lies here:
   * only then has another window let go of one that is missing.
   */
  async settle(
    { sessionId, solve }: PendingSolve,
    store: Pick<TimerStore, 'restoreSolve'>,
    isKept = true,
  ): Promise<TimerData> {
    const isLetGo = async () => isKept && this.isReleasedElsewhere(solve.id);
    const data = await store.restoreSolve(sessionId, solve, isLetGo);
    await this.tryRelease(solve.id);
    return data;
  }

  /**
   * Lets go of those that the document holds already, whichever tab failed to. They were listed before it was read: a
   * deletion undone since waits here too, while an older document still has the solve. Answers with those that still
   * stick here, as the document has them: taken out of it, they would come back at the next start.
   */
  async releaseStored(waiting: readonly PendingSolve[], database: TimerDatabase): Promise<PlacedSolve[]> {
    const stuck = [];
    for (const { solve } of waiting) {
      const stored = locateSolve(database, solve);
      if (stored && !(await this.tryRelease(solve.id))) stuck.push(stored);
    }
    return stuck;
  }

  private async tryRelease(solveId: string): Promise<boolean> {
    try {
      await this.release(solveId);
      return true;
    } catch (error) {
      console.warn('[timer] saved solve not released:', error);
      return false;
    }
  }
}
