import { createWorkerRpc } from '../../base/workers/worker-rpc.ts';
import type { SolvesByEvent, StageSegments } from '../../records/timer-records.ts';
import type { StageReanalysis } from '../../store/timer-store.ts';
import type { RecordedSolve } from '../stages/stage-segments.ts';
import { reanalyzeSessionStages } from './reanalyze-session.ts';

/** The store waits for the pass, and must not wait for ever for a worker that has died without a word. */
const BATCH_TIMEOUT_MS = 60_000;

/** One pass, in a worker that ends with it. */
export async function reanalyzeInWorker(byEvent: SolvesByEvent): Promise<StageReanalysis> {
  const worker = createWorkerRpc<readonly RecordedSolve[], (StageSegments | undefined)[]>({
    label: 'Reanalysis worker',
    createWorker: () =>
      new Worker(new URL('./reanalysis.worker.ts', import.meta.url), { type: 'module', name: 'reanalysis' }),
    makeRequest: (id, solves) => ({ id, solves }),
  });
  try {
    return await reanalyzeSessionStages(byEvent, (solves) => worker.request(solves, undefined, BATCH_TIMEOUT_MS));
  } finally {
    worker.dispose();
  }
}
