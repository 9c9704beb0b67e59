/**
 * Solves on their way into the document.
 *
 * A solve is first written alone, which takes a moment however many solves are stored and waits for no other change;
 * from then on it is shown and can't be lost. In its turn it joins the document, and what could not join waits, on the
 * screen and in its own database, until it can.
 *
 * `save`, `recover` and `retry` take a turn on the road of changes. The others are steps within somebody's turn.
 */
import { locateSolve, type PlacedSolve } from '../../records/session-operations.ts';
import type { TimerData } from '../../records/timer-records.ts';
import { type PendingChange, PendingChanges, withChanges } from '../../store/pending-changes.ts';
import type { PendingSolve, PendingSolves } from '../../store/pending-solves.ts';
import { TimerSessionRepositoryError } from '../../store/timer-store.ts';
import { failedSaves, hasFailed, languageOf } from '../core/root-selectors.ts';
import type { PendingSave, RootStore } from '../core/root-store.ts';
import type { Change, StoreChanges } from '../core/store-changes.ts';
import { solvingWords } from './solving-words.ts';

/** Where all solves are at this moment, whatever other tabs have done. */
export interface Holdings {
  /** Nothing while the document can't be read. */
  data: TimerData | undefined;
  /** Not in the document: their save has failed. */
  failed: PendingSolve[];
  /** In the document, and not to be got out of the pending solves. */
  stuck: PlacedSolve[];
}

const withoutState = ({ state: _, ...entry }: PendingSave): PendingSolve => entry;

function warnNotKept(error: unknown): false {
  console.warn('[timer] solve not kept apart:', error);
  return false;
}

export class SolveSaver {
  readonly pendingChanges = new PendingChanges();

  constructor(
    private readonly root: RootStore,
    private readonly changes: StoreChanges,
    private readonly pending: PendingSolves,
    private readonly onSaved: (entry: PendingSolve) => void,
  ) {}

  /** A failure leaves the solve pending, which is what tells of it. */
  save(entry: PendingSolve): Promise<void> {
    const kept = this.keep(entry);
    return this.changes.runMutation(() => kept.then((isKept) => this.settle(entry, isKept)));
  }

  /**
   * What an earlier visit could not put into the document. A list that can't be read waits for the next visit.
   * Changes are read first: the solve of each is then among those that wait, or stored, or deleted.
   */
  recover(): Promise<void> {
    return this.changes.runMutation(async () => {
      let data: TimerData | undefined;
      const leftover = await this.waitingChanges();
      try {
        for (const entry of await this.pending.list()) {
          const solve = withChanges(entry.solve, leftover);
          const next = solve === entry.solve ? entry : { ...entry, solve };
          if (next !== entry) await this.pending.replace(next).catch(warnNotKept);
          data = (await this.settle(next)) ?? data;
        }
        for (const unreadable of await this.pending.takeUnreadable()) {
          console.warn('[timer] pending solve is damaged:', unreadable);
          this.changes.showToast(solvingWords.pendingSolveDamaged[languageOf(this.root.getState())]);
        }
        // Another window may still save what this one could not, and then needs its changes.
        const failed = new Set(this.failed.map(({ solve }) => solve.id));
        const due = leftover.filter(({ id }) => !failed.has(id));
        if (due.length > 0) data = await this.pendingChanges.finish(due, this.changes.store);
      } catch (error) {
        console.warn('[timer] not all recovered:', error);
      }
      return data;
    });
  }

  /** Tries every pending solve; those whose session is gone go into the active one. */
  async retry(): Promise<void> {
    const { root, changes } = this;
    if (root.getState().savingRetry) return;
    root.setState({ savingRetry: true });
    await changes.runMutation(async () => {
      let { data } = await this.takeStock();
      for (const save of this.failed) {
        const sessionId = (save.state === 'homeless' && data?.database.activeSessionId) || save.sessionId;
        data = (await this.replace({ ...withoutState(save), sessionId })) ?? data;
      }
      return data;
    });
    root.setState({ savingRetry: false });
    if (failedSaves(root.getState()) > 0) changes.showToast(changes.copy.saveRetryFailed);
  }

  /** The first step of every change of solves. Another tab may have saved what waited here, and deleted it since. */
  async takeStock(): Promise<Holdings> {
    const released = new Set<string>();
    for (const { solve } of this.failed) {
      if (await this.pending.isReleasedElsewhere(solve.id)) released.add(solve.id);
    }
    const waiting = await this.pending.listKnown();
    // Read after that, the document has what was released because it was saved.
    const data = await this.changes.loadIfReadable();
    if (!data) return { data, failed: this.failed.map(withoutState), stuck: [] };
    for (const save of this.failed) {
      if (locateSolve(data.database, save.solve)) this.markSaved(withoutState(save));
      else if (released.has(save.solve.id)) this.takeAway(save.solve.id);
    }
    const stuck = await this.pending.releaseStored(waiting, data.database);
    return { data, failed: this.failed.map(withoutState), stuck };
  }

  /**
   * Takes the place of what waited under the solve's id, and tries to save it. Its changes wait until it is saved, as
   * each window has a form of its own: the one that saves makes those of all.
   */
  async replace(entry: PendingSolve): Promise<TimerData | undefined> {
    const waiting = (await this.waitingChanges()).filter(({ id }) => id === entry.solve.id);
    const changed = { ...entry, solve: withChanges(entry.solve, waiting) };
    const data = await this.settle(changed, await this.keep(changed));
    if (waiting.length === 0 || !data || !locateSolve(data.database, entry.solve)) return data;
    return this.pendingChanges.finish(waiting, this.changes.store).catch((error) => {
      console.warn('[timer] changes wait for the next start:', error);
      return data;
    });
  }

  /**
   * Has `removeStored` take solves out of the document, and lets those that are meant go from here too. They go last:
   * when the store fails, the person is told that everything was kept.
   */
  async remove(
    { failed, stuck }: Holdings,
    isMeant: (placed: PlacedSolve) => boolean,
    removeStored: Change,
  ): Promise<TimerData | undefined> {
    if (stuck.some(isMeant)) throw new Error('A solve would come back at the next start');
    const data = await removeStored();
    for (const { solve } of failed.filter(isMeant)) {
      await this.pending.release(solve.id);
      this.takeAway(solve.id);
    }
    return data;
  }

  private get failed(): PendingSave[] {
    return this.root.getState().pendingSolves.filter(hasFailed);
  }

  private waitingChanges(): Promise<PendingChange[]> {
    return this.pendingChanges.list().catch((error) => {
      console.warn('[timer] pending changes not read:', error);
      return [];
    });
  }

  private async keep(entry: PendingSolve): Promise<boolean> {
    // Without the small database the solve still goes into the document, only later safe.
    const isKept = await this.pending.keep(entry).then(() => true, warnNotKept);
    this.show({ ...entry, state: 'saving' });
    return isKept;
  }

  private async settle(entry: PendingSolve, isKept?: boolean): Promise<TimerData | undefined> {
    try {
      const data = await this.pending.settle(entry, this.changes.store, isKept);
      if (locateSolve(data.database, entry.solve)) this.markSaved(entry);
      else this.takeAway(entry.solve.id); // another window has deleted it
      return data;
    } catch (error) {
      console.warn('[timer] solve not saved:', error);
      const isSessionGone = error instanceof TimerSessionRepositoryError && error.failure === 'unknown-session';
      this.show({ ...entry, state: isSessionGone ? 'homeless' : 'failed' });
      return this.changes.loadIfReadable();
    }
  }

  private markSaved(entry: PendingSolve): void {
    this.show({ ...entry, state: 'saved' });
    this.onSaved(entry);
  }

  private show(entry: PendingSave): void {
    const pendingSolves = [...this.allBut(entry.solve.id), entry].sort((a, b) => a.solve.ts - b.solve.ts);
    this.root.setState({ pendingSolves });
  }

  private takeAway(solveId: string): void {
    this.root.setState({ pendingSolves: this.allBut(solveId) });
  }

  private allBut(solveId: string): PendingSave[] {
    return this.root.getState().pendingSolves.filter(({ solve }) => solve.id !== solveId);
  }
}
