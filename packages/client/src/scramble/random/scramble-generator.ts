/**
 * Random scrambles for the screens: two kept ready for the current request, or a single one on demand.
 *
 * Changing the request drops what waits for a worker and lets what runs there finish. Ending the worker would
 * be no quicker, since its successor would have to build the same tables again.
 */
import { createRequestLane, type RequestLane } from '../../base/workers/request-lane.ts';
import { createWorkerRpc, type RpcWorker } from '../../base/workers/worker-rpc.ts';
import {
  type ProvidedScramble,
  resultWithoutWork,
  type ScrambleRequest,
  type ScrambleResult,
  scrambleFailure,
} from '../scramble-providers.ts';
import { type DispatchOptions, dispatchScramble } from './scramble-dispatch.ts';
import { createAsyncScramblePool } from './scramble-pool.ts';

export interface PrefetchingScrambleSource {
  /** A result that is ready now, if any. */
  take(request: ScrambleRequest): ScrambleResult | undefined;
  next(request: ScrambleRequest, signal?: AbortSignal): Promise<ScrambleResult>;
  reset(): void;
}

export interface ScrambleGenerator extends PrefetchingScrambleSource {
  /** One scramble that leaves the ready ones alone, and no worker behind. */
  generate(request: ScrambleRequest, signal?: AbortSignal): Promise<ScrambleResult>;
}

/** The first scramble of a large puzzle builds its tables, which takes long on a slow phone. */
const PROVIDER_TIMEOUT_MS = 60_000;
const READY_AHEAD = 2;

export function scramblePoolKey(request: ScrambleRequest): string {
  const { event, cnMode = 'none', scramble222Mode = 'optimal', scramble222Type = 'full' } = request;
  return JSON.stringify({
    event,
    cnMode,
    scramble222Mode,
    scramble222Type,
    trainerCaseIds: request.trainerCaseIds ?? [],
  });
}

export function createPrefetchingScrambleSource(
  dispatch: (request: ScrambleRequest, signal: AbortSignal) => Promise<ScrambleResult>,
): PrefetchingScrambleSource {
  const pool = createAsyncScramblePool<string>({
    targetSize: READY_AHEAD,
    requestTimeoutMs: READY_AHEAD * PROVIDER_TIMEOUT_MS,
    async generate(key, signal) {
      const request: ScrambleRequest = JSON.parse(key);
      const result = await dispatch(request, signal);
      if (!result.ok || result.event !== request.event || !result.scramble.trim())
        throw new Error('Random scramble generation failed');
      return JSON.stringify(result);
    },
  });
  let currentKey = '';

  function turnTo(key: string): string {
    if (key !== currentKey) pool.reset();
    currentKey = key;
    return key;
  }
  const resultOf = (text: string): ScrambleResult | undefined => (text ? JSON.parse(text) : undefined);

  return {
    take(request) {
      const key = turnTo(scramblePoolKey(request));
      return resultWithoutWork(request.event) ?? resultOf(pool.take(key));
    },
    async next(request, signal) {
      const failure = scrambleFailure(request.event, 'generation-failed');
      if (signal?.aborted) return failure;
      const key = turnTo(scramblePoolKey(request));
      return resultWithoutWork(request.event) ?? resultOf(await pool.next(key, signal)) ?? failure;
    },
    reset: () => void turnTo(''),
  };
}

const startRandomScrambleWorker = (): RpcWorker =>
  new Worker(new URL('./random-scramble.worker.ts', import.meta.url), { type: 'module', name: 'random-scramble' });

/** The page has one search worker, however many generators ask it. */
const searchLane = createRequestLane();

export interface ScrambleWorkers extends Pick<DispatchOptions, 'generateVortalScramble'> {
  createWorker?: () => RpcWorker;
}

export function createScrambleGenerator(workers: ScrambleWorkers = {}): ScrambleGenerator {
  const { createWorker = startRandomScrambleWorker, ...search } = workers;

  function createClient() {
    const rpc = createWorkerRpc<ScrambleRequest, ProvidedScramble>({
      label: 'Random scramble',
      createWorker,
      makeRequest: (id, request) => ({ id, request }),
    });
    const lanes: Record<'vortal' | 'shared', RequestLane> = { vortal: searchLane, shared: createRequestLane() };
    /** `wanted` keeps a request from being sent; `fatal` also ends the worker that has it. */
    const dispatch = async (request: ScrambleRequest, wanted?: AbortSignal, fatal?: AbortSignal) =>
      wanted?.aborted
        ? scrambleFailure(request.event, 'generation-failed')
        : dispatchScramble(request, {
            ...search,
            signal: wanted,
            requestTimeoutMs: PROVIDER_TIMEOUT_MS,
            inTurn: (kind, call) => lanes[kind](call, wanted),
            // The dispatcher on this side turns the cube for colour neutrality.
            generateSharedScramble: (_provider, event, asked) =>
              rpc.request({ ...asked, event, cnMode: 'none' }, fatal, PROVIDER_TIMEOUT_MS),
          });
    return { rpc, dispatch };
  }

  const lasting = createClient();
  const source = createPrefetchingScrambleSource(lasting.dispatch);
  return {
    ...source,
    reset() {
      source.reset();
      lasting.rpc.reset();
    },
    generate(request, signal) {
      const { rpc, dispatch } = createClient();
      return dispatch(request, signal, signal).finally(() => rpc.dispose());
    },
  };
}
