/**
 * Cubes of any size as stickers in space, so that a move needs no table: it turns the points beyond a plane.
 *
 * A sticker is 2 wide and the cube's middle is the origin, which keeps all coordinates exact.
 */

import { parseScramble } from '../parse-scramble.ts';
import { Point } from '../polyhedra/space.ts';
import type { LibraryProperties } from '../properties.ts';

export interface CubeFace {
  readonly letter: string;
  readonly normal: Point;
  /** As the face is seen in the net. */
  readonly right: Point;
  readonly down: Point;
  readonly column: number;
  readonly row: number;
}

const faceOrder = 'DLBURF';
const normals = [new Point(0, 1, 0), new Point(1, 0, 0), new Point(0, 0, 1)];
const normalOf = (letter: string) => normals[faceOrder.indexOf(letter) % 3]!.scalar('URF'.includes(letter) ? 1 : -1);

function face(letter: string, below: string, column: number, row: number): CubeFace {
  const [normal, down] = [normalOf(letter), normalOf(below)];
  return { letter, normal, right: normal.outprod(down), down, column, row };
}

export const cubeFaces = [
  face('D', 'B', 1, 2),
  face('L', 'D', 0, 1),
  face('B', 'D', 3, 1),
  face('U', 'F', 1, 0),
  face('R', 'D', 2, 1),
  face('F', 'D', 1, 1),
] as const;

export const cubeFace = (letter: string): CubeFace => cubeFaces[faceOrder.indexOf(letter)]!;

/** Clockwise as seen from the tip of the axis. */
export const quarterTurn = (point: Point, axis: Point): Point => point.outprod(axis).add(axis, axis.inprod(point));

export const placeKey = ({ x, y, z }: Point): string => `${x},${y},${z}`;

export const stickerPlace = (size: number, { normal, right, down }: CubeFace, column: number, row: number): Point =>
  normal
    .scalar(size)
    .add(right, 2 * column + 1 - size)
    .add(down, 2 * row + 1 - size);

export function forEachSticker(size: number, visit: (face: CubeFace, column: number, row: number) => void): void {
  for (const face of cubeFaces) for (let i = 0; i < size * size; i++) visit(face, i % size, Math.floor(i / size));
}

/** Gives the letter of the face from which the sticker at a place has come. */
export type StickerState = (place: Point) => string;

/** The pre-scramble of the properties is made first. */
export function scrambledCube(size: number, scramble: string, properties: LibraryProperties): StickerState {
  const stickers: { place: Point; letter: string }[] = [];
  forEachSticker(size, (face, column, row) => {
    stickers.push({ place: stickerPlace(size, face, column, row), letter: face.letter });
  });
  for (const [face, layers, power, inner = -1] of parseScramble(scramble.replace(/\s/g, ' '), faceOrder, properties)) {
    const { normal } = cubeFaces[face]!;
    const [first, last] =
      layers < 0 ? [1, size] : inner < 0 ? [1, layers] : [Math.min(layers, inner), Math.max(layers, inner)];
    for (const sticker of stickers) {
      const layer = Math.max(1, Math.ceil((size - normal.inprod(sticker.place)) / 2));
      if (layer < first || layer > last) continue;
      for (let i = 0; i < Math.abs(power); i++) sticker.place = quarterTurn(sticker.place, normal);
    }
  }
  const letters = new Map(stickers.map(({ place, letter }) => [placeKey(place), letter]));
  return (place) => letters.get(placeKey(place))!;
}
