/*
 * Feeds the store documents and backups with one part spoilt at a time, and checks that each is
 * refused with CorruptTimerStoreError while the database stays as it was. One sound document is
 * the source: damaged derives the broken variants from it, the tests put a document straight into
 * the database or hand over a text, and expectRefused compares both the outcomes and all that is
 * stored.
 */
import 'fake-indexeddb/auto';
import { openDB } from 'idb';
import { expect, it } from 'vitest';
import { createDefaultTimerData } from '../records/timer-document.ts';
import type { SolveRecord, TimerData } from '../records/timer-records.ts';
import { DatabaseKeeper } from './document-keeper.ts';
import { DatabaseTimerDriver } from './timer-database.ts';
import { CorruptTimerStoreError, TimerStore } from './timer-store.ts';

const solve: SolveRecord = {
  ...{ id: 'a', timeMs: 12_345, penalty: '+2', scramble: "R U R'", event: '333', ts: 5, comment: '好' },
  ...{ stages: { cross: 900, pll: 12_345 }, bld: { memoMs: 10 }, mbld: { solved: 2, attempted: 3 } },
  ...{ scrambleSource: { kind: 'wca', identity: 'x' }, moves: [{ m: 'R', ts: 0 }], inspectionMs: 8000 },
  ...{ device: { model: 'm', name: 'n' }, reconstruction: ['R // cross'], reconOk: true, tags: ['pb'] },
};

const empty = createDefaultTimerData(1, 'home');
const sound: TimerData = { ...empty, database: { ...empty.database, dataBySession: { home: { '333': [solve] } } } };

const kindOf = (value: unknown) => (value === null ? 'null' : Array.isArray(value) ? 'list' : typeof value);

/** The value with each of its parts, one at a time, replaced by one of another kind or by an impossible number. */
function* damaged(value: unknown): Generator<unknown> {
  // A number such as 7 is replaced by null, 'x', true, a list and an object, then by -1, NaN and
  // Infinity: eight variants. Values of its own kind are left out, as they might be valid.
  yield* [null, 7, 'x', true, [null], { a: null }].filter((other) => kindOf(other) !== kindOf(value));
  if (typeof value === 'number') yield* [-1, Number.NaN, Number.POSITIVE_INFINITY];
  if (typeof value !== 'object' || value === null) return;
  for (const [key, part] of Object.entries(value)) {
    for (const other of damaged(part)) {
      // Copies the level around the broken part, so the sound value is never changed and each
      // variant holds a single fault.
      yield Array.isArray(value) ? value.with(Number(key), other) : { ...value, [key]: other };
    }
  }
}

/**
 * A new keeper remembers nothing. The tests store documents without raising the revision, by which
 * a keeper judges whether its remembered document is still current.
 */
const openStore = () => new TimerStore(new DatabaseTimerDriver({ keeper: new DatabaseKeeper() }));
const database = await openDB('tavrinel-mobile', 1, {
  upgrade: (created) => void created.createObjectStore('app-state'),
});
const everything = () => database.getAll('app-state');

async function expectRefused(subject: unknown, attempts: Promise<unknown>[], stored: unknown[]): Promise<void> {
  // Rejections become plain values, so an attempt that succeeds is seen as well and fails the
  // check.
  const outcomes = await Promise.all(attempts.map((attempt) => attempt.catch((error) => error)));
  const isRefused = outcomes.every((outcome) => outcome instanceof CorruptTimerStoreError);
  // The subject stands on both sides only to show in a failure which damage got through. Comparing
  // all stored values also catches a stray backup, receipt or recovery value.
  expect({ subject, isRefused, stored: await everything() }).toEqual({ subject, isRefused: true, stored });
}

it('a document that is damaged anywhere is refused and stays as it is', async () => {
  for (const broken of damaged(sound.database)) {
    const document = { ...sound, database: broken };
    await database.put('app-state', document, 'timer');
    const store = openStore();
    const attempts = [store.load(), store.restoreSolve('home', { ...solve, id: 'b' }), store.createBackup()];
    await expectRefused(broken, attempts, [document]);
  }
});

it('a backup that is damaged anywhere, or cut short, replaces nothing', async () => {
  await database.put('app-state', sound, 'timer');
  const store = openStore();
  const whole = JSON.stringify(sound.database);
  // Cuts run from length 0 to one short of the whole. Each broken database is tried both bare and
  // inside a full document.
  const texts = [
    ...Array.from(whole, (_, length) => whole.slice(0, length)),
    ...[...damaged(sound.database)].flatMap((broken) =>
      [broken, { ...sound, database: broken }].map((backup) => JSON.stringify(backup)),
    ),
  ];
  for (const text of texts) await expectRefused(text, [store.importJson(text), store.restoreJson(text)], [sound]);
  // The uncut text is accepted, so the refusals above are due to the damage.
  expect(await store.importJson(whole)).toEqual(sound);
});
