/*
 * Pins down how counts are read, which events are offered, and that a bulk run gives either the
 * whole list or nothing.
 */
import { expect, test, vi } from 'vitest';
import { type ScrambleResult, scrambleFailure } from '../scramble-providers.ts';
import { generateBulk, isBulkEvent, readBulkCount } from './bulk-scrambles.ts';

test('a count is a whole number from 1 to 100', () => {
  // An empty text reads as 0 and is raised to 1, while `many` is no number at all.
  expect(['250', '0', '2.6', '', 'many'].map(readBulkCount)).toEqual([100, 1, 3, 1, undefined]);
});

test('training events and the custom one are not offered', () => {
  expect(['444', 'r3', 'oll', 'cross', 'custom'].filter(isBulkEvent)).toEqual(['444', 'r3']);
});

test.each([
  ['comes', ['1', '2', '3'], [1, 2, 3]],
  ['fails', undefined, [1]],
  ['is stopped', undefined, [1]],
])('the second of three scrambles %s', async (second, list, progress) => {
  const run = new AbortController();
  let made = 0;
  async function next(): Promise<ScrambleResult> {
    if (++made === 2 && second === 'fails') return scrambleFailure('333', 'generation-failed');
    // The stopped run still gets a good second answer, so only the check of the signal can refuse
    // it.
    if (made === 2 && second === 'is stopped') run.abort();
    return { ok: true, event: '333', kind: 'generated', provider: 'vortal', scramble: `${made}` };
  }
  const [reset, onProgress] = [vi.fn(), vi.fn()];
  const source = { take: () => undefined, next, reset };
  expect(await generateBulk(source, { request: { event: '333' }, count: 3, signal: run.signal, onProgress })).toEqual(
    list,
  );
  // The source is reset exactly once however the run ends.
  expect([onProgress.mock.calls.flat(), reset.mock.calls.length]).toEqual([progress, 1]);
});
