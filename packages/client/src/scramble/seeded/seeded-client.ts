/** The page's side of the one worker that makes seeded scrambles. */
import { createWorkerRpc } from '../../base/workers/worker-rpc.ts';
import type { SeededScrambleRequest, SeededScrambleResult } from '../scramble-sources.ts';

/** The first 4x4x4 builds its tables, which takes long on a slow phone. */
const TIMEOUT_MS = 120_000;

const worker = createWorkerRpc<SeededScrambleRequest, SeededScrambleResult>({
  label: 'Seeded scramble',
  createWorker: () =>
    new Worker(new URL('./sync-seed.worker.ts', import.meta.url), { type: 'module', name: 'sync-seed' }),
  makeRequest: (id, payload) => ({ id, payload }),
});

export const requestSeededScramble = (payload: SeededScrambleRequest, signal: AbortSignal) =>
  worker.request(payload, signal, TIMEOUT_MS);
