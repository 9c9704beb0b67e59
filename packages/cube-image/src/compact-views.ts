/** Flat views of the top and front of a cube, which stay legible when tiny. They are laid out in stickers. */

import { TRANSPARENT } from './colors.ts';
import { FACE, type Face } from './cube-faces.ts';
import { type ColoredCube, stickerColorAt } from './sticker-colors.ts';
import { element, svgRoot } from './svg-markup.ts';

type Frame = readonly [x: number, y: number, width: number, height: number];
type Cell = readonly [face: Face, row: number, column: number, x: number, y: number, height?: number];

interface Layout {
  width: number;
  height: number;
  frames: Frame[];
  cells: Cell[];
}

/** Between two blocks. */
const GAP = 0.12;
/** Where U begins when a side stands before it. */
const OFFSET = 1 + GAP;
/** A cell is drawn this much smaller and its frame this much larger, so the body shows evenly around each sticker. */
const INSET = 0.04;

function cellsAlong(count: number, cellAt: (step: number) => Cell): Cell[] {
  return Array.from({ length: count }, (_, step) => cellAt(step));
}

/** The first rows of a face, upright, with its top left at (x, y). */
function rowsOf(face: Face, n: number, rows: number, x: number, y: number): Cell[] {
  return cellsAlong(rows * n, (index) => {
    const row = Math.floor(index / n);
    return [face, row, index % n, x + (index % n), y + row];
  });
}

function twoLookLayout(n: number): Layout {
  const rows = Math.min(2, n);
  const beyond = n + GAP;
  return {
    width: beyond + 1,
    height: beyond + rows,
    frames: [
      [0, 0, n, n],
      [0, beyond, n, rows],
      [beyond, 0, 1, n],
    ],
    cells: [
      ...rowsOf(FACE.U, n, n, 0, 0),
      ...rowsOf(FACE.F, n, rows, 0, beyond),
      ...cellsAlong(n, (step) => [FACE.R, 0, n - 1 - step, beyond, step]),
    ],
  };
}

function lastLayerLayout(n: number): Layout {
  const rows = Math.min(2, n);
  const beyond = OFFSET + n + GAP;
  return {
    width: beyond + 1,
    height: beyond + rows,
    frames: [
      [OFFSET, 0, n, 1],
      [0, OFFSET, 1, n],
      [OFFSET, OFFSET, n, n],
      [beyond, OFFSET, 1, n],
      [OFFSET, beyond, n, rows],
    ],
    cells: [
      ...rowsOf(FACE.U, n, n, OFFSET, OFFSET),
      ...rowsOf(FACE.F, n, rows, OFFSET, beyond),
      ...cellsAlong(n, (step) => [FACE.B, 0, n - 1 - step, OFFSET + step, 0]),
      ...cellsAlong(n, (step) => [FACE.L, 0, step, 0, OFFSET + step]),
      ...cellsAlong(n, (step) => [FACE.R, 0, n - 1 - step, beyond, OFFSET + step]),
    ],
  };
}

/** L and R run down beside U and then beside F; the sticker at the bend touches both, and is twice as tall. */
function wholeFrontLayout(n: number): Layout {
  const right = OFFSET + n + GAP;
  const front = n + GAP;
  const side = (face: Face, x: number, columnFromBack: (step: number) => number): Cell[] => [
    ...cellsAlong(n - 1, (step) => [face, 0, columnFromBack(step), x, step]),
    [face, 0, columnFromBack(n - 1), x, n - 1, 2 + GAP],
    ...cellsAlong(n - 1, (step) => [face, step + 1, columnFromBack(n - 1), x, front + step + 1]),
  ];
  return {
    width: right + 1,
    height: front + n,
    frames: [
      [0, 0, 1, front + n],
      [OFFSET, 0, n, n],
      [OFFSET, front, n, n],
      [right, 0, 1, front + n],
    ],
    cells: [
      ...rowsOf(FACE.U, n, n, OFFSET, 0),
      ...rowsOf(FACE.F, n, n, OFFSET, front),
      ...side(FACE.L, 0, (step) => step),
      ...side(FACE.R, right, (step) => n - 1 - step),
    ],
  };
}

export const COMPACT_LAYOUTS: ReadonlyMap<string | undefined, (n: number) => Layout> = new Map([
  ['q2look', twoLookLayout],
  ['qlast', lastLayerLayout],
  ['qcube', wholeFrontLayout],
]);

function grown([x, y, width, height]: Frame, by: number) {
  return { x: x - by, y: y - by, width: width + 2 * by, height: height + 2 * by };
}

/** The view box fits the layout, so the picture fills its pixels as far as its shape allows. */
export function drawCompactView(cube: ColoredCube, layout: Layout): string {
  const frames = layout.frames.map((frame) =>
    element('rect', { ...grown(frame, INSET), rx: 0.16, fill: cube.cubeColor }),
  );
  const cells = layout.cells.map(([face, row, column, x, y, height = 1]) => {
    const fill = stickerColorAt(cube, face, row, column);
    return fill === TRANSPARENT ? '' : element('rect', { ...grown([x, y, 1, height], -INSET), rx: 0.08, fill });
  });
  return svgRoot(cube, grown([0, 0, layout.width, layout.height], GAP), [
    element('g', { opacity: cube.cubeOpacity / 100 }, frames),
    element('g', { opacity: cube.stickerOpacity / 100 }, cells),
  ]);
}
