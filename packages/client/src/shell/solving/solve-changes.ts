/**
 * What can be done to solves: changing, deleting, clearing and moving them, and opening a detail.
 *
 * A solve is named by its id and looked up when the change has its turn: in whichever session of the document, or
 * among those whose save has failed, which are changed where they wait. A change of a solve that is nowhere fails.
 */

import { locateSolve, type PlacedSolve } from '../../records/session-operations.ts';
import { withoutSolves } from '../../records/solve-lists.ts';
import { canTakePenalty, type SolveRecord } from '../../records/timer-records.ts';
import type { PendingSolve } from '../../store/pending-solves.ts';
import { TimerSessionRepositoryError, withEventSolves } from '../../store/timer-store.ts';
import { setOverlayOpen } from '../core/layers.ts';
import { activeEvent, historyContext, languageOf, ownerKey, shownResult } from '../core/root-selectors.ts';
import type { LeavingWay, RootStore, SolveDetailTarget, UndoToast } from '../core/root-store.ts';
import type { Change, StoreChanges } from '../core/store-changes.ts';
import type { Holdings, SolveSaver } from './solve-saver.ts';
import type { Solving } from './solving.ts';
import { leavingWords, solvingWords } from './solving-words.ts';
import { UndoOffer } from './undo-offer.ts';

/** As a function it is given the solve as the person sees it, with every change asked for before. */
export type SolvePatch = Partial<SolveRecord> | ((solve: SolveRecord) => Partial<SolveRecord>);

const unknownSolve = () => new TimerSessionRepositoryError('unknown-solve');

const isPending = (placed: PlacedSolve): placed is PendingSolve => 'ownerAtSaveStart' in placed;

function find({ data, failed }: Holdings, solve: SolveRecord): PlacedSolve {
  const found = failed.find((entry) => entry.solve.id === solve.id) ?? (data && locateSolve(data.database, solve));
  if (!found) throw unknownSolve();
  return found;
}

const canTake = (solve: SolveRecord, { penalty = solve.penalty }: Partial<SolveRecord>): boolean =>
  canTakePenalty(solve, penalty);

export class SolveChanges {
  private readonly saver: SolveSaver;
  private readonly undoOffer: UndoOffer;

  constructor(
    private readonly root: RootStore,
    private readonly changes: StoreChanges,
    solving: Solving,
  ) {
    this.saver = solving.saver;
    this.undoOffer = new UndoOffer(root);
  }

  /**
   * The readout follows at once when it shows this solve; the next document sets it right, should the change fail.
   * What the person then sees is what is stored, also if the app closes before the document has it.
   */
  async changeSolve(solve: SolveRecord, patch: SolvePatch): Promise<boolean> {
    const { changes, root, saver } = this;
    const { expectedSolves, lastResult: shown } = root.getState();
    const seen = expectedSolves.get(solve.id) ?? solve;
    const fields = typeof patch === 'function' ? patch(seen) : patch;
    const next = canTake(seen, fields) ? { ...seen, ...fields } : seen;
    const change = saver.pendingChanges.stamp(solve, fields);
    const kept = saver.pendingChanges.keep(change);
    root.setState({
      expectedSolves: new Map(expectedSolves).set(solve.id, next),
      ...(shown?.id === solve.id && next !== seen && { lastResult: { ...shown, ...fields } }),
    });

    let isMade = false;
    const isDone = await changes.tryRun(async () => {
      const holdings = await saver.takeStock();
      const waiting = holdings.failed.find((entry) => entry.solve.id === solve.id);
      if (waiting && canTake(waiting.solve, fields)) {
        isMade = true;
        // Those before it wait too, and would undo one that can't wait with them.
        if (!(await kept)) await saver.pendingChanges.release(change, true);
        return saver.replace({ ...waiting, solve: { ...waiting.solve, ...fields } });
      }
      try {
        const found = find(holdings, solve);
        if (!canTake(found.solve, fields)) return holdings.data;
        await kept;
        const toSet = (stored: SolveRecord) => saver.pendingChanges.fieldsToSet(change, stored);
        const data = await changes.store.updateSolve(solve.event, solve.id, toSet, found.sessionId);
        // Another window may have been quicker to delete or move it, and then nothing was changed.
        if (locateSolve(data.database, solve)?.sessionId !== found.sessionId) throw unknownSolve();
        isMade = true;
        return data;
      } finally {
        await saver.pendingChanges.release(change, isMade);
      }
    });
    if (isDone && !isMade) changes.showToast(solvingWords.resultHasNoTime[languageOf(root.getState())]);
    return isDone && isMade;
  }

  removeSolve(solve: SolveRecord): Promise<boolean> {
    return this.undoOffer.during(async () => (await this.takeOut(solve)) !== undefined);
  }

  async removeSolveWithUndo(
    solve: SolveRecord,
    which: 'deletedSolve' | 'deletedLastSolve' = 'deletedSolve',
  ): Promise<void> {
    await this.undoOffer.during(() => this.takeOutWithUndo(solve, which));
  }

  private async takeOutWithUndo(
    solve: SolveRecord,
    which: 'deletedSolve' | 'deletedLastSolve',
  ): Promise<UndoToast | undefined> {
    const { changes, root } = this;
    const before = root.getState();
    const removed = await this.takeOut(solve);
    if (!removed) return undefined;
    const undo = () => {
      const now = root.getState();
      const wasMeantAsLast = which === 'deletedLastSolve' || before.lastResult?.id === solve.id;
      const isShownAgain = wasMeantAsLast && historyContext(now) === historyContext(before) && !shownResult(now);
      this.letStay(solve.id);
      // As a pending solve, so that one which can't be put back now is not lost with the toast.
      void this.saver.save({ ownerAtSaveStart: ownerKey(now), ...removed });
      root.setState({ undoToast: undefined, ...(isShownAgain && { lastResult: removed.solve }) });
    };
    return { solveId: solve.id, message: changes.copy[which], undo };
  }

  /** Of the shown list. It fails when that has none of them any more. */
  async deleteSolves(ids: readonly string[]): Promise<boolean> {
    const { changes, saver } = this;
    const { sessionId, event } = this.shownList;
    if (!sessionId) return false;
    const chosen = new Set(ids);
    const isMeant = ({ solve }: { solve: SolveRecord }) => chosen.has(solve.id);
    const remove = async () => {
      const holdings = await saver.takeStock();
      const stored = holdings.data?.database.dataBySession[sessionId]?.[event] ?? [];
      if (!holdings.failed.some(isMeant) && !stored.some((solve) => isMeant({ solve }))) throw unknownSolve();
      return saver.remove(holdings, isMeant, () => changes.store.deleteSolves(sessionId, event, ids));
    };
    return this.undoOffer.during(() => changes.tryRun(remove));
  }

  /** Fails as the store failed: the session panel tells of it. */
  clearSession(id: string): Promise<void> {
    return this.removeSession(id, () => this.changes.store.clearSession(id));
  }

  deleteSession(id: string): Promise<void> {
    return this.removeSession(id, () => this.changes.store.deleteSession(id));
  }

  async clearCurrentEvent(): Promise<void> {
    const { changes, saver } = this;
    const { sessionId, event } = this.shownList;
    if (!sessionId) return;
    const isMeant = (placed: PlacedSolve) => placed.sessionId === sessionId && placed.solve.event === event;
    const remove = async () =>
      saver.remove(await saver.takeStock(), isMeant, () => changes.store.clearSessionEvent(sessionId, event));
    await this.undoOffer.during(() => changes.tryAlone(remove));
  }

  /**
   * For an import, a restored backup or the undo of either: it runs alone and fails as `runAlone` does. Solves that
   * were never saved are no part of what is replaced, and are offered to the new document.
   */
  async replaceAll(replace: Change): Promise<void> {
    const { changes, root, saver } = this;
    const replaceStored = async () => {
      const data = await saver.remove({ ...(await saver.takeStock()), failed: [] }, () => true, replace);
      await saver.pendingChanges.clear(); // the new document may have the same solves
      return data;
    };
    await this.undoOffer.during(() => changes.runAlone(replaceStored).then(() => true));
    root.setState({ lastResult: undefined, solvesBeforeRound: undefined });
    await saver.recover();
  }

  async moveSolveTo(solve: SolveRecord, sessionId: string): Promise<boolean> {
    const { changes, saver } = this;
    if (this.refusesLeaving(solve)) return false;
    const move = async () => {
      const found = find(await saver.takeStock(), solve);
      if (isPending(found)) return saver.replace({ ...found, sessionId });
      return changes.store.moveSolveToSession(solve.id, sessionId);
    };
    return sessionId === this.shownList.sessionId ? changes.tryRun(move) : this.letLeave(solve, 'moved', move);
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

  /** Whether it is being deleted or moved, and so can't be changed or opened here any more, which is then said. */
  refusesLeaving(solve: SolveRecord): boolean {
    const way = this.root.getState().leavingSolves.get(solve.id);
    if (way) this.changes.showToast(leavingWords[way][languageOf(this.root.getState())]);
    return way !== undefined;
  }

  /** It counts as gone from now on, and is back should that fail. */
  private async letLeave({ id }: SolveRecord, way: LeavingWay, leave: Change): Promise<boolean> {
    const { changes, root } = this;
    root.setState({ leavingSolves: new Map(root.getState().leavingSolves).set(id, way) });
    const isGone = await changes.tryRun(leave);
    if (!isGone) this.letStay(id);
    // What was said of it is over, and would stand beside the offer to undo, or beside the solve that is back.
    if (root.getState().toastText === leavingWords[way][languageOf(root.getState())]) changes.showToast('');
    return isGone;
  }

  private letStay(id: string): void {
    const leavingSolves = new Map(this.root.getState().leavingSolves);
    leavingSolves.delete(id);
    this.root.setState({ leavingSolves });
  }

  private get shownList() {
    const state = this.root.getState();
    return { sessionId: state.timerData?.database.activeSessionId, event: activeEvent(state) };
  }

  /** Answers with the solve as it was at the last, with every change that was asked for before. */
  private async takeOut(solve: SolveRecord): Promise<PlacedSolve | undefined> {
    const { changes, root, saver } = this;
    // A second press comes easily before the first has taken the solve off the screen.
    if (root.getState().leavingSolves.get(solve.id) === 'deleted' || this.refusesLeaving(solve)) return undefined;
    let taken: PlacedSolve | undefined;
    const isGone = await this.letLeave(solve, 'deleted', async () => {
      const holdings = await saver.takeStock();
      const found = find(holdings, solve);
      taken = found;
      const removeStored = () =>
        changes.store.change((data) => {
          // Only a document that can be read tells that it does not have a pending solve as well.
          const stored = locateSolve(data.database, solve);
          if (!stored) return data;
          taken = stored; // as another window may have changed it since
          return withEventSolves(data, stored.sessionId, solve.event, (solves) =>
            withoutSolves(solves, new Set([solve.id])),
          );
        });
      return saver.remove(holdings, (placed) => placed.solve.id === solve.id, removeStored);
    });
    return isGone ? taken : undefined;
  }

  private async removeSession(id: string, removeStored: Change): Promise<void> {
    const { changes, saver } = this;
    const remove = async () => saver.remove(await saver.takeStock(), ({ sessionId }) => sessionId === id, removeStored);
    await this.undoOffer.during(() => changes.runMutation(remove).then(() => true));
  }
}
