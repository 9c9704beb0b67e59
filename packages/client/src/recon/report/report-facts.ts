/** All that a report knows of a solve without its worker. */
import { normalizeScrambleText } from '../../puzzles/notation/scramble-text.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import { analysisInputOf } from '../analysis/analysis-input.ts';
import type { ReconInput } from '../analysis/analysis-protocol.ts';
import type { ReconLine, ReconText } from '../analysis/analysis-results.ts';
import { initialGripRotation } from '../gyro/cube-orientations.ts';
import { computeMoveLogMetrics } from '../move-log-metrics.ts';
import { decodeGyroTrack } from '../recording/gyro-track.ts';
import { type BldMemo, computeBldMemo } from '../steps/bld-memo.ts';
import { buildMethodStageLines, type ReconMethodId, splitByMethodStages } from '../steps/method-stages.ts';
import { detectMemoEnd, type TimedStep } from '../steps/step-timing.ts';
import { findWastedMoveSpans } from '../steps/wasted-moves.ts';

const AUTO_MEMO_EVENTS = ['333bld', '444bld', '555bld', '333mbld'];
const BLD_MEMO_EVENTS = ['333bld', '333ni'];

function speffzMemo({ event, scramble }: SolveRecord): BldMemo | undefined {
  if (!BLD_MEMO_EVENTS.includes(event) || !scramble.trim()) return undefined;
  try {
    return computeBldMemo(scramble);
  } catch (error) {
    console.warn('[reconstruct] bld memo failed:', error);
    return undefined;
  }
}

/** A solve that has no stages is still replayed as it was held, where that was measured. */
function measuredGrip({ gyro }: SolveRecord): string | undefined {
  const samples = decodeGyroTrack(gyro);
  return samples[0]?.frame === 'scramble' ? initialGripRotation(samples) : undefined;
}

export function reportFactsOf(stored: SolveRecord) {
  const solve = { ...stored, scramble: normalizeScrambleText(stored.scramble) };
  const { event, scramble, moves = [], timeMs, bld } = solve;
  const request = analysisInputOf(solve);
  const wasted = request && findWastedMoveSpans(scramble, moves);
  return {
    moves,
    request,
    viewRotation: request?.text.viewRotation ?? measuredGrip(solve) ?? '',
    metrics: computeMoveLogMetrics(moves, timeMs, bld?.memoMs),
    wastedSpans: wasted?.spans ?? [],
    detectedMemoMs: !bld && AUTO_MEMO_EVENTS.includes(event) ? detectMemoEnd(moves, timeMs) : undefined,
    speffzMemo: speffzMemo(solve),
  };
}

/** The solve by Roux or ZZ, told for the cube as the inspection leaves it. */
export function methodViewOf(method: ReconMethodId, viewed: ReconInput | undefined, isZh: boolean) {
  if (method === 'cfop' || !viewed) return undefined;
  const walk = splitByMethodStages(method, viewed.scramble, viewed.moves);
  return { walk, lines: buildMethodStageLines(method, walk, viewed.moves, isZh) };
}

/** The inspection stays in the text: without it the lines would not solve the scramble. */
export function withMethodLines(recon: ReconText, inspection: string, lines: readonly ReconLine[]): ReconText {
  const printed = lines.map(({ moves, label }) => moves.join(' ') + (label ? ` // ${label}` : ''));
  return {
    ...recon,
    inspection,
    lines,
    text: [...(inspection ? [`${inspection} // insp`] : []), ...printed].join('\n'),
  };
}

/** Per cent of the solve that was spent executing. */
export function fluencyOf(steps: readonly TimedStep[] | undefined, timeMs: number): number | undefined {
  if (!steps?.length || timeMs <= 0) return undefined;
  return Math.round((steps.reduce((sum, { executionMs = 0 }) => sum + executionMs, 0) / timeMs) * 100);
}
