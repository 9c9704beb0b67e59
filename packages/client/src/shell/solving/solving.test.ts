/*
 * Runs the solving controllers over in-memory databases and checks that solves are not lost,
 * doubled or brought back when saves fail, commands overlap or two windows work on the same data.
 * Calling `start` a second time over the same databases stands for a restart or for another tab,
 * and what it shows has really been stored. Failures are made by spying on methods of the store,
 * the pending solves or IndexedDB. Commands take their turn on a shared road of changes, so a test
 * that does not await one waits for `changes.settled` before it looks at the root state.
 */
import 'fake-indexeddb/auto';
import { IDBFactory } from 'fake-indexeddb';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type { AuthSession } from '../../account/auth-state.ts';
import { DatabaseKeeper } from '../../store/document-keeper.ts';
import { PendingSolves } from '../../store/pending-solves.ts';
import type { NewSolve } from '../../store/timer-store.ts';
import type { AppServices } from '../app-services.ts';
import { activeSolves, failedSaves } from '../core/root-selectors.ts';
import { autoOpenListener } from '../solvers/auto-open.ts';
import { backupWithPending } from '../transfer/all-solves.ts';
import { undoLastImport } from '../transfer/imports.ts';
import { type App, start } from './solving-for-tests.ts';
import { solvingWords } from './solving-words.ts';

beforeEach(() => {
  // A new factory has no databases, so no test sees the solves of another. Tests that swap it
  // halfway do so for the same reason.
  globalThis.indexedDB = new IDBFactory();
  // The callback is dropped, so code that asks for a frame gets none.
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.stubGlobal('cancelAnimationFrame', () => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});

test('commands given before the save has ended hit the newest attempt', async () => {
  const app = await start();
  // Neither solve is awaited: the saves are still on their way when the penalty is asked for, and
  // it has to land on 2000 all the same.
  app.solve(1000);
  app.solve(2000);
  await app.last.togglePenalty('+2');
  app.solve(3000);
  await app.last.remove();
  expect(app.shown()).toEqual(['1000 ok', '2000 +2']);
  expect(app.root.getState().lastResult).toBeUndefined();

  // Undo saves the removed solve anew as a pending one. It also returns to the readout, because it
  // was deleted as the last solve and nothing else is shown there by then.
  app.root.getState().undoToast?.undo();
  await app.changes.settled;
  expect(app.root.getState().lastResult).toMatchObject({ timeMs: 3000, penalty: 'ok' });
  // A second app knows only the databases, so this tells that the three solves are stored and not
  // merely on the screen.
  expect((await start()).shown()).toEqual(['1000 ok', '2000 +2', '3000 ok']);
});

test('solves whose save failed can be changed and deleted, and outlast a restart with their id and time', async () => {
  const app = await start();
  app.solve(1000);
  await app.changes.settled;
  app.failSaves();
  // This save fails, so the DNF is made on the waiting solve, which is written to its own database
  // again. The 3000 after it fails too and is deleted while it waits, which leaves one failed
  // save.
  app.solve(2000);
  await app.last.togglePenalty('DNF');
  app.solve(3000);
  await app.last.remove();
  expect([app.shown(), failedSaves(app.root.getState())]).toEqual([['1000 ok', '2000 DNF'], 1]);

  // The new app's store is not mocked, so its `recover` can put the waiting solve into the
  // document. Comparing whole solves covers the id and the time stamp as well.
  const again = await start();
  expect(activeSolves(again.root.getState())).toEqual(activeSolves(app.root.getState()));
  expect(again.root.getState().pendingSolves).toEqual([]);
});

test('a backup holds the solves that could not be saved, also one whose session is gone', async () => {
  const app = await start();
  const { store, changes, root } = app;
  const doomed = root.getState().timerData!.database.activeSessionId;
  const failing = app.failSaves();
  app.solve(1000);
  await changes.runMutation(() => store.createSession('Kept'));
  // Goes to the store directly: `solveChanges.deleteSession` would take the pending solve along,
  // and the test needs it left without a session.
  await changes.runMutation(() => store.deleteSession(doomed));
  app.solve(2000);
  await changes.settled;
  failing.mockRestore();
  // Only this one reaches the document. The 1000 has lost its session and the 2000 has merely
  // failed, so the backup has to gather solves from both places.
  app.solve(3000);
  await changes.settled;
  const backup = await backupWithPending(app);

  // With empty databases, whatever the other app shows can only come from the backup.
  globalThis.indexedDB = new IDBFactory();
  const other = await start();
  await other.changes.runMutation(() => other.store.importJson(backup));
  expect(other.shown()).toEqual(['1000 ok', '2000 ok', '3000 ok']);
});

test('a solve whose session is gone holds up no other, and goes into the active session when asked', async () => {
  const app = await start();
  const { store, changes, root } = app;
  const doomed = root.getState().timerData!.database.activeSessionId;
  const failing = app.failSaves();
  app.solve(1000);
  await changes.runMutation(() => store.createSession('Kept'));
  await changes.runMutation(() => store.deleteSession(doomed));
  app.solve(2000);
  await app.changes.settled;
  failing.mockRestore();

  // The first retry still aims 1000 at its old session, as its state is only 'failed'. The store
  // answers that the session is unknown, which makes it 'homeless', and the loop goes on to save
  // 2000.
  await app.solving.retry();
  expect([app.shown(), root.getState().pendingSolves.map(({ state }) => state)]).toEqual([['2000 ok'], ['homeless']]);
  // Now that it is known to be homeless, `retry` replaces its session with the active one, and
  // nothing is left pending.
  await app.solving.retry();
  expect([app.shown(), root.getState().pendingSolves]).toEqual([['1000 ok', '2000 ok'], []]);
});

test('a delete that a newer change overtakes still offers Undo, and closes the detail of its solve', async () => {
  const app = await start();
  const { store, changes, root } = app;
  app.solve(1000);
  await app.changes.settled;
  root.setState({ view: 'history' });
  // The detail belongs to the very solve that is deleted below. Its overlay stays open until then,
  // so `openOverlay` being undefined at the end means that the delete closed it.
  app.solveChanges.openSolveDetail(activeSolves(root.getState())[0]!);
  const deleteSolves = store.deleteSolves.bind(store);
  let newer: Promise<void> | undefined;
  vi.spyOn(store, 'deleteSolves').mockImplementation((...what) => {
    const deleted = deleteSolves(...what);
    newer = changes.runMutation(() => store.updateSettings({ theme: 'dark' }));
    return deleted;
  });
  await app.last.remove();
  await newer;
  expect(root.getState()).toMatchObject({ undoToast: { message: 'Deleted last solve' }, openOverlay: undefined });
  expect(app.shown()).toEqual([]);
});

test('splits are stored in order and within the solve, the first mark of each counting', async () => {
  const app = await start();
  await app.changes.runMutation(() => app.store.updateSettings({ multiStage: true }));
  // Marks are on the same clock as this start: a mark at 1100 is a split of 1000 ms.
  app.solving.startSolve(100);
  app.solving.markStage('f2l', 1100);
  // Cross at 2100 gives 2000. F2L was marked earlier, at 1000, and is raised to 2000, since a
  // later stage can't end before an earlier one. The second cross mark, at 2500, is ignored.
  app.solving.markStage('cross', 2100);
  app.solving.markStage('cross', 2500);
  // This would be a split of 8900, past the end of the solve, so it is stored as 8000. PLL is
  // never marked and gets the full time too.
  app.solving.markStage('oll', 9000);
  // The solve is not of a blind event, so the memo mark must leave no `bld` on it.
  app.solving.markMemo(500);
  app.solve(8000);
  await app.changes.settled;
  const [solve] = activeSolves((await start()).root.getState());
  expect([solve?.stages, solve?.bld]).toEqual([{ cross: 2000, f2l: 2000, oll: 8000, pll: 8000 }, undefined]);
});

test('a device times the scramble that its hands went down on; a run it abandons is not stored', async () => {
  const { hear, current, timerDriver, changes, root } = await start();
  // The device is lost in the middle of a run. That run ends without a solve, which is why the
  // list at the end holds a single entry.
  hear('stackmat', { state: 'RUNNING' });
  hear('stackmat', { state: 'DISCONNECT' });
  expect(timerDriver.machine.phase).toBe('idle');

  hear('stackmat', { state: 'HANDS_ON' });
  // The scramble changes between hands down and start. The attempt keeps the 'R U' it was begun
  // on.
  current.scramble = 'F D';
  hear('stackmat', { state: 'RUNNING', solveTime: 120 });
  // Neither of these two may end the run: the first stop comes from a device that did not start
  // it, and the second has no usable time.
  hear('smart-timer', { state: 'STOPPED', solveTime: 1 });
  hear('stackmat', { state: 'STOPPED', solveTime: Number.NaN });
  expect(timerDriver.machine.phase).toBe('running');
  // The stored time is the one the device measured, not what passed on the clock of the test.
  hear('stackmat', { state: 'STOPPED', solveTime: 9876, inspectTime: 5000 });
  await changes.settled;
  expect(activeSolves(root.getState())).toMatchObject([{ timeMs: 9876, inspectionMs: 5000, scramble: 'R U' }]);
});

test('a timer that is reset drops no run that was begun by hand', async () => {
  const { hear, timerDriver } = await start();
  // This run belongs to no device, so a device that goes from hands down to idle has nothing of
  // its own to drop.
  timerDriver.startNow();
  hear('stackmat', { state: 'HANDS_ON' });
  hear('stackmat', { state: 'IDLE' });
  expect(timerDriver.machine.phase).toBe('running');
});

test.each(['HANDS_OFF', 'FINISHED'] as const)(
  'hands that leave without a start (%s) hold no scramble, and a late memo mark fits the time',
  async (state) => {
    const { hear, current, changes, store, solving, root } = await start();
    await changes.runMutation(() => store.updateSettings({ event: '333bld' }));
    // The queue is a stub that does not follow the settings, so the event of the scramble is set
    // by hand.
    current.event = '333bld';
    hear('smart-timer', { state: 'HANDS_ON' });
    hear('smart-timer', { state });
    // The hands have left, so 'R U' is no longer held and the start takes the scramble that is
    // current by then.
    current.scramble = 'F D';
    hear('smart-timer', { state: 'RUNNING' });
    // The mark lies about 9000 ms into a run that the device ends at 8000, so the memo time is cut
    // to 8000.
    solving.markMemo(performance.now() + 9000);
    hear('smart-timer', { state: 'STOPPED', solveTime: 8000 });
    await changes.settled;
    expect(activeSolves(root.getState())).toMatchObject([{ timeMs: 8000, bld: { memoMs: 8000 }, scramble: 'F D' }]);
  },
);

/** An app with one solve whose save has failed, and the store working again. */
async function startWithFailedSave() {
  const app = await start();
  const failing = app.failSaves();
  app.solve(1000);
  await app.changes.settled;
  // The store works again, but nothing tries the solve anew by itself: it stays failed until a
  // test changes, retries or deletes it.
  failing.mockRestore();
  const state = app.root.getState();
  return { ...app, failed: activeSolves(state)[0]!, sessionId: state.timerData!.database.activeSessionId };
}

test('a pending solve stays when its delete fails', async () => {
  const app = await startWithFailedSave();
  // Taking stock reads the document and the delete writes it, and here both fail. `remove`
  // releases a pending solve only after the store has succeeded, so this one must stay.
  for (const way of ['load', 'change'] as const) {
    vi.spyOn(app.store, way).mockRejectedValue(new Error('database closed'));
  }
  expect(await app.solveChanges.removeSolve(app.failed)).toBe(false);
  // The mocks sit on the first app's store, so the new app can read, and recovers the solve.
  expect((await start()).shown()).toEqual(['1000 ok']);
});

test('changes of a pending solve that come at once build on each other', async () => {
  const { solveChanges, solving, failed, root, failSaves } = await startWithFailedSave();
  // Saves fail once more, so the solve goes on waiting and both changes are made on the pending
  // one. The second must start from the result of the first, not from the `failed` that the caller
  // holds.
  failSaves();
  await Promise.all([
    solveChanges.changeSolve(failed, { comment: 'pop' }),
    solveChanges.changeSolve(failed, { penalty: '+2' }),
  ]);
  expect(activeSolves(root.getState())).toMatchObject([{ comment: 'pop', penalty: '+2' }]);
  // A retry that comes along with the delete must not save the solve after all. The last app has a
  // working store and would recover it if a trace were left.
  await Promise.all([solveChanges.removeSolve(failed), solving.retry()]);
  expect((await start()).shown()).toEqual([]);
});

test('a pending solve that another tab has saved meanwhile is changed in the document', async () => {
  const app = await startWithFailedSave();
  // Starting another app recovers the solve into the document. The first app still lists it as
  // failed, and learns better only when the penalty makes it take stock.
  await start();
  await app.last.setPenalty('DNF');
  expect((await start()).shown()).toEqual(['1000 DNF']);
});

test('a pending solve that another tab has saved and deleted meanwhile does not come back', async () => {
  const app = await startWithFailedSave();
  const other = await start();
  expect(await other.solveChanges.removeSolve(app.failed)).toBe(true);
  // The solve is neither in the document nor still pending elsewhere. Taking stock finds it
  // released and drops it, so the retry has nothing to save again.
  await app.solving.retry();
  expect([app.root.getState().pendingSolves, app.shown(), (await start()).shown()]).toEqual([[], [], []]);
});

test('a command for the last solve does not follow into another list', async () => {
  const { changes, store, last, solve, shown } = await start();
  await changes.runMutation(() => store.addSolve({ event: '222', timeMs: 500, penalty: 'ok', scramble: 'R' }));
  solve(1000);
  // The delete is asked for while the 333 solve is on the readout, and the event switches along
  // with it. The 222 solve, the only one in the list shown afterwards, must be left alone.
  await Promise.all([last.remove(), changes.runMutation(() => store.updateSettings({ event: '222' }))]);
  expect(shown()).toEqual(['500 ok']);
});

test.each(['under way', 'done'])('a change reaches its solve when a switch of session is %s', async (when) => {
  const { changes, store, solveChanges, solve, shown, root } = await start();
  solve(1000);
  await changes.settled;
  const state = root.getState();
  // A new session becomes the active one. In the first case this is still on the road when the
  // change is asked for, in the second it is over. Either way the solve is looked up by its id,
  // not in the list that is shown.
  const switched = changes.runMutation(() => store.createSession('Other'));
  if (when === 'done') await switched;
  expect(await solveChanges.changeSolve(activeSolves(state)[0]!, { penalty: '+2' })).toBe(true);
  expect(shown()).toEqual([]);
  await changes.runMutation(() => store.activateSession(state.timerData!.database.activeSessionId));
  expect(shown()).toEqual(['1000 +2']);
});

test('storing a solve leaves the settings the same object, so nothing that follows them starts anew', async () => {
  const { changes, solve, root } = await start();
  const { settings } = root.getState().timerData!;
  solve(1000);
  await changes.settled;
  // `toBe` compares identity: settings that were equal but copied would fail here.
  expect(root.getState().timerData?.settings).toBe(settings);
});

test('a list of pending solves that cannot be read keeps nobody from solving', async () => {
  // On the prototype, because `start` makes its own `PendingSolves`, and once, so that only the
  // read of its `recover` fails.
  vi.spyOn(PendingSolves.prototype, 'list').mockRejectedValueOnce(new Error('unreadable'));
  const app = await start();
  app.solve(1000);
  await app.changes.settled;
  expect(app.shown()).toEqual(['1000 ok']);
});

test.each(['session', 'event'])('clearing the %s takes its pending solves along, and no others', async (what) => {
  const { solveChanges, solving, failed, sessionId, failSaves, solve, shown, root } = await startWithFailedSave();
  const failing = failSaves();
  // A second failed save, of the same event but in another session. It is the one still counted at
  // the end, while the pending 1000 and the stored 2000 go.
  await solving.saver.save({ ownerAtSaveStart: '', sessionId: 'other', solve: { ...failed, id: 'elsewhere' } });
  failing.mockRestore();
  solve(2000);
  await (what === 'session' ? solveChanges.clearSession(sessionId) : solveChanges.clearCurrentEvent());
  expect([shown(), failedSaves(root.getState())]).toEqual([[], 1]);
  expect((await start()).shown()).toEqual([]);
});

const typed = (timeMs: number, more?: Partial<NewSolve>): NewSolve => ({
  ...{ event: '333', timeMs, penalty: 'ok', scramble: 'R' },
  ...more,
});
/**
 * The times of each session in what a fresh app has loaded. Anything left pending would have been
 * recovered by then, so a solve that comes back or stands twice shows up here.
 */
const everySession = async () => {
  const { dataBySession } = (await start()).root.getState().timerData!.database;
  return Object.values(dataBySession).map((byEvent) => (byEvent['333'] ?? []).map(({ timeMs }) => timeMs));
};

test.each<[string, (app: App) => unknown]>([
  ['timed', (app) => app.solve(1000)],
  ['typed', (app) => app.solving.enter(typed(1000))],
])('commands aim at the %s result on the readout, though another is dated ahead', async (_, finish) => {
  const app = await start();
  const { sessionId } = app.solving.currentPlace!;
  // Dated far beyond the clock of the tests, so this solve is the newest by time stamp. A command
  // that took the newest of the list would hit it instead of the result on the readout.
  await app.changes.runMutation(() => app.store.restoreSolve(sessionId, { ...typed(9000), id: 'ahead', ts: 4e12 }));
  await finish(app);
  await app.last.togglePenalty('+2');
  expect(app.shown()).toEqual(['1000 +2', '9000 ok']);
  expect(app.root.getState().lastResult).toMatchObject({ timeMs: 1000, penalty: '+2' });
  await app.last.remove();
  expect(app.shown()).toEqual(['9000 ok']);
});

test.each<[string, (app: App) => unknown]>([
  ['a reset', (app) => app.timerDriver.reset()],
  ['the next run', (app) => app.timerDriver.startNow()],
  ['a switch of session', (app) => app.changes.runMutation(() => app.store.createSession('Other'))],
])('%s takes the last time off the readout', async (_, forget) => {
  const app = await start();
  app.solve(1000);
  await app.last.setPenalty('DNF');
  await forget(app);
  expect(app.root.getState().lastResult).toBeUndefined();
});

test('a penalty that cannot be stored leaves the readout again', async () => {
  const app = await start();
  app.solve(1000);
  vi.spyOn(app.store, 'updateSolve').mockRejectedValue(new Error('disk full'));
  const changed = app.last.setPenalty('DNF');
  // Looked at before the change is awaited: the readout shows the penalty at once. When the store
  // refuses it, the next document sets the readout back to 'ok'.
  expect(app.root.getState().lastResult?.penalty).toBe('DNF');
  await changed;
  expect(app.root.getState().lastResult?.penalty).toBe('ok');
});

test('a result without a time never counts', async () => {
  const { solving, last, shown, root } = await start();
  await solving.enter(typed(0, { penalty: 'DNF' }));
  // Both ask for a penalty that would make a time of 0 count. They are refused without touching
  // the document, and the toast gives the reason.
  await Promise.all([last.togglePenalty('DNF'), last.togglePenalty('+2')]);
  expect([shown(), root.getState().toastText]).toEqual([['0 DNF'], 'A result without a time cannot be OK or +2.']);
  // DNS needs no time either, so the same result can take it.
  await last.togglePenalty('DNS');
  expect(shown()).toEqual(['0 DNS']);
});

test('a timed fewest-moves attempt asks for its solution, and keeps its scramble until then', async () => {
  const { changes, store, current, queue, solving, solve, last, shown, root } = await start();
  await changes.runMutation(() => store.addSolve(typed(30_000, { event: '333fm' })));
  await changes.runMutation(() => store.selectEvent('333fm'));
  current.event = '333fm';
  // The time alone is not yet a result, so nothing is stored and the entry form opens instead. The
  // delete that follows finds no last solve and must not fall back on the 30000 in the list.
  solve(1210);
  await last.remove();
  expect([shown(), root.getState().manualEntryOpen]).toEqual([['30000 ok'], true]);
  expect(queue.advanceScramble).not.toHaveBeenCalled();
  // Only the entered solution finishes the attempt, and with it the scramble may move on.
  await solving.enter(typed(26_000, { event: '333fm' }));
  expect(queue.advanceScramble).toHaveBeenCalledOnce();
});

/** An app with one stored solve that could not be released from the pending ones, and a second session. */
async function startWithStuck() {
  const app = await start();
  const home = app.solving.currentPlace!.sessionId;
  const other = (await app.store.createSession('Other')).database.activeSessionId;
  // Creating the second session made it the active one, so the first is activated again before the
  // solve is timed.
  await app.changes.runMutation(() => app.store.activateSession(home));
  // The solve reaches the document, but its copy among the pending solves can't be deleted. That
  // is what `takeStock` reports as stuck.
  const failing = vi.spyOn(IDBObjectStore.prototype, 'delete').mockImplementation(() => {
    throw new Error('disk');
  });
  // The mock is on a global prototype and would reach into later tests, and not every test here
  // restores it itself.
  onTestFinished(() => failing.mockRestore());
  app.solve(1000);
  await app.changes.settled;
  return { ...app, failing, other, stuck: activeSolves(app.root.getState())[0]! };
}

test('a solve that was not released is not deleted until it is, and then for good', async () => {
  const { solveChanges, stuck, failing, shown } = await startWithStuck();
  // `remove` throws before it touches the store, because the copy left behind would bring the
  // solve back at the next start.
  expect([await solveChanges.removeSolve(stuck), shown()]).toEqual([false, ['1000 ok']]);
  failing.mockRestore();
  expect(await solveChanges.removeSolve(stuck)).toBe(true);
  expect(await everySession()).toEqual([[], []]);
});

test('a solve that was not released stands in one session after a move', async () => {
  const { solveChanges, stuck, other } = await startWithStuck();
  // The left copy still names the first session. The start inside `everySession` must find the
  // solve where it is now, and not store it a second time.
  await solveChanges.moveSolveTo(stuck, other);
  expect(await everySession()).toEqual([[], [1000]]);
});

test.each<[string, (app: App) => unknown]>([
  ['a delete', (app) => app.last.remove()],
  [
    'a delete of several',
    (app) => app.solveChanges.deleteSolves(activeSolves(app.root.getState()).map(({ id }) => id)),
  ],
  ['a penalty', (app) => app.last.setPenalty('+2')],
])('%s of a solve that another tab has deleted is not shown as done', async (_, change) => {
  const app = await start();
  app.solve(1000);
  await app.changes.settled;
  // Another app deletes the solve while the first still has it on its screen. The command then
  // fails when its turn comes and the solve is in no place, so it offers no Undo either.
  await (await start()).last.remove();
  await change(app);
  const { toastText, undoToast } = app.root.getState();
  expect([toastText, undoToast, app.shown()]).toEqual([app.changes.copy.actionFailed, undefined, []]);
});

test('Undo brings back what was still being written at the delete', async () => {
  const { solve, last, solveChanges, changes, root } = await start();
  solve(1000);
  await changes.settled;
  // Taken before the two changes, so it is out of date when the delete is given it. Undo has to
  // use the solve as it was found at the delete's turn, with the penalty and the comment.
  const listed = activeSolves(root.getState())[0]!;
  void last.setPenalty('+2');
  void solveChanges.changeSolve(listed, { comment: 'pop' });
  await solveChanges.removeSolveWithUndo(listed);
  root.getState().undoToast?.undo();
  await changes.settled;
  expect(activeSolves(root.getState())).toEqual([{ ...listed, penalty: '+2', comment: 'pop' }]);
});

test('deleting a session takes its pending solves along', async () => {
  const { changes, store, solveChanges, sessionId, root } = await startWithFailedSave();
  await changes.runMutation(() => store.createSession('Kept'));
  // Pending solves are matched by their session, so the one that never reached the document goes
  // as well, from the screen and from its database.
  await solveChanges.deleteSession(sessionId);
  expect([root.getState().pendingSolves, (await start()).root.getState().pendingSolves]).toEqual([[], []]);
});

test('an overlong source identity is stored shortened, and still tells sources apart', async () => {
  const { current, solve, changes, root } = await start();
  for (const ending of 'ab') {
    // 2001 characters that differ only in the last one. Cutting both to 1024 would make them the
    // same, so the shortened form must still depend on the whole.
    current.sourceSnapshot = { kind: 'random', identity: 'seed'.repeat(500) + ending };
    solve(1000);
  }
  await changes.settled;
  const [first, second] = activeSolves(root.getState()).map(({ scrambleSource }) => scrambleSource?.identity);
  expect([first?.length, first === second, failedSaves(root.getState())]).toEqual([1024, false, 0]);
});

test('a pending solve with a damaged detail is saved without it; one that is no solve is reported, once', async () => {
  const { sessionId } = (await start()).solving.currentPlace!;
  // The first has a bad detail beside a sound time, so it is saved without the detail. The second
  // has no time that could be stored, so it is only reported.
  for (const solve of [
    { ...typed(1000, { inspectionMs: -1 }), id: 'detail', ts: 1 },
    { ...typed(Number.NaN), id: 'whole', ts: 2 },
  ]) {
    await new PendingSolves().keep({ ownerAtSaveStart: '', sessionId, solve });
  }
  const app = await start();
  expect([app.shown(), app.root.getState().toastText]).toEqual([['1000 ok'], solvingWords.pendingSolveDamaged.en]);
  // The damaged entry was taken out when it was reported, so the next start is silent.
  expect((await start()).root.getState().toastText).toBe('');
});

test('listeners add to a solve and hear once that it is saved, whatever other listeners do', async () => {
  const app = await start();
  const { solving, root } = app;
  const fail = () => {
    throw new Error('listener');
  };
  const [started, saved] = [vi.fn(), vi.fn()];
  // Added first, and fails in each way: at once in two calls, and by a rejected promise in
  // `saved`. The next listener must hear everything all the same.
  solving.listeners.add({ started: fail, extraFields: fail, saved: async () => fail() });
  const remove = solving.listeners.add({
    started,
    extraFields: () => ({ gyro: 'track', moves: [{ m: 'R', ts: -1 }] }),
    saved: ({ solve, ownerAtSaveStart, isLatestAttempt }) => saved(solve.timeMs, ownerAtSaveStart, isLatestAttempt),
  });
  const signedOut = root.getState().account;
  // The first solve begins with this account, which is signed out before the save succeeds. It
  // still has to be reported under 'u7', the owner at its start.
  root.setState({ account: { ...signedOut, session: { user: { uid: 7 } } as AuthSession } });
  const failing = app.failSaves();
  solving.startSolve(5);
  app.solve(1000);
  await app.changes.settled;
  root.setState({ account: signedOut });
  failing.mockRestore();
  solving.startSolve(6);
  app.solve(2000);
  // Saves the 1000 after a newer run has started, so it is heard second and with `isLatestAttempt`
  // false.
  await solving.retry();
  // Changed, deleted, brought back by Undo and recovered, the solve reaches the document again.
  // `saved` must still have been called only once for it.
  await app.last.setPenalty('+2');
  await app.last.remove();
  root.getState().undoToast?.undo();
  await solving.recover();
  // From here on the listener is gone, so the 3000 gets no extra fields and is not heard of.
  remove();
  app.solve(3000);
  await app.changes.settled;

  expect(started.mock.calls.map(([atMs]) => atMs)).toEqual([5, 6]);
  expect(saved.mock.calls).toEqual([
    [2000, '', true],
    [1000, 'u7', false],
  ]);
  expect(activeSolves(root.getState()).map(({ gyro, moves }) => gyro ?? moves)).toEqual(['track', 'track', undefined]);
});

test('only a smart-cube solve that is still the latest thing on the timer opens the solver', async () => {
  const { root, store, solving, changes, solve } = await start();
  let fields = {};
  // Read anew at each stop, so setting `fields` below changes what the next solve carries.
  solving.listeners.add({ extraFields: () => fields });
  solving.listeners.add(autoOpenListener(root));
  const openedAfter = async (meanwhile?: () => void) => {
    solve(1000);
    meanwhile?.();
    await changes.settled;
    return root.getState().stageSolverAutoOpen;
  };
  expect(await openedAfter()).toBe(0);
  fields = { moves: [{ m: 'R', ts: 0 }], device: { model: 'test', name: 'Cube' } };
  expect(await openedAfter()).toBe(1);
  // The counter stays at 1 in all that follows: a new run has started, the person has gone to
  // another view, or the setting is off.
  expect(await openedAfter(() => solving.startSolve(5))).toBe(1);
  expect(await openedAfter(() => root.setState({ view: 'history' }))).toBe(1);
  root.setState({ view: 'timer' });
  changes.applyTimerData(await store.updateSettings({ autoOpenSolution: false }));
  expect(await openedAfter()).toBe(1);
});

test('replacing everything runs alone, passes its failure on, and leaves nothing to undo into the new data', async () => {
  const { solveChanges, store, solve, last, root } = await start();
  const empty = await store.exportJson();
  solve(1000);
  await last.remove();
  // Not awaited, so it is still running when the next one is asked for. That one is turned away at
  // once instead of waiting for its turn.
  const failed = solveChanges.replaceAll(() => store.importJson('nonsense'));
  await expect(solveChanges.replaceAll(() => store.importJson(empty))).rejects.toThrow('Timer busy');
  await expect(failed).rejects.toThrow('Stored timer data is invalid');
  // The Undo of the deleted solve was still on offer. Had it outlived the replacement, it could
  // have put an old solve into the new document.
  await solveChanges.replaceAll(() => store.importJson(empty));
  expect(root.getState()).toMatchObject({ mutationBusy: false, undoToast: undefined, toastText: '' });
});

test('undoing an import loses no solve that another tab saves after the question', async () => {
  const [app, other] = [await start(), await start()];
  const { store, root } = app;
  const { activeSessionId } = (await store.importJson(JSON.stringify(await store.load()))).database;
  // Agrees to everything and keeps the questions, which are read at the end.
  const confirm = vi.fn((_question: string) => true);
  vi.stubGlobal('window', { confirm });
  const { replace } = DatabaseKeeper.prototype;
  // Steps in just before the document is replaced, when the question has been answered, and lets
  // the other tab store a solve. Only the first replacement is held up like this.
  vi.spyOn(DatabaseKeeper.prototype, 'replace').mockImplementationOnce(async function (
    this: DatabaseKeeper,
    ...inputs
  ) {
    const late = { id: 'late', ts: Date.now() + 1000, timeMs: 1, penalty: 'ok', scramble: 'R', event: '333' } as const;
    await other.store.restoreSolve(activeSessionId, late);
    return replace.apply(this, inputs);
  });
  await undoLastImport(app as unknown as AppServices);
  // The document is no longer the one that was asked about, so the undo fails and the late solve
  // is kept.
  expect([app.shown(), root.getState().toastText]).toEqual([['1 ok'], app.changes.copy.actionFailed]);
  // The second question counts the solve that would now be lost. With that agreed to, the undo
  // goes through.
  await undoLastImport(app as unknown as AppServices);
  expect(confirm.mock.calls.map(([question]) => /\d solve/.exec(question)?.[0])).toEqual([undefined, '1 solve']);
  expect(app.shown()).toEqual([]);
});
