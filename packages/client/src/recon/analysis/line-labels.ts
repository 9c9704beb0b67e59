/** Finds for each line of a reconstruction the two cubes that tell what it did, and takes the best comment on them. */
import type { CubeFace } from '../../base/cube-colors.ts';
import type { FaceletCube } from '../../puzzles/cube/facelet-cube.ts';
import { groupFaceTurns } from '../net-turns.ts';
import { faceletStatesAfterMoves } from '../steps/cube-states.ts';
import { stepTurnTokens } from '../steps/step-timing.ts';
import type { ReconInput } from './analysis-protocol.ts';
import type { CaseLookups } from './cases/case-lookups.ts';
import { isReached, recognizeCfopStage } from './cfop-recognition.ts';
import type { StageBoundary } from './stage-boundaries.ts';
import { buildStepLabels } from './step-labels.ts';

/** All lines at once, so that a slow server is waited for once. */
export function labelLines(
  { physical: { scramble, moves }, segs }: ReconInput,
  boundaries: readonly StageBoundary[],
  cases: CaseLookups,
): Promise<(string | undefined)[]> {
  const states = faceletStatesAfterMoves(scramble, moves);
  const cubeAfter = (index = -1) => states[index + 1]!;
  const crossFace = (segs.crossSide?.[0] ?? 'D') as CubeFace;
  const isAtStage = (cube: FaceletCube) => isReached(recognizeCfopStage(cube, crossFace).stage);
  const turns = groupFaceTurns(moves);

  function cubesOf(place: number): [before: FaceletCube, after: FaceletCube] {
    const [{ kind, endIdx, doneIdx }, previous] = [boundaries[place]!, boundaries[place - 1]];
    // A case is only seen at the very move that ends a step.
    if (kind === 'oll' || kind === 'pll') return [cubeAfter(previous?.doneIdx), cubeAfter(doneIdx)];
    // The line before may have run on into this one, and left the cube at no stage.
    const start = cubeAfter(previous?.endIdx);
    return [isAtStage(start) ? start : cubeAfter(previous?.doneIdx), cubeAfter(endIdx)];
  }

  return Promise.all(
    boundaries.map(async ({ key, endIdx }, place) => {
      try {
        const fromIdx = (boundaries[place - 1]?.endIdx ?? -1) + 1;
        const [prevPattern, currPattern] = cubesOf(place);
        const tokens = stepTurnTokens(moves, turns, fromIdx, endIdx);
        const earlier = moves.slice(0, fromIdx).map(({ m }) => m);
        const texts = { lineMovesText: tokens.join(' '), prevMovesText: earlier.join(' ') };
        const line = { crossFace, prevPattern, currPattern, ...texts, moveCount: tokens.length, explicit: true };
        const [best] = await buildStepLabels(line, cases);
        return best?.replace(/^\/\/\s*/, '').replace(/^EPLL-/, 'PLL-');
      } catch (error) {
        console.warn('[recon-text] label failed for', key, error);
        return undefined;
      }
    }),
  );
}
