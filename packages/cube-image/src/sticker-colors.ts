/** The colour of every sticker. The mask is laid on before the moves are made, so grey stickers travel like others. */

import { type ColorScheme, CUBE_IMAGE_NAMED_COLORS, expandLetterRuns, TRANSPARENT } from './colors.ts';
import { FACES, type Face, perSticker, stickerIndex } from './cube-faces.ts';
import { invertMoves, parseCubeImageAlg } from './cube-image-alg.ts';
import { FaceTurnModel } from './face-turn-model.ts';
import type { CubeImageOptions } from './options.ts';
import { stageMask } from './stage-mask.ts';

/**
 * One flag per sticker, 6 · n² in all. The turns of `maskAlg` carry the mask itself to other
 * places before any colour is chosen; without a mask they are ignored.
 */
function shownStickers({ cubeSize: n, mask, maskAlg = '' }: CubeImageOptions): readonly boolean[] {
  if (!mask) return new Array<boolean>(6 * n * n).fill(true);
  return new FaceTurnModel(n, stageMask(mask, n).flat()).apply(parseCubeImageAlg(maskAlg, n)).values;
}

/**
 * Colours first, mask second, moves last: the moves carry finished colours, so a masked sticker
 * keeps `maskColor` wherever it lands.
 */
export function computeStickerColors(options: CubeImageOptions): readonly string[] {
  const { cubeSize: n, colorScheme, maskColor, algorithm = '' } = options;
  const base = options.stickerColors ?? FACES.flatMap((face) => perSticker(n, () => colorScheme[face]));
  // The flags set the length, so a short `stickerColors` is filled up with black and surplus
  // entries are dropped.
  const colors = shownStickers(options).map((shown, index) => (shown ? (base[index] ?? 'black') : maskColor));
  // A non-empty `case` wins over `algorithm`. Its inverse is applied, which gives the position
  // that the case's own moves bring back to the starting colours.
  const moves = options.case ? invertMoves(parseCubeImageAlg(options.case, n)) : parseCubeImageAlg(algorithm, n);
  return moves.length > 0 ? new FaceTurnModel(n, colors).apply(moves).values : colors;
}

function faceletColor(letter: string | undefined, scheme: ColorScheme): string {
  // A letter's position in the string is its face number: 'f' stands at 2 and takes `scheme[2]`.
  // Capitals match nothing and end up dark grey, as does a missing letter.
  const face = FACES.find((candidate) => 'urfdlb'[candidate] === letter);
  if (face !== undefined) return scheme[face];
  if (letter === 'o') return 'gray';
  return letter === 't' ? TRANSPARENT : CUBE_IMAGE_NAMED_COLORS.darkGray;
}

/** The options with what they come to: all that drawing a sticker needs. */
export interface ColoredCube extends CubeImageOptions {
  facelets?: readonly string[];
  computedColors: readonly string[];
}

export function colorCube(options: CubeImageOptions): ColoredCube {
  const { facelets, ...rest } = options;
  return {
    ...rest,
    ...(facelets !== undefined && { facelets: typeof facelets === 'string' ? expandLetterRuns(facelets) : facelets }),
    computedColors: computeStickerColors(options),
  };
}

export function stickerColorAt(cube: ColoredCube, face: Face, row: number, column: number): string {
  const index = stickerIndex(cube.cubeSize, face, row, column);
  // Facelets override the computed colours, mask and moves included. Even an empty list does so,
  // and then every sticker is dark grey.
  if (cube.facelets) return faceletColor(cube.facelets[index], cube.colorScheme);
  return cube.computedColors[index] ?? 'black';
}
