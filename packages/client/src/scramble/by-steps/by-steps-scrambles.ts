/** The app's by-steps pools. No worker starts before it is asked. */
import { createWorkerRpc } from '../../base/workers/worker-rpc.ts';
import {
  type ByStepsFilter,
  type ByStepsRequest,
  type ByStepsSettings,
  byStepsFilterFor,
  byStepsPoolKey,
} from '../../records/settings/by-steps.ts';
import { byStepsSettingsOf } from '../../records/settings/by-steps-choice.ts';
import type { Scramble222Mode } from '../../records/settings/timer-settings.ts';
import { createAsyncScramblePool } from '../random/scramble-pool.ts';
import { createByStepsWorkerPool } from './by-steps-pool.ts';

/**
 * The range together with the scramble style, as the 2x2x2 generator needs both.
 */
type Request222 = ByStepsFilter & { readonly mode: Scramble222Mode };

/**
 * Shared by the pool of the 2x2x2 and that of the other puzzles, so both wait equally long and log
 * failures with the key concerned.
 */
const poolOptions = {
  requestTimeoutMs: 60_000,
  onError: (error: unknown, key: string) => console.warn(`[timer] ${key} scramble failed:`, error),
};
/**
 * Lays the fields of the request beside the id in one flat message. The spread comes last, so a
 * request must not have an `id` of its own.
 */
const makeRequest = (id: number, request: object) => ({ id, ...request });

const non222Pool = createByStepsWorkerPool({
  ...poolOptions,
  createWorker: () =>
    new Worker(new URL('../../difficulty/by-steps/non222-steps.worker.ts', import.meta.url), {
      type: 'module',
      name: 'non222-steps',
    }),
});

const generator222 = createWorkerRpc<Request222, string>({
  label: '2x2 by-steps worker',
  createWorker: () =>
    new Worker(new URL('../../difficulty/cube222/cube222-steps.worker.ts', import.meta.url), {
      type: 'module',
      name: 'cube222-steps',
    }),
  makeRequest,
});

/**
 * A client apart from the generator's, with its own worker script, so checking does not queue
 * behind the making of scrambles.
 */
const filter222 = createWorkerRpc<ByStepsFilter & { scrambles: readonly string[] }, boolean[]>({
  label: '2x2 step-filter worker',
  createWorker: () =>
    new Worker(new URL('../../difficulty/cube222/cube222-step-filter.worker.ts', import.meta.url), {
      type: 'module',
      name: 'cube222-step-filter',
    }),
  makeRequest,
});

/**
 * Gives the request back for a key, since the pool passes only the key to `generate`. The entry
 * must be set before the pool is asked, because the lookup there takes it for granted.
 */
const requests222 = new Map<string, Request222>();
const pool222 = createAsyncScramblePool<string>({
  ...poolOptions,
  generate: (key, signal) => generator222.request(requests222.get(key)!, signal),
});

async function nextByStepsScramble222(settings: ByStepsSettings, mode: Scramble222Mode, signal: AbortSignal) {
  const filter = byStepsFilterFor('222', 'random', settings);
  if (!filter) throw new Error('invalid 2x2 by-steps request');
  // The mode goes into the making of the key as well as into the request, as the pool tells
  // requests apart by key alone.
  const key = byStepsPoolKey('222', 'random', settings, mode);
  requests222.set(key, { ...filter, mode });
  return pool222.next(key, signal);
}

export function nextByStepsScramble(request: ByStepsRequest, mode: Scramble222Mode, signal: AbortSignal) {
  // Both branches take settings, so the range is turned into them first. Only the 2x2x2 uses the
  // mode.
  const settings = byStepsSettingsOf(request);
  return request.event === '222'
    ? nextByStepsScramble222(settings, mode, signal)
    : non222Pool.next(request.event, settings, signal);
}

/** For each of these scrambles, whether its state lies in the range. */
export async function filterBySteps(request: ByStepsRequest, scrambles: readonly string[], signal?: AbortSignal) {
  const { event, ...filter } = request;
  if (event !== '222') return non222Pool.filterScrambles(event, scrambles, filter, signal);
  // An empty list is answered here without a request to the worker. For the other puzzles
  // `filterScrambles` does this itself.
  const answer = scrambles.length === 0 ? [] : await filter222.request({ ...filter, scrambles }, signal);
  // The caller matches verdicts to scrambles by place, so the lengths must agree.
  if (answer.length !== scrambles.length) throw new Error('2x2 step-filter worker returned wrong length');
  return answer;
}
