/*
 * Checks that changes, saves, deletions and moves of solves survive closed windows, failing
 * databases and several windows at once. Each start() is one more window on the same fake
 * IndexedDB, so what one window leaves waiting there is found by the next. Tests hold up a
 * window's queue of mutations, act in it or beside it, then let it go on or abandon it as if it
 * had been closed. They compare what the windows show and mostly also check that no change is left
 * waiting. The order of holding, acting and letting go is the substance of each test.
 */
import 'fake-indexeddb/auto';
import { IDBFactory } from 'fake-indexeddb';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type { SolveRecord } from '../../records/timer-records.ts';
import { PendingChanges } from '../../store/pending-changes.ts';
import { PendingSolves } from '../../store/pending-solves.ts';
import { TimerStore } from '../../store/timer-store.ts';
import { activeSolves, failedSaves, shownResult } from '../core/root-selectors.ts';
import { type App, start } from './solving-for-tests.ts';
import { leavingWords } from './solving-words.ts';

beforeEach(() => {
  // A new factory gives each test empty databases; within a test all windows share it, which is
  // how they see each other's waiting solves and changes.
  globalThis.indexedDB = new IDBFactory();
  vi.stubGlobal('requestAnimationFrame', () => 0);
  vi.stubGlobal('cancelAnimationFrame', () => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Windows of a test follow each other faster than hands do.
  let now = Date.now();
  // Each call returns one more than the last, so two stamps taken within one real millisecond
  // still have an order. Tests that need equal times or a clock set back replace this with a fixed
  // value.
  vi.spyOn(Date, 'now').mockImplementation(() => ++now);
});

/** Keeps later changes waiting until the answer is called. */
function holdRoad({ changes }: Pick<App, 'changes'>): () => void {
  let goOn = () => {};
  // The promise runs its executor at once, so goOn is already the real one when it is returned.
  // Calling it again does no harm, because a promise resolves only once.
  const held = new Promise<undefined>((resolve) => {
    goOn = () => resolve(undefined);
  });
  // Only what is queued after this waits; mutations already in the queue go ahead. A test can
  // therefore place one hold before a command and another behind it, and release them one by one.
  void changes.runMutation(() => held);
  return goOn;
}
/**
 * Reads through an instance of its own, so it sees what is really in the database and not what
 * some window remembers.
 */
const waiting = () => new PendingChanges().list();

async function startWithSolve() {
  const app = await start();
  app.solve(1000);
  await app.changes.settled;
  return { ...app, stored: activeSolves(app.root.getState())[0]! };
}

test('what the readout has shown outlasts a closing before the document has it', async () => {
  const app = await startWithSolve();
  // The hold is never released, so this window makes none of its three changes itself, like one
  // that was closed. The next start has to find and make them. The toggle follows DNF, which is
  // not +2, so it ends at +2, and the comment set before stays.
  holdRoad(app);
  void app.solveChanges.changeSolve(app.stored, { comment: 'pop' });
  void app.last.setPenalty('DNF');
  void app.last.togglePenalty('+2');
  const again = await start();
  expect(activeSolves(again.root.getState())).toEqual([{ ...app.stored, comment: 'pop', penalty: '+2' }]);
  expect(await waiting()).toEqual([]);
});

test('so does the penalty of a solve that waits itself, however often its save fails', async () => {
  const app = await start();
  // This spy sits on one store and never answers, like a window closed in the middle of saving.
  // The later one sits on the prototype and so reaches the stores of windows started afterwards,
  // while this store keeps its own.
  vi.spyOn(app.store, 'restoreSolve').mockReturnValue(new Promise(() => {}));
  app.solve(1000);
  void app.last.setPenalty('+2');
  const failing = vi.spyOn(TimerStore.prototype, 'restoreSolve').mockRejectedValue(new Error('disk full'));
  const second = await start();
  expect([second.shown(), failedSaves(second.root.getState())]).toEqual([['1000 +2'], 1]);
  failing.mockRestore();
  expect((await start()).shown()).toEqual(['1000 +2']);
});

test('while its save fails, the latest penalty holds, though the clock was set back', async () => {
  const failing = vi.spyOn(TimerStore.prototype, 'restoreSolve').mockRejectedValue(new Error('disk full'));
  onTestFinished(() => failing.mockRestore());
  const app = await start();
  app.solve(1000);
  await app.last.setPenalty('+2');
  // With the clock at 1 the new DNF gets an earlier time than the +2 that already waits. It must
  // still win, so the order of changes cannot rest on the clock alone.
  vi.mocked(Date.now).mockReturnValue(1);
  const again = await start();
  await again.last.setPenalty('DNF');
  expect(again.shown()).toEqual(['1000 DNF']);
});

test('a window that fails to save a solve leaves its penalty to the one that goes on to save it', async () => {
  const app = await start();
  const goOn = holdRoad(app);
  app.solve(1000);
  void app.last.setPenalty('+2');
  await expect.poll(waiting).toHaveLength(1);
  // The second window finds both the solve and its penalty waiting but cannot save the solve. If
  // it let go of the penalty then, the first window would go on to save a solve whose +2 had lost
  // its waiting copy.
  const failing = vi.spyOn(TimerStore.prototype, 'restoreSolve').mockRejectedValue(new Error('disk full'));
  expect(failedSaves((await start()).root.getState())).toBe(1);
  failing.mockRestore();
  goOn();
  await app.changes.settled;
  expect([app.shown(), await waiting()]).toEqual([['1000 +2'], []]);
});

test('a window that starts leaves alone the penalty of a solve that only another window has yet', async () => {
  const app = await start();
  // The solve fails to reach the database of waiting solves, so only this window knows it, while
  // its penalty does wait there. A starting window finds a change without a solve and must neither
  // show anything nor discard the change.
  vi.spyOn(PendingSolves.prototype, 'keep').mockRejectedValueOnce(new Error('disk full'));
  const goOn = holdRoad(app);
  app.solve(1000);
  void app.last.setPenalty('+2');
  await expect.poll(waiting).toHaveLength(1);
  expect((await start()).shown()).toEqual([]);
  goOn();
  await app.changes.settled;
  expect([app.shown(), await waiting()]).toEqual([['1000 +2'], []]);
});

test('a window that starts between two quick changes brings back no older one', async () => {
  const app = await startWithSolve();
  const goOn = holdRoad(app);
  void app.last.setPenalty('+2');
  const { list } = PendingChanges.prototype;
  const reading = vi.spyOn(PendingChanges.prototype, 'list').mockImplementation(async function (this: PendingChanges) {
    const changes = await list.call(this);
    // The count includes the call under way, so this steps in once the second reading has fetched
    // its list. The first window then finishes both changes, and the starting one is left with an
    // outdated list that still holds +2. Making that change again would undo the later ok.
    if (reading.mock.calls.length === 2) {
      goOn();
      await app.last.setPenalty('ok');
    }
    return changes;
  });
  const other = await start();
  expect([other.shown(), (await start()).shown()]).toEqual([['1000 ok'], ['1000 ok']]);
  reading.mockRestore();
});

test('a toggle gives what it showed, though another window has made it already or a second one follows', async () => {
  const app = await startWithSolve();
  const goOn = holdRoad(app);
  // The toggle is settled as +2 when it is given. The other window then makes it first, and if
  // this window worked it out anew on its turn, it would find +2 and turn it back to ok.
  const toggled = app.last.togglePenalty('+2');
  expect((await start()).shown()).toEqual(['1000 +2']);
  goOn();
  await toggled;
  expect(app.shown()).toEqual(['1000 +2']);

  app.root.setState({ lastResult: undefined });
  // With the readout emptied both commands mean the last solve of the list. From +2 the first
  // gives DNF, and the second must already see that and give ok; if both started from the stored
  // +2, the result would be DNF.
  await Promise.all([app.last.togglePenalty('DNF'), app.last.togglePenalty('DNF')]);
  expect(app.shown()).toEqual(['1000 ok']);
});

test.each<[string, string[], (app: App) => unknown]>([
  ['its solve is deleted', [], (app) => app.last.remove()],
  [
    'everything is replaced',
    ['1000 ok'],
    async ({ solveChanges, store }) => {
      // The backup holds the same solve with its penalty ok, so after the import the leftover
      // change would still find its target. That the solve stays ok shows the change was dropped
      // and did not merely miss.
      const backup = await store.exportJson();
      await solveChanges.replaceAll(() => store.importJson(backup));
    },
  ],
  [
    'everything is replaced, though it sticks',
    ['1000 ok'],
    async ({ solveChanges, store }) => {
      stubStorage();
      const backup = await store.exportJson();
      // While changes are refused, the leftover one cannot be removed from its database during the
      // replacement. It is still there when the next window starts and has to be recognised as
      // outdated.
      const accept = refuseChanges();
      await solveChanges.replaceAll(() => store.importJson(backup));
      accept();
    },
  ],
  [
    'an earlier version has noted the moment up to which all were made',
    ['1000 ok'],
    () => {
      // The time is taken after the leftover change was stamped, so the note covers that change.
      stubStorage()['tavrinel.changes-made'] = `${Date.now()}`;
    },
  ],
])('a change left over is not made when %s', async (_, shown, act) => {
  const app = await startWithSolve();
  const pending = new PendingChanges();
  // Written straight to the database with no window about to make it, as a closed window would
  // leave it.
  await pending.keep(pending.stamp(app.stored, { penalty: '+2' }));
  await act(app);
  expect((await start()).shown()).toEqual(shown);
  // 90,000,000 ms are 25 hours. The first start only has to ignore the change; by this later one
  // it must also be gone from the database.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 90_000_000);
  expect([(await start()).shown(), await waiting()]).toEqual([shown, []]);
});

test.each<[string, Partial<SolveRecord>, Partial<SolveRecord>, Partial<SolveRecord>]>([
  ['is not made over a later one', { penalty: '+2' }, { penalty: 'DNF' }, { penalty: 'DNF' }],
  [
    'is made in the fields that no later one has set',
    { penalty: '+2', comment: 'pop' },
    { penalty: 'DNF' },
    { penalty: 'DNF', comment: 'pop' },
  ],
  ['outlasts a later one that fails', { penalty: '+2' }, { penalty: 'DNF', timeMs: -1 }, { penalty: '+2' }],
  ['outlasts a later one that is refused', { penalty: 'DNS' }, { penalty: '+2' }, { penalty: 'DNS' }],
])('the change of a window that has closed %s', async (name, closed, later, expected) => {
  const app = await start();
  // Only the last case ends in "refused" and gets a time of 0, for which +2 is not accepted. The
  // penalty entered is DNF, so in the first case the later DNF equals what is stored and must
  // still prevail over the waiting +2.
  await app.solving.enter({ event: '333', timeMs: name.endsWith('refused') ? 0 : 1000, penalty: 'DNF', scramble: 'R' });
  const stored = activeSolves(app.root.getState())[0]!;
  const other = await start();
  // The other window is held for good, so its change is stamped first but never made by it. The
  // first window's change comes later and is made at once, and what remains of the older one has
  // to be settled field by field.
  holdRoad(other);
  void other.solveChanges.changeSolve(stored, closed);
  await expect.poll(waiting).toHaveLength(1);
  await app.solveChanges.changeSolve(stored, later);
  expect(activeSolves((await start()).root.getState())).toEqual([{ ...stored, ...expected }]);
  expect(await waiting()).toEqual([]);
});

test.each(['earlier first', 'later first', 'later first, and not yet let go'])(
  'of two open windows that change one solve, the later change holds: %s',
  async (order) => {
    const app = await startWithSolve();
    const other = await start();
    const [letEarlier, letLater] = [holdRoad(app), holdRoad(other)];
    const earlier = app.solveChanges.changeSolve(app.stored, { penalty: '+2', comment: 'pop' });
    await expect.poll(waiting).toHaveLength(1);
    const later = other.solveChanges.changeSolve(app.stored, { penalty: 'DNF' });
    await expect.poll(waiting).toHaveLength(2);
    // Called a second time below whatever the order; by then the hold is already released and the
    // same promise is simply awaited again.
    const endEarlier = () => {
      letEarlier();
      return earlier;
    };
    const { pendingChanges } = other.solving.saver;
    const { release } = pendingChanges;
    if (order === 'earlier first') await endEarlier();
    if (order.endsWith('let go')) {
      // Lets the earlier change run in the gap where the later one has been made but still waits
      // in the database. The earlier one may then set only the comment, since DNF belongs to the
      // later change.
      vi.spyOn(pendingChanges, 'release').mockImplementation(async (...change) => {
        await endEarlier();
        return release.apply(pendingChanges, change);
      });
    }
    letLater();
    expect(await later).toBe(true);
    expect(await endEarlier()).toBe(true);
    expect(await waiting()).toEqual([]);
    const solves = activeSolves((await start()).root.getState());
    expect(solves).toEqual([{ ...app.stored, penalty: 'DNF', comment: 'pop' }]);
  },
);

test('two windows that change one solve while its save fails in both keep the changes of each other', async () => {
  const failing = vi.spyOn(TimerStore.prototype, 'restoreSolve').mockRejectedValue(new Error('disk full'));
  const app = await start();
  app.solve(1000);
  await app.changes.settled;
  const other = await start();
  const solve = activeSolves(app.root.getState())[0]!;
  expect(await app.solveChanges.changeSolve(solve, { penalty: '+2' })).toBe(true);
  await other.solveChanges.changeSolve(solve, { comment: 'pop' });
  failing.mockRestore();
  // One retry in the first window must save the solve with both changes, including the comment
  // that only the other window was asked for.
  await app.solving.saver.retry();
  expect(activeSolves(app.root.getState())).toEqual([{ ...solve, penalty: '+2', comment: 'pop' }]);
  expect(await waiting()).toEqual([]);
});

test('changes that two windows make at the same moment wait side by side', async () => {
  const { stored } = await startWithSolve();
  // Both changes get the same time, so they must be told apart by something else, or the second
  // would take the place of the first in the database.
  vi.mocked(Date.now).mockReturnValue(1);
  for (const fields of [{ penalty: '+2' }, { comment: 'pop' }] as const) {
    const pending = new PendingChanges();
    await pending.keep(pending.stamp(stored, fields));
  }
  expect(activeSolves((await start()).root.getState())).toEqual([{ ...stored, penalty: '+2', comment: 'pop' }]);
});

test('a change that failed or was refused leaves nothing behind', async () => {
  const app = await startWithSolve();
  vi.spyOn(app.store, 'updateSolve').mockRejectedValueOnce(new Error('disk full'));
  await app.last.setPenalty('DNF');
  await app.solving.enter({ event: '333', timeMs: 0, penalty: 'DNF', scramble: 'R' });
  // The solve of 0 ms refuses +2 here while it is stored, and again below after the undo has
  // brought it back with saves failing. Neither attempt may leave a waiting change behind.
  await app.last.setPenalty('+2');
  await app.last.remove();
  app.failSaves();
  app.root.getState().undoToast!.undo();
  await app.last.setPenalty('+2');
  expect([app.shown(), await waiting()]).toEqual([['1000 ok', '0 DNF'], []]);
});

test('without a database of their own, changes are made all the same', async () => {
  const { open } = IDBFactory.prototype;
  const failing = vi.spyOn(IDBFactory.prototype, 'open').mockImplementation(function (this: IDBFactory, name, version) {
    // Only the database of waiting changes throws; the others open as usual. The penalty then has
    // no safety copy, but it must still be made, and without a message.
    if (name === 'tavrinel-pending-changes') throw new Error('unreadable');
    return open.call(this, name, version);
  });
  onTestFinished(() => failing.mockRestore());
  const app = await startWithSolve();
  await app.last.setPenalty('+2');
  expect([app.shown(), app.root.getState().toastText]).toEqual([['1000 +2'], '']);
});

/** Until the answer is called, the small database of changes takes nothing and lets nothing go. */
function refuseChanges(): () => void {
  const { transaction } = IDBDatabase.prototype;
  const failing = vi.spyOn(IDBDatabase.prototype, 'transaction').mockImplementation(function (
    this: IDBDatabase,
    ...[names, mode, options]
  ) {
    // Only writing transactions on the changes are refused. Reading still works, so windows that
    // start meanwhile keep finding a change that could not be removed.
    if (names === 'changes' && mode === 'readwrite') throw new Error('disk error');
    return transaction.call(this, names, mode, options);
  });
  onTestFinished(() => failing.mockRestore());
  return () => failing.mockRestore();
}

function stubStorage(): Record<string, string> {
  // The methods sit on the prototype, so the object's own keys are just the stored notes and an
  // emptied storage equals {}.
  const storage = Object.create({
    getItem: (key: string) => storage[key] ?? null,
    setItem(key: string, value: string) {
      storage[key] = value;
    },
    removeItem(key: string) {
      delete storage[key];
    },
  });
  vi.stubGlobal('localStorage', storage);
  return storage;
}

test.each(['saved', 'not yet saved'])(
  'a change that its database takes but never lets go does not undo a later one of a solve that is %s',
  async (when) => {
    const notes = stubStorage();
    const saving = vi.spyOn(TimerStore.prototype, 'restoreSolve');
    onTestFinished(() => saving.mockRestore());
    if (when === 'not yet saved') saving.mockRejectedValue(new Error('disk full'));
    const app = await startWithSolve();
    const goOn = holdRoad(app);
    const changes = [app.last.togglePenalty('+2')];
    await expect.poll(waiting).toHaveLength(1);
    const accept = refuseChanges();
    // The first toggle already waits in the database, but this one can no longer be written there,
    // nor the first removed. From +2 it gives ok, and a window that finds only the stuck +2 must
    // not bring that back.
    changes.push(app.last.togglePenalty('+2'));
    goOn();
    await Promise.all(changes);
    expect([app.shown(), (await start()).shown()]).toEqual([['1000 ok'], ['1000 ok']]);
    accept();
    // Once the database accepts writes again, a start clears away both the stuck change and the
    // notes about it in the storage.
    expect([(await start()).shown(), notes, await waiting()]).toEqual([['1000 ok'], {}, []]);
  },
);

test.each<[string, string, Partial<SolveRecord>, SolveRecord['penalty']]>([
  ['is made', 'closes', { penalty: 'DNF' }, 'DNF'],
  ['is made', 'goes on', { penalty: 'DNF' }, 'DNF'],
  ['fails', 'closes', { penalty: 'ok', timeMs: -1 }, '+2'],
  ['fails', 'goes on', { penalty: 'ok', timeMs: -1 }, '+2'],
])('one that sticks when it %s takes only its own from a window that %s', async (_, end, stuck, penalty) => {
  stubStorage();
  const app = await startWithSolve();
  await app.solving.enter({ event: '333', timeMs: 2000, penalty: 'ok', scramble: 'R' });
  const [first, second] = activeSolves(app.root.getState()) as [SolveRecord, SolveRecord];
  const other = await start();
  const [goOn, letOther] = [holdRoad(app), holdRoad(other)];
  void other.solveChanges.changeSolve(first, { penalty: '+2', comment: 'pop' });
  void other.solveChanges.changeSolve(second, { penalty: '+2' });
  // Stamped last, so its fields win over the other window's if it is made. With DNF the first
  // solve ends as DNF with the comment; with a time of -1 the change fails and the other's +2
  // stands. The second solve keeps its +2 either way.
  const change = app.solveChanges.changeSolve(first, stuck);
  await expect.poll(waiting).toHaveLength(3);
  const accept = refuseChanges();
  goOn();
  await change;
  // When the other window closes instead, its hold stays, and its two changes are left for the
  // next start to make.
  if (end === 'goes on') {
    letOther();
    await other.changes.settled;
  }
  accept();
  const solves = activeSolves((await start()).root.getState());
  expect(solves).toEqual([
    { ...first, penalty, comment: 'pop' },
    { ...second, penalty: '+2' },
  ]);
  expect(await waiting()).toEqual([]);
});

test('a window that starts beside a deletion does not bring the solve back', async () => {
  const app = await start();
  const goOn = holdRoad(app);
  app.solve(1000);
  const { list } = PendingSolves.prototype;
  await expect.poll(() => new PendingSolves().list()).toHaveLength(1);
  const reading = vi.spyOn(PendingSolves.prototype, 'list').mockImplementationOnce(async function (
    this: PendingSolves,
  ) {
    // The list is read before the first window saves and deletes the solve, so the starting window
    // goes on with a solve that no longer exists and must not save it again.
    const solves = await list.call(this);
    goOn();
    await app.changes.settled;
    await app.last.remove();
    return solves;
  });
  expect([(await start()).shown(), (await start()).shown()]).toEqual([[], []]);
  reading.mockRestore();
});

test('an undone deletion brings the solve back as another window had changed it', async () => {
  const app = await startWithSolve();
  const other = await start();
  const deleting = vi.spyOn(app.solving.saver, 'remove').mockImplementationOnce(async (...args) => {
    await other.last.setPenalty('DNF');
    // The replacement applies only once, so this call reaches the real removal. By now the
    // document has DNF while this window still knows ok, and the undo has to restore what was
    // actually deleted.
    return app.solving.saver.remove(...args);
  });
  await app.last.remove();
  expect(deleting).toHaveBeenCalled();
  app.root.getState().undoToast!.undo();
  await app.changes.settled;
  expect(app.shown()).toEqual(['1000 DNF']);
});

test('an undo stands beside a window that has read the document before the deletion', async () => {
  const app = await startWithSolve();
  const other = await start();
  let goOn = () => {};
  vi.spyOn(other.changes, 'loadIfReadable').mockImplementationOnce(async () => {
    // This reading still has the solve, though it is deleted right after and its undo is held up.
    // Going by it, the other window could take the waiting solve for one already saved and drop
    // the copy the undo depends on.
    const data = await other.store.load();
    await app.last.remove();
    goOn = holdRoad(app);
    app.root.getState().undoToast!.undo();
    await expect.poll(() => new PendingSolves().list()).toHaveLength(1);
    return data;
  });
  await other.solving.saver.retry();
  goOn();
  await app.changes.settled;
  expect(app.shown()).toEqual(['1000 ok']);
});

test('a solve that another window has saved and deleted stays deleted when its own goes on', async () => {
  const app = await startWithSolve();
  const goOn = holdRoad(app);
  void app.last.setPenalty('+2'); // its turn looks through all that waits
  app.solve(2000);
  await expect.poll(() => new PendingSolves().list()).toHaveLength(1);
  const other = await start();
  await other.last.remove();
  goOn();
  await app.changes.settled;
  expect([app.shown(), (await start()).shown()]).toEqual([['1000 +2'], ['1000 +2']]);
});

test('an offer to undo rests while more is removed, and returns only when that fails', async () => {
  const app = await startWithSolve();
  const offered = () => app.root.getState().undoToast?.solveId;
  const solves = [app.stored];
  for (const timeMs of [2000, 3000]) {
    app.solve(timeMs);
    await app.changes.settled;
    solves.push(activeSolves(app.root.getState()).at(-1)!);
  }
  const [first, second, third] = solves as [SolveRecord, SolveRecord, SolveRecord];
  // A solve that is leaving is still the one meant, so both commands aim at the third. One
  // deletion takes place, two solves remain and no message appears.
  await Promise.all([app.last.remove(), app.last.remove()]);
  expect([app.shown().length, offered(), app.root.getState().toastText]).toEqual([2, third.id, '']);

  vi.spyOn(app.store, 'change').mockRejectedValueOnce(new Error('disk full'));
  const failing = app.solveChanges.removeSolve(second);
  // Checked before the deletion is awaited: the older offer goes as soon as another removal
  // begins, and comes back below because that one fails.
  expect(offered()).toBeUndefined();
  await failing;
  expect(offered()).toBe(third.id);

  await app.solveChanges.deleteSolves([first.id]);
  expect([app.shown(), offered()]).toEqual([['2000 ok'], undefined]);
});

test.each<[string, string, string, (app: App) => unknown]>([
  ['the solve on the readout', '1000 ok', '9000 ok', () => {}],
  ['with an empty readout the last', '9000 ok', '1000 ok', ({ root }) => root.setState({ lastResult: undefined })],
])('until the screen shows a deletion done, commands mean what leaves: %s', async (_, leaving, other, prepare) => {
  const app = await startWithSolve();
  const { sessionId } = app.solving.currentPlace!;
  // The time stamp lies decades ahead, so this solve is last in the list while the readout shows
  // the other. The two cases can thus tell which one a command means.
  const ahead = { ...app.stored, id: 'ahead', ts: 4e12, timeMs: 9000 };
  await app.changes.runMutation(() => app.store.restoreSolve(sessionId, ahead));
  prepare(app);
  const [goOn, opened] = [holdRoad(app), vi.fn()];
  const removed = app.last.remove();
  // The deletion now stands between two holds. Releasing the first lets it be made, while the
  // second keeps the screen on the old list, so the commands can be tried in both stretches.
  const showLater = holdRoad(app);
  expect(shownResult(app.root.getState())).toBeUndefined();
  await app.last.togglePenalty('+2');
  await app.last.whenListed(opened);
  expect([app.root.getState().toastText, opened.mock.calls]).toEqual([leavingWords.deleted.en, []]);
  void app.last.remove();
  goOn();
  await removed;
  expect(app.root.getState().toastText).toBe('');
  void app.last.remove();
  expect(app.shown()).toContain(leaving);
  showLater();
  await app.changes.settled;
  expect(app.shown()).toEqual([other]);
  await app.last.remove();
  expect(app.shown()).toEqual([]);
});

test('until the screen shows a move done, commands leave its solve alone and mean no other', async () => {
  const app = await startWithSolve();
  const home = app.solving.currentPlace!.sessionId;
  const other = (await app.store.createSession('Other')).database.activeSessionId;
  await app.changes.runMutation(() => app.store.activateSession(home));
  await app.changes.runMutation(() => app.store.restoreSolve(home, { ...app.stored, id: 'ahead', ts: 4e12 }));
  app.solve(2000);
  await app.changes.settled;
  const solve = app.root.getState().lastResult as SolveRecord;
  const onReadout = () => shownResult(app.root.getState())?.timeMs;

  const toItsOwn = app.solveChanges.moveSolveTo(solve, home);
  // The readout is looked at before the awaiting, so it must not even blink when a solve is moved
  // to where it already is.
  expect([onReadout(), await toItsOwn]).toEqual([2000, false]);
  const failing = vi.spyOn(app.store, 'moveSolveToSession').mockRejectedValueOnce(new Error('disk full'));
  expect(await app.solveChanges.moveSolveTo(solve, other)).toBe(false);
  expect([onReadout(), failing.mock.calls.length]).toEqual([2000, 1]);

  const goOn = holdRoad(app);
  const moved = app.solveChanges.moveSolveTo(solve, other);
  const showLater = holdRoad(app);
  const tryAll = async () => {
    for (const command of [() => app.last.remove(), () => app.last.togglePenalty('+2')]) {
      // Emptying the message first makes sure that the one found afterwards comes from this
      // command and not from the previous round.
      app.changes.showToast('');
      await command();
      expect([onReadout(), app.root.getState().toastText]).toEqual([undefined, leavingWords.moved.en]);
    }
    expect(await app.solveChanges.moveSolveTo(solve, other)).toBe(false);
  };
  await tryAll();
  goOn();
  expect([await moved, app.root.getState().toastText]).toEqual([true, '']);
  await tryAll();
  showLater();
  await app.changes.settled;
  expect([app.shown(), app.root.getState().lastResult]).toEqual([['1000 ok', '1000 ok'], undefined]);
  await app.changes.runMutation(() => app.store.activateSession(other));
  expect(app.shown()).toEqual(['2000 ok']);
});

test('a solve is back on the readout when its deletion fails or is taken back, unless a newer one is there', async () => {
  const app = await startWithSolve();
  const onReadout = () => shownResult(app.root.getState())?.timeMs;
  const failing = vi.spyOn(app.store, 'change').mockRejectedValueOnce(new Error('disk full'));
  await app.last.remove();
  expect(onReadout()).toBe(1000);

  const removed = app.last.remove();
  const showLater = holdRoad(app);
  await removed;
  expect(onReadout()).toBeUndefined();
  app.root.getState().undoToast!.undo();
  expect(onReadout()).toBe(1000);
  showLater();
  await app.changes.settled;
  expect([onReadout(), app.shown()]).toEqual([1000, ['1000 ok']]);

  failing.mockRejectedValueOnce(new Error('disk full'));
  const failed = app.last.remove();
  // A newer solve takes the readout while the deletion is pending. When that fails, the old solve
  // returns to the list but must not push the new one aside.
  app.solve(2000);
  await failed;
  expect(onReadout()).toBe(2000);
});

test('a change that another window forestalls by a deletion is reported as failed', async () => {
  const app = await startWithSolve();
  const other = await start();
  const { updateSolve } = app.store;
  vi.spyOn(app.store, 'updateSolve').mockImplementationOnce(async (...change) => {
    // The other window deletes the solve after the change was accepted and just before it is
    // written, so the failure can only show in the store's own update.
    await other.last.remove();
    return updateSolve.apply(app.store, change);
  });
  expect(await app.solveChanges.changeSolve(app.stored, { penalty: 'DNF' })).toBe(false);
  expect(app.root.getState().toastText).toBe(app.changes.copy.actionFailed);
});

test('a comment is there again at once, until the document has it or its change has failed', async () => {
  const app = await startWithSolve();
  const expected = () => app.root.getState().expectedSolves.get(app.stored.id)?.comment;
  for (const fails of [false, true]) {
    if (fails) vi.spyOn(app.store, 'updateSolve').mockRejectedValueOnce(new Error('disk full'));
    const typed = app.solveChanges.changeSolve(app.stored, { comment: `fails: ${fails}` });
    expect(expected()).toBe(`fails: ${fails}`);
    await typed;
    await expect.poll(expected).toBeUndefined();
    expect(activeSolves(app.root.getState())[0]!.comment).toBe('fails: false');
  }
});

test('what was typed is seen until the document is, though more is asked for meanwhile and a later change fails', async () => {
  const app = await startWithSolve();
  const seen = () => app.root.getState().expectedSolves.get(app.stored.id)?.comment;
  const typed = app.solveChanges.changeSolve(app.stored, { comment: 'pop' });
  const endSecond = holdRoad(app);
  await typed;
  // Taken before the third hold is queued, so it ends with the second; taken later it would wait
  // for a hold that is released only further down.
  const second = app.changes.settled;
  const endThird = holdRoad(app);
  endSecond();
  await second;
  expect([seen(), activeSolves(app.root.getState())[0]!.comment]).toEqual(['pop', undefined]);

  vi.spyOn(app.store, 'updateSolve').mockRejectedValueOnce(new Error('disk full'));
  const failed = app.solveChanges.changeSolve(app.stored, { penalty: 'DNF' });
  const endLast = holdRoad(app);
  endThird();
  await failed;
  // The failed penalty may withdraw only what it had announced itself; the comment is made but not
  // yet in the list on screen, and has to stay visible.
  expect(seen()).toBe('pop');
  endLast();
  await app.changes.settled;
  expect([app.root.getState().expectedSolves.size, activeSolves(app.root.getState())]).toEqual([
    0,
    [{ ...app.stored, comment: 'pop' }],
  ]);
});
