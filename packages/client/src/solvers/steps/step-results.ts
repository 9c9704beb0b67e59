/** What the screens read from a method's solution. */
import type { StepSolveResult } from '../../puzzles/steps/solve-steps.ts';

export const WHOLE_SOLVE = -1;

export const hasFailedStage = ({ stages }: StepSolveResult): boolean => stages.some(({ failed }) => failed);

/** The moves of one stage, or of the whole solve, and those that lead up to them. */
export function playedMoves({ stages }: StepSolveResult, index: number): { before: string[]; moves: string[] } {
  const between = (from: number, to?: number) => stages.slice(from, to).flatMap(({ moves }) => moves);
  if (index === WHOLE_SOLVE) return { before: [], moves: between(0) };
  return { before: between(0, index), moves: between(index, index + 1) };
}

/** The solutions with the fewest moves; one that broke off is short for the wrong reason. */
export function bestResults(results: readonly StepSolveResult[]): StepSolveResult[] {
  const whole = results.filter((result) => !hasFailedStage(result));
  const fewest = Math.min(...whole.map(({ totalMoves }) => totalMoves));
  return whole.filter(({ totalMoves }) => totalMoves === fewest);
}
