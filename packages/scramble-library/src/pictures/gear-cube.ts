/**
 * The gear cube: a 3x3x3 whose edges are gears of six teeth, three of them on either face.
 *
 * One step is a half turn of a face. The layer under it follows by a quarter, and its gears roll by five teeth.
 */

import { identityPerm, type Permutation, permMult } from '@tavrinel/puzzle-math/groups/permutation-product.ts';
import { ctxDrawPolygon, ctxRotate, ctxTransform, type PointList, type SVG } from '../drawing.ts';
import type { Point } from '../polyhedra/space.ts';
import { emptyCubeNet, ontoCubeNet } from './cube-nets.ts';
import { cubeFace, placeKey, quarterTurn, stickerPlace } from './cube-stickers.ts';
import type { Palette } from './palette.ts';
import { rectangle, triangleHeight } from './shapes.ts';

const faceOrder = 'URFDLB';
const stickersOfFace = 17;
/** Column and row of the corners and the centre. The teeth follow, gear by gear, clockwise from the top. */
const squares = [
  [0, 0],
  [2, 0],
  [0, 2],
  [2, 2],
  [1, 1],
] as const;

/** Teeth −1, 0 and 1 of a face go clockwise round their gear. */
const toothPlace = (normal: Point, edge: Point, tooth: number) =>
  normal
    .scalar(3)
    .add(edge, 2)
    .add(normal.outprod(edge), tooth / 2);

/** Each sticker's place, and where rolling takes it: five teeth on is one tooth back, which is clockwise. */
function gearStickers(): { place: Point; rolled: Point }[] {
  return [...faceOrder].map(cubeFace).flatMap((face) => {
    const { normal, right, down } = face;
    const still = squares.map(([column, row]) => stickerPlace(3, face, column, row));
    const teeth = [down.scalar(-1), right, down, right.scalar(-1)].flatMap((edge) =>
      [-1, 0, 1].map((tooth) => ({
        place: toothPlace(normal, edge, tooth),
        rolled: tooth < 1 ? toothPlace(normal, edge, tooth + 1) : toothPlace(edge, normal, -1),
      })),
    );
    return [...still.map((place) => ({ place, rolled: place })), ...teeth];
  });
}

/** Where one step of a face takes each sticker. */
export function gearStep(letter: string): Permutation {
  const stickers = gearStickers();
  const indexAt = new Map(stickers.map(({ place }, index) => [placeKey(place), index]));
  const { normal } = cubeFace(letter);
  return stickers.map(({ place, rolled }, index) => {
    const height = normal.inprod(place);
    if (height < -1) return index;
    return indexAt.get(placeKey(quarterTurn(height > 1 ? quarterTurn(place, normal) : rolled, normal)))!;
  });
}

/** The top gear, about the middle of its face: whole, then its last tooth and what that leaves. */
const gearSquare = rectangle(-0.5, -1.5);
const lastTooth: PointList = [
  [0, -0.5, -0.5],
  [-1.5, -1.5, triangleHeight - 1.5],
];
const otherTeeth: PointList = [
  [0, -0.5, -0.5, 0.5, 0.5],
  [-1.5, triangleHeight - 1.5, -0.5, -0.5, -1.5],
];

export function gearCubeNet(scramble: string, palette: Palette): SVG {
  const steps = new Map([...'URF'].map((letter) => [letter, gearStep(letter)]));
  let places = identityPerm(faceOrder.length * stickersOfFace);
  for (const token of scramble.split(/\s+/)) {
    const [, letter, amount = 1, mark] = /^([URF])([2-6])?('?)$/.exec(token) ?? [];
    if (!letter) continue;
    for (let left = mark ? 12 - Number(amount) : Number(amount); left > 0; left--)
      places = permMult(places, steps.get(letter)!);
  }

  const picture = emptyCubeNet(3);
  [...faceOrder].forEach((letter, face) => {
    const letterAt = (sticker: number) =>
      faceOrder[Math.floor(places.indexOf(face * stickersOfFace + sticker) / stickersOfFace)];
    const draw = (from: string | undefined, outline: PointList) =>
      ctxDrawPolygon(picture, palette(from), outline, ontoCubeNet(3, cubeFace(letter)));
    for (const [sticker, [column, row]] of squares.entries()) draw(letterAt(sticker), rectangle(column, row));
    for (let gear = 0; gear < 4; gear++) {
      const [first, middle, last] = [5, 6, 7].map((sticker) => letterAt(sticker + 3 * gear));
      const mirror = last === middle ? -1 : 1;
      const placed = (outline: PointList) =>
        ctxTransform(ctxRotate(ctxTransform(outline, [mirror, 0, 0, 0, 1, 0]), (gear * Math.PI) / 2), [1, 1.5, 1.5]);
      draw(middle, placed(first === last ? gearSquare : otherTeeth));
      if (first !== last) draw(last === middle ? first : last, placed(lastTooth));
    }
  });
  return picture;
}
