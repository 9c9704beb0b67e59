/** What the analysis of a solve gives: its written reconstruction, and what each step could have been. */
import type { SlotId } from '../steps/f2l-slots.ts';

/** A token of the reconstruction with the recorded moves that it stands for. */
export interface MoveRange {
  readonly token: string;
  readonly ts: number;
  readonly endTs: number;
  /** For a rotation: the move that follows it, and `endIdx` is one less. */
  readonly startIdx: number;
  readonly endIdx: number;
}

export type StageKind = 'cross' | 'f2l' | 'oll' | 'pll';

export interface StepTimes {
  readonly recognitionMs?: number | undefined;
  readonly executionMs?: number | undefined;
  readonly stepMs?: number | undefined;
}

export interface ReconLine extends StepTimes {
  readonly kind: StageKind;
  /** "cross", "slot-FR", "f2l", "oll", "pll", or "tail" for what follows the last step. */
  readonly key: string;
  readonly moves: readonly string[];
  readonly moveRanges: readonly MoveRange[];
  /** For each token, the number of the wasted stretch that holds it. */
  readonly wasteGroups?: readonly (number | undefined)[] | undefined;
  readonly fromIdx: number;
  readonly toIdx: number;
  readonly label?: string | undefined;
}

/** A turn of the whole cube, named as the hands made it. */
export interface EmittedRotation {
  readonly tMs: number;
  readonly token: string;
  readonly wide?: true;
}

export interface ReconText {
  /** As it was applied. */
  readonly scramble: string;
  /** The rotation between the scramble and the first line. */
  readonly inspection: string;
  readonly lines: readonly ReconLine[];
  /** Face turns. */
  readonly turns: number;
  /** Turns, a slice counted once. */
  readonly stm: number;
  readonly seconds: number;
  readonly tps: number | undefined;
  readonly text: string;
  /** Without those that became part of a wide turn. */
  readonly rotations: readonly EmittedRotation[];
  /** Pairs of turns that may have been slices, and are written as faces. */
  readonly blindPairs: number;
}

export type ReferenceNote = 'unreached' | 'skipped' | 'unsupported-moves' | 'no-reference' | 'unrecognized';

export interface ReferenceRow {
  readonly refTurns?: number | undefined;
  readonly refSolution?: string | undefined;
  readonly userTurns?: number | undefined;
  /** The solver's turns beyond the reference's. */
  readonly delta?: number | undefined;
  readonly note?: ReferenceNote | undefined;
}

export interface ReferenceStage extends ReferenceRow {
  readonly step: StageKind;
  readonly kind?: 'optimal' | 'step-optimal' | 'library-alg' | undefined;
}

export interface SlotReference extends ReferenceRow {
  readonly slot: SlotId;
}

/** The sums are over the stages of which both counts are known. */
export interface ReferenceComparison {
  readonly stages: readonly ReferenceStage[];
  readonly refTurns: number;
  readonly userTurns: number;
  readonly delta: number | undefined;
}
