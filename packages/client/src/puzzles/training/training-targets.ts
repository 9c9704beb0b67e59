/** Where the attempt of a training event ends, for the events that stop short of the solved cube. */

import { CORNER_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import type { FaceletString } from '../cube/facelet-cube.ts';
import { rotateFacelets } from '../cube/rotate-facelets.ts';
import { isStageSolved, type MaskedStage } from './stage-masks.ts';

/** "eocp" has no mask: two layers, the top edges oriented, and the top corners in their order however twisted. */
export type TrainingTarget = MaskedStage | 'eocp';

const targets: ReadonlyMap<string, TrainingTarget> = new Map([
  ['cross', 'cross'],
  ['f2l', 'f2l'],
  ['oll', 'oll'],
  ['coll', 'cpll'],
  ['ollcp', 'cpll'],
  ['zbls', 'eoll'],
  ['cmll', 'cmll'],
  ['cll', 'cll'],
  ['eocp', 'eocp'],
]);

export const trainingTargetStage = (event: string): TrainingTarget | undefined => targets.get(event);

const centerOf = (facelet: number) => facelet - (facelet % 9) + 4;

/** Whether some turn of U brings every top corner between its centres. */
function areTopCornersInOrder(facelets: FaceletString): boolean {
  const colorsAt = (places: readonly number[]) =>
    places
      .map((place) => facelets[place])
      .sort()
      .join('');
  const corners = CORNER_FACELETS.slice(0, 4);
  const shown = corners.map(colorsAt);
  const wanted = corners.map((corner) => colorsAt(corner.map(centerOf)));
  return [0, 1, 2, 3].some((turns) => shown.every((colors, place) => colors === wanted[(place + turns) % 4]));
}

/** Asks the cube as it is held after the rotation, and in no other way. */
export function isTrainingTargetReached(event: string, facelets: FaceletString, rotation: string): boolean {
  const stage = trainingTargetStage(event);
  if (!stage) return false;
  const held = rotateFacelets(facelets, rotation);
  return stage === 'eocp' ? isStageSolved('eoll', held) && areTopCornersInOrder(held) : isStageSolved(stage, held);
}
