/**
 * What can be done to the solve just finished without opening it: its penalty and its deletion.
 *
 * Meant is the attempt that the readout shows when the command is given, saved or not, and wherever its date puts it in
 * the list. Only with an empty readout is it the last of the list. A solve being deleted or moved is off the readout,
 * and still the one that is meant: a second slide must not delete the solve before it.
 */
import type { Penalty, SolveRecord } from '../../records/timer-records.ts';
import { lastSolve } from '../core/root-selectors.ts';
import type { RootStore } from '../core/root-store.ts';
import type { StoreChanges } from '../core/store-changes.ts';
import type { SolveChanges } from './solve-changes.ts';

export class LastSolve {
  constructor(
    private readonly root: RootStore,
    private readonly changes: StoreChanges,
    private readonly solveChanges: SolveChanges,
  ) {}

  setPenalty(penalty: Penalty): Promise<void> {
    return this.actUnlessLeaving((solve) => this.solveChanges.changeSolve(solve, { penalty }));
  }

  togglePenalty(penalty: Penalty): Promise<void> {
    const toggled = (now: SolveRecord) => ({ penalty: now.penalty === penalty ? 'ok' : penalty }) as const;
    return this.actUnlessLeaving((solve) => this.solveChanges.changeSolve(solve, toggled));
  }

  remove(): Promise<void> {
    return this.act((solve) => this.solveChanges.removeSolveWithUndo(solve, 'deletedLastSolve'));
  }

  /** For a command that needs the solve in the list. */
  whenListed(command: (solve: SolveRecord) => void): Promise<void> {
    return this.actUnlessLeaving((solve) => this.changes.settled.then(() => command(solve)));
  }

  private actUnlessLeaving(command: (solve: SolveRecord) => unknown): Promise<void> {
    return this.act((solve) => this.solveChanges.refusesLeaving(solve) || command(solve));
  }

  private async act(command: (solve: SolveRecord) => unknown): Promise<void> {
    const state = this.root.getState();
    const meant = state.lastResult ?? lastSolve(state);
    if (meant?.id) await command(meant);
  }
}
