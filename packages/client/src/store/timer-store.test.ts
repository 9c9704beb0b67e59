/*
 * Drives the timer store end to end over an in-memory IndexedDB and breaks writes, reads and
 * workers at chosen moments. A test opens one or more stores, which reach the database through a
 * driver and a keeper, either directly or by way of a simulated worker that copies its messages.
 * Stores opened in one test meet in the database, so a freshly opened one shows what was really
 * kept. Some helpers read and write the database past the store, to check or damage what lies
 * there. The database is new for each test, while the clock and the id counter run on through them
 * all.
 */
import 'fake-indexeddb/auto';
import { IDBFactory } from 'fake-indexeddb';
import { openDB } from 'idb';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import {
  choiceOf,
  createDefaultTimerData,
  MAX_IMPORT_BYTES,
  validateTimerData,
  withChoice,
} from '../records/timer-document.ts';
import type { SolveRecord, TimerData } from '../records/timer-records.ts';
import { DatabaseKeeper, type DocumentKeeper } from './document-keeper.ts';
import { RemoteKeeper } from './document-keeper-client.ts';
import { answerRequest, type KeeperRequest, ROLL_CALL } from './document-keeper-messages.ts';
import { PendingSolves } from './pending-solves.ts';
import { DatabaseTimerDriver } from './timer-database.ts';
import { CorruptTimerStoreError, type NewSolve, TimerSessionRepositoryError, TimerStore } from './timer-store.ts';

beforeEach(() => {
  globalThis.indexedDB = new IDBFactory();
});

let nextId = 0;
let clock = 1_700_000_000_000;
/**
 * Reading the time moves it on by one millisecond, so solves stamped one after another get
 * different times and a clear order. Neither counter goes back between tests, so expectations must
 * not name absolute ids or times.
 */
const environment = { now: () => ++clock, createId: () => `id-${++nextId}`, language: () => 'en' as const };

/** The app as a tab opens it: nothing remembered, everything from the database. */
const openTab = (keeper: DocumentKeeper = new DatabaseKeeper()) =>
  new TimerStore(new DatabaseTimerDriver({ keeper, whenResting: async () => {} }), environment);

/** A worker as the page sees it: every message is copied, and comes later. */
function copyingWorker(keeper: DocumentKeeper) {
  // Holds one listener per event type; a second one for the same type would take the place of the
  // first.
  const listeners = new Map<string, (event: unknown) => void>();
  return {
    addEventListener: (type: string, listener: unknown) => listeners.set(type, listener as (event: unknown) => void),
    postMessage(request: KeeperRequest | typeof ROLL_CALL) {
      // The roll call is answered at once and without the keeper, so a worker still shows that it
      // lives while a request hangs. It must not wait for a timer or promise: a test below moves
      // fake time on in one synchronous go.
      if (request === ROLL_CALL) return listeners.get('message')?.({ data: ROLL_CALL });
      void answerRequest(keeper, structuredClone(request), (reply) => {
        // Copied before the delay, so that nothing the keeper changes afterwards can reach the
        // page through the reply.
        const data = structuredClone(reply);
        setTimeout(() => listeners.get('message')?.({ data }));
      });
    },
    terminate: () => {},
    // Only the error event is raised. The keeper behind it runs on and may still commit, which is
    // how a write can be stored though the page has lost its worker.
    fail: () => listeners.get('error')?.({}),
  };
}

/**
 * Leaves out `id` and `ts`, which the store gives on adding. Tests that need a finished record add
 * both themselves.
 */
const solve = (timeMs: number, more: Partial<SolveRecord> = {}): NewSolve => ({
  ...{ timeMs, penalty: 'ok', scramble: "R U R'", event: '333' },
  ...more,
});

/**
 * Needs a database that a keeper or `storeRaw` has already set up: with no upgrade step here,
 * opening it first would create one without `app-state`, and the read would fail.
 */
const stored = async (key: string) => (await openDB('tavrinel-mobile', 1)).get('app-state', key);
/**
 * Passes by the store and its checks, so damaged values can be put in. The upgrade step runs only
 * when the database does not exist yet, so this works before the first tab as well as after it.
 */
const storeRaw = async (value: unknown, key = 'timer') => {
  const database = await openDB('tavrinel-mobile', 1, {
    upgrade: (created) => void created.createObjectStore('app-state'),
  });
  await database.put('app-state', value, key);
  database.close();
};
/**
 * Keeps the order in which the solves lie in their lists, so comparing with an array checks their
 * order and shows duplicates too.
 */
const times = ({ database }: TimerData) =>
  Object.values(database.dataBySession).flatMap((byEvent) =>
    Object.values(byEvent)
      .flat()
      .map(({ timeMs }) => timeMs),
  );

const solveCount = (data: TimerData) => times(data).length;
const backupCount = async () => ((await stored('timer-backups')) as unknown[] | undefined)?.length ?? 0;

describe('what is stored stays', () => {
  it('across a restart: solves, sessions and settings', async () => {
    const first = openTab();
    await first.addSolve(solve(12_340));
    await first.createSession('  Evening ', '222');
    await first.addSolve(solve(3210, { event: '222' }));
    const last = await first.updateSettings({ theme: 'dark', holdMs: 40 });
    // A hold time of 40 is raised to 100 rather than refused; one of 9000 is refused in a later
    // test.
    expect(last.settings).toMatchObject({ theme: 'dark', holdMs: 100 });
    expect(await openTab().load()).toEqual(last);
    expect(await stored('timer')).toEqual(last);
  });

  it('when two tabs write in turn, or at once', async () => {
    // One tab works on the database directly, the other through copied messages, so both ways must
    // agree on who wrote last.
    const tabs = [openTab(), openTab(new RemoteKeeper(copyingWorker(new DatabaseKeeper())))] as const;
    // Even rounds go to the first tab and odd ones to the second, so from the second round on each
    // tab writes after the other has changed the document it knew.
    for (let round = 0; round < 4; round++) await tabs[round % 2]!.addSolve(solve(round));
    await Promise.all([4, 5, 6, 7, 8, 9].map((time) => tabs[time % 2]!.addSolve(solve(time))));
    await tabs[0].updateSettings({ theme: 'dark' });
    const data = await tabs[1].load();
    // A plain `sort` compares as text, which gives the order of numbers here only because all the
    // times have one digit.
    expect(times(data).sort()).toEqual([0, 1, 2, 3, 4, 5, 6, 7, 8, 9]);
    expect(data.settings.theme).toBe('dark');
  });

  it('through any row of changes: what the tabs hold is what a full check of the database finds', async () => {
    const tabs = [openTab(), openTab(new RemoteKeeper(copyingWorker(new DatabaseKeeper())))];
    // A fixed seed gives the same row of numbers in each run, so a failure can be repeated. The
    // first draw is 11 * 48271 = 530981, which is odd and so picks the second tab. The products
    // stay far below 2 ** 53 and are therefore exact.
    let seed = 11;
    const random = (below: number) => {
      seed = (seed * 48_271) % 2_147_483_647;
      return seed % below;
    };
    const pick = <Item>(items: readonly Item[]) => items[random(items.length)]!;
    for (let step = 0; step < 150; step++) {
      const store = pick(tabs);
      const { database } = await store.load();
      const active = database.activeSessionId;
      const session = pick(database.sessions).id;
      const event = pick(['333', '222'] as const);
      const solves = database.dataBySession[active]![event] ?? [];
      // With no solve to choose from, an id that the store does not know is used, so changes to a
      // missing solve are tried as well.
      const chosen = solves.length > 0 ? pick(solves) : { ...solve(1, { event }), id: 'none', ts: 5 };
      // Zero to eight milliseconds back from the clock, close enough to land among recent solves,
      // or on the very time of one, and so to put the sorting to work.
      const ts = clock - random(9);
      // Functions, so that only the one picked runs and draws its own random numbers. The ids
      // `old-0` to `old-39` come up repeatedly, which tries restoring a solve that is already
      // there. Sessions are added while there are fewer than four and deleted once there are four.
      const changes: (() => Promise<unknown>)[] = [
        () => store.addSolve(solve(step, { event }), session),
        () => store.addSolve(solve(step, { event })),
        () => store.restoreSolve(session, { ...chosen, id: `old-${random(40)}`, ts }),
        () => store.updateSolve(event, chosen.id, random(2) ? { ts } : { comment: `${step}` }),
        () => store.deleteSolves(active, event, [chosen.id]),
        () => store.moveSolveToSession(chosen.id, session),
        () => (database.sessions.length < 4 ? store.createSession('x') : store.deleteSession(session)),
        () => store.activateSession(session),
        () => (random(4) ? store.selectEvent(event) : store.clearSession(session)),
      ];
      // A refusal of these two kinds is a fair outcome, and the comparison below must hold after
      // it too. Any other error ends the test.
      await pick(changes)().catch((error) => {
        if (!(error instanceof TimerSessionRepositoryError || error instanceof CorruptTimerStoreError)) throw error;
      });
      // Compares after steps 0, 10, 20 and so on up to 140, as a full check after each step would
      // be slow.
      if (step % 10 > 0) continue;
      const found = await stored('timer');
      // Validation must give back the same content: a document that it had to mend would differ
      // here.
      expect(validateTimerData(found)).toEqual(found);
      const choice = choiceOf(validateTimerData(found)!);
      // Each tab keeps its own event and session, while the database holds one choice. That choice
      // is laid over the tab's document first, so that only real differences count.
      for (const tab of tabs) expect(withChoice(await tab.load(), choice)).toEqual(found);
    }
  });

  it('when it is damaged: nothing writes over it but an import, which keeps it', async () => {
    // The settings have lost all but the theme, which makes the whole document invalid although
    // its sessions are intact.
    const damaged = { ...createDefaultTimerData(1, 'old'), settings: { theme: 'dark' } };
    await storeRaw(damaged);
    const store = openTab();
    await expect(store.load()).rejects.toThrow(CorruptTimerStoreError);
    await expect(store.addSolve(solve(1))).rejects.toThrow('Stored timer data is invalid');
    await expect(store.updateSettings({ theme: 'light' })).rejects.toThrow(CorruptTimerStoreError);
    await expect(store.save(createDefaultTimerData(2, 'new'))).rejects.toThrow(CorruptTimerStoreError);
    await expect(store.importJson('{"version":3}')).rejects.toThrow(CorruptTimerStoreError);
    expect(await store.listBackups()).toEqual([]);
    expect(await stored('timer')).toEqual(damaged);
    const backup = createDefaultTimerData(2, 'new');
    expect(await store.importJson(JSON.stringify(backup))).toEqual(backup);
    expect(await stored('timer-before-import')).toEqual(damaged);
    // The damaged value is kept in the database, but it is not offered as something to go back to,
    // because it would not pass the check on the way in.
    expect(await store.hasImportRecovery()).toBe(false);
    await expect(store.restoreImportRecovery()).rejects.toThrow(CorruptTimerStoreError);
    expect(await store.load()).toEqual(backup);
  });

  it('when the browser cannot read it any more: a backup still takes its place', async () => {
    const store = openTab();
    await store.addSolve(solve(1));
    await store.createBackup();
    // This import leaves a good recovery value, the document with solve 1, which the last line of
    // the test expects to find again.
    await store.importJson(JSON.stringify(createDefaultTimerData(2, 'new')));
    const get = IDBObjectStore.prototype.get;
    // A `function`, not an arrow, because the real `get` needs the object store as its `this`.
    // Only the key `timer` fails; backups and the recovery value can still be read.
    const unreadable = vi.spyOn(IDBObjectStore.prototype, 'get').mockImplementation(function (
      this: IDBObjectStore,
      key,
    ) {
      if (key === 'timer') throw new DOMException('lost', 'NotReadableError');
      return get.call(this, key);
    });
    const later = openTab();
    await expect(later.load()).rejects.toThrow('lost');
    const [backup] = await later.listBackups();
    expect(times(await later.restoreBackup(backup!.key))).toEqual([1]);
    // Reading `timer` still throws at this point, so the tab has to build on the document it has
    // just written.
    expect(times(await later.addSolve(solve(2)))).toEqual([1, 2]);
    unreadable.mockRestore();
    expect(times(await openTab().load())).toEqual([1, 2]);
    // The unreadable document could not be set aside, so the recovery value of the earlier import
    // stayed instead of being replaced by nothing.
    expect(times((await stored('timer-before-import')) as TimerData)).toEqual([1]);
  });

  it('when a change would damage it', async () => {
    const store = openTab();
    const before = await store.addSolve(solve(1));
    const { id } = before.database.dataBySession[before.database.activeSessionId]!['333']![0]!;
    await expect(store.updateSettings({ holdMs: 9000 })).rejects.toThrow(CorruptTimerStoreError);
    await expect(store.updateSolve('333', id, { timeMs: -1 })).rejects.toThrow(CorruptTimerStoreError);
    await expect(store.addSolve(solve(2), 'gone')).rejects.toMatchObject({ failure: 'unknown-session' });
    // Comparing the whole document shows that none of the three refused changes left a part of
    // itself behind.
    expect(await openTab().load()).toEqual(before);
  });

  it('when it was damaged behind the back of a keeper that has to read it anew', async () => {
    const worker = copyingWorker(new DatabaseKeeper());
    const store = openTab(new RemoteKeeper(worker));
    await store.addSolve(solve(1));
    // Losing the worker makes the store read the database again, and the damage is put there
    // before it does. Writing from memory instead would cover the damage up.
    worker.fail();
    await storeRaw('damaged');
    await expect(store.addSolve(solve(2))).rejects.toThrow(CorruptTimerStoreError);
    expect(await stored('timer')).toBe('damaged');
  });

  it('when the worker dies under way', async () => {
    const worker = copyingWorker(new DatabaseKeeper());
    const store = openTab(new RemoteKeeper(worker));
    await store.addSolve(solve(1));
    const added = store.addSolve(solve(2));
    // Lets the change get one step on its way before the worker fails. Whether or not it was
    // committed by then, solve 2 must end up in the list exactly once.
    await Promise.resolve();
    worker.fail();
    await added;
    expect(times(await store.addSolve(solve(3)))).toEqual([1, 2, 3]);
    expect(times(await openTab().load())).toEqual([1, 2, 3]);
  });
});

describe('a worker that ends', () => {
  const imported = [{ name: 'Old', event: '333' as const, solves: [{ ...solve(7), id: 'old', ts: 1 }] }];
  const backup = JSON.stringify(createDefaultTimerData(1, 'new'));

  // The last column holds the times expected in the recovery value. Only `importJson` sets one:
  // run twice, it would put the new, empty document there and solve 1 could no longer be brought
  // back.
  it.each<[string, (store: TimerStore) => Promise<unknown>, sessions: number, times: number[], undo?: number[]]>([
    ['createSession', (store) => store.createSession('New'), 2, [1]],
    ['importSessions', (store) => store.importSessions(imported), 2, [1, 7]],
    ['importJson', (store) => store.importJson(backup), 1, [], [1]],
  ])('between the commit and the answer of %s has it done once', async (_, change, sessions, solves, undo) => {
    await openTab().addSolve(solve(1));
    const keeper: DocumentKeeper = new DatabaseKeeper();
    const worker = copyingWorker(keeper);
    for (const name of ['write', 'replace'] as const) {
      // Bound before the method is replaced, so that the wrapper calls the real one and not
      // itself.
      const commit = keeper[name].bind(keeper) as (...inputs: unknown[]) => Promise<unknown>;
      keeper[name] = async (...inputs: unknown[]) => {
        await commit(...inputs);
        // Another tab writes between the commit and the failure, so the stored document is no
        // longer the one this change produced. Having been done must show in some other way than
        // by comparing the two.
        await openTab().updateSettings({ theme: 'dark' });
        worker.fail();
        return new Promise<never>(() => {});
      };
    }
    const store = openTab(new RemoteKeeper(worker));
    await change(store);
    const [data, before] = [await store.load(), await stored('timer-before-import')];
    expect([data.database.sessions.length, times(data), before && times(before)]).toEqual([sessions, solves, undo]);
    expect(data.settings.theme).toBe('dark');
  });

  it('without a word is given up, one that is only slow is not', async ({ onTestFinished }) => {
    // Only the intervals are faked. The replies of the simulated worker come through `setTimeout`,
    // which has to go on running by itself.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    onTestFinished(() => void vi.useRealTimers());
    const worker = copyingWorker(Object.assign(new DatabaseKeeper(), { listBackups: () => new Promise(() => {}) }));
    const terminate = vi.spyOn(worker, 'terminate');
    const listed = new RemoteKeeper(worker).listBackups();
    // The request hangs for a whole minute, but the roll call is still answered, so the worker is
    // kept. Once `postMessage` does nothing, six seconds are enough to give it up, and the list
    // then comes from elsewhere.
    vi.advanceTimersByTime(60_000);
    expect(terminate).not.toHaveBeenCalled();
    worker.postMessage = () => {};
    vi.advanceTimersByTime(6000);
    expect(await listed).toEqual([]);
  });

  it('is told by its lock from one that is deaf for long, and another takes its place', async ({ onTestFinished }) => {
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    onTestFinished(() => void vi.useRealTimers().unstubAllGlobals());
    const worker = { ...copyingWorker(new DatabaseKeeper()), lifeLock: 'alive' };
    const startAnother = vi.fn(() => copyingWorker(new DatabaseKeeper()));
    const store = openTab(new RemoteKeeper(worker, startAnother));
    await store.addSolve(solve(1));
    let held: { name: string }[] = [];
    // Grants the lock at once by running the callback. What `query` reports is steered by `held`
    // alone.
    const request = (_name: string, _options: object, hold: () => unknown) => hold();
    vi.stubGlobal('navigator', { locks: { request, query: async () => ({ held, pending: [] }) } });
    // From here on the worker answers nothing, not even the roll call, but the message sent to it
    // makes its lock show as held.
    worker.postMessage = () => {
      held = [{ name: 'alive' }];
    };
    const added = store.addSolve(solve(2));
    await vi.advanceTimersByTimeAsync(60_000);
    expect(startAnother).not.toHaveBeenCalled();
    // With the lock gone the worker counts as ended, and within a second the solve it never
    // answered is passed to another.
    held = [];
    await vi.advanceTimersByTimeAsync(1000);
    await added;
    expect(times(await store.addSolve(solve(3)))).toEqual([1, 2, 3]);
    expect(startAnother).toHaveBeenCalledOnce();
  });
});

it('leaves each window its event and session, and opens the next one with the last choice made anywhere', async () => {
  const here = openTab();
  const backup = await (await here.exportJson()).text();
  const home = choiceOf(await here.load());
  const there = openTab();
  const away = choiceOf(await there.createSession('Away', '222'));
  const last = choiceOf(await there.selectEvent('444'));
  expect(last).toEqual({ event: '444', sessionId: away.sessionId });

  await here.updateSettings({ theme: 'dark' });
  const solved = await here.addSolve(solve(1));
  expect(choiceOf(solved)).toEqual(home);
  expect(solved.database.dataBySession[home.sessionId]!['333']).toHaveLength(1);
  const { settings } = await there.load();
  expect(settings).toMatchObject({ event: '444', theme: 'dark' });
  // The same object, not merely an equal one: loading again with nothing changed must not look
  // like new settings to code that compares by reference.
  expect((await there.load()).settings).toBe(settings);
  expect(choiceOf(await openTab().load())).toEqual(last);

  await here.deleteSession(away.sessionId);
  // The session that this window had open is gone, so it falls back to the one left, but its event
  // stays.
  expect(choiceOf(await there.load())).toEqual({ event: '444', sessionId: home.sessionId });
  await there.selectEvent('pyra');
  expect(choiceOf(await here.importJson(backup))).toEqual(home);
  await there.selectEvent('skewb');
  // The recovery value carries the choice that was stored just before the import, 'pyra'; the
  // 'skewb' picked after it does not come back.
  expect(choiceOf(await here.restoreImportRecovery())).toEqual({ event: 'pyra', sessionId: home.sessionId });
});

it('writes a document of version 1 back as version 2, each solve once', async () => {
  const { database, settings } = createDefaultTimerData(5, 'old');
  const dataBySession = { old: { '333': [{ ...solve(3), id: 'early', ts: 6 }] } };
  // Version 1 has the fields of `database` at the top level beside the settings; version 2 puts
  // them one level down.
  await storeRaw({ schemaVersion: 1, ...database, dataBySession, settings });
  expect((await openTab().addSolve(solve(4))).database.activeSessionId).toBe('old');
  expect(await stored('timer')).toMatchObject({ schemaVersion: 2, database: { version: 3 } });
  expect(times(await openTab().load())).toEqual([3, 4]);
  // Only the solve just added counts towards the next backup, not the one that was already in the
  // old document.
  expect(await stored('timer-backup-counter')).toBe(1);
});

it('tries a failed write again, and does not add a solve twice that had arrived', async () => {
  const keeper = new DatabaseKeeper();
  const write = keeper.write.bind(keeper);
  // Each write takes one entry, and an empty list means a normal write. With 'before' nothing is
  // stored; with 'after' the document is stored, yet the caller sees the same error and has to
  // find out which it was.
  let faults: ('before' | 'after')[] = [];
  keeper.write = async (change, revision) => {
    const fault = faults.shift();
    if (fault === 'before') throw new Error('disk');
    const written = await write(change, revision);
    if (fault === 'after') throw new Error('disk');
    return written;
  };
  const store = openTab(keeper);
  await store.load();
  faults = ['before'];
  await store.addSolve(solve(1));
  faults = ['after'];
  await store.addSolve(solve(2));
  // One failure is made good by a second attempt, two in a row reach the caller. Creating a
  // session gets no second attempt, so one fault is enough below.
  faults = ['before', 'before'];
  await expect(store.addSolve(solve(3))).rejects.toThrow('disk');
  faults = ['before'];
  const failed = store.createSession('New');
  await expect(failed).rejects.toThrow(TimerSessionRepositoryError);
  await expect(failed).rejects.toMatchObject({ failure: 'write-failure', cause: { message: 'disk' } });
  expect(times(await openTab().load())).toEqual([1, 2]);
});

it('edits, deletes and restores solves in every session', async () => {
  const store = openTab();
  const first = await store.addSolve(solve(1));
  const home = first.database.activeSessionId;
  const [kept] = first.database.dataBySession[home]!['333']!;
  await store.addSolve(solve(2));
  // Lists are ordered by time: a second later puts this solve behind the other one, and restoring
  // it with its first `ts` brings it back to the front.
  const patched = await store.updateSolve('333', kept!.id, { penalty: '+2', ts: kept!.ts + 1000 });
  expect(times(patched)).toEqual([2, 1]);
  expect(times(await store.deleteSolve('333', kept!.id))).toEqual([2]);
  expect(times(await store.restoreSolve(home, kept!))).toEqual([1, 2]);
  // Restoring an id that is already there changes nothing, so the time of 99 is not taken over.
  // The same holds below when another session is named, since the id is looked for in them all.
  expect(await store.restoreSolve(home, { ...kept!, timeMs: 99 })).toEqual(await store.load());
  const other = (await store.createSession(' ')).database.activeSessionId;
  expect(times(await store.restoreSolve(other, kept!))).toEqual([1, 2]);
  // The solve is found in its home session although another is named. Only the penalty is taken
  // over; it stays where it is and keeps its time.
  const judged = await store.saveNetSolve(other, { ...kept!, penalty: 'DNF', timeMs: 99 });
  expect(judged.database.dataBySession[home]!['333']![0]).toEqual({ ...kept!, penalty: 'DNF' });
  expect(times(await store.deleteSolves(home, '333', [kept!.id, 'none']))).toEqual([2]);
  expect(await openTab().load()).toEqual(await store.load());
});

describe('imports', () => {
  // The id of the only session marks each document, so the active session tells which import is in
  // place.
  const text = (id: string) => JSON.stringify(createDefaultTimerData(1, id));
  const activeId = async (data: Promise<TimerData>) => (await data).database.activeSessionId;

  it('can be taken back, the last one only', async () => {
    const store = openTab();
    await store.addSolve(solve(1));
    expect(await store.previewImport(text('a'))).toEqual({
      current: { sessionCount: 1, solveCount: 1 },
      incoming: { sessionCount: 1, solveCount: 0 },
    });
    await store.importJson(text('a'));
    await store.importJson(text('b'));
    expect(await store.hasImportRecovery()).toBe(true);
    // After 'a' and 'b' the recovery value is 'a', and the document with solve 1 is out of reach.
    // Going back uses the value up, so there is no second step.
    expect(await activeId(store.restoreImportRecovery())).toBe('a');
    expect(await store.hasImportRecovery()).toBe(false);
    expect(await activeId(openTab().load())).toBe('a');
  });

  it('of many solves reach the worker whole, as sessions and as a file', async () => {
    const store = openTab(new RemoteKeeper(copyingWorker(new DatabaseKeeper())));
    // A long list, an empty one and a short one. The length is part of each id, so no two solves
    // share one across the sessions.
    const sessions = [1201, 0, 3].map((length) => ({
      name: 'Old',
      event: '333' as const,
      solves: Array.from({ length }, (_, ts) => ({ ...solve(ts), id: `${length}-${ts}`, ts })),
    }));
    const merged = await store.importSessions(sessions);
    const file = await store.exportJson();
    await store.importJson(text('empty'));
    expect(await store.importJson(file)).toEqual(merged);
    expect(await openTab().load()).toEqual(merged);
  });

  it.each([
    [{}, 1],
    [{ holdMs: 123 }, 2],
  ])('of a file that was looked at read it again only for new settings: %o', async (patch, readings) => {
    const keeper = new DatabaseKeeper();
    const parse = vi.spyOn(keeper, 'parseBackup');
    const store = openTab(keeper);
    // The file holds sessions but no settings, so what it stands for depends on the present ones.
    // An empty patch lets the preview's reading be used again; a new `holdMs` calls for a second
    // one.
    const file = new Blob([JSON.stringify(createDefaultTimerData(1, 'a').database)]);
    await store.load();
    await store.previewImport(file);
    const { settings } = await store.updateSettings(patch);
    expect(await store.importJson(file)).toMatchObject({ settings, database: { activeSessionId: 'a' } });
    expect(parse).toHaveBeenCalledTimes(readings);
  });

  it('of sessions can be asked for again', async () => {
    const store = openTab();
    const sessions = [{ name: 'Old', event: '333' as const, solves: [{ ...solve(7), id: 'old', ts: 1 }] }];
    expect(await store.importSessions(sessions)).toEqual(await store.importSessions(sessions));
  });

  it('that nobody wants any more change nothing', async () => {
    const store = openTab();
    const before = await store.load();
    // Yes to the first question and no to the second: the import has to ask again late and still
    // stop without a trace.
    const answers = [true, false];
    await expect(store.importJson(text('a'), () => answers.shift()!)).rejects.toThrow('Import cancelled');
    const session = { name: 'x', event: '333' as const, solves: [] };
    await expect(store.importSessions([session], () => false)).rejects.toThrow('Import cancelled');
    await store.updateSettings({ syncSeed: 'abc' });
    // The ticket must name the present position. At 0 it is accepted and the counter moves to 1;
    // index 5 matches neither.
    const ticket = { seed: 'abc', index: 0, revision: 0 };
    await expect(store.commitSeed(ticket, () => false)).rejects.toThrow('Seed request cancelled');
    expect((await store.commitSeed(ticket, () => true)).settings.syncSeedCounter).toBe(1);
    await expect(store.commitSeed({ ...ticket, index: 5 }, () => true)).rejects.toThrow('Seed position changed');
    expect((await store.load()).database).toEqual(before.database);
  });

  it('of more than 200 MiB are refused from files, not from local backups', async () => {
    const store = openTab();
    // Spaces after the JSON keep it valid, so it can only be refused for its size.
    const large = text('large') + ' '.repeat(MAX_IMPORT_BYTES);
    await expect(store.importJson(large)).rejects.toThrow(CorruptTimerStoreError);
    await expect(store.previewImport(large)).rejects.toThrow(CorruptTimerStoreError);
    expect(await activeId(store.restoreJson(large))).toBe('large');
  });
});

describe('local backups', () => {
  it('follow every tenth added solve, ten at most, and bring the sessions back under the present settings', async () => {
    const store = openTab();
    for (let count = 1; count <= 9; count++) await store.addSolve(solve(count));
    // A deletion that finds nothing, placed after the ninth solve: if it counted as a tenth
    // change, a backup would appear here.
    await store.deleteSolves((await store.load()).database.activeSessionId, '333', ['none']);
    expect(await backupCount()).toBe(0);
    await store.addSolve(solve(10));
    // Polled, because the backup is made after the solve has been answered and not as part of it.
    await expect.poll(backupCount).toBe(1);
    await store.updateSettings({ theme: 'dark', autoBackupEvery: 0 });
    // Eleven more make 21 solves and pass the twentieth, but with `autoBackupEvery` at 0 no backup
    // follows.
    for (let count = 0; count < 11; count++) await store.addSolve(solve(20 + count));
    expect(await backupCount()).toBe(1);
    const [backup] = await openTab().listBackups();
    expect(Object.keys(backup!)).toEqual(['key', 'ts', 'size']);
    const restored = await openTab().restoreBackup(backup!.key);
    expect([solveCount(restored), restored.settings.theme]).toEqual([10, 'dark']);
    await expect(store.restoreBackup('none')).rejects.toThrow('Backup unavailable');
    for (let count = 0; count < 11; count++) await store.createBackup();
    expect(await backupCount()).toBe(10);
  });

  it('that were due when a window closed, or while it is busy, follow the next solve in any, once', async () => {
    // The busy window does not get to its backup until `rest` is called, as if the page never came
    // to rest.
    let rest = () => {};
    const resting = new Promise<void>((resolve) => (rest = resolve));
    const busy = new TimerStore(new DatabaseTimerDriver({ whenResting: () => resting }), environment);
    for (let count = 1; count <= 10; count++) await busy.addSolve(solve(count));
    const store = openTab();
    await store.clearSession((await store.load()).database.activeSessionId);
    expect((await stored('timer-receipts')).at(-1)).toMatchObject({ backupDue: false });
    await store.addSolve(solve(11));
    await expect.poll(backupCount).toBe(1);
    await expect.poll(() => stored('timer-backup-due')).toBeUndefined();
    rest();
    // The busy window is free now, but its backup was made by the other one. The count of 2 is
    // that one and the manual one; a third would mean that it was made twice.
    await store.addSolve(solve(12));
    await busy.createBackup();
    expect(await backupCount()).toBe(2);
  });

  it('of a long history are ten as well, unless they would fill half of what the device has free', async () => {
    const MB = 2 ** 20;
    const keeper = new DatabaseKeeper();
    const kept = async () => (await keeper.listBackups()).map(({ size }) => Math.round(size / MB));
    // Entries with the text inside the list itself, as they may already lie in a database.
    const old = [30, 19, 5].map((megabytes) => ({ key: `${megabytes}`, ts: 1, size: megabytes * MB, json: '"old"' }));
    await storeRaw(old, 'timer-backups');
    await keeper.addBackup('x'.repeat(51 * MB));
    expect(await kept()).toEqual([51, 30, 19, 5]);
    expect(await keeper.readBackup('19')).toBe('"old"');

    const estimate = async () => ({ quota: 300 * MB, usage: 200 * MB });
    vi.stubGlobal('navigator', { storage: { estimate } });
    await keeper.addBackup('{}');
    // The four kept come to 100 MB; with the one of 5 MB it would be 105. That fits a limit that
    // counts the backups' own room as free: half of 100 + 105 is 102.5 MB.
    expect(await kept()).toEqual([0, 51, 30, 19]);
    vi.stubGlobal('navigator', { storage: { estimate: async () => ({ quota: 300 * MB, usage: 300 * MB }) } });
    await keeper.addBackup('x'.repeat(60 * MB));
    // With nothing free the older ones all go, but the new one is kept however large it is.
    expect(await kept()).toEqual([60]);
    vi.unstubAllGlobals();
    // The list and one text: the texts of the dropped backups must be gone as well, or they would
    // go on taking up room.
    expect((await (await openDB('tavrinel-mobile', 1)).getAllKeys('app-state')).length).toBe(2);
  });

  it('make room when the disk is full', async () => {
    const store = openTab();
    for (let count = 0; count < 4; count++) await store.createBackup();
    const put = IDBObjectStore.prototype.put;
    const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (
      this: IDBObjectStore,
      value,
      key,
    ) {
      // The count goes down only on writes of `timer`, because `&&` stops at other keys; shrinking
      // the list of backups is never refused.
      if (key === 'timer' && fullFor-- > 0) throw new DOMException('full', 'QuotaExceededError');
      return put.call(this, value, key);
    });
    let fullFor = 2;
    await store.addSolve(solve(1));
    // Each refused write costs one backup: two refusals bring four down to two. In the next round
    // the last one is not given up, so the error reaches the caller with one left.
    expect(await backupCount()).toBe(2);
    fullFor = 9;
    await expect(store.addSolve(solve(2))).rejects.toThrow('full');
    expect(await backupCount()).toBe(1);
    full.mockRestore();
    expect(times(await openTab().load())).toEqual([1]);
  });

  it('of an earlier version make room as well, though they have to be written anew', async () => {
    const store = openTab();
    await store.load();
    const old = ['new', 'old', 'older'].map((key) => ({ key, ts: 1, size: 9, json: key }));
    await storeRaw(old, 'timer-backups');
    const put = IDBObjectStore.prototype.put;
    const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(function (
      this: IDBObjectStore,
      value,
      key,
    ) {
      // Moving the text of 'old' to a key of its own fails too, so that backup has to be let go
      // while 'new' must come through with its text.
      const isFull = key === 'timer-backup old' || (key === 'timer' && fullFor-- > 0);
      if (isFull) throw new DOMException('full', 'QuotaExceededError');
      return put.call(this, value, key);
    });
    let fullFor = 1;
    expect(times(await store.addSolve(solve(1)))).toEqual([1]);
    full.mockRestore();
    expect((await store.listBackups()).map(({ key }) => key)).toEqual(['new']);
    expect(await new DatabaseKeeper().readBackup('new')).toBe('new');
  });
});

it('a solve that waits survives a crash and enters the document once, with its id and time', async () => {
  const store = openTab();
  const home = (await store.load()).database.activeSessionId;
  const pending = new PendingSolves(environment);
  const [first, second, orphan] = [pending.stamp(solve(1), home, ''), pending.stamp(solve(2), home, 'u1')].concat(
    pending.stamp(solve(3), 'deleted session', ''),
  );
  // Kept out of order, yet listed below in the order in which they were stamped.
  for (const entry of [second!, first!, orphan!]) await pending.keep(entry);
  await store.restoreSolve(home, first!.solve); // and then the app closed before it let go

  const afterCrash = new PendingSolves(environment);
  const waiting = await afterCrash.list();
  expect(waiting).toEqual([first, second, orphan]);
  // All three settle at once, each through a tab of its own. The first is already in the document
  // and must only be let go; the orphan's session does not exist, so it is refused and goes on
  // waiting instead of being lost.
  const settled = await Promise.allSettled(waiting.map((entry) => afterCrash.settle(entry, openTab())));
  expect(settled.map(({ status }) => status)).toEqual(['fulfilled', 'fulfilled', 'rejected']);
  expect(await afterCrash.list()).toEqual([orphan]);
  expect((await store.load()).database.dataBySession[home]!['333']).toEqual([first!.solve, second!.solve]);
});
