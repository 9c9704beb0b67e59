/** The splits that a solver marks while the clock runs: the ends of the CFOP stages, or of a blindfolded memorisation. */
import type { SolveRecord } from '../records/timer-records.ts';

export const MARKER_STAGES = Object.freeze(['cross', 'f2l', 'oll'] as const);
export type MarkerStage = (typeof MARKER_STAGES)[number];

/** Milliseconds since the start of the run. */
export interface StageSplitState {
  readonly stages: Readonly<Partial<Record<MarkerStage, number>>>;
  readonly memoMs?: number;
}

export interface MarkerOptions {
  readonly bldMemo: boolean;
  readonly multiStage: boolean;
}

export type MarkerResult = Pick<SolveRecord, 'stages' | 'bld'>;

const inactive: MarkerOptions = { bldMemo: false, multiStage: false };
const unmarked: StageSplitState = { stages: {} };
const isTime = (ms: number): boolean => Number.isFinite(ms) && ms >= 0;

export class ManualStageMarker {
  private options = inactive;
  private state = unmarked;
  private readonly markedByHand = new Set<MarkerStage>();

  constructor(private readonly onChange: (state: StageSplitState) => void) {}

  begin(options: MarkerOptions): void {
    this.options = options;
    this.markedByHand.clear();
    this.enter(unmarked);
  }

  cancel(): void {
    this.begin(inactive);
  }

  markStage(stage: MarkerStage, ms: number): void {
    const { stages } = this.state;
    if (!this.options.multiStage || !isTime(ms) || stages[stage] !== undefined) return;
    this.markedByHand.add(stage);
    this.enter({ ...this.state, stages: { ...stages, [stage]: ms } });
  }

  /** Takes the ends that a smart cube's moves show so far. They may still move; a mark made by hand never does. */
  observeMoves(ends: StageSplitState['stages']): void {
    if (!this.options.multiStage) return;
    for (const stage of MARKER_STAGES) {
      const [ms, { stages }] = [ends[stage], this.state];
      if (ms !== undefined && ms !== stages[stage] && !this.markedByHand.has(stage))
        this.enter({ ...this.state, stages: { ...stages, [stage]: ms } });
    }
  }

  markMemo(memoMs: number): void {
    if (this.options.bldMemo && isTime(memoMs) && this.state.memoMs === undefined)
      this.enter({ ...this.state, memoMs });
  }

  /** Marks made out of order or after the stop are moved to where they can have been. */
  finish(totalMs: number): MarkerResult {
    const { options, state } = this;
    this.cancel();
    if (!isTime(totalMs)) return {};
    const ends: Partial<Record<MarkerStage, number>> = {};
    let earliest = 0;
    for (const stage of MARKER_STAGES) {
      const ms = state.stages[stage];
      if (ms === undefined) continue;
      earliest = Math.max(earliest, Math.min(ms, totalMs));
      ends[stage] = earliest;
    }
    return {
      ...(state.memoMs !== undefined && { bld: { memoMs: Math.min(state.memoMs, totalMs) } }),
      ...(options.multiStage && { stages: { ...ends, pll: totalMs } }),
    };
  }

  snapshot(): StageSplitState {
    return this.state;
  }

  private enter(state: StageSplitState): void {
    if (state === this.state) return;
    this.state = state;
    this.onChange(state);
  }
}
