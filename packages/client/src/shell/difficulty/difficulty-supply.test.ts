/*
 * Tests the difficulty queue through its supply, with a scripted generator in place of the worker.
 * Each request records its count and abort signal, so the tests can check how much was asked for
 * and which batch was ended, besides what next returns. Once the script runs out, a request stays
 * open until it is aborted.
 */
import { expect, test, vi } from 'vitest';
import type { DifficultySpec } from '../../difficulty/generated-difficulty.ts';
import type { DifficultyBatch } from '../../difficulty/trainer-requests.ts';
import { solvedCubieState } from '../../puzzles/cubie/cubie-state.ts';
import { createDifficultySupply } from './difficulty-supply.ts';

/**
 * The band runs from 4 to 5, so the default item at depth 4 fits and one at depth 6 does not.
 */
const spec: DifficultySpec = { variant: 'std', stage: 'cross', colors: 'W', slot: 0, lo: 4, hi: 5 };
const item = (scramble: string, more = {}) => ({ scramble, spec, depth: 4, state: solvedCubieState(), ...more });
const ready = (...items: DifficultyBatch['items']): DifficultyBatch => ({ verdict: 'ready', items });
const late: DifficultyBatch = { verdict: 'budget', items: [] };

/** A worker that gives these answers in turn, and then works on until it is ended. */
function supplyWith(...answers: DifficultyBatch[]) {
  const asked: { count: number; signal: AbortSignal }[] = [];
  const supply = createDifficultySupply(async (_spec, count, _budget, signal) => {
    asked.push({ count, signal });
    // With no answer left the promise can only reject, and only on abort, which keeps a batch
    // running for as long as a test needs.
    return answers.shift() ?? new Promise((_, reject) => signal.addEventListener('abort', reject));
  });
  return { supply, asked, next: (signal = new AbortController().signal) => supply.next(spec, signal) };
}

test('the first scramble is asked for alone, and the following ones before they are wanted', async () => {
  const { next, asked } = supplyWith(ready(item('R')), ready(item('U'), item('F'), item('D')));
  expect(await next()).toMatchObject({ kind: 'ready', scramble: 'R', context: { spec, depth: 4 } });
  // The first request wants 1 scramble so that it comes soon. The request for 3 more is already
  // out when R is delivered.
  expect(asked.map(({ count }) => count)).toEqual([1, 3]);
  expect(await Promise.all([next(), next()])).toMatchObject([{ scramble: 'U' }, { scramble: 'F' }]);
});

// Each row gives the first answers, the reason reported for them, and the kind that follows a
// retry.
test.each([
  ['four batches without a scramble', [late, late, late, late], 'rare', 'ready'],
  ['a depth outside the band', [ready(item('R', { depth: 6 }))], 'error', 'ready'],
  ['the scramble of another spec', [ready(item('R', { spec: { ...spec, colors: 'Y' } }))], 'error', 'ready'],
  ['a band without states', [{ verdict: 'empty', items: [] } as const], 'empty', 'unavailable'],
])('%s, and another try', async (_, answers, reason, retried) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Three batches over budget stand before U, one fewer than the four that count as rare, so
  // reaching U shows that a retry counts from zero. For an empty band U is never reached, since a
  // retry does not change that verdict.
  const { supply, next } = supplyWith(...answers, late, late, late, ready(item('U')));
  expect(await next()).toEqual({ kind: 'unavailable', reason });
  supply.retry(spec);
  expect(await next()).toMatchObject({ kind: retried });
});

test('another difficulty ends the running batch and its waits; giving up a wait does not', async () => {
  const { supply, next, asked } = supplyWith();
  const impatient = new AbortController();
  // Both waits share one batch. Aborting the first leaves the batch running for the second, and
  // only the new upper bound of 6 ends it and starts another.
  const [givenUp, waiting] = [next(impatient.signal), next()];
  impatient.abort();
  expect(await givenUp).toBeUndefined();
  expect(asked.map(({ signal }) => signal.aborted)).toEqual([false]);
  supply.prefetch({ ...spec, hi: 6 });
  expect(await waiting).toBeUndefined();
  expect(asked.map(({ signal }) => signal.aborted)).toEqual([true, false]);
});
