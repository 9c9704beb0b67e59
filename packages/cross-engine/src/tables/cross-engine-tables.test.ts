/*
 * Plays through the race between the download worker and the generator worker with fake workers
 * and a fake clock. The fake worker notes what it is sent and lets a test answer in its place, so
 * heard() shows each worker's life as one line of text. The race lives in the tested module's own
 * state, so it outlasts a test unless it is cleaned up; afterEach therefore runs the timers out
 * while the clock is still fake.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { TableReply } from '../workers/xcross-table-service.ts';
import { acquireXCrossTable, subscribeXCrossTableStatus } from './cross-engine-tables.ts';

let workers: FakeWorker[];

class FakeWorker {
  onmessage!: (event: { data: TableReply }) => void;
  heard: string[] = [];
  constructor() {
    workers.push(this);
  }
  /**
   * A start message carries a mode and is noted by it; the persist message has none and is noted
   * by its type, hence 'generate persist ended'.
   */
  postMessage({ type, mode }: { type: string; mode?: string }) {
    this.heard.push(mode ?? type);
  }
  terminate() {
    this.heard.push('ended');
  }
  say(data: TableReply) {
    this.onmessage({ data });
  }
}

const heard = () => workers.map((worker) => worker.heard.join(' '));

beforeEach(() => {
  workers = [];
  vi.useFakeTimers();
  vi.stubGlobal('Worker', FakeWorker);
});
afterEach(() => {
  vi.runAllTimers();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('the first table wins for all who still wait, and only its route stores it', async () => {
  const leaving = new AbortController();
  const left = acquireXCrossTable(leaving.signal);
  const stayed = acquireXCrossTable(new AbortController().signal);
  // Two consumers are counted by now; this takes the count to 1, so the race goes on.
  leaving.abort();
  await expect(left).rejects.toMatchObject({ name: 'AbortError', message: 'XCross table acquisition cancelled' });
  expect(heard()).toEqual(['download']);
  vi.advanceTimersByTime(200);
  const bytes = new Uint8Array(3);
  workers[1]!.say({ type: 'ready', bytes, source: 'generated' });
  expect(await stayed).toBe(bytes);
  const listener = vi.fn();
  // Subscribing after the win tells the listener the kept status at once, and it is unsubscribed
  // in the same line.
  subscribeXCrossTableStatus(listener)();
  expect(listener.mock.calls).toMatchObject([[{ phase: 'ready', source: 'generated' }]]);
  workers[1]!.say({ type: 'stored' });
  expect(heard()).toEqual(['download ended', 'generate persist ended']);
});

test('a failed download starts the generator at once, and two failures fail the race', async () => {
  const table = acquireXCrossTable(new AbortController().signal);
  // Lets the queued microtask create the download worker; before it runs, workers[0] does not
  // exist.
  await vi.advanceTimersByTimeAsync(0);
  workers[0]!.say({ type: 'error', error: 'offline' });
  // No time has passed, yet workers[1] is there: the first failure has started the generator.
  workers[1]!.say({ type: 'error', error: 'no memory' });
  await expect(table).rejects.toThrow('XCross: offline; no memory');
});

test('the race ends with its last consumer', async () => {
  const only = new AbortController();
  const table = acquireXCrossTable(only.signal);
  await vi.advanceTimersByTimeAsync(200);
  only.abort();
  await expect(table).rejects.toThrow('cancelled');
  // An aborted signal is turned away before a race is made, so no third worker appears below.
  await expect(acquireXCrossTable(only.signal)).rejects.toThrow('cancelled');
  expect(heard()).toEqual(['download ended', 'generate ended']);
});
