/** Which sticker lies where on a cube, found from the faces that its piece touches; and the two views of a cube. */
import { upTo } from '../definitions/definition-rows.ts';
import { group, hidden, type Point, polygon, quarterTurned, rectangle, type Sticker, sticker } from './svg-elements.ts';

export const cubeFaces = ['U', 'L', 'F', 'R', 'B', 'D'] as const;
export type CubeFace = (typeof cubeFaces)[number];

/** Of each face its place in the net, its colour, and its neighbours above, to the right, below and to the left. */
export const cubeNet: Readonly<Record<CubeFace, { at: Point; fill: string; around: string }>> = {
  U: { at: [1, 0], fill: 'white', around: 'BRFL' },
  L: { at: [0, 1], fill: 'orange', around: 'UFDB' },
  F: { at: [1, 1], fill: 'limegreen', around: 'URDL' },
  R: { at: [2, 1], fill: 'red', around: 'UBDF' },
  B: { at: [3, 1], fill: '#26f', around: 'ULDR' },
  D: { at: [1, 2], fill: 'yellow', around: 'FRBL' },
};

/** Pieces in the models' order, each with its faces in the order of its orientations. */
const corners = ['URF', 'UBR', 'ULB', 'UFL', 'DFR', 'DLF', 'DBL', 'DRB'];
const edges = ['UF', 'UR', 'UB', 'UL', 'DF', 'DR', 'DB', 'DL', 'FR', 'FL', 'BR', 'BL'];

const pieceOn = (pieces: string[], faces: string) =>
  pieces.findIndex((name) => [...faces].every((face) => name.includes(face)));

/** The sticker on a face of the corner or edge that also touches these neighbours. */
export function stickerTouching(face: CubeFace, neighbours: string, fill = cubeNet[face].fill): Sticker {
  const [orbit, pieces] = neighbours.length === 2 ? ['CORNERS', corners] : ['EDGES', edges];
  const piece = pieceOn(pieces, face + neighbours);
  return sticker(orbit, piece, pieces[piece]!.indexOf(face), fill);
}

/** Numbers the 24 quarters of the faces: face by face, each clockwise from its top left. */
function quarterAt(face: CubeFace, corner: string): number {
  const { around } = cubeNet[face];
  const quarter = upTo(4).find((side) => corner.includes(around[side]!) && corner.includes(around.at(side - 1)!));
  return 4 * cubeFaces.indexOf(face) + quarter!;
}

/** A wing of the 4x4x4 has the number of its quarter on the face that comes before the third face of its corner. */
function wing(face: CubeFace, neighbour: string, third: string): Sticker {
  const corner = corners[pieceOn(corners, face + neighbour + third)]!;
  const piece = quarterAt(corner.at(corner.indexOf(third) - 1) as CubeFace, corner);
  return sticker('EDGES', piece, edges[pieceOn(edges, face + neighbour)]!.indexOf(face), cubeNet[face].fill);
}

/** The stickers in a cell of a cube of size 2 to 4: one, but for a fixed centre one for each of its orientations. */
export function cellStickers(size: number, face: CubeFace, row: number, column: number): Sticker[] {
  const { around, fill } = cubeNet[face];
  const vertical = around[2 * row < size ? 0 : 2]!;
  const horizontal = around[2 * column < size ? 3 : 1]!;
  const isOuter = (index: number) => index === 0 || index === size - 1;
  const touched = (isOuter(row) ? vertical : '') + (isOuter(column) ? horizontal : '');
  if (touched === '') {
    if (size === 4) return [sticker('CENTERS', quarterAt(face, vertical + horizontal), 0, fill)];
    return upTo(4).map((orientation) => sticker('CENTERS', cubeFaces.indexOf(face), orientation, fill));
  }
  if (size === 4 && touched.length === 1) return [wing(face, touched, isOuter(row) ? horizontal : vertical)];
  return [stickerTouching(face, touched)];
}

const cellsOf = (size: number) =>
  cubeFaces.flatMap((face) =>
    upTo(size * size).flatMap((cell) => {
      const [row, column] = [Math.floor(cell / size), cell % size];
      return cellStickers(size, face, row, column).map((sticker) => ({ face, row, column, sticker }));
    }),
  );

/** The cross of six faces, in cells of side 1 with gaps of 0.2 between faces. */
export const netStickers = (size: number, margin: number): string[] =>
  cellsOf(size).map(({ face, row, column, sticker }) => {
    const [x, y] = cubeNet[face].at;
    return polygon(sticker, rectangle(margin + x * (size + 0.2) + column, margin + y * (size + 0.2) + row, 1, 1));
  });

interface LastLayerView {
  size: number;
  cell: number;
  /** How deep the band of side stickers is; without one they are hidden too. */
  band?: number;
  strokeWidth: number;
}

/** The top face from above, in the middle of a canvas of side 256, framed by the top rows of its neighbours. */
export function lastLayerStickers({ size, cell, band, strokeWidth }: LastLayerView): string[] {
  const start = (256 - size * cell) / 2;
  const shown: string[] = [];
  const others: Sticker[] = [];
  for (const { face, row, column, sticker } of cellsOf(size)) {
    const left = start + column * cell;
    if (face === 'U') shown.push(polygon(sticker, rectangle(left, start + row * cell, cell, cell)));
    else if (band && face !== 'D' && row === 0) {
      // Drawn below the top face and turned to its side; the two ends of a band are mitred.
      const top = 256 - start;
      const points: Point[] = [
        [left, top],
        [left + cell, top],
        [left + cell + (column === size - 1 ? band : 0), top + band],
        [left - (column === 0 ? band : 0), top + band],
      ];
      shown.push(
        polygon(
          sticker,
          points.map((point) => quarterTurned(point, 'FLBR'.indexOf(face), 256)),
        ),
      );
    } else others.push(sticker);
  }
  return [
    group({ id: `${size}x${size}x${size}-LL`, stroke: '#000', 'stroke-width': strokeWidth }, shown),
    hidden(others),
  ];
}
