/** Scrambles of the 2x2x2's case sets, a few of each kept ready by a worker of their own. */

import { createRequestLane } from '../../base/workers/request-lane.ts';
import { createWorkerRpc } from '../../base/workers/worker-rpc.ts';
import type { Scramble222Type } from '../../records/settings/timer-settings.ts';
import { type AsyncScramblePool, createAsyncScramblePool, SCRAMBLE_POOL_REQUEST_TIMEOUT_MS } from './scramble-pool.ts';

/**
 * What callers see of the pool: `take` as it is, and `next` under a longer name.
 */
export interface Special222Pool extends Pick<AsyncScramblePool<Scramble222Type>, 'take'> {
  nextSpecial222Scramble(type: Scramble222Type, signal?: AbortSignal): Promise<string>;
}

export function createSpecial222Pool(): Special222Pool {
  // Each call builds its own worker connection, lane and pool, so two pools share no state.
  const rpc = createWorkerRpc<Scramble222Type, string>({
    label: '2x2 special worker',
    createWorker: () =>
      new Worker(new URL('../../difficulty/cube222/cube222-special.worker.ts', import.meta.url), {
        type: 'module',
        name: 'cube222-special',
      }),
    makeRequest: (id, type) => ({ id, type }),
  });
  const lane = createRequestLane();
  const pool = createAsyncScramblePool<Scramble222Type>({
    // The request is made inside the lane's callback, so its timeout does not run while the lane
    // still holds it back. The abort signal goes to the lane, not to the worker call.
    generate: (type, signal) => lane(() => rpc.request(type, undefined, SCRAMBLE_POOL_REQUEST_TIMEOUT_MS), signal),
    onError: (error, type) => console.warn(`[timer] 2x2 ${type} scramble failed:`, error),
  });
  // Both functions are handed over detached from `pool`, so they must not rely on `this`.
  return { take: pool.take, nextSpecial222Scramble: pool.next };
}
