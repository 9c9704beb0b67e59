/** In which order the four pairs of the first two layers went in, and what each cost. */
import type { FaceletCube } from '../../puzzles/cube/facelet-cube.ts';
import { isCrossOnD, matchCenters, stickersOf } from '../../puzzles/cube/solve-stages.ts';
import type { MoveRecord, StageSegments } from '../../records/timer-records.ts';
import { groupFaceTurns } from '../net-turns.ts';
import { normalizeReconToCrossFace } from '../stages/cross-face.ts';
import { analyzeCfopStages } from '../stages/stage-segments.ts';
import { faceletStatesAfterMoves } from './cube-states.ts';
import { computeStepTiming, type StepTiming } from './step-timing.ts';

/** With the cross on D. */
export const F2L_SLOTS = Object.freeze([
  { id: 'FR', corner: stickersOf('D2 F8 R6'), edge: stickersOf('F5 R3') },
  { id: 'FL', corner: stickersOf('D0 F6 L8'), edge: stickersOf('F3 L5') },
  { id: 'BR', corner: stickersOf('D8 B6 R8'), edge: stickersOf('R5 B3') },
  { id: 'BL', corner: stickersOf('D6 B8 L6'), edge: stickersOf('B5 L3') },
] as const);

export type SlotId = (typeof F2L_SLOTS)[number]['id'];

/**
 * A pair that never went in has no times at all. A free one has zero time and zero turns, and no
 * end.
 */
export interface SlotStep extends Partial<StepTiming> {
  readonly slot: SlotId;
  /** It was solved when the cross was. */
  readonly free: boolean;
  /**
   * Counts the moves as normalized to the cross face, not as recorded.
   */
  readonly endIdx?: number;
}

export interface SlotOrder {
  readonly slots: readonly SlotStep[];
  readonly segments: StageSegments;
}

/**
 * A slot counts only when both its corner and its edge match the centres. The ids come in the
 * order of `F2L_SLOTS`, not in that of solving.
 */
export const solvedSlots = (cube: FaceletCube): SlotId[] =>
  F2L_SLOTS.filter(({ corner, edge }) => matchCenters(cube, corner) && matchCenters(cube, edge)).map(({ id }) => id);

/** Pairs come apart for a moment in every insertion. Only before such a pause was one really made again. */
const REMADE_PAUSE_MS = 900;

interface F2lPhase {
  readonly states: readonly FaceletCube[];
  readonly crossEndIdx: number;
  readonly lastIdx: number;
  readonly pauseAfter: (index: number) => number;
}

/** The move that ends each slot that was not free, as far as they were solved. */
function findSlotEnds({ states, crossEndIdx, lastIdx, pauseAfter }: F2lPhase, free: readonly SlotId[]) {
  const ends = new Map<SlotId, number>();
  // The free slots, and later those that were in before the latest gain. A pair made again may not
  // cost any of them.
  const settled = new Set(free);
  let latest: SlotId[] = [];
  let mostSolved = free.length;
  let isBroken = false;
  for (let index = crossEndIdx + 1; index <= lastIdx; index++) {
    const cube = states[index + 1]!;
    const solved = solvedSlots(cube);
    // A lower count marks a pair as taken apart, and the mark stays through short pauses until an
    // end is recorded.
    if (solved.length < mostSolved) isBroken = true;
    if (solved.length < mostSolved || !isCrossOnD(cube)) continue;
    if (solved.length > mostSolved) {
      for (const slot of latest) settled.add(slot);
      mostSolved = solved.length;
    } else {
      // The count is back where it was. The end moves only if a pair had come apart, each settled
      // slot still stands and a rest of at least 900 ms follows. A pair that is in at move 3,
      // comes out and is back at move 9 keeps 3 when 500 ms follow, and gets 9 when 1000 ms do.
      const keepsSettled = [...settled].every((slot) => solved.includes(slot));
      if (!isBroken || !keepsSettled || pauseAfter(index) < REMADE_PAUSE_MS) continue;
      // The slot now solved may differ from the one before, so the old ends go first.
      for (const slot of latest) ends.delete(slot);
    }
    latest = solved.filter((slot) => !settled.has(slot));
    for (const slot of latest) ends.set(slot, index);
    isBroken = false;
  }
  return ends;
}

/** Free slots first, unsolved ones last; nothing before the cross is complete. */
export function computeF2lSlotOrder(
  recordedScramble: string,
  recordedMoves: readonly MoveRecord[],
  totalMs: number,
  knownSegments?: StageSegments,
): SlotOrder | undefined {
  const { scramble, moves } = normalizeReconToCrossFace(recordedScramble, recordedMoves);
  // Known segments are used as they are, so their indices must count the normalized moves.
  const segments = knownSegments ?? analyzeCfopStages(scramble, moves, totalMs);
  const crossEndIdx = segments?.crossEndIdx;
  if (!segments || crossEndIdx == null || crossEndIdx >= moves.length) return undefined;

  const states = faceletStatesAfterMoves(scramble, moves);
  const free = solvedSlots(states[crossEndIdx + 1]!);
  const lastIdx = Math.min(segments.f2lEndIdx ?? moves.length, moves.length - 1);
  const pauseAfter = (index: number) => (moves[index + 1]?.ts ?? totalMs) - moves[index]!.ts;
  const ends = findSlotEnds({ states, crossEndIdx, lastIdx, pauseAfter }, free);
  // Two pairs that go in with one move have the same rank, and the stable sort leaves them in the
  // order of `F2L_SLOTS`.
  const rank = (slot: SlotId) => (free.includes(slot) ? -1 : (ends.get(slot) ?? moves.length));
  const order = F2L_SLOTS.map(({ id }) => id).sort((a, b) => rank(a) - rank(b));

  const turns = groupFaceTurns(moves);
  // Advances only past slots that have an end, in sorted order, so each is timed from the one
  // before it and the first from the cross.
  let previousEndIdx = crossEndIdx;
  const slots = order.map((slot): SlotStep => {
    const previousMs = moves[Math.max(0, previousEndIdx)]!.ts;
    if (free.includes(slot)) return { slot, free: true, stepMs: 0, turns: 0, cumulativeMs: previousMs };
    const endIdx = ends.get(slot);
    if (endIdx === undefined) return { slot, free: false };
    const timing = computeStepTiming(moves, turns, previousEndIdx, previousMs, endIdx);
    previousEndIdx = endIdx;
    return { slot, free: false, endIdx, ...timing };
  });
  return { slots, segments };
}
