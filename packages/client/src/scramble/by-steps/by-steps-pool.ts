/**
 * By-steps scrambles of the small puzzles other than the 2x2x2, a few of each range kept ready.
 *
 * Checking given scrambles has a worker of its own, so that it never waits behind a generation.
 */
import { createWorkerRpc, type RpcWorker } from '../../base/workers/worker-rpc.ts';
import type { ByStepsFilterSpec, ByStepsMessage } from '../../difficulty/by-steps/non222-steps.ts';
import {
  type ByStepsFilter,
  type ByStepsSettings,
  byStepsGenerationFilter,
  byStepsPoolKey,
} from '../../records/settings/by-steps.ts';
import { isValidByStepsFilter } from '../../records/settings/by-steps-choice.ts';
import { type AsyncScramblePoolOptions, createAsyncScramblePool } from '../random/scramble-pool.ts';

export interface ByStepsPoolOptions
  extends Pick<AsyncScramblePoolOptions<string>, 'targetSize' | 'requestTimeoutMs' | 'onError'> {
  /**
   * Called separately for generating and for filtering, so two workers can be alive at once and
   * must not share state.
   */
  createWorker: () => RpcWorker;
}

const FILTER_LABEL = 'Timer non-2x2 by-steps filter Worker';

export function createByStepsWorkerPool({ createWorker, ...poolOptions }: ByStepsPoolOptions) {
  const clientOf = <Value>(label: string) =>
    createWorkerRpc<ByStepsMessage, Value>({ label, createWorker, makeRequest: (id, message) => ({ id, ...message }) });
  const generation = clientOf<string>('Timer non-2x2 by-steps generation Worker');
  const filtering = clientOf<unknown>(FILTER_LABEL);
  // The pool knows its requests by key alone, while the worker needs the filter itself. `keyOf`
  // fills this map before each call into the pool, and `generate` looks the filter up again.
  const filters = new Map<string, ByStepsFilterSpec>();
  const pool = createAsyncScramblePool<string>({
    ...poolOptions,
    generate(key, signal) {
      const filter = filters.get(key);
      // Reached when a key did not pass through `keyOf`, or when `end` has emptied the map since.
      if (!filter) throw new Error(`unknown Timer by-steps identity: ${key}`);
      return generation.request({ kind: 'generate', filter }, signal);
    },
  });

  /** The empty text while by-steps is off. */
  function keyOf(event: string, settings: ByStepsSettings): string {
    const filter = byStepsGenerationFilter(event, settings);
    const key = byStepsPoolKey(event, 'random', settings);
    if (filter) filters.set(key, filter);
    return key;
  }

  function end(how: 'reset' | 'dispose'): void {
    filters.clear();
    // Calls the method of the same name on all three parts, so neither client outlives the pool
    // that relies on it.
    for (const part of [pool, generation, filtering]) part[how]();
  }

  return {
    take(event: string, settings: ByStepsSettings): string {
      const key = keyOf(event, settings);
      // An empty key is returned as it is, so with by-steps off the caller gets an empty text and
      // the pool is not asked. `next` does the same.
      return key && pool.take(key);
    },
    prefetch(event: string, settings: ByStepsSettings): void {
      const key = keyOf(event, settings);
      if (key) pool.prefetch(key);
    },
    async next(event: string, settings: ByStepsSettings, signal?: AbortSignal): Promise<string> {
      const key = keyOf(event, settings);
      return key && pool.next(key, signal);
    },
    async filterScrambles(event: string, scrambles: readonly string[], filter: ByStepsFilter, signal?: AbortSignal) {
      const { metric, lo, hi } = filter;
      // Comes before the check of the filter, so an empty list gives an empty answer even for a
      // range that would be refused.
      if (scrambles.length === 0) return [];
      if (!isValidByStepsFilter(event, filter))
        throw new Error(`invalid Timer by-steps filter: ${event}/${metric}/${lo}..${hi}`);
      // Built from the named fields, so further properties of the caller's filter do not reach the
      // worker.
      const message = { kind: 'filter', filter: { event, metric, lo, hi }, scrambles: [...scrambles] } as const;
      const answer = await filtering.request(message, signal);
      // Verdicts belong to scrambles by place, so a shorter or longer answer would mark the wrong
      // ones. The client's answer is typed as unknown, hence the check of each value too.
      if (Array.isArray(answer) && answer.length === scrambles.length && answer.every((is) => typeof is === 'boolean'))
        return answer;
      throw new Error(`${FILTER_LABEL} returned an invalid result`);
    },
    reset: () => end('reset'),
    dispose: () => end('dispose'),
  };
}
