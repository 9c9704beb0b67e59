/** The columns of the step analysis: one for each step of a solve. */
import type { MoveRecord, StageSegments } from '../../records/timer-records.ts';
import type { ReferenceComparison, ReferenceRow, SlotReference, StageKind } from '../analysis/analysis-results.ts';
import { groupFaceTurns } from '../net-turns.ts';
import type { StageAverages } from '../stages/stage-segments.ts';
import type { SlotOrder } from '../steps/f2l-slots.ts';
import type { MethodWalk } from '../steps/method-stages.ts';
import { CFOP_STEPS, type CfopStepMetrics, type StepTiming, stepTurnTokens } from '../steps/step-timing.ts';
import { stageName } from './report-formats.ts';

type Figure = keyof StepTiming | 'refTurns' | 'refUserTurns' | 'refDelta' | 'avgMs' | 'endIdx';

/**
 * Undefined means that a figure is unknown, whereas 0 is a value and enters the totals.
 */
export interface StepRow extends Partial<Readonly<Record<Figure, number | undefined>>> {
  readonly key: string;
  readonly label: string;
  /** The stage whose colour it has, 0 to 3. */
  readonly tone: number;
  readonly refSolution?: string | undefined;
  readonly skipped: boolean;
}

/**
 * Spelled out because the names cannot be derived from the kind: PLL ends where the cube is
 * solved.
 */
const STAGE_END_FIELDS = {
  cross: ['crossDoneMs', 'crossEndIdx'],
  f2l: ['f2lDoneMs', 'f2lEndIdx'],
  oll: ['ollDoneMs', 'ollEndIdx'],
  pll: ['solvedMs', 'solvedEndIdx'],
} as const;

/**
 * The empty default lets a missing reference yield four undefined fields. The compared turns get
 * their own name because they can differ from the row's turns.
 */
const referenceFields = ({ refTurns, userTurns, delta, refSolution }: ReferenceRow = {}) => ({
  refTurns,
  refUserTurns: userTurns,
  refDelta: delta,
  refSolution,
});

export function buildCfopStepRows(
  segments: StageSegments,
  metrics: CfopStepMetrics | undefined,
  slotOrder: SlotOrder | undefined,
  reference: ReferenceComparison | undefined,
  slotReferences: readonly SlotReference[] | undefined,
  averages: StageAverages | undefined,
): StepRow[] {
  function stageRow(kind: StageKind, tone: number): StepRow {
    const step = metrics?.steps.find(({ step }) => step === kind);
    const [doneField, endField] = STAGE_END_FIELDS[kind];
    // Measured metrics win, and the segments fill in what they lack. The closing "?? undefined"
    // turns null into undefined, the one mark of absence that the later checks test for.
    return {
      ...step,
      ...{ key: kind, label: stageName(kind).en, tone, skipped: step?.skipped ?? false },
      stepMs: step?.stepMs ?? segments[`${kind}Ms`] ?? undefined,
      cumulativeMs: step?.cumulativeMs ?? segments[doneField] ?? undefined,
      turns: step?.turns ?? segments[`${kind}Htm`] ?? undefined,
      ...referenceFields(reference?.stages.find(({ step }) => step === kind)),
      avgMs: averages?.[`${kind}Ms`],
      endIdx: segments[endField] ?? undefined,
    };
  }
  // The label follows the order in the list, while the key carries the slot itself. A free slot
  // counts as skipped.
  const slotRows = (slotOrder?.slots ?? []).map(({ slot, free, ...timing }, place): StepRow => {
    // The references are matched by place, and then accepted only if they name the same slot, so a
    // list in another order cannot lend a slot someone else's figures.
    const found = slotReferences?.[place];
    return {
      ...timing,
      ...{ key: `slot-${slot}`, label: `F${place + 1}`, tone: 1, skipped: free },
      ...referenceFields(found?.slot === slot ? found : undefined),
    };
  });
  // Slot rows replace the single F2L row when there are any, and share its tone of 1. Four slots
  // thus make seven columns.
  return CFOP_STEPS.flatMap((kind, tone) => (kind === 'f2l' && slotRows.length > 0 ? slotRows : stageRow(kind, tone)));
}

/**
 * Tones repeat after four stages: a fifth would have tone 0 again.
 */
export const buildMethodStepRows = ({ stages }: MethodWalk, isZh: boolean): StepRow[] =>
  stages.map(({ en, zh, ...stage }, place) => ({ ...stage, label: isZh ? zh : en, tone: place % 4 }));

/** Shorter than the reference is no grade: the reference is then not the best there is. */
export const gradeForDelta = (delta: number | undefined): 'optimal' | undefined =>
  delta === 0 ? 'optimal' : undefined;

/** Nothing where no column has the figure. */
export function totalOf(rows: readonly StepRow[], figure: Figure): number | undefined {
  // The empty array drops missing figures but keeps zeros: 1200, undefined and 0 add up to 1200.
  const present = rows.flatMap((row) => row[figure] ?? []);
  return present.length > 0 ? present.reduce((sum, value) => sum + value, 0) : undefined;
}

/**
 * Positive means slower than the average: 3000 against 2500 ms gives 20. An average of 0 gives
 * nothing, as it cannot be divided by.
 */
export const percentOverAverage = ({ stepMs, avgMs }: StepRow): number | undefined =>
  stepMs !== undefined && avgMs ? Math.round(((stepMs - avgMs) / avgMs) * 100) : undefined;

/**
 * Rows must be in solve order, since each one starts just after the last known end. A row without
 * an end gets no turns and leaves that mark alone: ends of 7, undefined and 20 give moves 0 to 7,
 * none, and 8 to 20.
 */
export function turnsByRow(rows: readonly StepRow[], moves: readonly MoveRecord[]): string[][] {
  const turns = groupFaceTurns(moves);
  let previousEndIdx = -1;
  return rows.map(({ endIdx }) => {
    if (endIdx === undefined) return [];
    const tokens = stepTurnTokens(moves, turns, previousEndIdx + 1, endIdx);
    previousEndIdx = endIdx;
    return tokens;
  });
}
