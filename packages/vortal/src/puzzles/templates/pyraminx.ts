/** The pyraminx, unfolded into one big triangle that stands on its tip, with F in its middle. */
import { group, type Point, polygon, sticker, svgDocument } from './svg-elements.ts';

/** Each face is shifted a little, which leaves gaps between them. */
const faces: Readonly<Record<string, { fill: string; shift: Point }>> = {
  L: { fill: 'red', shift: [0, 0] },
  F: { fill: 'limegreen', shift: [0.2, 0] },
  R: { fill: '#26f', shift: [0.4, 0] },
  D: { fill: 'yellow', shift: [0.2, 0.2] },
};

/** Of every piece the face, row and column of each sticker. `CORNERS2` are the tips. */
const cellsOfPieces = {
  CORNERS: ['F1,5 L0,3 R0,7', 'D4,5 R0,9 L0,1', 'D3,6 F2,6 R1,8', 'D3,4 L1,2 F2,4'],
  CORNERS2: ['F0,5 L0,4 R0,6', 'D5,5 R0,10 L0,0', 'D3,7 F2,7 R2,8', 'D3,3 L2,2 F2,3'],
  EDGES: ['L1,3 F1,4', 'R0,8 L0,2', 'D3,5 F2,5', 'R1,9 D4,6', 'D4,4 L1,1', 'F1,6 R1,7'],
};

/** Cells are two units wide and start one unit apart, pointing down and up in turn. */
function triangle(row: number, column: number): Point[] {
  const [tip, base] = (row + column) % 2 === 0 ? [row + 1, row] : [row, row + 1];
  return [
    [column + 1, tip],
    [column, base],
    [column + 2, base],
  ];
}

const stickers = Object.entries(cellsOfPieces).flatMap(([orbit, pieces]) =>
  pieces.flatMap((cells, piece) =>
    cells.split(' ').map((cell, orientation) => {
      const { fill, shift } = faces[cell[0]!]!;
      const [row, column] = cell.slice(1).split(',').map(Number);
      const points = triangle(row!, column!).map(([x, y]): Point => [x + shift[0], (y + shift[1]) * Math.sqrt(3)]);
      return polygon(sticker(orbit, piece, orientation, fill), points);
    }),
  ),
);

export const pyraminxSVG = svgDocument('pyraminx', { viewBox: '-20 -20 546 480' }, [
  group({ id: 'puzzle', transform: 'translate(5, 5) scale(40)', stroke: 'black', 'stroke-width': 0.04 }, stickers),
]);
