/*
 * Drives the pool with calls that the tests answer by hand, in whatever order they like, and
 * collects the errors it reports. The tests follow how answers reach waiters or the ready list,
 * when new calls start, and what a timeout, a reset or a disposal leaves behind.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createAsyncScramblePool } from './scramble-pool.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

function start() {
  const calls: { answer: (text: string) => void; signal: AbortSignal }[] = [];
  const errors: string[] = [];
  const pool = createAsyncScramblePool<string>({
    // The signal is recorded but not obeyed, so a call can still be answered after it was aborted.
    generate: (_key, signal) => new Promise((answer) => calls.push({ answer, signal })),
    onError: (error) => errors.push((error as Error).message),
  });
  return { pool, calls, errors };
}

test('keeps three on their way, and serves the oldest waiter who still waits', async () => {
  const { pool, calls } = start();
  const impatient = new AbortController();
  const waits = [pool.next('a', impatient.signal), pool.next('a')];
  expect([pool.take('a'), calls.length]).toEqual(['', 3]);
  impatient.abort();
  calls[1]!.answer(' R ');
  calls[0]!.answer('U');
  expect(await Promise.all(waits)).toEqual(['', 'R']);
  await vi.advanceTimersByTimeAsync(0);
  // Taking U leaves one call in flight, so two more start to make three again: 3 + 2 = 5.
  expect([pool.take('a'), calls.length]).toEqual(['U', 5]);
});

test('a waiter gets nothing once every call has failed, and late answers are lost', async () => {
  const { pool, calls, errors } = start();
  const wait = pool.next('a');
  calls[0]!.answer('  ');
  await vi.advanceTimersByTimeAsync(30_000);
  // Still three calls: a failure starts no replacement.
  expect([await wait, calls[1]!.signal.aborted, calls.length]).toEqual(['', true, 3]);
  const late = 'timer async scramble request timed out: a';
  expect(errors).toEqual(['timer async scramble provider returned empty: a', late, late]);
  calls[1]!.answer('R');
  await vi.advanceTimersByTimeAsync(0);
  expect(pool.take('a')).toBe('');
});

// After a reset the last take starts three calls on a new shelf, 3 + 3 = 6; a disposed pool starts
// none.
test.each([
  ['reset', 6],
  ['dispose', 3],
] as const)('%s drops everything without a word', async (end, callCount) => {
  const { pool, calls, errors } = start();
  const wait = pool.next('a');
  calls[0]!.answer('R');
  pool[end]();
  await vi.advanceTimersByTimeAsync(0);
  expect([await wait, calls[2]!.signal.aborted, errors]).toEqual(['', true, []]);
  expect([pool.take('a'), calls.length]).toEqual(['', callCount]);
});

test.each([{ targetSize: 0 }, { targetSize: 1.5 }, { requestTimeoutMs: Infinity }])('refuses %o', (options) => {
  expect(() => createAsyncScramblePool({ ...options, generate: () => 'R' })).toThrow('must be');
});
