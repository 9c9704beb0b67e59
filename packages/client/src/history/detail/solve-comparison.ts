/** Two solves side by side: their results, and time, moves and speed of each stage. */

import { formatSolveResult } from '../../records/results/solve-results.ts';
import type { SolveRecord, StageSegments } from '../../records/timer-records.ts';

/**
 * The keys are also the beginnings of field names in StageSegments: "oll" leads to ollHtm and
 * ollMs.
 */
export type StageKey = 'cross' | 'f2l' | 'oll' | 'pll';

export interface ComparedStage {
  /**
   * Stays undefined for f2l, which has no case field.
   */
  caseLabel: string | undefined;
  /** Moves, half turns counting as one. */
  htm: number | undefined;
  ms: number | undefined;
  tps: number | undefined;
}

export interface ComparedSide {
  result: string;
  stageSegments: StageSegments | undefined;
  totalHtm: number | undefined;
  /**
   * Turns a second over the time of the whole solve, not over the sum of its stage times.
   */
  totalTps: number | undefined;
}

export interface SolveComparison {
  a: ComparedSide;
  b: ComparedSide;
  stages: { key: StageKey; a: ComparedStage; b: ComparedStage }[];
}

/**
 * The order here is the order of the rows in the comparison.
 */
const stages: readonly { key: StageKey; caseField?: 'crossSide' | 'ollCase' | 'pllCase' }[] = [
  { key: 'cross', caseField: 'crossSide' },
  { key: 'f2l' },
  { key: 'oll', caseField: 'ollCase' },
  { key: 'pll', caseField: 'pllCase' },
];

/** None when no stage was counted. */
export function totalStageHtm(segments: StageSegments | null | undefined): number | undefined {
  // Comparing with != null drops null and undefined but keeps a count of 0. With 7 for the cross,
  // 10 for oll and the others missing, the total is 17.
  const counts = stages.map(({ key }) => segments?.[`${key}Htm`]).filter((count) => count != null);
  return counts.length > 0 ? counts.reduce((total, count) => total + count, 0) : undefined;
}

/**
 * A time of zero or less has no speed, which avoids dividing by zero. 60 moves in 15000 ms give 4.
 */
export const turnsPerSecond = (ms: number | null | undefined, moves: number | null | undefined): number | undefined =>
  ms == null || moves == null || ms <= 0 ? undefined : moves / (ms / 1000);

/** @param analyse works out the stages of a solve that was stored without them */
export function compareSolves(
  solveA: SolveRecord,
  solveB: SolveRecord,
  analyse: (solve: SolveRecord) => StageSegments | null | undefined,
): SolveComparison {
  const sideOf = (solve: SolveRecord): ComparedSide => {
    // Stored stages come first, and analyse runs only without them. The last step turns its null
    // into undefined, so that one check covers both.
    const stageSegments = solve.stageSegments ?? analyse(solve) ?? undefined;
    const totalHtm = totalStageHtm(stageSegments);
    return {
      result: formatSolveResult(solve),
      stageSegments,
      totalHtm,
      totalTps: turnsPerSecond(solve.timeMs, totalHtm),
    };
  };
  const [a, b] = [sideOf(solveA), sideOf(solveB)];
  return {
    a,
    b,
    stages: stages.map(({ key, caseField }) => {
      const stageOf = ({ stageSegments }: ComparedSide): ComparedStage => {
        // Stored nulls become undefined here too, the one form of "missing" that ComparedStage
        // knows.
        const ms = stageSegments?.[`${key}Ms`] ?? undefined;
        const htm = stageSegments?.[`${key}Htm`] ?? undefined;
        const caseLabel = (caseField && stageSegments?.[caseField]) ?? undefined;
        return { caseLabel, htm, ms, tps: turnsPerSecond(ms, htm) };
      };
      return { key, a: stageOf(a), b: stageOf(b) };
    }),
  };
}
