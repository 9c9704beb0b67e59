/**
 * What a step of a solve cost: the time spent looking, the time spent turning, and its turns.
 *
 * Turning the top layer or the whole cube is still looking. What can't be known is absent; zero means skipped.
 */
import type { MoveRecord, StageSegments } from '../../records/timer-records.ts';
import { classifyMoveToken, groupFaceTurns, type NetTurn } from '../net-turns.ts';
import { analyzeCfopStages } from '../stages/stage-segments.ts';

export interface StepTiming {
  readonly recognitionMs: number;
  readonly executionMs: number;
  readonly stepMs: number;
  /** The time of its last move. */
  readonly cumulativeMs: number;
  readonly turns: number;
  /** The turns from the start of the execution on. */
  readonly execTurns: number;
}

export interface TimedStep extends Partial<StepTiming> {
  /** It was complete with the step before it. */
  readonly skipped: boolean;
}

export interface CfopStep extends TimedStep {
  readonly step: 'cross' | 'f2l' | 'oll' | 'pll';
}

export interface CfopStepMetrics {
  /** From the solving move to the stop; none when the cube was never solved. */
  readonly putDownMs: number | undefined;
  readonly steps: readonly CfopStep[];
  readonly segments: StageSegments;
}

const startsExecution = ({ m }: MoveRecord): boolean =>
  classifyMoveToken(m)?.isRotation === false && !/^U['2]{0,2}$/.test(m.trim());

/** A net turn that runs across the end of a step belongs to the step in which it starts. */
export function computeStepTiming(
  moves: readonly MoveRecord[],
  turns: readonly NetTurn[],
  previousEndIdx: number,
  previousMs: number,
  endIdx: number,
): StepTiming {
  const firstIdx = previousEndIdx + 1;
  const executionIdx = firstIdx + Math.max(0, moves.slice(firstIdx, endIdx + 1).findIndex(startsExecution));
  const cumulativeMs = moves[endIdx]!.ts;
  // Of two pairs that one move inserts, the second has no move of its own.
  const executionStartMs = moves[Math.min(executionIdx, endIdx)]!.ts;
  const recognitionMs = Math.max(0, executionStartMs - previousMs);
  const executionMs = Math.max(0, cumulativeMs - executionStartMs);
  const turnsFrom = (index: number) => turns.filter(({ startIdx }) => startIdx >= index && startIdx <= endIdx).length;
  return {
    recognitionMs,
    executionMs,
    stepMs: recognitionMs + executionMs,
    cumulativeMs,
    turns: turnsFrom(firstIdx),
    execTurns: turnsFrom(executionIdx),
  };
}

/** The steps that end at these moves. The wait for the first move belongs to none. */
export function timeSteps(
  moves: readonly MoveRecord[],
  endIndices: readonly (number | null | undefined)[],
): TimedStep[] {
  const turns = groupFaceTurns(moves);
  let previousEndIdx = -1;
  return endIndices.map((endIdx) => {
    if (endIdx == null) return { skipped: false };
    const previousMs = moves[Math.max(0, previousEndIdx)]!.ts;
    if (endIdx === previousEndIdx)
      return { skipped: true, stepMs: 0, cumulativeMs: previousMs, turns: 0, execTurns: 0 };
    const timing = computeStepTiming(moves, turns, previousEndIdx, previousMs, endIdx);
    previousEndIdx = endIdx;
    return { skipped: false, ...timing };
  });
}

export const CFOP_STEPS = ['cross', 'f2l', 'oll', 'pll'] as const;

export function computeCfopStepMetrics(
  scramble: string,
  moves: readonly MoveRecord[],
  totalMs: number,
): CfopStepMetrics | undefined {
  const segments = analyzeCfopStages(scramble, moves, totalMs);
  if (!segments) return undefined;
  const { crossEndIdx, f2lEndIdx, ollEndIdx, solvedEndIdx } = segments;
  const timed = timeSteps(moves, [crossEndIdx, f2lEndIdx, ollEndIdx, solvedEndIdx]);
  return {
    putDownMs: solvedEndIdx == null ? undefined : Math.max(0, totalMs - moves[solvedEndIdx]!.ts),
    steps: CFOP_STEPS.map((step, index) => ({ step, ...timed[index]! })),
    segments,
  };
}

/** A net turn shows once, at its first move; rotations and runs that cancel show as they were recorded. */
export function stepTurnTokens(
  moves: readonly MoveRecord[],
  turns: readonly NetTurn[],
  firstIdx: number,
  lastIdx: number,
): string[] {
  const tokens = moves.map(({ m }) => m.trim());
  for (const { m, startIdx, endIdx } of turns) tokens.fill('', startIdx, endIdx + 1)[startIdx] = m;
  return tokens.filter((token, index) => token !== '' && index >= firstIdx && index <= lastIdx);
}

const SHORTEST_MEMO_PAUSE_MS = 10_000;
const LATEST_MEMO_START = 0.6;

/** When a blindfolded solver began to execute, if a long pause early in the log tells. */
export function detectMemoEnd(moves: readonly MoveRecord[], totalMs: number): number | undefined {
  let longest = { fromMs: 0, toMs: 0 };
  moves.slice(1).forEach(({ ts: toMs }, before) => {
    const fromMs = moves[before]!.ts;
    if (toMs - fromMs > longest.toMs - longest.fromMs) longest = { fromMs, toMs };
  });
  const isMemo =
    longest.toMs - longest.fromMs >= SHORTEST_MEMO_PAUSE_MS && longest.fromMs <= totalMs * LATEST_MEMO_START;
  return totalMs > 0 && isMemo ? longest.toMs : undefined;
}
