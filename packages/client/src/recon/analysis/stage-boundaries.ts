/** Where the lines of a reconstruction end, and which of its moves were wasted. */
import type { MoveRecord, StageSegments } from '../../records/timer-records.ts';
import type { NetTurn } from '../net-turns.ts';
import type { SlotOrder } from '../steps/f2l-slots.ts';
import type { CfopStepMetrics } from '../steps/step-timing.ts';
import { findWastedMoveSpans } from '../steps/wasted-moves.ts';
import type { StageKind, StepTimes } from './analysis-results.ts';

export interface StageBoundary extends StepTimes {
  readonly kind: StageKind;
  readonly key: string;
  /** The last recorded move of its line. */
  readonly endIdx: number;
  /** The move that completed the step, which the line may run past. */
  readonly doneIdx: number;
}

export interface MoveSpan {
  readonly fromIdx: number;
  readonly toIdx: number;
}

/** Two quarters this close are one turn, even when the first ends a step. */
const ONE_TURN_MS = 200;
/** A turn of U with such a pause after it still belongs to the cross. */
const PAUSE_AFTER_CROSS_MS = 1000;
const TURN_OF_U = /^U2?'?$/;

/** Only those that end after all before them, so that no move is in two lines. */
function advancing(boundaries: readonly StageBoundary[]): StageBoundary[] {
  const kept: StageBoundary[] = [];
  for (const boundary of boundaries) if (boundary.endIdx > (kept.at(-1)?.endIdx ?? -1)) kept.push(boundary);
  return kept;
}

export function buildStageBoundaries(
  segs: StageSegments,
  metrics: CfopStepMetrics | undefined,
  slots: SlotOrder | undefined,
  moves: readonly MoveRecord[],
): StageBoundary[] {
  function timesOf(kind: StageKind): StepTimes {
    const measured = metrics?.steps.find(({ step }) => step === kind);
    return { ...measured, stepMs: measured?.stepMs ?? segs[`${kind}Ms`] ?? undefined };
  }
  function ending(kind: StageKind, endIdx?: number | null, times = timesOf(kind), key: string = kind): StageBoundary[] {
    const { recognitionMs, executionMs, stepMs } = times;
    return endIdx == null ? [] : [{ kind, key, endIdx, doneIdx: endIdx, recognitionMs, executionMs, stepMs }];
  }

  function lastLayer(): StageBoundary[] {
    const { ollEndIdx, solvedEndIdx } = segs;
    const afterOll = ollEndIdx == null || solvedEndIdx == null ? [] : moves.slice(ollEndIdx + 1, solvedEndIdx + 1);
    const isOneLook = afterOll.length > 0 && afterOll.every(({ m }) => TURN_OF_U.test(m));
    if (!isOneLook) return [...ending('oll', ollEndIdx), ...ending('pll', solvedEndIdx)];
    const { recognitionMs, stepMs: ollMs = 0 } = timesOf('oll');
    const stepMs = ollMs + (timesOf('pll').stepMs ?? 0);
    const executionMs = recognitionMs === undefined ? undefined : Math.max(0, stepMs - recognitionMs);
    return ending('oll', solvedEndIdx, { recognitionMs, executionMs, stepMs });
  }

  const pairs = slots?.slots.length
    ? slots.slots.flatMap((slot) => ending('f2l', slot.endIdx, slot, `slot-${slot.slot}`))
    : ending('f2l', segs.f2lEndIdx);
  return advancing([...ending('cross', segs.crossEndIdx), ...pairs, ...lastLayer()]);
}

interface TurnsOfSolve {
  readonly moves: readonly MoveRecord[];
  /** Net turns of faces. */
  readonly grouped: readonly NetTurn[];
  /** With the slices that are found when no step ends anywhere. */
  readonly merged: readonly NetTurn[];
  readonly totalMs: number;
}

/** No line ends in the middle of what the hands did at once. */
export function settleBoundaries(boundaries: readonly StageBoundary[], solve: TurnsOfSolve): StageBoundary[] {
  const { moves, grouped, merged, totalMs } = solve;

  function withWholeTurn(doneIdx: number): number {
    const cut = merged.find(({ startIdx, endIdx }) => startIdx <= doneIdx && endIdx > doneIdx);
    if (!cut) return doneIdx;
    const isSlice = new Set(moves.slice(cut.startIdx, cut.endIdx + 1).map(({ m }) => m[0])).size > 1;
    // Opposite faces with a pause between them only look like a slice.
    const spanMs = isSlice ? moves[doneIdx + 1]!.ts - moves[doneIdx]!.ts : cut.endTs - cut.ts;
    return spanMs <= ONE_TURN_MS ? cut.endIdx : doneIdx;
  }

  function withPausedTurn(crossEndIdx: number): number {
    const last = grouped.findIndex(({ endIdx }) => endIdx === crossEndIdx);
    const [turn, next] = last < 0 ? [] : grouped.slice(last + 1);
    const isPaused = turn && TURN_OF_U.test(turn.m) && (next?.ts ?? totalMs) - turn.endTs >= PAUSE_AFTER_CROSS_MS;
    return isPaused ? turn.endIdx : crossEndIdx;
  }

  return advancing(
    boundaries.map((boundary) => {
      const endIdx = withWholeTurn(boundary.doneIdx);
      return { ...boundary, endIdx: boundary.kind === 'cross' ? withPausedTurn(endIdx) : endIdx };
    }),
  );
}

/** Runs of one layer that went the long way round, or back and forth. */
function roundaboutRuns(moves: readonly MoveRecord[]): MoveSpan[] {
  const spans: MoveSpan[] = [];
  const layers = moves.map(({ m }) => /^([UDFBLRMESudfblr])2?'?$/.exec(m)?.[1]);
  let [fromIdx, turned, signed] = [0, 0, 0];
  moves.forEach(({ m }, toIdx) => {
    const quarters = m.includes('2') ? 2 : 1;
    turned += quarters;
    signed += m.endsWith("'") ? -quarters : quarters;
    if (layers[toIdx] && layers[toIdx] === layers[toIdx + 1]) return;
    if (layers[toIdx] && turned > Math.min(signed & 3, 4 - (signed & 3))) spans.push({ fromIdx, toIdx });
    [fromIdx, turned, signed] = [toIdx + 1, 0, 0];
  });
  return spans;
}

/** What the reconstruction puts in parentheses. */
export function findLongRunSpans(scramble: string, moves: readonly MoveRecord[]): MoveSpan[] {
  const found = [...(findWastedMoveSpans(scramble, moves)?.spans ?? []), ...roundaboutRuns(moves)];
  const joined: { fromIdx: number; toIdx: number }[] = [];
  for (const { fromIdx, toIdx } of found.sort((a, b) => a.fromIdx - b.fromIdx)) {
    const last = joined.at(-1);
    if (last && fromIdx <= last.toIdx) last.toIdx = Math.max(last.toIdx, toIdx);
    else joined.push({ fromIdx, toIdx });
  }
  return joined;
}
