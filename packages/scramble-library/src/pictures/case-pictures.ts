/** The small pictures of training cases, each from a text of one letter a sticker. */

import { ctxDrawPolygon, ctxRotate, type PointList, SVG, type Transform } from '../drawing.ts';
import type { Palette } from './palette.ts';
import { triangleHeight as h, rectangle } from './shapes.ts';

/** From one place of the top face to another, counted row by row. */
export type Arrow = readonly [from: number, to: number];

/** A column and a row of the top face, also between two. */
export type GridPoint = readonly [x: number, y: number];

/** By the number of letters. */
const sizes: Readonly<Record<number, number>> = { 12: 2, 32: 4 };

/** The top face, then the upper row of the front, right, back and left. Twelve letters make a 2x2x2, 32 a 4x4x4. */
export function lastLayerPicture(
  letters: string,
  arrows: readonly (Arrow | readonly [from: GridPoint, to: GridPoint])[],
  palette: Palette,
): SVG {
  const size = sizes[letters.length] ?? 3;
  const cellWidth = 50;
  const picture = new SVG(cellWidth * (size + 1.2), cellWidth * (size + 1.2));
  const half = size / 2;
  const aboutMiddle: Transform = [cellWidth, half + 0.6, half + 0.6];
  const cellOf = (place: number) => [place % size, Math.floor(place / size)] as const;

  for (let place = 0; place < size * size; place++) {
    ctxDrawPolygon(picture, palette(letters[place]), rectangle(...cellOf(place)), [cellWidth, 0.6, 0.6]);
  }
  for (let place = 0; place < 4 * size; place++) {
    const [column, side] = cellOf(place);
    const [left, right] = [column - half, column + 1 - half];
    const outline: PointList = [
      [left, right, 0.9 * right, 0.9 * left],
      [0.05, 0.05, 0.5, 0.5].map((out) => half + out),
    ];
    ctxDrawPolygon(
      picture,
      palette(letters[size * size + place]),
      ctxRotate(outline, (-side * Math.PI) / 2),
      aboutMiddle,
    );
  }
  for (const [from, to] of arrows) {
    const [[x, y], [toX, toY]] = [from, to].map((end) => (typeof end === 'number' ? cellOf(end) : end)) as [
      GridPoint,
      GridPoint,
    ];
    const tip = Math.hypot(toX - x, toY - y) - 0.1;
    const outline: PointList = [
      [0.2, tip - 0.3, tip - 0.3, tip, tip - 0.3, tip - 0.3, 0.2],
      [0.04, 0.04, 0.15, 0, -0.15, -0.04, -0.04],
    ];
    ctxDrawPolygon(picture, '#000', ctxRotate(outline, Math.atan2(toY - y, toX - x)), [cellWidth, x + 1.1, y + 1.1]);
  }
  return picture;
}

const isometricFaces: readonly Transform[] = [
  [20 * h, -20 * h, 61 * h, 10, 10, 0],
  [20 * h, 0, 62 * h, -10, 20, 61.5],
  [20 * h, 0, 0, 10, 20, 31.5],
];

/** The top, right and front of a 3x3x3, each row by row. */
export function threeFacePicture(letters: string, palette: Palette): SVG {
  const picture = new SVG(122 * h, 121.5);
  isometricFaces.forEach((transform, face) => {
    for (let i = 0; i < 9; i++) {
      ctxDrawPolygon(picture, palette(letters[9 * face + i]), rectangle(i % 3, Math.floor(i / 3)), transform);
    }
  });
  return picture;
}

/** A Pyraminx from above its tip: row by row from there, and in each row the front, right and left face. */
export function pyraminxTipPicture(letters: string, palette: Palette): SVG {
  const middle = 60 * h;
  const [rowDepth, halfBase] = [10 * h, 15];
  const picture = new SVG(2 * middle, 2 * middle);
  let next = 0;
  for (let row = 0; row < 3; row++) {
    for (let face = 0; face < 3; face++) {
      for (let place = 0; place <= 2 * row; place++) {
        const [point, base] = place % 2 ? [row + 1, row] : [row, row + 1];
        const outline: PointList = [
          [0, 1, -1].map((side) => (place - row + side) * halfBase),
          [point, base, base].map((line) => line * rowDepth),
        ];
        ctxDrawPolygon(picture, palette(letters[next++]), ctxRotate(outline, (face * 4 * Math.PI) / 3), [
          1,
          middle,
          middle,
        ]);
      }
    }
  }
  return picture;
}
