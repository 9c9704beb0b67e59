/*
 * Tests that a seeded scramble is handed out together with its stored count. Each test calls
 * start() for a fresh database, a real store and a root state seeded with 'abc', then runs next()
 * against other changes whose timing it controls. The result is judged by a pair of counters, one
 * from the screen's state and one loaded from the store, which have to agree.
 */
import 'fake-indexeddb/auto';
import { IDBFactory } from 'fake-indexeddb';
import { expect, test, vi } from 'vitest';
import { currentSeedTicket, reseedSettings } from '../../records/settings/sync-seed.ts';
import { DatabaseKeeper } from '../../store/document-keeper.ts';
import { DatabaseTimerDriver } from '../../store/timer-database.ts';
import { TimerStore } from '../../store/timer-store.ts';
import { settingsOf } from '../core/root-selectors.ts';
import { createRootStore } from '../core/root-store.ts';
import { StoreChanges } from '../core/store-changes.ts';
import { nextSeededScramble } from './seeded-source.ts';

// The request resolves at once with a fixed scramble, which leaves the counting as the only part
// that can be held back or refused.
vi.mock('../../scramble/seeded/seeded-client.ts', () => ({ requestSeededScramble: async () => ({ scramble: 'R U' }) }));

async function start() {
  globalThis.indexedDB = new IDBFactory();
  const driver = new DatabaseTimerDriver({ keeper: new DatabaseKeeper(), whenResting: async () => {} });
  const store = new TimerStore(driver, { now: Date.now, createId: () => crypto.randomUUID(), language: () => 'en' });
  const root = createRootStore('en', 800);
  const changes = new StoreChanges(root, store);
  const reseed = () => changes.runMutation(() => store.updateSettings((settings) => reseedSettings(settings, 'abc')));
  await reseed();
  // Only present because the reseed above has been awaited; every next() of this app then reuses
  // this one ticket.
  const ticket = currentSeedTicket(settingsOf(root.getState()))!;
  const wish = new AbortController();
  return {
    ...{ root, changes, reseed, wish },
    next: () => nextSeededScramble({ root, changes }, { event: '333', ticket, drill: undefined }, wish.signal),
    counters: async () => [settingsOf(root.getState()), (await store.load()).settings].map((s) => s.syncSeedCounter),
  };
}

test('the counter is on the screen with the scramble, even while a later change holds the document back', async () => {
  const { changes, next, counters } = await start();
  const answer = next();
  // One microtask lets the mocked request resolve, so the count is queued ahead of the change that
  // never ends. In the other order, next() could wait forever.
  await Promise.resolve();
  void changes.runMutation(() => new Promise(() => {}));
  expect([await answer, await counters()]).toEqual([{ scramble: 'R U' }, [1, 1]]);
});

test('counting never makes the timer busy, and waits for a change that does', async () => {
  const { root, changes, next, counters } = await start();
  // Collects each value of mutationBusy seen on a state change. Exactly [false] proves both that
  // the state did change and that it was never busy meanwhile.
  const busyStates = new Set<boolean>();
  const stopWatching = root.subscribe((state) => busyStates.add(state.mutationBusy));
  await next();
  stopWatching();
  expect([...busyStates]).toEqual([false]);

  // The second next() carries the ticket already counted above, so the expected counters are still
  // 1 and not 2.
  await Promise.all([changes.runAlone(() => changes.store.load()), next()]);
  expect(await counters()).toEqual([1, 1]);
});

test.each([
  ['Seed request cancelled', ({ wish }) => wish.abort()],
  ['Seed position changed', ({ reseed }) => reseed()],
] satisfies [string, (app: Awaited<ReturnType<typeof start>>) => unknown][])(
  '%s: nothing is counted',
  async (text, act) => {
    const app = await start();
    // The request has begun but not resolved when act runs, so the abort or the reseed comes
    // before the count. The reseed uses the same text 'abc' and still makes the old ticket
    // invalid.
    const answer = app.next();
    void act(app);
    await expect(answer).rejects.toThrow(text);
    expect(await app.counters()).toEqual([0, 0]);
  },
);
