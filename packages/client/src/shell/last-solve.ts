/**
 * What can be done to the solve just finished without opening it: its penalty, its deletion, and taking that back.
 *
 * "Just finished" is taken literally: while its save or an earlier change of it is under way, the next command waits
 * for that, so it never hits the solve before or brings back an older version.
 */
import type { Penalty, SolveRecord } from '../timer/timer-records.ts';
import { lastSolve } from './root-selectors.ts';
import type { RootStore } from './root-store.ts';
import type { Solving } from './solving.ts';
import type { StoreChanges } from './store-changes.ts';

export class LastSolve {
  private readonly root: RootStore;
  private readonly changes: StoreChanges;
  private readonly solving: Solving;
  private acting: Promise<unknown> = Promise.resolve();

  constructor(root: RootStore, changes: StoreChanges, solving: Solving) {
    this.root = root;
    this.changes = changes;
    this.solving = solving;
  }

  setPenalty(penalty: Penalty): void {
    this.act((solve) => this.change(solve, { penalty }));
  }

  togglePenalty(penalty: Penalty): void {
    this.act((solve) => this.change(solve, { penalty: solve.penalty === penalty ? 'ok' : penalty }));
  }

  remove(): void {
    this.act(async (solve, sessionId) => {
      const { changes, root } = this;
      if (!(await changes.tryRun(() => changes.store.deleteSolve(solve.event, solve.id)))) return;
      const shown = root.getState().lastResult;
      const undo = async () => {
        root.setState({ undoToast: undefined });
        const isBack = await changes.tryRun(() => changes.store.restoreSolve(sessionId, solve));
        if (isBack && !root.getState().lastResult) root.setState({ lastResult: shown });
      };
      root.setState({
        lastResult: undefined,
        undoToast: { message: changes.copy.deletedLastSolve, undo: () => void undo() },
      });
    });
  }

  /** Any solve; the readout follows when it is the one it shows. */
  async change(solve: SolveRecord, patch: Partial<SolveRecord>): Promise<boolean> {
    const { changes, root } = this;
    const state = root.getState();
    const before = state.lastResult;
    const isShown = before !== undefined && lastSolve(state)?.id === solve.id;
    const shown = isShown && patch.penalty ? { ...before, penalty: patch.penalty } : before;
    root.setState({ lastResult: shown });
    const isStored = await changes.tryRun(() => changes.store.updateSolve(solve.event, solve.id, patch));
    if (!isStored && root.getState().lastResult === shown) root.setState({ lastResult: before });
    return isStored;
  }

  private act(command: (solve: SolveRecord, sessionId: string) => Promise<unknown>): void {
    this.acting = this.acting.then(async () => {
      await this.solving.settled;
      const state = this.root.getState();
      const solve = lastSolve(state);
      if (solve && state.timerData) await command(solve, state.timerData.database.activeSessionId);
    });
  }
}
