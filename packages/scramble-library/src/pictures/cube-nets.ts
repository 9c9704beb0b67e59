/** Cubes and mirror blocks as a cross of faces: U above the row L F R B, D below it. */

import { ctxDrawPolygon, SVG, type Transform } from '../drawing.ts';
import type { Point } from '../polyhedra/space.ts';
import { type CubeFace, forEachSticker, type StickerState, stickerPlace } from './cube-stickers.ts';
import type { Palette } from './palette.ts';
import { rectangle } from './shapes.ts';

const stickerWidth = 30;

export const emptyCubeNet = (size: number): SVG =>
  new SVG(stickerWidth * ((39 * size) / 9 + 0.2), stickerWidth * ((29 * size) / 9 + 0.2));

/** From a face's own stickers to the net. */
export const ontoCubeNet = (size: number, { column, row }: CubeFace): Transform => [
  stickerWidth,
  (10 * size * column) / 9 + 0.1,
  (10 * size * row) / 9 + 0.1,
];

export function cubeNet(size: number, state: StickerState, palette: Palette): SVG {
  const picture = emptyCubeNet(size);
  forEachSticker(size, (face, column, row) => {
    const colour = palette(state(stickerPlace(size, face, column, row)));
    ctxDrawPolygon(picture, colour, rectangle(column, row), ontoCubeNet(size, face));
  });
  return picture;
}

/** How much thicker than a sticker the layer at each face is. */
const overhang: Readonly<Record<string, number>> = { D: 0.45, L: 0.15, B: 0.3, U: -0.45, R: -0.15, F: -0.3 };

export function mirrorBlocksNet(state: StickerState, palette: Palette): SVG {
  const size = 3;
  const picture = new SVG(stickerWidth * (4 * size + 4.2), stickerWidth * (3 * size + 3.2));
  forEachSticker(size, (face, column, row) => {
    const place = stickerPlace(size, face, column, row);
    // At the border of a face, the piece's sticker round the corner tells how far the piece stands out.
    const towards = (way: Point) =>
      place.inprod(way) === size - 1 ? overhang[state(place.add(way).minus(face.normal))]! : 0;
    const outline = rectangle(
      column - towards(face.right.scalar(-1)),
      row - towards(face.down.scalar(-1)),
      column + 1 + towards(face.right),
      row + 1 + towards(face.down),
    );
    const shift = (cell: number) => cell * (size + 1) + 0.6;
    ctxDrawPolygon(picture, palette(state(place)), outline, [stickerWidth, shift(face.column), shift(face.row)]);
  });
  return picture;
}
