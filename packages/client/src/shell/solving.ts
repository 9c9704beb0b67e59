/**
 * One timed solve from its start to the stored record.
 *
 * At the stop the solve gets its id and time and is first written alone, which takes a moment however many
 * solves are stored; from then on it is shown and can't be lost. It then joins the document, and what could
 * not join waits here and in its own database until it can.
 */
import { type ScrambleSnapshot, scrambleSnapshotOf } from '../scramble/scramble-slots.ts';
import type { PendingSolve, PendingSolves } from '../timer/pending-solves.ts';
import type { TimerResult } from '../timer/timer-machine.ts';
import { type NewSolve, TimerSessionRepositoryError } from '../timer/timer-store.ts';
import { failedSaves } from './root-selectors.ts';
import type { RootStore, WaitingSolve } from './root-store.ts';
import type { ScrambleQueue } from './scramble-queue.ts';
import type { StoreChanges } from './store-changes.ts';

function newSolveOf(result: TimerResult, { caseId, event, scramble, scrambleSource }: ScrambleSnapshot): NewSolve {
  return {
    timeMs: result.timeMs,
    penalty: result.autoPenalty,
    scramble,
    event,
    ...(caseId !== undefined && { caseId }),
    scrambleSource: { ...scrambleSource },
    ...(result.inspectionMs > 0 && { inspectionMs: result.inspectionMs }),
  };
}

export class Solving {
  private readonly root: RootStore;
  private readonly changes: StoreChanges;
  private readonly queue: ScrambleQueue;
  private readonly pending: PendingSolves;
  private startSnapshot: ScrambleSnapshot | undefined;
  private saving: Promise<unknown> = Promise.resolve();

  constructor(root: RootStore, changes: StoreChanges, queue: ScrambleQueue, pending: PendingSolves) {
    this.root = root;
    this.changes = changes;
    this.queue = queue;
    this.pending = pending;
  }

  readonly start = (): void => {
    const slot = this.queue.current;
    this.startSnapshot = slot && this.queue.canStart ? scrambleSnapshotOf(slot) : undefined;
  };

  readonly complete = (result: TimerResult): void => {
    const slot = this.queue.current;
    const snapshot = this.startSnapshot ?? (slot && scrambleSnapshotOf(slot));
    const sessionId = this.root.getState().timerData?.database.activeSessionId;
    this.startSnapshot = undefined;
    this.root.setState({ lastResult: { timeMs: result.timeMs, penalty: result.autoPenalty } });
    if (!snapshot || !sessionId) {
      this.changes.toast(this.changes.copy.actionFailed);
      return;
    }
    this.queue.advance();
    const entry = this.pending.stamp(newSolveOf(result, snapshot), sessionId, '');
    this.saving = this.keepAndSettle(entry);
  };

  /** Resolves when the save of the newest attempt has ended, well or not. */
  get settled(): Promise<unknown> {
    return this.saving;
  }

  /** What an earlier visit could not put into the document. */
  async recover(): Promise<void> {
    for (const entry of await this.pending.list()) await this.settle(entry);
  }

  /** Tries every waiting solve. */
  async retry(): Promise<void> {
    const { savingRetry, pendingSolves } = this.root.getState();
    if (savingRetry) return;
    this.root.setState({ savingRetry: true });
    for (const { state, ...entry } of pendingSolves) if (state === 'failed') await this.settle(entry);
    this.root.setState({ savingRetry: false });
    if (failedSaves(this.root.getState()) > 0) this.changes.toast(this.changes.copy.saveRetryFailed);
  }

  private async keepAndSettle(entry: PendingSolve): Promise<void> {
    // Without the small database the solve still goes into the document, only later safe.
    await this.pending.keep(entry).catch((error) => console.warn('[timer] solve not kept apart:', error));
    await this.settle(entry);
  }

  private async settle(entry: PendingSolve): Promise<void> {
    this.show({ ...entry, state: 'saving' });
    const token = this.changes.begin();
    try {
      const data = await this.pending.settle(entry, this.changes.store).catch((error) => this.rehome(entry, error));
      this.show({ ...entry, state: 'saved' });
      this.changes.commit(token, data);
    } catch (error) {
      console.warn('[timer] solve not saved:', error);
      this.show({ ...entry, state: 'failed' });
      await this.changes.reload(token);
    }
  }

  /** A solve whose session was deleted meanwhile goes into the active one. */
  private rehome(entry: PendingSolve, error: unknown) {
    const isGone = error instanceof TimerSessionRepositoryError && error.failure === 'unknown-session';
    const sessionId = this.root.getState().timerData?.database.activeSessionId;
    if (!isGone || !sessionId || sessionId === entry.sessionId) throw error;
    return this.pending.settle({ ...entry, sessionId }, this.changes.store);
  }

  private show(entry: WaitingSolve): void {
    this.root.setState(({ pendingSolves }) => ({
      pendingSolves: [...pendingSolves.filter(({ solve }) => solve.id !== entry.solve.id), entry],
    }));
  }
}
