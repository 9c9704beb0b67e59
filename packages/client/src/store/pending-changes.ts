/**
 * Changes of solves that the screen shows and the document does not have yet.
 *
 * A +2 is seen at once, but the document that gets it takes a while to write, and the app may close meanwhile. So each
 * change is first written here, alone, in a database of its own, and what is left over is made at the next start.
 *
 * That start may be another tab's, in the midst of two quick changes. It brings back no older one, because a change
 * stands here before the document has it and until then, and because leftovers are read after the document: whatever
 * is written in between makes the store read both anew. A change that is made twice does no harm: it says what a solve
 * becomes, never what to do with it.
 */
import type { DBSchema, IDBPObjectStore } from 'idb';
import type { TimerEventId } from '../catalogue/timer-events.ts';
import { locateSolve } from '../records/session-operations.ts';
import { validateSolveRecord } from '../records/solve-checks.ts';
import { withPatchedSolve } from '../records/solve-lists.ts';
import { canTakePenalty, type SolveRecord, type TimerData } from '../records/timer-records.ts';
import { lastingDatabase, writeSafely } from './lasting-database.ts';
import { type TimerStore, withEventSolves } from './timer-store.ts';

export interface PendingChange {
  id: string;
  event: TimerEventId;
  fields: Partial<SolveRecord>;
  /** No two changes of a window have the same. */
  madeAt: number;
}

interface ChangeDatabase extends DBSchema {
  changes: { key: [solveId: string, madeAt: number]; value: PendingChange };
}

type ChangeStore = IDBPObjectStore<ChangeDatabase, ['changes'], 'changes', 'readwrite'>;

/** The solve with those changes that are its own and that it can take. */
export function withChanges(solve: SolveRecord, changes: readonly PendingChange[]): SolveRecord {
  let changed = solve;
  for (const { id, fields } of changes) {
    const next = id === solve.id && validateSolveRecord({ ...changed, ...fields }, solve.event);
    if (next && canTakePenalty(changed, next.penalty)) changed = next;
  }
  return changed;
}

/** The latest change that its database would not let go: it and all before it are made. */
const MADE_KEY = 'tavrinel.changes-made';

function lastStuck(): number {
  try {
    return Number(localStorage.getItem(MADE_KEY));
  } catch {
    return 0; // without storage nothing was noted
  }
}

export class PendingChanges {
  private readonly open = lastingDatabase<ChangeDatabase>('tavrinel-pending-changes', 'changes');
  /** Above what stuck, whatever the clock says. */
  private readonly startedAt = Math.max(Date.now(), lastStuck());
  private lastMadeAt = this.startedAt;

  stamp({ id, event }: SolveRecord, fields: Partial<SolveRecord>): PendingChange {
    this.lastMadeAt = Math.max(Date.now(), this.lastMadeAt + 1);
    return { id, event, fields, madeAt: this.lastMadeAt };
  }

  keep(change: PendingChange): Promise<unknown> {
    return this.write((store) => store.put(change, [change.id, change.madeAt]));
  }

  /** With those of the same solve that were there before this visit: they would undo this one at the next start. */
  release({ id, madeAt }: PendingChange): Promise<void> {
    const earlier = IDBKeyRange.bound([id], [id, this.startedAt]);
    return this.takeOut(madeAt, (store) => Promise.all([store.delete(earlier), store.delete([id, madeAt])]));
  }

  clear(): Promise<void> {
    return this.takeOut(Math.max(Date.now(), this.lastMadeAt), (store) => store.clear());
  }

  /** Those of one solve in the order in which they were made. */
  async list(): Promise<PendingChange[]> {
    const changes = await (await this.open()).getAll('changes');
    const stuckAt = lastStuck();
    return changes.filter(({ madeAt }) => madeAt > stuckAt);
  }

  /** Makes what was left over when every solve that waited had had its turn. A solve that is nowhere was deleted. */
  async finish(leftover: readonly PendingChange[], store: Pick<TimerStore, 'change'>): Promise<TimerData> {
    const data = await store.change(async (stored) =>
      (await this.list()).reduce((document, change) => {
        const { id, event } = change;
        const found = locateSolve(document.database, { id, event });
        if (!found) return document;
        const changed = withChanges(found.solve, [change]);
        return withEventSolves(document, found.sessionId, event, (solves) => withPatchedSolve(solves, id, changed));
      }, stored),
    );
    for (const change of leftover) await this.release(change);
    return data;
  }

  /** Whether it went well. If not, the change itself goes into the document all the same, only later safe. */
  private async write(request: (store: ChangeStore) => Promise<unknown>): Promise<boolean> {
    try {
      await writeSafely(await this.open(), 'changes', request);
      return true;
    } catch (error) {
      console.warn('[timer] pending changes not written:', error);
      return false;
    }
  }

  /** What stays in spite of that is noted elsewhere, or the next start would undo what was changed since. */
  private async takeOut(madeAt: number, request: (store: ChangeStore) => Promise<unknown>): Promise<void> {
    if (await this.write(request)) return;
    try {
      localStorage.setItem(MADE_KEY, `${Math.max(madeAt, lastStuck())}`);
    } catch {
      // Nothing on this device takes a note any more.
    }
  }
}
