/** What the trainer worker is asked, and how it answers. */
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { formatCubieMoves } from '../puzzles/cubie/cubie-state.ts';
import { scrambleFromState } from '../puzzles/cubie/two-phase-solver.ts';
import { ensureTwoPhaseTables } from '../puzzles/cubie/two-phase-tables.ts';
import { trainerFrameLabel } from '../puzzles/stages/difficulty-frames.ts';
import { computeTrainerSolution, drawDifficultyStates } from './difficulty-batches.ts';
import type { DifficultySpec, TrainerMeta } from './generated-difficulty.ts';

export interface DifficultyBatchItem extends TrainerMeta {
  readonly scramble: string;
}

export interface DifficultyBatch {
  /** "empty" when no state can fit, "budget" when the time ran out before the first. */
  readonly verdict: 'ready' | 'empty' | 'budget';
  readonly items: readonly DifficultyBatchItem[];
}

export type TrainerRequest =
  | { kind: 'solve-state'; state: CubieState }
  | { kind: 'difficulty-batch'; spec: DifficultySpec; count: number; budgetMs: number }
  | { kind: 'trainer-solution'; spec: DifficultySpec; state: CubieState; isZh: boolean };

export type TrainerReply =
  | { kind: 'scramble'; scramble: string }
  | { kind: 'difficulty-batch'; batch: DifficultyBatch }
  | { kind: 'trainer-solution'; notation: string; frame: string };

/** Both phases at their longest, within which every cube has a solution. */
const ANY_LENGTH = { maxTotalLen: 30 };

function scrambleOf(state: CubieState): string {
  try {
    return formatCubieMoves(scrambleFromState(state, ...ensureTwoPhaseTables()));
  } catch {
    // For some of the hardest xcross states the solver finds nothing within its usual 23 moves.
    return formatCubieMoves(scrambleFromState(state, ...ensureTwoPhaseTables(), ANY_LENGTH));
  }
}

export function answerTrainerRequest(request: TrainerRequest): TrainerReply {
  if (request.kind === 'solve-state') return { kind: 'scramble', scramble: scrambleOf(request.state) };
  const { spec } = request;
  if (request.kind === 'difficulty-batch') {
    const { verdict, items } = drawDifficultyStates(spec, request.count, request.budgetMs);
    const scrambled = items.map((item) => ({ ...item, spec, scramble: scrambleOf(item.state) }));
    return { kind: 'difficulty-batch', batch: { verdict, items: scrambled } };
  }
  const solution = computeTrainerSolution(spec, request.state);
  if (!solution) throw new Error('trainer solution unavailable');
  const frame = trainerFrameLabel(solution.frame, request.isZh);
  return { kind: 'trainer-solution', notation: solution.notation, frame };
}
