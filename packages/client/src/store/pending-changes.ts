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
 *
 * Of two windows that set the same field, the later change holds, whichever is written first and whichever window has
 * closed: once made, it takes the field from those before it.
 */
import type { DBSchema, IDBPDatabase } from 'idb';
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
  /** No two changes have the same: its fraction of a millisecond is that of its window. */
  madeAt: number;
}

interface ChangeDatabase extends DBSchema {
  changes: { key: [solveId: string, madeAt: number]; value: PendingChange };
}

type Connection = IDBPDatabase<ChangeDatabase>;

/** The solve with those changes that are its own and that it can take. */
export function withChanges(solve: SolveRecord, changes: readonly PendingChange[]): SolveRecord {
  let changed = solve;
  for (const { id, fields } of changes) {
    const next = id === solve.id && validateSolveRecord({ ...changed, ...fields }, solve.event);
    if (next && canTakePenalty(changed, next.penalty)) changed = next;
  }
  return changed;
}

const fieldsWithout = (fields: Partial<SolveRecord>, isLeftOut: (name: keyof SolveRecord) => boolean) =>
  Object.fromEntries(
    Object.entries(fields).filter(([name]) => !isLeftOut(name as keyof SolveRecord)),
  ) as Partial<SolveRecord>;

const isSameValue = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/** A solve that another window has had for a day is no longer on its way. */
const LONGEST_SAVE_MS = 86_400_000;

/** What is to leave the database. */
interface Removal {
  id?: string;
  madeAt: number;
  names?: string[];
}

function withoutRemoved(changes: readonly PendingChange[], removals: readonly Removal[]): PendingChange[] {
  const isRemoved = (change: PendingChange, name: string) =>
    removals.some(({ id, madeAt, names }) => {
      if (names) return id === change.id && change.madeAt <= madeAt && names.includes(name); // of one that was made
      if (id !== undefined) return id === change.id && change.madeAt === madeAt; // one that was not made, alone
      return change.madeAt <= madeAt; // everything
    });
  return changes
    .map((change) => ({ ...change, fields: fieldsWithout(change.fields, (name) => isRemoved(change, name)) }))
    .filter(({ fields }) => Object.keys(fields).length > 0);
}

/** Removals that the database refused, until it takes them. Each has its own key: two windows may write at once. */
const NOTE_KEY = 'tavrinel.changes-made';

function readNotes(): [key: string, Removal][] {
  try {
    const notes = Object.entries<string>(localStorage).filter(([key]) => key.startsWith(NOTE_KEY));
    return notes.map(([key, text]) => {
      const note = JSON.parse(text);
      return [key, typeof note === 'number' ? { madeAt: note } : note]; // earlier versions noted a moment alone
    });
  } catch {
    return []; // without storage nothing was noted
  }
}

/** Notes are read first: one that goes meanwhile has been carried out. */
async function readChanges(database: Connection, range?: IDBKeyRange): Promise<PendingChange[]> {
  const removals = readNotes().map(([, removal]) => removal);
  return withoutRemoved(await database.getAll('changes', range), removals);
}

async function remove(database: Connection, removals: readonly Removal[], range?: IDBKeyRange): Promise<void> {
  const { store, done } = database.transaction('changes', 'readwrite', { durability: 'strict' });
  const writes = (await store.getAll(range)).map((change) => {
    const key: [string, number] = [change.id, change.madeAt];
    const [left] = withoutRemoved([change], removals);
    return left ? store.put(left, key) : store.delete(key);
  });
  await Promise.all([...writes, done]);
}

export class PendingChanges {
  private readonly open = lastingDatabase<ChangeDatabase>('tavrinel-pending-changes', 'changes');
  private readonly fraction = Math.random();
  /** Above all that waits or stuck, whatever the clock says. */
  private lastMadeAt = 0;
  /** Where each change was written that waits for its turn. */
  private readonly keptIn = new WeakMap<PendingChange, Connection>();

  stamp({ id, event }: SolveRecord, fields: Partial<SolveRecord>): PendingChange {
    this.lastMadeAt = Math.max(Date.now(), Math.floor(this.lastMadeAt) + 1) + this.fraction;
    return { id, event, fields, madeAt: this.lastMadeAt };
  }

  keep(change: PendingChange): Promise<boolean> {
    return this.write(async (database) => {
      await writeSafely(database, 'changes', (store) => store.put(change, [change.id, change.madeAt]));
      this.keptIn.set(change, database);
    });
  }

  /**
   * What a change still has to set when its turn has come. A later one of another window has taken its fields from it,
   * or is about to: then it waits here while the solve has its value already.
   */
  async fieldsToSet(change: PendingChange, stored: SolveRecord): Promise<Partial<SolveRecord>> {
    const { id, fields, madeAt } = change;
    const fromHere = IDBKeyRange.bound([id, madeAt], [id, Number.POSITIVE_INFINITY]);
    // Only the connection on which it was written can tell: a database made anew has no change at all.
    const database = this.keptIn.get(change);
    const waiting = database && (await readChanges(database, fromHere).catch(() => undefined));
    if (!waiting) return fields;
    const own = waiting.find((entry) => entry.madeAt === madeAt);
    const later = waiting.filter((entry) => entry !== own);
    return fieldsWithout(own?.fields ?? {}, (name) =>
      later.some((entry) => name in entry.fields && isSameValue(entry.fields[name], stored[name])),
    );
  }

  /** One that was made takes its fields from all before it: they would undo it in their turn, or at the next start. */
  release({ id, fields, madeAt }: PendingChange, isMade: boolean): Promise<void> {
    const removal = { id, madeAt, ...(isMade && { names: Object.keys(fields) }) };
    return this.takeOut(removal, (database) =>
      isMade
        ? remove(database, [removal], IDBKeyRange.bound([id], [id, madeAt]))
        : writeSafely(database, 'changes', (store) => store.delete([id, madeAt])),
    );
  }

  clear(): Promise<void> {
    return this.takeOut({ madeAt: Math.max(Date.now(), this.lastMadeAt) }, (database) =>
      writeSafely(database, 'changes', (store) => store.clear()),
    );
  }

  /** Those of one solve in the order in which they were made. */
  async list(): Promise<PendingChange[]> {
    const notes = readNotes();
    const removals = notes.map(([, removal]) => removal);
    if (notes.length > 0 && (await this.write((database) => remove(database, removals)))) {
      for (const [key] of notes) localStorage.removeItem(key);
    }
    const changes = await readChanges(await this.open());
    this.lastMadeAt = Math.max(this.lastMadeAt, ...[...removals, ...changes].map(({ madeAt }) => madeAt));
    return changes;
  }

  /**
   * Makes what was left over when every solve that waited had had its turn. A solve that is nowhere was deleted, unless
   * only another window has it yet.
   */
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
    for (const change of leftover) {
      const isDue = locateSolve(data.database, change) || change.madeAt < Date.now() - LONGEST_SAVE_MS;
      if (isDue) await this.release(change, true);
    }
    return data;
  }

  /** Whether it went well. If not, the change itself goes into the document all the same, only later safe. */
  private async write(request: (database: Connection) => Promise<unknown>): Promise<boolean> {
    try {
      await request(await this.open());
      return true;
    } catch (error) {
      console.warn('[timer] pending changes not written:', error);
      return false;
    }
  }

  /** What stays in spite of that is noted elsewhere, or the next start would undo what was changed since. */
  private async takeOut(removal: Removal, request: (database: Connection) => Promise<unknown>): Promise<void> {
    if (await this.write(request)) return;
    try {
      localStorage.setItem(`${NOTE_KEY}.${Math.random()}`, JSON.stringify(removal));
    } catch {
      // Nothing on this device takes a note any more.
    }
  }
}
