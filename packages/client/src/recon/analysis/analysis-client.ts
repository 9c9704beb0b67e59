/**
 * The report's side of the analysis worker: one job at a time, shared by all who ask for the same solve, and the
 * last results kept. A searching worker hears no message, so a job that nobody waits for any more ends the worker.
 */
import type { RpcWorker } from '../../base/workers/worker-rpc.ts';
import type { AnalysisInput, AnalysisReply, AnalysisRequest, AnalysisResults } from './analysis-protocol.ts';

export interface AnalysisSnapshot extends AnalysisResults {
  /** With "error", the results that did arrive are still there. */
  readonly status: 'pending' | 'complete' | 'error';
}

export interface AnalysisClient {
  /** The listener hears the first snapshot before this returns. Gives the way to unsubscribe. */
  subscribe(input: AnalysisInput, listener: (snapshot: AnalysisSnapshot) => void): () => void;
}

interface Job extends AnalysisRequest {
  readonly key: string;
  readonly listeners: Set<(snapshot: AnalysisSnapshot) => void>;
  snapshot: AnalysisSnapshot;
  hasFailed: boolean;
}

const CACHED_RESULTS = 8;
const JOB_TIMEOUT_MS = 60_000;
const IDLE_MS = 60_000;

export const createPendingSnapshot = (): AnalysisSnapshot => ({ status: 'pending' });

export function createAnalysisClient(createWorker: () => RpcWorker): AnalysisClient {
  const jobs = new Map<string, Job>();
  /** The least recently used comes first. */
  const cache = new Map<string, AnalysisSnapshot>();
  let running: Job | undefined;
  let worker: RpcWorker | undefined;
  let lastId = 0;
  let pumpTimer: ReturnType<typeof setTimeout> | undefined;
  /** For the running job, or without one for the idle worker. */
  let deadline: ReturnType<typeof setTimeout> | undefined;

  function setDeadline(onPassed: () => void, ms: number): void {
    clearTimeout(deadline);
    deadline = setTimeout(onPassed, ms);
  }

  function endWorker(): void {
    worker?.terminate();
    worker = undefined;
  }

  function remember(key: string, snapshot: AnalysisSnapshot): void {
    cache.delete(key);
    cache.set(key, snapshot);
    if (cache.size > CACHED_RESULTS) cache.delete(cache.keys().next().value!);
  }

  function tell(job: Job, change: Partial<AnalysisSnapshot>): void {
    job.snapshot = { ...job.snapshot, ...change };
    for (const listener of job.listeners) listener(job.snapshot);
  }

  function drop(job: Job): void {
    jobs.delete(job.key);
    if (job === running) {
      running = undefined;
      clearTimeout(deadline);
    }
    schedulePump();
  }

  function finish(job: Job, isWorthKeeping: boolean): void {
    const status = job.hasFailed ? 'error' : 'complete';
    drop(job);
    if (isWorthKeeping) remember(job.key, { ...job.snapshot, status });
    tell(job, { status });
  }

  function fail(cause: unknown): void {
    endWorker();
    if (!running) return;
    noteFailure(running, cause);
    finish(running, false);
  }

  function noteFailure(job: Job, cause: unknown): void {
    job.hasFailed = true;
    console.warn('[reconstruct] worker analysis failed:', cause);
  }

  function hear(reply: AnalysisReply): void {
    if (!running || reply.id !== running.id) return;
    if ('error' in reply) noteFailure(running, reply.error);
    if ('done' in reply) finish(running, !running.hasFailed && !reply.lacksCaseNames);
    else tell(running, 'patch' in reply ? reply.patch : {});
  }

  function startWorker(): RpcWorker {
    const started = createWorker();
    started.addEventListener('message', ({ data }) => started === worker && hear(data));
    for (const type of ['error', 'messageerror'])
      started.addEventListener(type, (event) => started === worker && fail(event));
    return started;
  }

  function pump(): void {
    if (running) return;
    [running] = jobs.values();
    if (!running) {
      setDeadline(endWorker, IDLE_MS);
      return;
    }
    setDeadline(() => fail('timed out'), JOB_TIMEOUT_MS);
    try {
      worker ??= startWorker();
      worker.postMessage({ id: running.id, input: running.input } satisfies AnalysisRequest);
    } catch (error) {
      fail(error);
    }
  }

  function schedulePump(): void {
    clearTimeout(pumpTimer);
    pumpTimer = setTimeout(pump, 0);
  }

  return {
    subscribe(input, listener) {
      const key = JSON.stringify(input);
      const cached = cache.get(key);
      if (cached) {
        remember(key, cached);
        listener(cached);
        return () => {};
      }
      const job: Job = jobs.get(key) ?? {
        id: ++lastId,
        key,
        input,
        listeners: new Set(),
        snapshot: createPendingSnapshot(),
        hasFailed: false,
      };
      jobs.set(key, job);
      // A function of its own, so that one listener can subscribe twice.
      const subscription = (snapshot: AnalysisSnapshot) => listener(snapshot);
      job.listeners.add(subscription);
      listener(job.snapshot);
      schedulePump();
      return () => {
        job.listeners.delete(subscription);
        if (job.listeners.size > 0 || jobs.get(key) !== job) return;
        if (job === running) endWorker();
        drop(job);
      };
    },
  };
}

export const sharedAnalysisClient = createAnalysisClient(
  () => new Worker(new URL('./analysis.worker.ts', import.meta.url), { type: 'module', name: 'analysis' }),
);
