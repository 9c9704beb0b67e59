/** The way to the small puzzles' solvers. Their worker is never ended, so that each builds its tables once. */
import { createRequestLane } from '../../base/workers/request-lane.ts';
import { createWorkerRpc } from '../../base/workers/worker-rpc.ts';
import type { SmallPuzzleHints } from './small-puzzle-hints.ts';
import type { HintEvent } from './small-puzzle-labels.ts';

const worker = createWorkerRpc<{ event: HintEvent; scramble: string }, SmallPuzzleHints>({
  label: 'hint solver',
  createWorker: () =>
    new Worker(new URL('./small-puzzle-hints.worker.ts', import.meta.url), { type: 'module', name: 'hints' }),
  makeRequest: (id, request) => ({ id, ...request }),
});
const inTurn = createRequestLane();

export const requestSmallPuzzleHints = (event: HintEvent, scramble: string, signal: AbortSignal) =>
  inTurn(() => worker.request({ event, scramble }), signal);
