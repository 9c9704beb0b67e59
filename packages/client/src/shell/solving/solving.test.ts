import 'fake-indexeddb/auto';
import { IDBFactory } from 'fake-indexeddb';
import { beforeEach, expect, test, vi } from 'vitest';
import { createScrambleSlot } from '../../scramble/scramble-slots.ts';
import { DatabaseKeeper } from '../../store/document-keeper.ts';
import { PendingSolves } from '../../store/pending-solves.ts';
import { DatabaseTimerDriver } from '../../store/timer-database.ts';
import { TimerStore } from '../../store/timer-store.ts';
import { TimerDriver } from '../../timer/timer-driver.ts';
import { closeStrayLayers } from '../core/layers.ts';
import { activeSolves, failedSaves } from '../core/root-selectors.ts';
import { createRootStore } from '../core/root-store.ts';
import { StoreChanges } from '../core/store-changes.ts';
import type { ScrambleQueue } from '../scramble/scramble-queue.ts';
import { ExternalAttempts } from './external-attempts.ts';
import { LastSolve } from './last-solve.ts';
import { SolveChanges } from './solve-changes.ts';
import { Solving } from './solving.ts';

beforeEach(() => {
  globalThis.indexedDB = new IDBFactory();
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.stubGlobal('cancelAnimationFrame', () => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});

let counter = 0;
const environment = { now: () => ++counter, createId: () => `id-${++counter}`, language: () => 'en' as const };

/** The controllers of a freshly started app over whatever the databases hold. */
async function start() {
  const database = new DatabaseTimerDriver({ keeper: new DatabaseKeeper(), whenResting: async () => {} });
  const store = new TimerStore(database, environment);
  const root = createRootStore('en', 800);
  const changes = new StoreChanges(root, store);
  const current = { ...createScrambleSlot('333', 'random', 'test'), availability: 'ready', scramble: 'R U' };
  const queue = { current, canStart: true, advance: () => {} } as unknown as ScrambleQueue;
  const solving = new Solving(root, changes, queue, new PendingSolves(environment));
  const solveChanges = new SolveChanges(root, changes, solving);
  const timing = { holdMs: 0, inspectionSec: 0, onStart: solving.start, onComplete: solving.complete };
  const driver = new TimerDriver(() => timing);
  closeStrayLayers(root);
  changes.applyTimerData(await store.load());
  await solving.recover();
  return {
    root,
    store,
    changes,
    solving,
    solveChanges,
    current,
    driver,
    last: new LastSolve(root, changes, solveChanges, solving),
    hear: new ExternalAttempts({ root, driver, queue, solving }).hear,
    solve: (timeMs: number) => solving.complete({ timeMs, inspectionMs: 0, autoPenalty: 'ok' }),
    shown: () => activeSolves(root.getState()).map(({ timeMs, penalty }) => `${timeMs} ${penalty}`),
    failSaves: () => vi.spyOn(store, 'restoreSolve').mockRejectedValue(new Error('disk full')),
  };
}

test('commands given before the save has ended hit the newest attempt', async () => {
  const app = await start();
  app.solve(1000);
  app.solve(2000);
  await app.last.togglePenalty('+2');
  app.solve(3000);
  await app.last.remove();
  expect(app.shown()).toEqual(['1000 ok', '2000 +2']);
  expect(app.root.getState().lastResult).toBeUndefined();

  app.root.getState().undoToast?.undo();
  await vi.waitFor(() => expect(app.root.getState().lastResult).toEqual({ timeMs: 3000, penalty: 'ok' }));
  expect((await start()).shown()).toEqual(['1000 ok', '2000 +2', '3000 ok']);
});

test('solves whose save failed can be changed and deleted, and outlast a restart with their id and time', async () => {
  const app = await start();
  app.solve(1000);
  await app.solving.settled;
  app.failSaves();
  app.solve(2000);
  await app.last.togglePenalty('DNF');
  app.solve(3000);
  await app.last.remove();
  expect([app.shown(), failedSaves(app.root.getState())]).toEqual([['1000 ok', '2000 DNF'], 1]);

  const again = await start();
  expect(activeSolves(again.root.getState())).toEqual(activeSolves(app.root.getState()));
  expect(again.root.getState().pendingSolves).toEqual([]);
});

test('a solve whose session is gone holds up no other, and goes into the active session when asked', async () => {
  const app = await start();
  const { store, changes, root } = app;
  const doomed = root.getState().timerData!.database.activeSessionId;
  const failing = app.failSaves();
  app.solve(1000);
  await changes.run(() => store.createSession('Kept'));
  await changes.run(() => store.deleteSession(doomed));
  app.solve(2000);
  await app.solving.settled;
  failing.mockRestore();

  await app.solving.retry();
  expect([app.shown(), root.getState().pendingSolves.map(({ state }) => state)]).toEqual([['2000 ok'], ['homeless']]);
  await app.solving.retry();
  expect([app.shown(), root.getState().pendingSolves]).toEqual([['1000 ok', '2000 ok'], []]);
});

test('a delete that a newer change overtakes still offers Undo, and closes the detail of its solve', async () => {
  const app = await start();
  const { store, changes, root } = app;
  app.solve(1000);
  await app.solving.settled;
  root.setState({ view: 'history' });
  app.solveChanges.openSolveDetail(activeSolves(root.getState())[0]!);
  const deleteSolves = store.deleteSolves.bind(store);
  let newer: Promise<void> | undefined;
  vi.spyOn(store, 'deleteSolves').mockImplementation((...what) => {
    const deleted = deleteSolves(...what);
    newer = changes.run(() => store.updateSettings({ theme: 'dark' }));
    return deleted;
  });
  await app.last.remove();
  await newer;
  expect(root.getState()).toMatchObject({ undoToast: { message: 'Deleted last solve' }, openOverlay: undefined });
  expect(app.shown()).toEqual([]);
});

test('splits are stored in order and within the solve, the first mark of each counting', async () => {
  const app = await start();
  await app.changes.run(() => app.store.updateSettings({ multiStage: true }));
  app.solving.start(100);
  app.solving.markStage('f2l', 1100);
  app.solving.markStage('cross', 2100);
  app.solving.markStage('cross', 2500);
  app.solving.markStage('oll', 9000);
  app.solving.markMemo(500);
  app.solve(8000);
  await app.solving.settled;
  const [solve] = activeSolves((await start()).root.getState());
  expect([solve?.stages, solve?.bld]).toEqual([{ cross: 2000, f2l: 2000, oll: 8000, pll: 8000 }, undefined]);
});

test('a device times the scramble that its hands went down on; a run it abandons is not stored', async () => {
  const { hear, current, driver, solving, root } = await start();
  hear('stackmat', { state: 'RUNNING' });
  hear('stackmat', { state: 'DISCONNECT' });
  expect(driver.machine.phase).toBe('idle');

  hear('stackmat', { state: 'HANDS_ON' });
  current.scramble = 'F D';
  hear('stackmat', { state: 'RUNNING', solveTime: 120 });
  hear('smart-timer', { state: 'STOPPED', solveTime: 1 });
  hear('stackmat', { state: 'STOPPED', solveTime: Number.NaN });
  expect(driver.machine.phase).toBe('running');
  hear('stackmat', { state: 'STOPPED', solveTime: 9876, inspectTime: 5000 });
  await solving.settled;
  expect(activeSolves(root.getState())).toMatchObject([{ timeMs: 9876, inspectionMs: 5000, scramble: 'R U' }]);
});

/** An app with one solve whose save has failed, and the store working again. */
async function startWithUnsaved() {
  const app = await start();
  const failing = app.failSaves();
  app.solve(1000);
  await app.solving.settled;
  failing.mockRestore();
  const state = app.root.getState();
  return { ...app, unsaved: activeSolves(state)[0]!, sessionId: state.timerData!.database.activeSessionId };
}

test('a waiting solve stays when its delete fails', async () => {
  const app = await startWithUnsaved();
  vi.spyOn(app.store, 'load').mockRejectedValue(new Error('database closed'));
  expect(await app.solveChanges.removeSolve(app.unsaved)).toBe(false);
  expect((await start()).shown()).toEqual(['1000 ok']);
});

test('changes of a waiting solve that come at once build on each other', async () => {
  const { solveChanges, solving, unsaved, root, failSaves } = await startWithUnsaved();
  failSaves();
  await Promise.all([
    solveChanges.changeSolve(unsaved, { comment: 'pop' }),
    solveChanges.changeSolve(unsaved, { penalty: '+2' }),
  ]);
  expect(activeSolves(root.getState())).toMatchObject([{ comment: 'pop', penalty: '+2' }]);
  await Promise.all([solveChanges.removeSolve(unsaved), solving.retry()]);
  expect((await start()).shown()).toEqual([]);
});

test('a waiting solve that another tab has saved meanwhile is changed in the document', async () => {
  const app = await startWithUnsaved();
  await start();
  await app.last.setPenalty('DNF');
  expect((await start()).shown()).toEqual(['1000 DNF']);
});

test('a command for the last solve does not follow into another list', async () => {
  const { changes, store, last, solve, shown } = await start();
  await changes.run(() => store.addSolve({ event: '222', timeMs: 500, penalty: 'ok', scramble: 'R' }));
  solve(1000);
  await Promise.all([last.remove(), changes.run(() => store.updateSettings({ event: '222' }))]);
  expect(shown()).toEqual(['500 ok']);
});

test.each(['under way', 'done'])('a change reaches its solve when a switch of session is %s', async (when) => {
  const { changes, store, solveChanges, solving, solve, shown, root } = await start();
  solve(1000);
  await solving.settled;
  const state = root.getState();
  const switched = changes.run(() => store.createSession('Other'));
  if (when === 'done') await switched;
  expect(await solveChanges.changeSolve(activeSolves(state)[0]!, { penalty: '+2' })).toBe(true);
  expect(shown()).toEqual([]);
  await changes.run(() => store.activateSession(state.timerData!.database.activeSessionId));
  expect(shown()).toEqual(['1000 +2']);
});

test('storing a solve leaves the settings the same object, so nothing that follows them starts anew', async () => {
  const { solving, solve, root } = await start();
  const { settings } = root.getState().timerData!;
  solve(1000);
  await solving.settled;
  expect(root.getState().timerData?.settings).toBe(settings);
});

test('a list of waiting solves that cannot be read keeps nobody from solving', async () => {
  vi.spyOn(PendingSolves.prototype, 'list').mockRejectedValueOnce(new Error('unreadable'));
  const app = await start();
  app.solve(1000);
  await app.solving.settled;
  expect(app.shown()).toEqual(['1000 ok']);
});

test.each(['session', 'event'])('clearing the %s takes its waiting solves along, and no others', async (what) => {
  const { solveChanges, solving, unsaved, sessionId, failSaves, solve, shown, root } = await startWithUnsaved();
  const failing = failSaves();
  await solving.save({ ownerAtSaveStart: '', sessionId: 'other', solve: { ...unsaved, id: 'elsewhere' } });
  failing.mockRestore();
  solve(2000);
  await (what === 'session' ? solveChanges.clearSession(sessionId) : solveChanges.clearCurrentEvent());
  expect([shown(), failedSaves(root.getState())]).toEqual([[], 1]);
  expect((await start()).shown()).toEqual([]);
});
