/** One attempt, timed or typed, from its start to its record and its place on the readout. */

import { isBounceOfStart } from '../../base/timer-phase.ts';
import { prepareToAppend } from '../../records/appended-lists.ts';
import { locateSolve } from '../../records/session-operations.ts';
import type { SolveRecord, TimerData } from '../../records/timer-records.ts';
import { scrambleSnapshotOf } from '../../scramble/scramble-slots.ts';
import type { PendingSolve, PendingSolves } from '../../store/pending-solves.ts';
import type { NewSolve } from '../../store/timer-store.ts';
import { ManualStageMarker, type MarkerStage, type StageSplitState } from '../../timer/manual-stage-marker.ts';
import type { TimerResult, TimerTransition } from '../../timer/timer-machine.ts';
import { activeSolves, hasMemoSplit, hasStageSplits, ownerKey } from '../core/root-selectors.ts';
import type { RootStore } from '../core/root-store.ts';
import type { StoreChanges } from '../core/store-changes.ts';
import type { ScrambleQueue } from '../scramble/scramble-queue.ts';
import { type AttemptPlace, type ExtraFields, SolveListeners } from './solve-listeners.ts';
import { SolveSaver } from './solve-saver.ts';

function newSolveOf(result: TimerResult, { snapshot }: AttemptPlace, extras: ExtraFields): NewSolve {
  const { caseId, event, scramble, scrambleSource } = snapshot;
  return {
    ...(caseId !== undefined && { caseId }),
    ...(result.inspectionMs > 0 && { inspectionMs: result.inspectionMs }),
    scrambleSource,
    ...extras,
    scramble: extras.scramble ?? scramble,
    event,
    penalty: result.autoPenalty,
    timeMs: result.timeMs,
  };
}

/** Not always the last of its list: others may be dated ahead. */
const addedSolve = ({ event, timeMs }: NewSolve, before: TimerData, { database }: TimerData): SolveRecord | undefined =>
  database.dataBySession[database.activeSessionId]?.[event]?.findLast(
    (solve) => solve.timeMs === timeMs && !locateSolve(before.database, solve),
  );

export class Solving {
  readonly listeners = new SolveListeners();
  readonly saver: SolveSaver;
  private readonly stageMarker = new ManualStageMarker((stageMarkState) => this.root.setState({ stageMarkState }));
  /** The timed solves that have not reached the document yet, each with the number of its attempt. */
  private readonly unannounced = new Map<string, number>();
  private attemptCounter = 0;
  private place: AttemptPlace | undefined;
  private runStartTime = 0;
  /** The scramble of a timed fewest-moves attempt, which stays until its solution is entered. */
  private slotAwaitingEntry: number | undefined;

  constructor(
    private readonly root: RootStore,
    private readonly changes: StoreChanges,
    private readonly queue: ScrambleQueue,
    private readonly pending: PendingSolves,
  ) {
    this.saver = new SolveSaver(root, changes, pending, (entry) => this.announce(entry));
  }

  get currentPlace(): AttemptPlace | undefined {
    const slot = this.queue.current;
    const sessionId = this.root.getState().timerData?.database.activeSessionId;
    return slot && sessionId ? { snapshot: scrambleSnapshotOf(slot), sessionId } : undefined;
  }

  readonly startSolve = (startedAtMs: number): void => {
    const state = this.root.getState();
    this.attemptCounter++;
    this.place = this.queue.canStartTimer ? this.currentPlace : undefined;
    this.runStartTime = startedAtMs;
    this.stageMarker.begin({ bldMemo: hasMemoSplit(state), multiStage: hasStageSplits(state) });
    this.listeners.started(startedAtMs, this.place);
    // Now nobody waits for it, at the stop the figures would.
    setTimeout(() => prepareToAppend(activeSolves(this.root.getState())));
  };

  /** The readout forgets the last time when the machine does. */
  readonly follow = ({ effects }: TimerTransition): void => {
    if (effects.includes('run-started') || effects.includes('reset')) this.root.setState({ lastResult: undefined });
  };

  /** For a run whose attempt began before it did. */
  pin(place: AttemptPlace): void {
    this.place = place;
  }

  /** `atMs`: the moment of the press, on the clock that the run started by. */
  markStage(stage: MarkerStage, atMs: number): void {
    if (!isBounceOfStart(this.runStartTime, atMs)) this.stageMarker.markStage(stage, atMs - this.runStartTime);
  }

  /** The ends of the stages as a smart cube's moves show them so far. */
  observeMoves(ends: StageSplitState['stages']): void {
    this.stageMarker.observeMoves(ends);
  }

  markMemo(atMs: number): void {
    if (!isBounceOfStart(this.runStartTime, atMs)) this.stageMarker.markMemo(atMs - this.runStartTime);
  }

  readonly completeSolve = (result: TimerResult): void => {
    const { root, changes, queue } = this;
    const place = this.place ?? this.currentPlace;
    const splits = this.stageMarker.finish(result.timeMs);
    const timeAlone = { timeMs: result.timeMs, penalty: result.autoPenalty };
    this.place = undefined;
    if (!place) {
      root.setState({ lastResult: timeAlone });
      changes.showToast(changes.copy.actionFailed);
    } else if (place.snapshot.event === '333fm') {
      // Its result is a number of moves, which the clock does not know.
      this.slotAwaitingEntry = queue.current?.id;
      root.setState({ lastResult: timeAlone, manualEntryOpen: true });
    } else {
      const solve = newSolveOf(result, place, { ...splits, ...this.listeners.extraFields(result, place) });
      const entry = this.pending.stamp(solve, place.sessionId, ownerKey(root.getState()));
      this.unannounced.set(entry.solve.id, this.attemptCounter);
      void this.saver.save(entry);
      root.setState({ lastResult: entry.solve });
      queue.advanceScramble();
    }
  };

  /** A typed result. It does not wait anywhere when it can't be stored: the form still has it. */
  async enter(typed: NewSolve): Promise<boolean> {
    const { root, changes, queue } = this;
    const isStored = await changes.tryRun(async () => {
      const before = await changes.store.load();
      const data = await changes.store.addSolve(typed);
      root.setState({ lastResult: addedSolve(typed, before, data) });
      return data;
    });
    if (isStored && queue.current && queue.current.id === this.slotAwaitingEntry) queue.advanceScramble();
    return isStored;
  }

  recover(): Promise<void> {
    return this.saver.recover();
  }

  retry(): Promise<void> {
    return this.saver.retry();
  }

  private announce(entry: PendingSolve): void {
    const attempt = this.unannounced.get(entry.solve.id);
    if (!this.unannounced.delete(entry.solve.id)) return;
    this.listeners.saved({ ...entry, isLatestAttempt: attempt === this.attemptCounter });
  }
}
