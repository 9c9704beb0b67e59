/**
 * One timed solve from its start to the stored record.
 *
 * At the stop the solve gets its id and time and is first written alone, which takes a moment however many
 * solves are stored; from then on it is shown and can't be lost. It then joins the document, and what could
 * not join waits here and in its own database until it can.
 */

import { holdsSolve } from '../../records/solve-lists.ts';
import { type ScrambleSnapshot, scrambleSnapshotOf } from '../../scramble/scramble-slots.ts';
import type { PendingSolve, PendingSolves } from '../../store/pending-solves.ts';
import { type NewSolve, TimerSessionRepositoryError } from '../../store/timer-store.ts';
import { ManualStageMarker, type MarkerResult, type MarkerStage } from '../../timer/manual-stage-marker.ts';
import type { TimerResult } from '../../timer/timer-machine.ts';
import { failedSaves, hasMemoSplit, hasStageSplits, isUnsaved } from '../core/root-selectors.ts';
import type { RootStore, WaitingSolve } from '../core/root-store.ts';
import type { StoreChanges } from '../core/store-changes.ts';
import type { ScrambleQueue } from '../scramble/scramble-queue.ts';

/** What an attempt was made on, and where its solve goes. */
export interface AttemptPlace {
  readonly snapshot: ScrambleSnapshot;
  readonly sessionId: string;
}

function newSolveOf(result: TimerResult, snapshot: ScrambleSnapshot, splits: MarkerResult): NewSolve {
  const { caseId, event, scramble, scrambleSource } = snapshot;
  return {
    ...(caseId !== undefined && { caseId }),
    event,
    ...(result.inspectionMs > 0 && { inspectionMs: result.inspectionMs }),
    ...splits,
    penalty: result.autoPenalty,
    scramble,
    scrambleSource: { ...scrambleSource },
    timeMs: result.timeMs,
  };
}

export class Solving {
  private readonly stageMarker = new ManualStageMarker((stageMarkState) => this.root.setState({ stageMarkState }));
  private place: AttemptPlace | undefined;
  private runStartTime = 0;
  private saving: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly root: RootStore,
    private readonly changes: StoreChanges,
    private readonly queue: ScrambleQueue,
    private readonly pending: PendingSolves,
  ) {}

  get currentPlace(): AttemptPlace | undefined {
    const slot = this.queue.current;
    const sessionId = this.activeSessionId;
    return slot && sessionId ? { snapshot: scrambleSnapshotOf(slot), sessionId } : undefined;
  }

  readonly start = (startedAtMs: number): void => {
    const state = this.root.getState();
    this.place = this.queue.canStart ? this.currentPlace : undefined;
    this.runStartTime = startedAtMs;
    this.stageMarker.begin({ bldMemo: hasMemoSplit(state), multiStage: hasStageSplits(state) });
  };

  /** For a run whose attempt began before it did. */
  pin(place: AttemptPlace): void {
    this.place = place;
  }

  /** `atMs`: the moment of the press, on the clock that the run started by. */
  markStage(stage: MarkerStage, atMs: number): void {
    this.stageMarker.markStage(stage, atMs - this.runStartTime);
  }

  markMemo(atMs: number): void {
    this.stageMarker.markMemo(atMs - this.runStartTime);
  }

  readonly complete = (result: TimerResult): void => {
    const place = this.place ?? this.currentPlace;
    const splits = this.stageMarker.finish(result.timeMs);
    this.place = undefined;
    this.root.setState({ lastResult: { timeMs: result.timeMs, penalty: result.autoPenalty } });
    if (!place) {
      this.changes.toast(this.changes.copy.actionFailed);
      return;
    }
    void this.save(this.pending.stamp(newSolveOf(result, place.snapshot, splits), place.sessionId, ''));
    this.queue.advance();
  };

  /** Resolves when every save and change begun so far has ended, well or not. */
  get settled(): Promise<unknown> {
    return this.saving;
  }

  /**
   * Runs a change of solves when the saves and changes before it have ended, and gives it those that are still not in
   * the document. Two changes at once would each start from the same waiting solve, and the second undo the first.
   */
  inTurn<Result>(change: (unsaved: readonly PendingSolve[]) => Promise<Result>): Promise<Result> {
    return this.track(this.saving.then(async () => change(await this.findUnsaved())));
  }

  /** What an earlier visit could not put into the document. A list that can't be read waits for the next visit. */
  async recover(): Promise<void> {
    const entries = await this.pending.list().catch((error) => console.warn('[timer] waiting solves not read:', error));
    for (const entry of entries ?? []) await this.track(this.settle(entry));
  }

  /** Tries every waiting solve; those whose session is gone go into the active one. */
  async retry(): Promise<void> {
    if (this.root.getState().savingRetry) return;
    this.root.setState({ savingRetry: true });
    await this.inTurn(() => {
      const saves = this.unsaved.map(({ state, ...entry }) => {
        const sessionId = (state === 'homeless' && this.activeSessionId) || entry.sessionId;
        return this.save({ ...entry, sessionId });
      });
      return Promise.all(saves);
    });
    this.root.setState({ savingRetry: false });
    if (failedSaves(this.root.getState()) > 0) this.changes.toast(this.changes.copy.saveRetryFailed);
  }

  /** Also for a waiting solve that was changed: it takes the place of what was kept under its id. */
  save(entry: PendingSolve): Promise<void> {
    // Without the small database the solve still goes into the document, only later safe.
    const kept = this.pending.keep(entry).catch((error) => console.warn('[timer] solve not kept apart:', error));
    return this.track(kept.then(() => this.settle(entry)));
  }

  /** Lets go of a waiting solve that was deleted before it could be saved. */
  async discard(solveId: string): Promise<void> {
    await this.pending.release(solveId);
    this.root.setState({ pendingSolves: this.waitingBut(solveId) });
  }

  private get activeSessionId(): string | undefined {
    return this.root.getState().timerData?.database.activeSessionId;
  }

  private get unsaved(): WaitingSolve[] {
    return this.root.getState().pendingSolves.filter(isUnsaved);
  }

  /** A tab that started meanwhile may have saved what waited here; then the document's solve is the one that counts. */
  private async findUnsaved(): Promise<PendingSolve[]> {
    const entries = () => this.unsaved.map(({ state: _, ...entry }) => entry);
    if (this.unsaved.length > 0) await this.changes.reload(this.changes.begin());
    for (const entry of entries()) {
      const stored = this.root.getState().timerData?.database.dataBySession[entry.sessionId]?.[entry.solve.event];
      if (stored && holdsSolve(stored, entry.solve)) await this.settle(entry);
    }
    return entries();
  }

  private track<Result>(work: Promise<Result>): Promise<Result> {
    this.saving = Promise.allSettled([this.saving, work]).then(() => undefined);
    return work;
  }

  private async settle(entry: PendingSolve): Promise<void> {
    this.show({ ...entry, state: 'saving' });
    const token = this.changes.begin();
    try {
      const data = await this.pending.settle(entry, this.changes.store);
      this.show({ ...entry, state: 'saved' });
      this.changes.commit(token, data);
    } catch (error) {
      console.warn('[timer] solve not saved:', error);
      const isSessionGone = error instanceof TimerSessionRepositoryError && error.failure === 'unknown-session';
      this.show({ ...entry, state: isSessionGone ? 'homeless' : 'failed' });
      await this.changes.reload(token);
    }
  }

  private show(entry: WaitingSolve): void {
    const pendingSolves = [...this.waitingBut(entry.solve.id), entry].sort((a, b) => a.solve.ts - b.solve.ts);
    this.root.setState({ pendingSolves });
  }

  private waitingBut(solveId: string): WaitingSolve[] {
    return this.root.getState().pendingSolves.filter(({ solve }) => solve.id !== solveId);
  }
}
