/**
 * Cuts a recorded 3x3x3 solve into cross, F2L, OLL and PLL: what is stored with the solve.
 *
 * A stage ends when it is first complete, whatever is broken later. A turn counts in the stage in which it begins.
 */
import { type FaceletCube, faceletCubeFromScramble } from '../../puzzles/cube/facelet-cube.ts';
import { applyMoveText, CROSS_TO_D_ROTATION } from '../../puzzles/cube/solve-stages.ts';
import { recognizeOllCase, recognizePllCase } from '../../puzzles/training/case-recognition.ts';
import { OLL_CASES } from '../../puzzles/training/oll-pll-cases.ts';
import type { MoveRecord, SolveList, SolveRecord, StageSegments } from '../../records/timer-records.ts';
import { groupFaceTurns, isFaceTurn } from '../net-turns.ts';
import { meanOf } from '../turn-metrics.ts';
import { StageFollower } from './stage-follower.ts';

export const THREE_BY_THREE_STAGE_EVENTS: ReadonlySet<string> = new Set([
  ...['333', '333oh', '333fm', '333mr', 'cross', 'f2l', 'll', 'oll', 'pll', 'coll', 'cmll', 'zbll', 'eg1', 'eg2'],
  ...['custom', 'cll', 'ell', 'eocp', '2gll', 'ollcp', 'zzll', 'zbls'],
]);

export interface RecordedSolve extends Pick<SolveRecord, 'event' | 'scramble' | 'timeMs'> {
  readonly moves?: readonly MoveRecord[] | undefined;
}

/** "OLL 27 (Sune)" or "OLL skip". */
export function ollCaseLabel(cube: FaceletCube): string | undefined {
  const found = recognizeOllCase(cube)?.case;
  if (found === 'skip') return 'OLL skip';
  const name = OLL_CASES.find(({ id }) => id === found)?.name;
  return name ? `${found} (${name})` : found;
}

/** "PLL T" or "PLL skip". */
export function pllCaseLabel(cube: FaceletCube): string | undefined {
  const found = recognizePllCase(cube);
  return found && `PLL ${found.case}`;
}

/** The first case that is named has the tables of all cases built: some milliseconds that a stop should not pay. */
export function prepareCaseLabels(): void {
  ollCaseLabel(faceletCubeFromScramble(3, 'R'));
  pllCaseLabel(faceletCubeFromScramble(3, 'U'));
}

const between = (from: number | undefined, to: number | undefined): number | null =>
  from === undefined || to === undefined ? null : Math.max(0, to - from);

export function analyzeCfopStages(
  scramble: string,
  moves: readonly MoveRecord[],
  timeMs: number,
): StageSegments | undefined {
  if (moves.length === 0) return undefined;
  const { crossFace, ends } = new StageFollower(scramble).follow(moves).progress();
  const [cross, f2l, oll, solved] = ends;
  const solvedMs = solved && Math.max(solved.ts, timeMs);
  const crossDown = (cube: FaceletCube) => applyMoveText(cube, CROSS_TO_D_ROTATION[crossFace ?? 'D']);

  const faceTurns = groupFaceTurns(moves).filter(({ m }) => isFaceTurn(m));
  const turnsOf = (stage: number): number | null => {
    const end = ends[stage];
    if (!end) return null;
    const [after, through] = [ends[stage - 1]?.index ?? -1, stage === 3 ? moves.length : end.index];
    return faceTurns.filter(({ startIdx }) => startIdx > after && startIdx <= through).length;
  };

  return {
    crossDoneMs: cross?.ts ?? null,
    f2lDoneMs: f2l?.ts ?? null,
    ollDoneMs: oll?.ts ?? null,
    solvedMs: solvedMs ?? null,
    crossMs: between(0, cross?.ts),
    f2lMs: between(cross?.ts, f2l?.ts),
    ollMs: between(f2l?.ts, oll?.ts),
    pllMs: between(oll?.ts, solvedMs),
    crossHtm: turnsOf(0),
    f2lHtm: turnsOf(1),
    ollHtm: turnsOf(2),
    pllHtm: turnsOf(3),
    crossEndIdx: cross?.index ?? null,
    f2lEndIdx: f2l?.index ?? null,
    ollEndIdx: oll?.index ?? null,
    solvedEndIdx: solved?.index ?? null,
    crossSide: crossFace ? `${crossFace}-cross` : null,
    // What the scramble left oriented was not skipped.
    ollCase: oll?.index === -1 ? null : ((f2l && ollCaseLabel(crossDown(f2l.cube))) ?? null),
    pllCase: (oll && pllCaseLabel(crossDown(oll.cube))) ?? null,
  };
}

export const isAnalysable = ({ event, moves }: RecordedSolve): boolean =>
  THREE_BY_THREE_STAGE_EVENTS.has(event) && moves !== undefined && moves.length > 0;

/** Never fails: a solve is worth keeping without its stages. */
export function computeStageSegments(solve: RecordedSolve): StageSegments | undefined {
  if (!isAnalysable(solve)) return undefined;
  try {
    const segments = analyzeCfopStages(solve.scramble, solve.moves!, solve.timeMs)!;
    // A stored index names a move, and no move ended a stage that the scramble left complete.
    for (const field of ['crossEndIdx', 'f2lEndIdx', 'ollEndIdx'] as const)
      if (segments[field] === -1) segments[field] = null;
    return segments;
  } catch (error) {
    console.warn('[recon] stage analysis failed:', error);
    return undefined;
  }
}

const COMPARED_FIELDS = [
  ...(['crossDoneMs', 'f2lDoneMs', 'ollDoneMs', 'solvedMs', 'crossMs', 'f2lMs', 'ollMs', 'pllMs'] as const),
  ...(['crossHtm', 'f2lHtm', 'ollHtm', 'pllHtm', 'crossSide', 'ollCase', 'pllCase'] as const),
];

/** The end indices don't count: older records lack them. */
export const stageSegmentsEqual = (a: StageSegments | undefined, b: StageSegments | undefined): boolean =>
  a && b ? COMPARED_FIELDS.every((field) => a[field] === b[field]) : a === b;

type StageDurationField = 'crossMs' | 'f2lMs' | 'ollMs' | 'pllMs';

export interface StageAverages extends Readonly<Record<StageDurationField, number | undefined>> {
  readonly sampleSize: number;
}

/** Over the last `n` analysed solves that are no DNF; over all of them for 0. */
export function averageStageTimes(solves: SolveList, n: number): StageAverages {
  const sample = solves
    .filter(({ penalty, stageSegments }) => penalty !== 'DNF' && stageSegments)
    .sort((a, b) => a.ts - b.ts)
    .slice(-n);
  const mean = (field: StageDurationField) =>
    meanOf(sample.flatMap(({ stageSegments }) => stageSegments![field] ?? []));
  return {
    crossMs: mean('crossMs'),
    f2lMs: mean('f2lMs'),
    ollMs: mean('ollMs'),
    pllMs: mean('pllMs'),
    sampleSize: sample.length,
  };
}
