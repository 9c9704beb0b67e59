/** The app's solving without its screens, over the databases of the browser or of a test. */
import { vi } from 'vitest';
import { createScrambleSlot } from '../../scramble/scramble-slots.ts';
import { DatabaseKeeper } from '../../store/document-keeper.ts';
import { PendingSolves } from '../../store/pending-solves.ts';
import { DatabaseTimerDriver } from '../../store/timer-database.ts';
import { TimerStore } from '../../store/timer-store.ts';
import { TimerDriver } from '../../timer/timer-driver.ts';
import { closeStrayLayers } from '../core/layers.ts';
import { activeSolves } from '../core/root-selectors.ts';
import { createRootStore } from '../core/root-store.ts';
import { StoreChanges } from '../core/store-changes.ts';
import type { ScrambleQueue } from '../scramble/scramble-queue.ts';
import { ExternalAttempts } from './external-attempts.ts';
import { LastSolve } from './last-solve.ts';
import { SolveChanges } from './solve-changes.ts';
import { Solving } from './solving.ts';

/**
 * The clock and the ids draw on this one counter, which apps started one after another share. So
 * ids differ between them, and each reading of the clock is later than the one before.
 */
let counter = 0;
const environment = { now: () => ++counter, createId: () => `id-${++counter}`, language: () => 'en' as const };

/** The controllers of a freshly started app over whatever the databases hold. */
export async function start() {
  // Each app gets a keeper of its own, so two apps in one test meet in the databases, as two tabs
  // would.
  const database = new DatabaseTimerDriver({ keeper: new DatabaseKeeper(), whenResting: async () => {} });
  const store = new TimerStore(database, environment);
  const root = createRootStore('en', 800);
  const changes = new StoreChanges(root, store);
  // The queue holds this same object and the tests are given it too: setting `current.scramble` or
  // `current.event` changes what the next attempt is made on.
  const current = { ...createScrambleSlot('333', 'random', 'test'), availability: 'ready', scramble: 'R U' };
  const queue = { current, canStartTimer: true, advanceScramble: vi.fn() } as unknown as ScrambleQueue;
  const solving = new Solving(root, changes, queue, new PendingSolves(environment));
  const solveChanges = new SolveChanges(root, changes, solving);
  const timing = { holdMs: 0, inspectionSec: 0, onStart: solving.startSolve, onComplete: solving.completeSolve };
  const timerDriver = new TimerDriver(() => ({ ...timing, onTransition: solving.follow }));
  closeStrayLayers(root);
  changes.applyTimerData(await store.load());
  // The document is applied first, then solves left over from an earlier app join it. A test can
  // therefore start a second app and read at once what lasted.
  await solving.recover();
  return {
    root,
    store,
    changes,
    solving,
    solveChanges,
    current,
    queue,
    timerDriver,
    last: new LastSolve(root, changes, solveChanges),
    hear: new ExternalAttempts({ root, timerDriver, queue, solving }).hear,
    // Goes past the timer driver. Unless a test awaits it, the save is still under way when this
    // returns.
    solve: (timeMs: number) => solving.completeSolve({ timeMs, inspectionMs: 0, autoPenalty: 'ok' }),
    shown: () => activeSolves(root.getState()).map(({ timeMs, penalty }) => `${timeMs} ${penalty}`),
    // Spies on this app's store alone, so another app over the same databases still saves.
    // Restoring the returned mock lets saves through again, but retries nothing.
    failSaves: () => vi.spyOn(store, 'restoreSolve').mockRejectedValue(new Error('disk full')),
  };
}

export type App = Awaited<ReturnType<typeof start>>;
