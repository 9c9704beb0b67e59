/** Solves any 3x3x3: the trainer worker writes a scramble of the state, and that scramble backwards solves it. */
import { createTrainerClient } from '../../difficulty/trainer-clients.ts';
import {
  applyCubieMoves,
  formatCubieMoves,
  invertCubieMoves,
  parseCubieMoves,
  solvedCubieState,
} from '../../puzzles/cubie/cubie-state.ts';

export interface GeneralSolution {
  solution: string;
  inverse: string;
}

const TIMEOUT_MS = 90_000;

export function createGeneralSolverClient() {
  const worker = createTrainerClient('General solver');
  return {
    /** For the eighteen face turns alone. */
    async solve(scramble: string, signal: AbortSignal): Promise<GeneralSolution> {
      const state = applyCubieMoves(solvedCubieState(), parseCubieMoves(scramble));
      const reply = await worker.request({ kind: 'solve-state', state }, signal, TIMEOUT_MS);
      if (reply.kind !== 'scramble') throw new Error('Unexpected solver response');
      return { solution: formatCubieMoves(invertCubieMoves(parseCubieMoves(reply.scramble))), inverse: reply.scramble };
    },
    reset: () => worker.reset(),
  };
}
