/**
 * What can be done to a solve of the shown list: changing, deleting and moving it, and opening its detail.
 *
 * The list also shows solves that are not in the document yet. A change waits for a save under way; a solve whose save
 * failed is changed where it waits.
 */
import type { SolveRecord } from '../timer/timer-records.ts';
import { setOverlayOpen } from './overlays.ts';
import { activeEvent, historyContext, isUnsaved, lastSolve } from './root-selectors.ts';
import type { RootStore, SolveDetailTarget } from './root-store.ts';
import type { Solving } from './solving.ts';
import type { StoreChanges } from './store-changes.ts';

export class SolveChanges {
  constructor(
    private readonly root: RootStore,
    private readonly changes: StoreChanges,
    private readonly solving: Solving,
  ) {}

  /** The readout follows at once when it shows this solve, and goes back when the change can't be stored. */
  async changeSolve(solve: SolveRecord, patch: Partial<SolveRecord>): Promise<boolean> {
    const { changes, root } = this;
    const before = root.getState().lastResult;
    const shown = before && patch.penalty && this.isOnReadout(solve) ? { ...before, penalty: patch.penalty } : before;
    root.setState({ lastResult: shown });

    const [waiting] = await this.unsavedOf([solve.id]);
    if (waiting) {
      await this.solving.save({ ...waiting, solve: { ...waiting.solve, ...patch } });
      return true;
    }
    const isStored = await changes.tryRun(() => changes.store.updateSolve(solve.event, solve.id, patch));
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
    const waiting = await this.unsavedOf(ids);
    const isGone = await changes.tryRun(async () => {
      for (const { solve } of waiting) await this.solving.discard(solve.id);
      if (waiting.length === ids.length) return changes.store.load();
      return changes.store.deleteSolves(sessionId, activeEvent(state), ids);
    });
    if (isGone && leavesReadout && root.getState().lastResult === state.lastResult) {
      root.setState({ lastResult: undefined });
    }
    return isGone;
  }

  async moveSolveTo(solve: SolveRecord, sessionId: string): Promise<boolean> {
    const { changes } = this;
    const [waiting] = await this.unsavedOf([solve.id]);
    if (!waiting) return changes.tryRun(() => changes.store.moveSolveToSession(solve.id, sessionId));
    await this.solving.save({ ...waiting, sessionId });
    return true;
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

  private isOnReadout(solve: SolveRecord): boolean {
    const state = this.root.getState();
    return lastSolve(state)?.id === solve.id && state.lastResult?.timeMs === solve.timeMs;
  }

  private async unsavedOf(ids: readonly string[]) {
    await this.solving.settled;
    const waiting = this.root.getState().pendingSolves.filter(isUnsaved);
    return waiting.filter(({ solve }) => ids.includes(solve.id)).map(({ state: _, ...entry }) => entry);
  }
}
