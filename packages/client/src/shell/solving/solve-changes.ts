/**
 * What can be done to solves of the shown list: changing, deleting, clearing and moving them, and opening a detail.
 *
 * The list also shows solves that are not in the document yet. A change waits for a save under way; a solve whose save
 * failed is changed where it waits.
 */

import { holdsSolve } from '../../records/solve-lists.ts';
import type { SolveRecord, TimerData } from '../../records/timer-records.ts';
import type { PendingSolve } from '../../store/pending-solves.ts';
import { setOverlayOpen } from '../core/layers.ts';
import { activeEvent, historyContext, lastSolve } from '../core/root-selectors.ts';
import type { RootStore, SolveDetailTarget } from '../core/root-store.ts';
import type { StoreChanges } from '../core/store-changes.ts';
import type { Solving } from './solving.ts';

export class SolveChanges {
  constructor(
    private readonly root: RootStore,
    private readonly changes: StoreChanges,
    private readonly solving: Solving,
  ) {}

  /** The readout follows at once when it shows this solve, and goes back when the change can't be stored. */
  async changeSolve(solve: SolveRecord, patch: Partial<SolveRecord>): Promise<boolean> {
    const { changes, root } = this;
    const sessionId = this.sessionHolding(solve);
    const before = root.getState().lastResult;
    const shown = before && patch.penalty && this.isOnReadout(solve) ? { ...before, penalty: patch.penalty } : before;
    root.setState({ lastResult: shown });

    const isStored = await this.changeWhereItIs(
      solve,
      (waiting) => ({ ...waiting, solve: { ...waiting.solve, ...patch } }),
      () => changes.store.updateSolve(solve.event, solve.id, patch, sessionId),
    );
    if (!isStored && root.getState().lastResult === shown) root.setState({ lastResult: before });
    return isStored;
  }

  removeSolve(solve: SolveRecord): Promise<boolean> {
    return this.deleteSolves([solve.id]);
  }

  async removeSolveWithUndo(
    solve: SolveRecord,
    which: 'deletedSolve' | 'deletedLastSolve' = 'deletedSolve',
  ): Promise<void> {
    const { changes, root } = this;
    const sessionId = root.getState().timerData?.database.activeSessionId;
    if (!sessionId || !(await this.removeSolve(solve))) return;
    const undo = async () => {
      root.setState({ undoToast: undefined });
      // Through the waiting list, so that a solve which can't be put back now is not lost with the toast.
      await this.solving.save({ ownerAtSaveStart: '', sessionId, solve });
      if (lastSolve(root.getState())?.id !== solve.id) return;
      root.setState({ lastResult: { timeMs: solve.timeMs, penalty: solve.penalty } });
    };
    root.setState({ undoToast: { solveId: solve.id, message: changes.copy[which], undo: () => void undo() } });
  }

  /** Answers whether they are gone from the store, also when a newer change is the one that reaches the screen. */
  async deleteSolves(ids: readonly string[]): Promise<boolean> {
    const { changes, root } = this;
    const state = root.getState();
    const sessionId = state.timerData?.database.activeSessionId;
    if (!sessionId) return false;
    const last = lastSolve(state);
    const leavesReadout = last !== undefined && ids.includes(last.id) && this.isOnReadout(last);
    const isGone = await this.solving.inTurn((unsaved) => {
      const waiting = unsaved.filter(({ solve }) => ids.includes(solve.id));
      const { store } = changes;
      const remove = () =>
        waiting.length === ids.length ? store.load() : store.deleteSolves(sessionId, activeEvent(state), ids);
      return changes.tryRun(() => this.discardAfter(remove(), waiting));
    });
    if (isGone && leavesReadout && root.getState().lastResult === state.lastResult) {
      root.setState({ lastResult: undefined });
    }
    return isGone;
  }

  /** Fails as the store failed: the session panel tells of it. */
  clearSession(sessionId: string): Promise<void> {
    const { changes } = this;
    return this.solving.inTurn((unsaved) => {
      const waiting = unsaved.filter((entry) => entry.sessionId === sessionId);
      return changes.run(() => this.discardAfter(changes.store.clearSession(sessionId), waiting));
    });
  }

  async clearCurrentEvent(): Promise<void> {
    const { changes, root } = this;
    const sessionId = root.getState().timerData?.database.activeSessionId;
    const event = activeEvent(root.getState());
    if (!sessionId) return;
    const isCleared = await this.solving.inTurn((unsaved) => {
      const waiting = unsaved.filter((entry) => entry.sessionId === sessionId && entry.solve.event === event);
      return changes.tryAlone(() => this.discardAfter(changes.store.clearSessionEvent(sessionId, event), waiting));
    });
    if (isCleared) root.setState({ lastResult: undefined });
  }

  moveSolveTo(solve: SolveRecord, sessionId: string): Promise<boolean> {
    return this.changeWhereItIs(
      solve,
      (waiting) => ({ ...waiting, sessionId }),
      () => this.changes.store.moveSolveToSession(solve.id, sessionId),
    );
  }

  openSolveDetail(solve: SolveRecord, autoFocusComment = false): void {
    const context = historyContext(this.root.getState());
    this.root.setState({
      solveDetailTarget: { autoFocusComment, context, solveId: solve.id },
      openOverlay: 'timer.solve-detail',
    });
  }

  /** With a target, only the detail that was opened with it: a slow delete must not close the next one. */
  closeSolveDetail(target?: SolveDetailTarget): void {
    if (target && target !== this.root.getState().solveDetailTarget) return;
    // A comment is saved when its field loses the focus.
    document.querySelector<HTMLElement>('[data-history-action-id="solve.detail.comment"]:focus')?.blur();
    setOverlayOpen(this.root, false, 'timer.solve-detail');
    this.root.setState({ solveDetailTarget: undefined });
  }

  /** Not always the active one: a field that a switch of session takes away hands in its comment afterwards. */
  private sessionHolding(solve: SolveRecord): string | undefined {
    const { timerData, pendingSolves } = this.root.getState();
    const waiting = pendingSolves.find((entry) => entry.solve.id === solve.id);
    if (waiting || !timerData) return waiting?.sessionId;
    const { activeSessionId, dataBySession } = timerData.database;
    const holds = (id: string) => holdsSolve(dataBySession[id]?.[solve.event] ?? [], solve);
    return [activeSessionId, ...Object.keys(dataBySession)].find(holds);
  }

  private isOnReadout(solve: SolveRecord): boolean {
    const state = this.root.getState();
    return lastSolve(state)?.id === solve.id && state.lastResult?.timeMs === solve.timeMs;
  }

  private changeWhereItIs(
    { id }: SolveRecord,
    changeWaiting: (waiting: PendingSolve) => PendingSolve,
    changeStored: () => Promise<TimerData>,
  ): Promise<boolean> {
    return this.solving.inTurn(async (unsaved) => {
      const waiting = unsaved.find(({ solve }) => solve.id === id);
      if (!waiting) return this.changes.tryRun(changeStored);
      await this.solving.save(changeWaiting(waiting));
      return true;
    });
  }

  /** Waiting solves go last: when the store fails, the person is told that everything was kept. */
  private async discardAfter(removal: Promise<TimerData>, waiting: readonly PendingSolve[]): Promise<TimerData> {
    const data = await removal;
    for (const { solve } of waiting) await this.solving.discard(solve.id);
    return data;
  }
}
