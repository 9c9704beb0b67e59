/**
 * Writes a recorded solve down as a solver would: a line a step, in the turns of the hands, with a comment and times.
 *
 * Slices are chosen step by step, but where a step ends depends on the slices. So the turns are merged twice: once
 * as a whole, to settle the ends, and then within them.
 */
import { faceMapForRotation, remapMove } from '../../puzzles/cube/remap-moves.ts';
import type { MoveRecord } from '../../records/timer-records.ts';
import type { RotationTrack } from '../gyro/rotation-events.ts';
import { groupFaceTurns, type NetTurn, singleTurns } from '../net-turns.ts';
import { bucketByBoundaries, stageBoundaryTimes } from '../stages/stage-buckets.ts';
import type { ReconInput } from './analysis-protocol.ts';
import type { EmittedRotation, MoveRange, ReconLine, ReconText, StepTimes } from './analysis-results.ts';
import type { CaseLookups } from './cases/case-lookups.ts';
import { labelLines } from './line-labels.ts';
import { insertRotations } from './merging/line-tokens.ts';
import { mergeSliceTurns } from './merging/merge-slices.ts';
import { detectWideMoves, groupInTimeWindows } from './merging/wide-moves.ts';
import { printedTokens } from './printed-tokens.ts';
import { buildStageBoundaries, findLongRunSpans, type MoveSpan, settleBoundaries } from './stage-boundaries.ts';

/** The rotations named for the cube as it is viewed, with those of wide turns marked. */
function markedTrack(
  { core, viewRotation, moves }: ReconInput,
  grouped: readonly NetTurn[],
): RotationTrack | undefined {
  // Without a track the slices have to be judged from the moves alone.
  if (!core) return undefined;
  const faces = faceMapForRotation(viewRotation);
  // A token that cannot be renamed, such as "?", stays as it is, so no event is lost.
  const events = core.events.map((event) => ({ ...event, token: remapMove(event.token, faces) ?? event.token }));
  // A measured track is matched with moves grouped by time, any other with the net turns of faces.
  return detectWideMoves({ ...core, events }, core.frame === 'scramble' ? groupInTimeWindows(moves) : grouped);
}

/**
 * The first merge knows no ends and only serves to settle them; the second respects them and gives
 * the slice count. If there are wasted runs, a third merge keeps their moves as recorded, and that
 * one is printed.
 */
function mergeWithinSteps(input: ReconInput, grouped: readonly NetTurn[], wasted: readonly MoveSpan[]) {
  const { moves, segs, metrics, slots, totalMs } = input;
  const core = markedTrack(input, grouped);
  const turns = singleTurns(moves);
  // Until when z rotations are left out as mere tilts. A measured track has no such limit, and if
  // F2L never ended it is Infinity. Otherwise it is the time of the given move, or of the recorded
  // end of F2L when no index is given.
  const tiltsUntil = (endIdx: number | null | undefined) => {
    if (core?.frame === 'scramble') return undefined;
    return segs.f2lEndIdx == null ? Infinity : moves[endIdx ?? segs.f2lEndIdx]?.ts;
  };

  const merged = mergeSliceTurns(turns, { core, suppressZRotationsThroughMs: tiltsUntil(segs.f2lEndIdx) }).moves;
  const steps = buildStageBoundaries(segs, metrics, slots, moves);
  const boundaries = settleBoundaries(steps, { moves, grouped, merged, totalMs });
  // The limit for tilts is taken again from the settled ends, since the last cross or F2L line may
  // now end later than the segments say.
  const options = {
    core,
    boundaries: new Set(boundaries.map(({ endIdx }) => endIdx)),
    suppressZRotationsThroughMs: tiltsUntil(
      boundaries.findLast(({ kind }) => kind === 'cross' || kind === 'f2l')?.endIdx,
    ),
  };
  const net = mergeSliceTurns(turns, options);
  // The keys are the indices themselves, so a span from 1 to 2 adds 1 and 2.
  const preserveMoves = new Set(wasted.flatMap(({ fromIdx, toIdx }) => [...moves.keys()].slice(fromIdx, toIdx + 1)));
  const written = preserveMoves.size > 0 ? mergeSliceTurns(turns, { ...options, preserveMoves }) : net;
  // Counted from `net` and not from `written`, so that keeping wasted turns apart in the text does
  // not change the count.
  return { boundaries, written, stm: net.moves.length };
}

/** Each turn, and each recorded move that is in no turn as it came. */
function tokensOf(moves: readonly MoveRecord[], turns: readonly NetTurn[]): MoveRange[] {
  // Each token sits at the index of its move, which keeps the order of the log without sorting.
  // Blank moves leave a gap.
  const tokens = moves.map(({ m, ts }, index): MoveRange | undefined =>
    m.trim() ? { token: m.trim(), ts, endTs: ts, startIdx: index, endIdx: index } : undefined,
  );
  for (const { m, ts, endTs, startIdx, endIdx } of turns) {
    // Clears the turn's whole range and puts one token at its start: an M from moves 1 and 2
    // stands at 1 and leaves 2 empty. Ranges must not overlap, or a later turn would wipe out an
    // earlier one.
    tokens.fill(undefined, startIdx, endIdx + 1)[startIdx] = { token: m, ts, endTs, startIdx, endIdx };
  }
  return tokens.filter((token) => token !== undefined);
}

/**
 * A rotation has no move of its own, so it gets an empty range between two. At 450 ms among moves
 * at 0, 300 and 600 it starts at 2 and ends at 1.
 */
function withPlaceInLog(range: MoveRange, moves: readonly MoveRecord[]): MoveRange {
  if (range.startIdx >= 0) return range;
  const earlier = moves.filter(({ ts }) => ts < range.ts).length;
  return { ...range, startIdx: earlier, endIdx: earlier - 1 };
}

/**
 * The whole range must lie in one span. For the empty range of a rotation, min and max give the
 * moves on both sides, so it goes inside the parentheses only when both are wasted in the same
 * run.
 */
function wasteGroupOf({ startIdx, endIdx }: MoveRange, wasted: readonly MoveSpan[]): number | undefined {
  const group = wasted.findIndex(
    ({ fromIdx, toIdx }) => fromIdx <= Math.min(startIdx, endIdx) && Math.max(startIdx, endIdx) <= toIdx,
  );
  return group < 0 ? undefined : group;
}

function printedTiming({ recognitionMs, executionMs, stepMs }: StepTimes): string {
  // Two times are printed only when both parts are known; otherwise the whole step, or nothing if
  // that is unknown too.
  const times = recognitionMs !== undefined && executionMs !== undefined ? [recognitionMs, executionMs] : [stepMs];
  const printed = times.flatMap((ms) => (ms === undefined ? [] : (ms / 1000).toFixed(3))).join('+');
  return printed && ` (${printed})`;
}

function printedLine(line: ReconLine): string {
  return printedTokens(line).join(' ') + (line.label ? ` // ${line.label}${printedTiming(line)}` : '');
}

/**
 * Ends are settled first, since the labels, the rotations and the tokens are all divided by them.
 */
export async function buildReconText(input: ReconInput, cases: CaseLookups): Promise<ReconText> {
  const { moves, physical, viewRotation, totalMs } = input;
  const grouped = groupFaceTurns(moves);
  const wasted = findLongRunSpans(input.scramble, moves);
  const { boundaries, written, stm } = mergeWithinSteps(input, grouped, wasted);
  const labels = await labelLines(input, boundaries, cases);

  const lastIdx = moves.length - 1;
  // Moves after the last end still need a line. With no ends at all the tail holds the whole log,
  // and an empty log has no tail.
  const hasTail = (boundaries.at(-1)?.endIdx ?? -1) < lastIdx;
  // It has no times, and no label either, because labels are made for the boundaries alone.
  const tail = { kind: 'pll', key: 'tail', endIdx: lastIdx, doneIdx: lastIdx } as const;
  const sections = hasTail ? [...boundaries, tail] : boundaries;
  const ends = sections.map(({ endIdx }) => endIdx);
  const rotationsByLine = bucketByBoundaries(written.rotations, stageBoundaryTimes(ends, moves));
  const tokens = tokensOf(moves, written.moves);
  // Filled by insertRotations while the lines are built, so it must be read after them: what is
  // not in it is returned as `rotations`.
  const consumed = new Set<EmittedRotation>();

  const lines = sections
    .map(({ endIdx: toIdx, doneIdx: _, ...step }, place): ReconLine => {
      const fromIdx = (ends[place - 1] ?? -1) + 1;
      // A token belongs to the line in which its first move lies.
      const own = tokens.filter(({ startIdx }) => startIdx >= fromIdx && startIdx <= toIdx);
      const moveRanges = insertRotations(own, rotationsByLine[place]!, consumed).map((range) =>
        withPlaceInLog(range, moves),
      );
      const wasteGroups = moveRanges.map((range) => wasteGroupOf(range, wasted));
      const printed = moveRanges.map(({ token }) => token);
      // Empty lines are filtered out after this step and not before, because `place` also indexes
      // the ends, the rotations and the labels.
      return { ...step, moves: printed, moveRanges, wasteGroups, fromIdx, toIdx, label: labels[place] };
    })
    .filter((line) => line.moves.length > 0);

  const seconds = totalMs / 1000;
  return {
    scramble: physical.scramble,
    inspection: viewRotation,
    lines,
    turns: grouped.length,
    stm,
    seconds,
    tps: seconds > 0 ? grouped.length / seconds : undefined,
    text: [...(viewRotation ? [`${viewRotation} // insp`] : []), ...lines.map(printedLine)].join('\n'),
    rotations: written.rotations.filter((rotation) => !consumed.has(rotation)),
    blindPairs: written.blindPairs,
  };
}
