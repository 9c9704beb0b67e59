/*
 * Drives the pool and the shared pool with scripted workers in place of the browser's Worker. A
 * worker enters the list when it is constructed, so workers[1] is the second one started, and an
 * index not yet filled means that none was started. The tests send the replies by hand and then
 * look at the promises, the messages sent and which workers have ended.
 */
import { acquireXCrossTable } from '@tavrinel/cross-engine/tables/cross-engine-tables.ts';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FakeWorker } from '../../../base/workers/worker-fixtures.ts';
import { createCrossSolverPool } from './cross-solver-pool.ts';
import { defaultCrossSolverPoolSize, getCrossSolverPool, isCrossSolverPoolReady } from './shared-pool.ts';

// No real table is loaded; beforeEach gives the mocked function its one byte to answer with.
vi.mock('@tavrinel/cross-engine/tables/cross-engine-tables.ts');

let workers: ScriptedWorker[];
class ScriptedWorker extends FakeWorker {
  constructor() {
    super();
    workers.push(this);
  }
  start = () => this.reply({ type: 'ready' });
  /**
   * The time is fixed at 1, so a whole result can be compared exactly.
   */
  answer = (value: number) => this.reply({ type: 'face', value, ms: 1 });
  crash = () => this.dispatchEvent(new Event('error'));
  /**
   * Polls, because some messages are posted only after a promise has settled. It looks at the last
   * message alone, so it must be awaited before anything further is sent.
   */
  hears = (fields: object) => expect.poll(() => this.sent.at(-1), { interval: 1 }).toMatchObject(fields);
}

beforeEach(() => {
  workers = [];
  vi.stubGlobal('Worker', ScriptedWorker);
  vi.mocked(acquireXCrossTable).mockResolvedValue(new Uint8Array(1));
});
afterEach(() => vi.unstubAllGlobals());

/** Two workers, each at a job, and a third job in the queue. */
function busyPool() {
  const pool = createCrossSolverPool(2);
  // A failure is turned into its text, so Promise.all does not reject and the outcomes can be
  // compared in the order of the faces.
  const jobs = [0, 1, 2].map((face) =>
    pool.solveFace('y R', 0, face).then(
      ({ value }) => value,
      (failure: Error) => failure.message,
    ),
  );
  // Creating the pool and queueing three jobs starts a single worker. The second is constructed as
  // soon as the first reports ready, which is why workers[1] can be used two lines down.
  expect(workers).toHaveLength(1);
  workers[0]!.start();
  workers[1]!.start();
  return { pool, outcomes: Promise.all(jobs) };
}

test('workers start one by one while jobs wait, and a failed solve leaves its worker free', async () => {
  const { outcomes } = busyPool();
  // The message at index 0 went out before any job. After the rotation y the right side is the old
  // back, so "y R" is sent as "B". toStrictEqual also proves that the mask left out is no key of
  // the request.
  expect(workers[0]!.sent[1]).toStrictEqual({ type: 'face', id: 1, scramble: 'B', variant: 0, face: 0 });
  workers[1]!.reply({ type: 'error', operation: 'face', error: 'invalid face' });
  // The worker that reported the error has already taken the third job, so its 7 belongs to face
  // 2.
  workers[1]!.answer(7);
  workers[0]!.answer(5);
  expect(await outcomes).toEqual([5, 'invalid face', 7]);
  expect(workers).toHaveLength(2);
});

test('aborting ends the busy workers only, and clearing the queue none', async () => {
  const { pool, outcomes } = busyPool();
  // Clearing rejects the waiting third job as cancelled and touches no worker. Worker 1 then
  // finishes and is idle, so the abort ends worker 0 alone, and the 9 sent afterwards changes
  // nothing.
  pool.clearQueue();
  workers[1]!.answer(6);
  pool.abort();
  workers[0]!.answer(9);
  expect(await outcomes).toEqual(['aborted', 6, 'cancelled']);
  expect(workers.map(({ isEnded }) => isEnded)).toEqual([true, false]);
  // The new job goes to the worker that survived; no third one is needed.
  void pool.solveFace('R', 0, 5);
  await workers[1]!.hears({ face: 5 });
});

test('the job of a crashed worker runs again; when all have crashed, later jobs start afresh', async () => {
  const { pool, outcomes } = busyPool();
  // Face 0 returns ahead of the waiting face 2: worker 1 answers 6 for its own face 1, then 5 for
  // face 0, and crashes over face 2. With no worker left, that job fails.
  workers[0]!.crash();
  workers[1]!.answer(6);
  workers[1]!.answer(5);
  workers[1]!.crash();
  expect(await outcomes).toEqual([5, 6, expect.stringContaining('worker crashed')]);
  const later = pool.solveFace('R', 0, 0);
  workers[2]!.start();
  workers[2]!.answer(1);
  expect(await later).toEqual({ value: 1, ms: 1 });
});

test('a refused worker fails the pool only when there is no other', async () => {
  const pool = createCrossSolverPool(2);
  workers[0]!.start();
  // A function and not an arrow, since the pool calls it with new and an arrow cannot be
  // constructed.
  vi.stubGlobal('Worker', function refuse() {
    throw new Error('refused');
  });
  const jobs = [0, 1].map(async (face) => (await pool.solveFace('R', 0, face)).value);
  // The second worker was refused, so the first one answers both jobs in turn.
  workers[0]!.answer(5);
  workers[0]!.answer(6);
  expect(await Promise.all(jobs)).toEqual([5, 6]);

  // Here the very first worker is refused, so both ready and the job reject with the reason.
  const without = createCrossSolverPool(2);
  await expect(without.ready).rejects.toThrow('refused');
  await expect(without.solveFace('R', 1, 0)).rejects.toThrow('refused');
});

test('an xcross waits for the table; later workers start with it and hold nobody up', async () => {
  const pool = createCrossSolverPool(2);
  workers[0]!.start();
  for (const face of [0, 1]) void pool.solveFace('R', 1, face);
  // The worker is asked for the table before it gets the job, and in between the pool reports that
  // it is on its way.
  await workers[0]!.hears({ type: 'ensure_xcross' });
  expect([pool.hasXCross(), pool.isGettingXCross()]).toEqual([false, true]);
  workers[0]!.reply({ type: 'xcross_ready' });
  await workers[0]!.hears({ type: 'face', variant: 1 });
  // The second worker is handed the bytes at its start and need not fetch the table itself. It
  // never reports ready in this test, yet the first already has its job.
  await workers[1]!.hears({ type: 'init', xcross: true, xcrossBytes: new Uint8Array(1) });
  expect([pool.hasXCross(), pool.isGettingXCross()]).toEqual([true, false]);
});

test.each([
  ['aborted', (pool: { abort(): void }) => pool.abort()],
  ['XCross worker unavailable', () => workers[0]!.reply({ type: 'error', operation: 'ensure_xcross', error: '' })],
])('after a wait for the table ends with "%s", a plain cross does without it', async (text, end) => {
  const pool = createCrossSolverPool(1);
  workers[0]!.start();
  const xcross = pool.solveFace('R', 1, 0);
  await workers[0]!.hears({ type: 'ensure_xcross' });
  end(pool);
  await expect(xcross).rejects.toThrow(text);
  // The plain cross goes to a new worker, whose init asks for no table: the wish for one ended
  // with the failed xcross.
  void pool.solveFace('R', 0, 0);
  await workers[1]!.hears({ type: 'init', xcross: false });
});

test('the shared pool is kept for its need and ended for another', async () => {
  const pool = getCrossSolverPool('daisy', 0);
  // A size of 0 is raised to 1, and asking again with 4 gives back the pool that is there, so the
  // size stays 1.
  expect([getCrossSolverPool('daisy', 4).size, isCrossSolverPoolReady('daisy')]).toEqual([1, false]);
  // Another need ends the daisy pool: its ready promise and its later jobs reject, and workers[1]
  // belongs to the new pool.
  getCrossSolverPool('htr', 1);
  workers[1]!.start();
  await expect(pool.ready).rejects.toThrow('aborted');
  await expect(pool.solveDaisyStage('R')).rejects.toThrow('aborted');
  expect([workers[0]!.isEnded, isCrossSolverPoolReady('htr')]).toEqual([true, true]);
});

test('when no worker could be loaded, nothing is said of memory, and the next visit tries again', async () => {
  const pool = getCrossSolverPool('first_layer', 1);
  workers[0]!.crash();
  await expect(pool.ready).rejects.toThrow(/^$/);
  // The same need would normally return the same pool; one whose only worker failed to load is
  // replaced.
  expect(getCrossSolverPool('first_layer', 1)).not.toBe(pool);
});

test.each([
  [8, undefined, true, 2],
  [2, undefined, false, 1],
  [undefined, undefined, false, 3],
  [16, 8, false, 4],
  [8, 2, false, 1],
])('%s processors, %s GB, phone %s: %i workers', (hardwareConcurrency, deviceMemory, matches, size) => {
  vi.stubGlobal('navigator', { hardwareConcurrency, deviceMemory });
  // The answer is the same for whatever query is asked, so the row's third value alone decides.
  vi.stubGlobal('matchMedia', () => ({ matches }));
  expect(defaultCrossSolverPoolSize()).toBe(size);
});
