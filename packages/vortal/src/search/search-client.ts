/** The way to the search worker: each thread that asks starts one worker, on its first call, and keeps it. */
import { type Remote, wrap } from 'comlink';
import type { KPattern } from '../model/kpuzzle.ts';
import { Alg } from '../notation/alg.ts';
import type { PrefetchLevel, SearchWorkerApi } from './search-worker-service.ts';
import { WORKER_READY } from './worker-ready.ts';

const options: { logPerf: boolean; scramblePrefetchLevel: PrefetchLevel } = {
  logPerf: true,
  scramblePrefetchLevel: 'auto',
};

const ATTEMPTS = 3;

async function startWorker(): Promise<Worker> {
  const worker = new Worker(new URL('./search-worker-entry.ts', import.meta.url), { type: 'module', name: 'search' });
  try {
    await new Promise<void>((resolve, reject) => {
      const hear = ({ data }: MessageEvent) =>
        data === WORKER_READY ? resolve() : reject(new Error(`wrong module instantiation message ${data}`));
      worker.addEventListener('message', hear, { once: true });
      worker.addEventListener('error', reject, { once: true });
    });
    return worker;
  } catch (error) {
    worker.terminate();
    throw error;
  }
}

/** The proxy travels in a record: a promise would take it for another promise, and ask the worker for `then`. */
async function instantiateSearchWorker(): Promise<{ api: Remote<SearchWorkerApi> }> {
  if (globalThis.location?.protocol === 'file:') {
    console.warn(
      'This page was loaded from the file system: some browsers then generate no scrambles and search nothing.',
    );
  }
  for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
    // A start that fails once, on a slow device or while the app is updated, may succeed the next time.
    const worker = await startWorker().catch(() => undefined);
    if (!worker) continue;
    const api = wrap<SearchWorkerApi>(worker);
    void api.setDebugMeasurePerf(options.logPerf);
    void api.setScramblePrefetchLevel(options.scramblePrefetchLevel);
    return { api };
  }
  throw new Error('Module worker instantiation failed. There are no more fallbacks available.');
}

let started: ReturnType<typeof instantiateSearchWorker> | undefined;

/** A failed start is forgotten, so that the next call tries again. */
function searchWorker(): ReturnType<typeof instantiateSearchWorker> {
  started ??= instantiateSearchWorker().catch((error: unknown) => {
    started = undefined;
    throw error;
  });
  return started;
}

/** A random-state scramble of an event. */
export async function randomScrambleForEvent(eventId: string): Promise<Alg> {
  const { api } = await searchWorker();
  return Alg.fromString(await api.randomScrambleStringForEvent(eventId));
}

/** Solves a 3x3x3 whose centres are in their places, however they are twisted. */
export async function experimentalSolve3x3x3IgnoringCenters(pattern: KPattern): Promise<Alg> {
  const { api } = await searchWorker();
  return Alg.fromString(await api.solve333ToString(pattern.patternData));
}
