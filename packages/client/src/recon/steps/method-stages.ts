/** The stages of a solve by Roux or ZZ. A stage that is reached finishes all before it. */
import type { LocalizedText } from '../../base/localized-text.ts';
import { type FaceletCube, type FaceletString, toFaceletString } from '../../puzzles/cube/facelet-cube.ts';
import { faceletsToCubie } from '../../puzzles/cube/facelet-cubies.ts';
import { matchCenters, stickersOf } from '../../puzzles/cube/solve-stages.ts';
import { type MaskedStage, matchesStageMask } from '../../puzzles/training/stage-masks.ts';
import type { MoveRecord } from '../../records/timer-records.ts';
import type { ReconLine } from '../analysis/analysis-results.ts';
import { faceletStatesAfterMoves } from './cube-states.ts';
import { CFOP_STEPS, type TimedStep, timeSteps } from './step-timing.ts';

export type ReconMethodId = 'cfop' | 'roux' | 'zz';

/**
 * `done` gets one state in two forms, so that each test reads the one it needs and the string is
 * made once per state.
 */
interface StageDefinition extends LocalizedText {
  readonly key: string;
  readonly done: (cube: FaceletCube, facelets: FaceletString) => boolean;
}

export interface ReconMethod extends LocalizedText {
  readonly id: ReconMethodId;
  /** None for CFOP, which has an analysis of its own. */
  readonly stages: readonly StageDefinition[];
}

export interface MethodStage extends LocalizedText, TimedStep {
  readonly key: string;
  readonly endIdx: number | undefined;
}

export interface MethodWalk {
  readonly method: ReconMethod;
  readonly stages: readonly MethodStage[];
}

/**
 * Both stickers of the front and the back edge on the bottom, so an edge that is in place but
 * flipped does not pass.
 */
const LINE_STICKERS = stickersOf('D1 D7 F7 B7');
const isEoLineSolved = (cube: FaceletCube): boolean => matchCenters(cube, LINE_STICKERS);
const areEdgesOriented = (facelets: FaceletString): boolean => !faceletsToCubie(facelets).eo.includes(1);

const shows = (mask: MaskedStage) => (_: FaceletCube, facelets: FaceletString) => matchesStageMask(mask, facelets);

/**
 * The position of a stage matters twice: it decides which stages a later one closes, and which
 * CFOP colour its line gets.
 */
export const RECON_METHODS: readonly ReconMethod[] = Object.freeze([
  { id: 'cfop', zh: 'CFOP', en: 'CFOP', stages: [] },
  {
    id: 'roux',
    zh: 'Roux',
    en: 'Roux',
    stages: [
      { key: 'fb', zh: 'FB', en: 'FB', done: shows('fb') },
      { key: 'sb', zh: 'SB', en: 'SB', done: shows('sb') },
      { key: 'cmll', zh: 'CMLL', en: 'CMLL', done: shows('cmll') },
      { key: 'lse', zh: 'LSE', en: 'LSE', done: shows('solved') },
    ],
  },
  {
    id: 'zz',
    zh: 'ZZ',
    en: 'ZZ',
    stages: [
      {
        key: 'eoline',
        zh: 'EOLine',
        en: 'EOLine',
        done: (cube, text) => isEoLineSolved(cube) && areEdgesOriented(text),
      },
      { key: 'zzleft', zh: '左块', en: 'Left block', done: shows('fb') },
      { key: 'zzright', zh: '右块', en: 'Right block', done: shows('sb') },
      { key: 'll', zh: '顶层', en: 'Last layer', done: shows('solved') },
    ],
  },
]);

/**
 * Walks the states until the last stage is reached. CFOP has no stages here and gives an empty
 * walk, while an empty log gives none.
 */
export function splitByMethodStages(
  methodId: ReconMethodId,
  scramble: string,
  moves: readonly MoveRecord[],
): MethodWalk | undefined {
  if (moves.length === 0) return undefined;
  const method = RECON_METHODS.find(({ id }) => id === methodId)!;
  const ends: number[] = [];
  // Dropping the scrambled state makes `index` the move that led to `cube`. A stage that the
  // scramble had already solved therefore ends at move 0.
  for (const [index, cube] of faceletStatesAfterMoves(scramble, moves).slice(1).entries()) {
    if (ends.length === method.stages.length) break;
    const facelets = toFaceletString(cube);
    // Searching from the end finds the furthest stage that now shows. Stages already ended are not
    // tested again, though later moves may break them.
    const reached = method.stages.findLastIndex(({ done }, stage) => stage >= ends.length && done(cube, facelets));
    // Stages passed over get the same end. If move 0 solves the cube in ZZ, `ends` becomes 0, 0,
    // 0, 0, and `timeSteps` marks the last three as skipped.
    while (ends.length <= reached) ends.push(index);
  }
  // `timed` is only as long as `ends`, so stages never reached fall back to having no times.
  const timed = timeSteps(moves, ends);
  const stages = method.stages.map(({ key, zh, en }, stage) => ({
    ...{ key, zh, en, endIdx: ends[stage] },
    ...(timed[stage] ?? { skipped: false }),
  }));
  return { method, stages };
}

/** A line for each stage that has moves, as they were recorded. Its kind only gives it a colour. */
export function buildMethodStageLines(
  methodId: ReconMethodId,
  walk: MethodWalk | undefined,
  moves: readonly MoveRecord[],
  isChinese: boolean,
): ReconLine[] {
  if (methodId === 'cfop' || !walk) return [];
  const ranges = moves.map(({ m, ts }, index) => ({ token: m, ts, endTs: ts, startIdx: index, endIdx: index }));
  const lines: ReconLine[] = [];
  walk.stages.forEach(({ key, zh, en, endIdx: toIdx, recognitionMs, executionMs, stepMs }, position) => {
    // Counts from the last line, not from the last stage. After a line that ends at 0, a stage
    // that also ends at 0 would begin at 1, so it gets no line.
    const fromIdx = (lines.at(-1)?.toIdx ?? -1) + 1;
    if (toIdx === undefined || toIdx < fromIdx) return;
    const moveRanges = ranges.slice(fromIdx, toIdx + 1);
    lines.push({
      ...{ kind: CFOP_STEPS[position] ?? 'pll', key, label: isChinese ? zh : en },
      ...{ moves: moveRanges.map(({ token }) => token), moveRanges, fromIdx, toIdx },
      ...{ recognitionMs, executionMs, stepMs },
    });
  });
  // Moves after the last stage that was reached are in no line.
  return lines;
}
