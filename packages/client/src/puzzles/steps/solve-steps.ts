/** A scramble solved the way a method goes: each stage in the fewest moves, from where the one before left the cube. */
import { parseMoveTokens } from '../cube/facelet-cube.ts';
import { rewriteRotationFree } from '../notation/rotation-free.ts';
import { applyStepMove, type FaceletToken, faceletTokenOfMove } from './facelet-moves.ts';
import { maskSolver } from './mask-solvers.ts';
import { STEP_METHODS, type StepStageDef } from './step-methods.ts';
import { type StepTarget, searchStepTargets } from './step-search.ts';

export interface StepStageResult {
  head: string;
  moves: FaceletToken[];
  /** Nothing was found within the stage's limit. */
  failed?: true;
}

export interface StepSolveResult {
  /** They end at the first that failed. */
  stages: StepStageResult[];
  totalMoves: number;
}

const compiledTargets = new WeakMap<StepStageDef, StepTarget[]>();

function targetsOf(stage: StepStageDef): StepTarget[] {
  const targets =
    compiledTargets.get(stage) ??
    Array.from(stage.step, ([target, mask]) => ({ solver: maskSolver(target, stage.move), mask, target }));
  compiledTargets.set(stage, targets);
  return targets;
}

/** Runs `count` stages from the one at `start`; the tokens must have completed the stages before it. */
export function solveStepTable(
  tokens: readonly FaceletToken[],
  table: readonly StepStageDef[],
  start = 0,
  count = table.length,
): StepSolveResult {
  const position = [...tokens];
  const stages: StepStageResult[] = [];
  let done = 0;
  for (const stage of table.slice(start, start + count)) {
    const { sol, mask } = searchStepTargets(applyStepMove, position, targetsOf(stage), done, stage.maxl, stage.fmov);
    stages.push(sol ? { head: stage.head, moves: sol } : { head: stage.head, moves: [], failed: true });
    if (!sol) break;
    position.push(...sol);
    done = mask;
  }
  return { stages, totalMoves: position.length - tokens.length };
}

/** The scramble as face turns alone, which the solutions follow on. */
export function stepScrambleText(scramble: string): string {
  const text = rewriteRotationFree(scramble);
  if (text === undefined) throw new Error('not a 3x3x3 scramble');
  return text;
}

/** The solution is for the cube held with its centres where they were before the scramble. */
export function solveSteps(scramble: string, methodId: string): StepSolveResult {
  const method = STEP_METHODS.find(({ id }) => id === methodId);
  if (!method) throw new Error(`unknown method: ${methodId}`);
  const tokens = parseMoveTokens(stepScrambleText(scramble)).flatMap((move) => faceletTokenOfMove(move) ?? []);
  return solveStepTable(tokens, method.def);
}
