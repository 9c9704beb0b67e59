import { renderCubeImage } from '@tavrinel/cube-image/render-cube-image.ts';
import type { TrainerCase } from '../../puzzles/training/trainer-case.ts';
import type { CaseKind } from './case-groups.ts';

const pictures = new WeakMap<TrainerCase, string>();

/** The last layer from above, as SVG text; an OLL shows only the stickers that belong on top. */
export function casePicture(kind: CaseKind, trainerCase: TrainerCase): string {
  const picture =
    pictures.get(trainerCase) ??
    renderCubeImage({ view: 'plan', mask: kind === 'oll' ? 'oll' : 'll', case: trainerCase.solutionAlg });
  pictures.set(trainerCase, picture);
  return picture;
}
