/**
 * What can be done to the solve just finished without opening it: its penalty and its deletion.
 *
 * "Just finished" is taken literally: while its save or an earlier change of it is under way, the next command waits
 * for that, so it never hits the solve before or brings back an older version.
 */
import type { Penalty, SolveRecord } from '../../records/timer-records.ts';
import { historyContext, lastSolve } from '../core/root-selectors.ts';
import type { RootStore } from '../core/root-store.ts';
import type { StoreChanges } from '../core/store-changes.ts';
import type { SolveChanges } from './solve-changes.ts';
import type { Solving } from './solving.ts';

export class LastSolve {
  private acting: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly root: RootStore,
    private readonly changes: StoreChanges,
    private readonly solveChanges: SolveChanges,
    private readonly solving: Solving,
  ) {}

  setPenalty(penalty: Penalty): Promise<unknown> {
    return this.act((solve) => this.solveChanges.changeSolve(solve, { penalty }));
  }

  togglePenalty(penalty: Penalty): Promise<unknown> {
    return this.act((solve) =>
      this.solveChanges.changeSolve(solve, { penalty: solve.penalty === penalty ? 'ok' : penalty }),
    );
  }

  remove(): Promise<unknown> {
    return this.act((solve) => this.solveChanges.removeSolveWithUndo(solve, 'deletedLastSolve'));
  }

  act(command: (solve: SolveRecord) => unknown): Promise<unknown> {
    const context = historyContext(this.root.getState());
    this.acting = this.acting.then(async () => {
      await this.solving.settled;
      const state = this.root.getState();
      const solve = lastSolve(state);
      // The last solve of a list that came up during the wait was not meant.
      if (historyContext(state) !== context) this.changes.toast(this.changes.copy.actionFailed);
      else if (solve) await command(solve);
    });
    return this.acting;
  }
}
