/** What the report asks of the analysis worker, and the replies that come one by one. */
import type { MoveRecord, StageSegments } from '../../records/timer-records.ts';
import type { RotationTrack } from '../gyro/rotation-events.ts';
import type { SlotOrder } from '../steps/f2l-slots.ts';
import type { CfopStepMetrics } from '../steps/step-timing.ts';
import type { ReconText, ReferenceComparison, SlotReference } from './analysis-results.ts';

export interface LoggedSolve {
  readonly scramble: string;
  readonly moves: readonly MoveRecord[];
}

/** Its own scramble and moves are those of `physical`, told for the cube held by `viewRotation`. */
export interface ReconInput extends LoggedSolve {
  readonly totalMs: number;
  readonly segs: StageSegments;
  readonly metrics?: CfopStepMetrics | undefined;
  readonly slots?: SlotOrder | undefined;
  readonly core?: RotationTrack | undefined;
  /** As recorded. */
  readonly physical: LoggedSolve;
  readonly viewRotation: string;
}

export interface AnalysisInput {
  /** References are wanted. */
  readonly scoreable: boolean;
  readonly text: ReconInput;
}

export interface AnalysisRequest {
  readonly id: number;
  readonly input: AnalysisInput;
}

export interface AnalysisResults {
  readonly text?: ReconText;
  readonly reference?: ReferenceComparison | undefined;
  readonly slotReference?: readonly SlotReference[] | undefined;
}

/** An error stands in the place of one patch; `done` is always the last. */
export type AnalysisReply = { readonly id: number } & (
  | { readonly patch: AnalysisResults }
  | { readonly error: string }
  | {
      readonly done: true;
      /** An algorithm set could not be had: the same request may do better later. */
      readonly lacksCaseNames?: true;
    }
);
