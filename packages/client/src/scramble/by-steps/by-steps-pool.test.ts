/*
 * Drives the worker pool with fake workers that answer only when told, which makes the order of
 * requests and replies visible.
 */
import { expect, test } from 'vitest';
import { FakeWorker } from '../../base/workers/worker-fixtures.ts';
import { byStepsSettingsOf } from '../../records/settings/by-steps-choice.ts';
import { createByStepsWorkerPool } from './by-steps-pool.ts';

const filter = { metric: 'htm', lo: 8, hi: 9 };
const settings = byStepsSettingsOf(filter);

function setUp() {
  const workers: FakeWorker[] = [];
  // `push` returns the new length, so one less is the place of the worker just added. Workers are
  // numbered by first use: here the generation gets 0 and the filter 1.
  const createWorker = () => workers[workers.push(new FakeWorker()) - 1]!;
  return { workers, pool: createByStepsWorkerPool({ createWorker, targetSize: 2 }) };
}

test('a filter does not wait behind generations, and a reset ends both', async () => {
  const { workers, pool } = setUp();
  const scramble = pool.next('skewb', settings);
  const verdicts = pool.filterScrambles('skewb', ['R', 'U'], filter);
  workers[1]!.reply({ id: 1, ok: true, value: [false, true] });
  expect(await verdicts).toEqual([false, true]);
  // With a target of 2 the pool has asked for a second scramble before the first one came. That
  // second one is then ready for `take`.
  expect(workers[0]!.sent[1]).toEqual({ id: 2, kind: 'generate', filter: { event: 'skewb', ...filter } });
  for (const id of [1, 2]) workers[0]!.reply({ id, ok: true, value: `scramble ${id}` });
  expect([await scramble, pool.take('skewb', settings)]).toEqual(['scramble 1', 'scramble 2']);
  pool.reset();
  expect(workers.map(({ isEnded }) => isEnded)).toEqual([true, true]);
});

test('needless and wrong requests start no worker, and a short answer is refused', async () => {
  const { workers, pool } = setUp();
  expect(await pool.next('skewb', { ...settings, genByStepsOn: false })).toBe('');
  await expect(pool.filterScrambles('skewb', ['R'], { ...filter, hi: 12 })).rejects.toThrow('skewb/htm/8..12');
  expect(workers).toEqual([]);
  const verdicts = pool.filterScrambles('skewb', ['R', 'U'], filter);
  // One verdict for two scrambles cannot be matched to them.
  workers[0]!.reply({ id: 1, ok: true, value: [true] });
  await expect(verdicts).rejects.toThrow('returned an invalid result');
});
