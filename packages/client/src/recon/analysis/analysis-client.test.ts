/*
 * Drives the analysis client with fake workers and fake time, so that queueing, sharing, timeouts
 * and caching can be followed step by step. Opening a solve subscribes and lets the zero-delay
 * pump run; a reply goes to the newest worker and again lets the pump start the next job. What
 * each listener heard then shows whether a result was computed or came from the cache.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FakeWorker } from '../../base/workers/worker-fixtures.ts';
import { createAnalysisClient } from './analysis-client.ts';
import type { AnalysisInput } from './analysis-protocol.ts';

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function setUp() {
  const workers: FakeWorker[] = [];
  // push returns the new length, so one less is the index of the worker just added.
  const client = createAnalysisClient(() => workers[workers.push(new FakeWorker()) - 1]!);
  function open(solve: number) {
    const heard: string[] = [];
    // The client tells solves apart by the JSON of their input, so a different totalMs is enough
    // to make another solve.
    const input = { scoreable: true, text: { totalMs: solve } } as AnalysisInput;
    const close = client.subscribe(input, ({ status, text }) => heard.push(text ? `${status} with text` : status));
    vi.advanceTimersByTime(0);
    return { heard, close };
  }
  function reply(...messages: object[]): void {
    const worker = workers.at(-1)!;
    // A message with an id of its own overrides the one filled in, which is how a stray reply is
    // sent.
    for (const message of messages) worker.reply({ id: worker.sent.at(-1)!.id, ...message });
    vi.advanceTimersByTime(0);
  }
  return { workers, open, reply };
}

const patch = { patch: { text: {} } };
const done = { done: true };

test('two reports share a job, another solve waits its turn, and the idle worker ends', () => {
  const { workers, open, reply } = setUp();
  const [first, second, other] = [open(1), open(1), open(2)];
  expect(workers[0]!.sent).toHaveLength(1);
  reply({ id: 99, ...done }, patch);
  // The second listener still waits, so closing the first must not end the worker.
  first.close();
  reply(done);
  expect(second.heard).toEqual(['pending', 'pending with text', 'complete with text']);
  expect(first.heard).toHaveLength(2);
  reply(done);
  expect(other.heard).toEqual(['pending', 'complete']);
  // The idle time began when the pump found no job left, right after the last reply.
  vi.advanceTimersByTime(59_999);
  expect(workers.map(({ isEnded }) => isEnded)).toEqual([false]);
  vi.advanceTimersByTime(1);
  expect(workers[0]!.isEnded).toBe(true);
  expect(open(1).heard).toEqual(['complete with text']);
});

type Steps = ReturnType<typeof setUp> & { close: () => void };

// The last column tells whether the worker ends. A closed, overdue or crashed job takes its worker
// along; one that reports an error or lacks case names still reaches "done", so the worker stays.
test.each<[string, (steps: Steps) => void, string, boolean]>([
  ['is closed', ({ close }) => close(), 'pending with text', true],
  ['is never finished', () => vi.advanceTimersByTime(60_000), 'error with text', true],
  ['crashes', ({ workers }) => workers[0]!.dispatchEvent(new Event('error')), 'error with text', true],
  ['fails in part', ({ reply }) => reply({ error: 'Error: no' }, done), 'error with text', false],
  ['lacks its case names', ({ reply }) => reply({ ...done, lacksCaseNames: true }), 'complete with text', false],
])('a job that %s runs again when asked again', (_, happen, last, endsWorker) => {
  const app = setUp();
  const { heard, close } = app.open(1);
  app.reply(patch);
  happen({ ...app, close });
  expect([heard.at(-1), app.workers[0]!.isEnded]).toEqual([last, endsWorker]);
  const again = app.open(1);
  app.reply(done);
  // A cached result would be heard as a single "complete with text"; "pending" first proves a new
  // job.
  expect(again.heard).toEqual(['pending', 'complete']);
});

test('the eight results that were used last are kept', () => {
  const { open, reply } = setUp();
  // Asking for 1 again moves it to the recent end, so the ninth result pushes out 2 instead.
  for (const solve of [1, 2, 3, 4, 5, 6, 7, 8, 1, 9]) if (open(solve).heard[0] === 'pending') reply(done);
  expect([1, 3, 2].map((solve) => open(solve).heard[0])).toEqual(['complete', 'complete', 'pending']);
});
