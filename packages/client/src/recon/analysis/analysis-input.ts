/*
 * Turns a stored solve into the plain object that is posted to the analysis worker. The step
 * metrics come first, since without them there is no report, and their segments then feed the slot
 * order. The analysis client uses the JSON of this object as its key, so the same solve has to
 * give the same content each time.
 */
import type { SolveRecord } from '../../records/timer-records.ts';
import { initialGripRotation } from '../gyro/cube-orientations.ts';
import { displayRotationEvents } from '../gyro/display-rotations.ts';
import { decodeGyroTrack } from '../recording/gyro-track.ts';
import { sensedScramble } from '../sensed-scramble.ts';
import { normalizeReconToCrossFace } from '../stages/cross-face.ts';
import { isAnalysable } from '../stages/stage-segments.ts';
import { computeF2lSlotOrder } from '../steps/f2l-slots.ts';
import { computeCfopStepMetrics } from '../steps/step-timing.ts';
import type { AnalysisInput } from './analysis-protocol.ts';

/**
 * What the worker needs of a solve, which is also all that the report can show before the worker answers.
 * Nothing for a solve without moves, or of a puzzle without these stages.
 */
export function analysisInputOf(solve: SolveRecord): AnalysisInput | undefined {
  const { moves = [], timeMs, penalty, gyro, device } = solve;
  const scramble = sensedScramble(solve.scramble);
  // Two ways lead to nothing: the solve is not analysable, or no metrics could be computed from
  // it.
  const metrics = isAnalysable(solve) ? computeCfopStepMetrics(scramble, moves, timeMs) : undefined;
  if (!metrics) return undefined;
  const samples = decodeGyroTrack(gyro);
  // The rotated copy is for viewing; metrics and slots are computed from the moves as recorded,
  // which "physical" passes on. Without gyro samples measuredGrip is false.
  const viewed = normalizeReconToCrossFace(scramble, moves, {
    preferredRotation: initialGripRotation(samples, device?.model),
    measuredGrip: samples[0]?.frame === 'scramble',
  });
  return {
    scoreable: metrics.putDownMs !== undefined && penalty !== 'DNF',
    text: {
      scramble: viewed.scramble,
      moves: viewed.moves,
      totalMs: timeMs,
      segs: metrics.segments,
      metrics,
      slots: computeF2lSlotOrder(scramble, moves, timeMs, metrics.segments),
      core: displayRotationEvents(samples, { brand: device?.model, moves }),
      physical: { scramble, moves },
      viewRotation: viewed.rotation,
    },
  };
}
