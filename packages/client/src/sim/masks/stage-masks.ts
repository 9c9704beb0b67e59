/** The stage masks of the flat pictures, for cubes in 3D. */
import { type StageMask, stageMask } from '@tavrinel/cube-image/stage-mask.ts';
import { cellCoordinates, NET_FACE_ORDER, netIndexOf } from '../cube/cube-grid.ts';
import { FACE } from '../define.ts';
import { FM_DIM, FM_IGNORED, FM_REGULAR, type StickeringMaskFn } from './facelet-codes.ts';
import { orientationXform } from './orientation-xform.ts';

export function cubeImageStageMaskFn(order: number, name: string, orientation = ''): StickeringMaskFn | undefined {
  let mask: StageMask;
  try {
    mask = stageMask(name, order);
  } catch {
    // This order has no mask of that name.
    return undefined;
  }
  const { map, facePerm } = orientationXform(orientation);
  const last = order - 1;
  return (initial, ownFace) => {
    const face = facePerm[ownFace]!;
    const index = netIndexOf(...map(...cellCoordinates(initial, order), last), face, last, order);
    if (!mask[NET_FACE_ORDER[face]!]![index]) return FM_IGNORED;
    const isCentre = [Math.floor(index / order), index % order].every((line) => line > 0 && line < last);
    if (name !== 'fl' || !isCentre || face === FACE.D) return FM_REGULAR;
    // Beside the first layer, centres only tell the way.
    if (face !== FACE.U) return FM_DIM;
    return ownFace === FACE.U ? FM_REGULAR : FM_IGNORED;
  };
}

export function resolveStageMaskFn(order: number, name: string, orientation = ''): StickeringMaskFn | undefined {
  return name && name !== 'full' ? cubeImageStageMaskFn(order, name, orientation) : undefined;
}
