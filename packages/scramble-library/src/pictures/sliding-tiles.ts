/** The 15 and 8 puzzles, their tiles coloured by the row and column with which they are solved. */

import { ctxDrawPolygon, SVG } from '../drawing.ts';
import type { LibraryProperties } from '../properties.ts';
import { coloursOf, grey } from './palette.ts';
import { rectangle } from './shapes.ts';

const cellWidth = 50;
const directions = 'ULRD￪￩￫￬';
/** Rows and columns that the empty cell goes when a tile slides up, left, right or down. */
const emptySteps = [
  [1, 0],
  [0, 1],
  [0, -1],
  [-1, 0],
] as const;

/** With `namesEmptyCell` a letter says where the empty cell goes, not the tile. A step off the board is not made. */
export function slidingPicture(
  size: number,
  namesEmptyCell: boolean,
  scramble: string,
  properties: LibraryProperties,
): SVG {
  const tiles = Array.from({ length: size * size }, (_, tile) => tile);
  const empty = tiles.length - 1;
  const cellOf = (index: number) => [Math.floor(index / size), index % size] as const;
  for (const token of scramble.split(/\s+/)) {
    const [, letter, count = 1] = /^([ULRD￪￩￫￬])(\d)?$/.exec(token) ?? [];
    if (!letter) continue;
    const way = directions.indexOf(letter) % 4;
    const [down, right] = emptySteps[namesEmptyCell ? 3 - way : way]!;
    for (let left = Number(count); left > 0; left--) {
      const from = tiles.indexOf(empty);
      const [row, column] = cellOf(from);
      if ([row + down, column + right].some((cell) => cell < 0 || cell >= size)) break;
      const to = from + down * size + right;
      [tiles[from], tiles[to]] = [tiles[to]!, empty];
    }
  }

  const colours = coloursOf(properties, 'col15p');
  const picture = new SVG(cellWidth * (size + 0.2), cellWidth * (size + 0.2));
  tiles.forEach((tile, index) => {
    const [row, column] = cellOf(index);
    const colour = colours.at(tile === empty ? -1 : Math.min(...cellOf(tile))) ?? grey;
    ctxDrawPolygon(picture, colour, rectangle(0.05, 0.05, 0.95, 0.95), [cellWidth, column + 0.1, row + 0.1]);
    if (tile === empty) return;
    picture.addText(String(tile + 1), [cellWidth * (column + 0.6), cellWidth * (row + 0.6)], {
      font: '30px Arial',
      fill: '#000',
    });
  });
  return picture;
}
