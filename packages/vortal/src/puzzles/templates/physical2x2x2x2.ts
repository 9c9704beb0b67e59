/**
 * The physical 2x2x2x2. A face is four cells, each cut in two: the outer halves show which of the two cubes a cubie
 * belongs to, the inner halves make a diamond in the colour of the face.
 */
import { copyOf, group, type Point, polygon, sticker, svgDocument } from './svg-elements.ts';

/** Cells in reading order as outer/inner sticker; a star marks a copy of a sticker that is drawn elsewhere. */
const faces: Readonly<Record<string, readonly [x: number, y: number, fill: string, cells: string]>> = {
  UL: [45, 10, 'white', '40/41 44/45 36/37 32/33'],
  UR: [65, 10, 'white', '8/9 12/13 4/5 0/1'],
  L: [10, 35, 'pink', '40*/43 36*/38 56/58 52/55'],
  FL: [35, 35, 'limegreen', '36*/39 32*/34 52*/54 48/51'],
  IL: [55, 35, 'purple', '32*/35 44*/46 48*/50 60*/63'],
  IR: [65, 35, 'purple', '8*/11 4*/6 24*/26 20*/23'],
  FR: [75, 35, 'limegreen', '4*/7 0*/2 20/22 16/19'],
  R: [100, 35, 'pink', '0*/3 12*/14 16*/18 28/31'],
  BR: [125, 35, '#26f', '12*/15 8*/10 28*/30 24/27'],
  BL: [145, 35, '#26f', '44*/47 40*/42 60/62 56*/59'],
  DL: [45, 60, 'yellow', '52*/53 48*/49 56*/57 60*/61'],
  DR: [65, 60, 'yellow', '20*/21 16*/17 24*/25 28*/29'],
};

const groups = Object.entries(faces).map(([name, [x, y, fill, cells]]) => {
  // The faces at which the two cubes touch are squeezed into the gap between them.
  const isInner = name.startsWith('I');
  const cellWidth = isInner ? 5 : 10;
  const halves = cells.split(' ').flatMap((cell, i) => {
    const [outer, inner] = cell.split('/').map((text) => Number.parseInt(text, 10)) as [number, number];
    const center: Point = [x + cellWidth, y + 10];
    const corner: Point = [x + 2 * cellWidth * (i % 2), y + 20 * Math.floor(i / 2)];
    const diagonal: Point[] = [
      [center[0], corner[1]],
      [corner[0], center[1]],
    ];
    const ofCube = sticker('CORNERS', outer, 0, outer < 32 ? 'red' : 'orange');
    return [
      polygon(cell.includes('*') ? copyOf(ofCube) : ofCube, [corner, ...diagonal]),
      polygon(sticker('CORNERS', inner, 0, fill), [center, ...diagonal]),
    ];
  });
  return group({ id: name, ...(isInner && { opacity: 0.3 }) }, halves);
});

export const physical2x2x2x2OrbitSVG = svgDocument('physical2x2x2x2', { viewBox: '0 0 180 80' }, [
  group({ stroke: 'black', 'stroke-width': 0.75 }, groups),
]);
