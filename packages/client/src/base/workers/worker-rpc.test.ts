/*
 * Runs `createWorkerRpc` against fake workers, so that each test decides what is answered, when,
 * and by which worker. `start` keeps every worker made, in order, which shows how many were
 * started and which have ended.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { FakeWorker } from './worker-fixtures.ts';
import { createWorkerRpc } from './worker-rpc.ts';

afterEach(() => vi.useRealTimers());

function start() {
  const workers: FakeWorker[] = [];
  // `push` returns the new length, so one less is the index of the worker just added.
  const createWorker = () => workers[workers.push(new FakeWorker()) - 1]!;
  const rpc = createWorkerRpc<string, string>({ label: 'Test', createWorker, makeRequest: (id) => ({ id }) });
  // Turns a rejection into its message, so that successes and failures can be compared as plain
  // texts.
  const ask = (signal?: AbortSignal, ms?: number) => rpc.request('', signal, ms).catch((error: Error) => error.message);
  return { rpc, workers, ask };
}

// The three requests get the ids 1 to 3. `null` and id 9 match none of them, id 3 fails for want
// of a value, and the empty text for id 1 still counts as a value.
test('replies find their requests in any order; strange ones fail only their own', async () => {
  const { workers, ask } = start();
  const answers = [ask(), ask(), ask()];
  for (const reply of [null, { id: 9, ok: true, value: 'stray' }, { id: 3, ok: true }]) workers[0]!.reply(reply);
  workers[0]!.reply({ id: 2, ok: false, error: 'no luck' });
  workers[0]!.reply({ id: 1, ok: true, value: '' });
  expect(await Promise.all(answers)).toEqual(['', 'no luck', 'Test returned an invalid response']);
  expect(workers).toHaveLength(1);
});

test.each([
  ['an abort', 'Test request aborted'],
  ['a time-out', 'Test request aborted'],
  ['a crash', 'Test error'],
  ['a reset', 'Test reset'],
] as const)('%s fails all that is pending, and the next request gets a new worker', async (cause, message) => {
  vi.useFakeTimers();
  const { rpc, workers, ask } = start();
  const request = new AbortController();
  // Only the first request has a signal and a time limit, yet the second must fail too, as both
  // share the worker that ends.
  const answers = [ask(request.signal, 1000), ask()];
  ({
    'an abort': () => request.abort(),
    'a time-out': () => vi.advanceTimersByTime(1000),
    'a crash': () => workers[0]!.dispatchEvent(new Event('error')),
    'a reset': () => rpc.reset(),
  })[cause]();
  expect(await Promise.all(answers)).toEqual([message, message]);

  const later = ask();
  // The old signal and timer must no longer reach anything, or they would end the new worker.
  request.abort();
  vi.runAllTimers();
  // Ids count on across workers, so the new request really is number 3; only the check for the
  // current worker keeps this reply out.
  workers[0]!.reply({ id: 3, ok: true, value: 'from the ended worker' });
  workers[1]!.reply({ id: 3, ok: true, value: 'fresh' });
  expect([await later, workers.map(({ isEnded }) => isEnded)]).toEqual(['fresh', [true, false]]);
});

test('no worker starts for an aborted request or a disposed client', async () => {
  const { rpc, workers, ask } = start();
  expect(await ask(AbortSignal.abort())).toBe('Test request aborted');
  rpc.dispose();
  expect([await ask(), workers]).toEqual(['Test is disposed', []]);
});
