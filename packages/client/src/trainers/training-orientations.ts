/** In which ways a colour-neutral solver may be holding the cube: those that show the step before the trained one. */
import { type ColorNeutralLevel, colorNeutralOrientations } from '../catalogue/color-neutral.ts';
import { supportsColorNeutralTraining } from '../catalogue/cube-orientations.ts';
import type { FaceletString } from '../puzzles/cube/facelet-cube.ts';
import { rotateFacelets } from '../puzzles/cube/rotate-facelets.ts';
import { isStageSolved, type MaskedStage } from '../puzzles/training/stage-masks.ts';

function previousStage(event: string): MaskedStage | undefined {
  if (event === 'cross') return undefined;
  if (event === 'f2l' || event === 'zbls') return 'cross';
  return event === 'cmll' ? 'sb' : 'f2l';
}

/** Rotations, each beginning with `base`; all of the level where the scrambled cube rules out every one. */
export function colorNeutralTrainingCandidates(
  event: string,
  facelets: FaceletString | undefined,
  base: string,
  level: ColorNeutralLevel,
): string[] {
  if (!facelets || level === 'none' || !supportsColorNeutralTraining(event)) return [base];
  const candidates = colorNeutralOrientations(level).map((rotation) => `${base} ${rotation}`.trim());
  const stage = previousStage(event);
  const kept = candidates.filter((rotation) => !stage || isStageSolved(stage, rotateFacelets(facelets, rotation)));
  return kept.length > 0 ? kept : candidates;
}
