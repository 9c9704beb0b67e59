/** The way to the worker that solves by methods. It is never ended, so that each method builds its tables once. */
import { createRequestLane } from '../../base/workers/request-lane.ts';
import { createWorkerRpc } from '../../base/workers/worker-rpc.ts';
import type { StepSolveResult } from '../../puzzles/steps/solve-steps.ts';

export interface StepSolveRequest {
  scramble: string;
  methodId: string;
}

export interface TimedStepSolve {
  result: StepSolveResult;
  /** In the worker, without the wait for it. */
  ms: number;
}

export type StepSolveOutcome = ({ status: 'ready' } & TimedStepSolve) | { status: 'error'; error: string };

const worker = createWorkerRpc<StepSolveRequest, TimedStepSolve>({
  label: 'step solver',
  createWorker: () =>
    new Worker(new URL('./step-solve.worker.ts', import.meta.url), { type: 'module', name: 'step-solve' }),
  makeRequest: (id, request) => ({ id, ...request }),
});
const inTurn = createRequestLane();

/** Gives the function that cancels: nothing is reported after it, and a search that still waits is never begun. */
export function runStepSolve(request: StepSolveRequest, report: (outcome: StepSolveOutcome) => void): () => void {
  const interest = new AbortController();
  const tell = (outcome: StepSolveOutcome) => interest.signal.aborted || report(outcome);
  inTurn(() => worker.request(request), interest.signal).then(
    (solved) => tell({ status: 'ready', ...solved }),
    (error) => tell({ status: 'error', error: error instanceof Error ? error.message : String(error) }),
  );
  return () => interest.abort();
}
