/** The ways to the trainer worker. Each client has a worker of its own, so that a long draw never delays an answer. */

import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { createWorkerRpc, type WorkerRpc } from '../base/workers/worker-rpc.ts';
import type { DifficultySpec } from './generated-difficulty.ts';
import type { DifficultyBatch, TrainerReply, TrainerRequest } from './trainer-requests.ts';

/**
 * Far above the 3000 ms that the queue gives a batch, because building a stage's tables is not
 * counted in that budget.
 */
const TIMEOUT_MS = 90_000;

export const createTrainerClient = (label: string): WorkerRpc<TrainerRequest, TrainerReply> =>
  createWorkerRpc({
    label,
    // The `new URL(…, import.meta.url)` stays inside the `new Worker` call, as bundlers look for
    // this very form to find the worker's code.
    createWorker: () =>
      new Worker(new URL('./trainer.worker.ts', import.meta.url), { type: 'module', name: 'trainer' }),
    makeRequest: (id, request) => ({ id, request }),
  });

/**
 * Batches and solutions go through separate clients. Sharing one would make a solution wait behind
 * a draw.
 */
const generation = createTrainerClient('trainer generation worker');
const solutions = createTrainerClient('trainer solution worker');

export async function requestDifficultyBatch(
  spec: DifficultySpec,
  count: number,
  budgetMs: number,
  signal: AbortSignal,
): Promise<DifficultyBatch> {
  const reply = await generation.request({ kind: 'difficulty-batch', spec, count, budgetMs }, signal, TIMEOUT_MS);
  // Narrows the reply to its kind. Any other kind rejects the promise, which the queue turns into
  // the status "error".
  if (reply.kind !== 'difficulty-batch') throw new Error('unexpected trainer response');
  return reply.batch;
}

export async function requestTrainerSolution(
  spec: DifficultySpec,
  state: CubieState,
  isZh: boolean,
  signal?: AbortSignal,
): Promise<{ notation: string; frame: string }> {
  const reply = await solutions.request({ kind: 'trainer-solution', spec, state, isZh }, signal, TIMEOUT_MS);
  if (reply.kind !== 'trainer-solution') throw new Error('unexpected trainer answer');
  return { notation: reply.notation, frame: reply.frame };
}
