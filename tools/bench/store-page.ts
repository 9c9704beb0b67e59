/** Runs in the browser: what a stop costs when many solves are stored. */

import { createDefaultTimerData } from '@tavrinel/client/records/timer-document.ts';
import type { SolveRecord } from '@tavrinel/client/records/timer-records.ts';
import { PendingSolves } from '@tavrinel/client/store/pending-solves.ts';
import { DatabaseTimerDriver } from '@tavrinel/client/store/timer-database.ts';
import { type NewSolve, TimerStore } from '@tavrinel/client/store/timer-store.ts';
import { openDB } from 'idb';

/** All in ms; `held` is the longest time for which nothing else ran on the page's thread. */
export interface StopCost {
  /**
   * Writing the whole document once to a separate database, as a measure of what the machine needs
   * for it.
   */
  plainWrite: number;
  /**
   * Keeping the solve as a pending entry, apart from the document.
   */
  alone: number;
  /**
   * Settling that entry into the store afterwards.
   */
  inDocument: number;
  held: number;
}

const solve: NewSolve = {
  timeMs: 12_345,
  penalty: 'ok',
  scramble: "R U2 F' L2 D B2 R' U F2 L D2 B' U2 R2 F L2 U' D2 B R2",
  event: '333',
  scrambleSource: { kind: 'random', identity: 'random:333' },
};

const database = (name: string, store: string) =>
  openDB(name, 1, { upgrade: (created) => void created.createObjectStore(store) });

async function storeSolves(count: number): Promise<void> {
  const document = createDefaultTimerData(1, 'home');
  const stored = (_: unknown, index: number): SolveRecord => ({
    ...{ ...solve, id: crypto.randomUUID(), ts: 1.6e12 + index * 60_000 },
  });
  // Replaces the default sessions by a single one, with all solves under one event and a minute
  // between neighbours.
  document.database.dataBySession = { home: { '333': Array.from({ length: count }, stored) } };
  const state = await database('tavrinel-mobile', 'app-state');
  await state.put('app-state', document, 'timer');
  // A connection left open could block a later upgrade of the same database.
  state.close();
}

/** Passes a message to itself without a pause and notes the longest wait for it. */
function watchThread() {
  // Messages are used since nested timeouts are clamped to a few ms, which would hide short waits.
  const { port1, port2 } = new MessageChannel();
  let [last, longest] = [performance.now(), 0];
  port1.onmessage = () => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
    // The next message is sent only on arrival of the last, so one is in flight at a time and the
    // gap between two shows how long other work held the thread.
    port2.postMessage(0);
  };
  port2.postMessage(0);
  const stop = () => {
    // Closing the port ends the loop, which would otherwise run into the next measurement.
    port1.close();
    return longest;
  };
  return { stop };
}

async function timed(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

async function measureStops(count: number, stops: number): Promise<StopCost[]> {
  await storeSolves(count);
  const plain = await database('plain', 'documents');
  // This promise never resolves, so work that waits on `whenResting` can't start in the middle of
  // a measurement.
  const store = new TimerStore(new DatabaseTimerDriver({ whenResting: () => new Promise(() => {}) }));
  const pending = new PendingSolves();
  const document = await store.load();
  // Reading the pending solves once beforehand keeps a first access out of the first stop.
  await pending.list();
  await new Promise((resolve) => setTimeout(resolve, 1000)); // the memory of the loading is cleaned up
  const costs: StopCost[] = [];
  for (let stop = 0; stop < stops; stop++) {
    const plainWrite = await timed(async () => {
      const write = plain.transaction('documents', 'readwrite', { durability: 'strict' });
      // The put succeeds before the transaction is committed; waiting for `done` as well includes
      // the commit, with strict durability.
      await Promise.all([write.store.put(document, 'timer'), write.done]);
    });
    // Started after the plain write, so `held` covers only keeping and settling the solve.
    const thread = watchThread();
    const entry = pending.stamp(solve, 'home', '');
    const alone = await timed(() => pending.keep(entry));
    const inDocument = await timed(() => pending.settle(entry, store));
    // The watch is stopped here, after both steps have been awaited.
    costs.push({ plainWrite, alone, inDocument, held: thread.stop() });
  }
  return costs;
}

Object.assign(window, { measureStops });
