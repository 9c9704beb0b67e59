/*
 * Answers solve requests inside the worker, and times the search alone.
 */
import { answerRequests } from '../../base/workers/worker-replies.ts';
import { solveSteps } from '../../puzzles/steps/solve-steps.ts';
import type { StepSolveRequest, TimedStepSolve } from './step-solve-client.ts';

answerRequests(({ scramble, methodId }: StepSolveRequest): TimedStepSolve => {
  const startMs = performance.now();
  // The order matters: `result` is worked out before `ms` reads the clock.
  return { result: solveSteps(scramble, methodId), ms: performance.now() - startMs };
});
