/** A puzzle laid out flat: where each face goes, and with it each sticker. y grows downward. */

import type { PolyhedronPuzzle } from './polyhedron-puzzle.ts';

export type Net = readonly [
  size: readonly [width: number, height: number],
  /** By sticker index; one that is too small to be drawn has no entry. */
  stickers: readonly (readonly [xs: readonly number[], ys: readonly number[], face: number] | undefined)[],
  /** The middle of each face that has a sticker to show. */
  faces: readonly (readonly [x: number, y: number, name: string] | undefined)[],
];

type Placement = readonly [x: number, y: number, stretchX?: number, stretchY?: number];

interface Layout {
  readonly size: readonly [number, number];
  readonly placements: readonly Placement[];
}

const { sqrt, sin, cos, tan, PI } = Math;
const golden = (sqrt(5) + 1) / 2;
const fifths = [0, 1, 2, 3, 4];

/** A layout on a grid of cells this wide and high: its size, then each face's place as "column,row". */
function onGrid(width: number, height: number, size: string, places: string): Layout {
  const point = (text: string) => {
    const [column, row] = text.split(',').map(Number);
    return [column! * width, row! * height] as const;
  };
  return { size: point(size), placements: places.split(' ').map(point) };
}

/** Two squares of four triangles each, stretched until they meet. */
function octahedronLayout(spread: number): Layout {
  const { size, placements } = onGrid(spread / sqrt(2), spread / sqrt(2), '12,6', '3,1 5,3 1,3 3,5 9,5 11,3 7,3 9,1');
  const isUpright = (face: number) => face % 4 === 0 || face % 4 === 3;
  return {
    size,
    placements: placements.map(([x, y], face) => (isUpright(face) ? [x, y, sqrt(3), 1] : [x, y, 1, sqrt(3)])),
  };
}

/** Two flowers of six pentagons each. */
function dodecahedronLayout(spread: number): Layout {
  const halfEdge = (sqrt(3 - golden) / golden ** 2) * spread;
  const toPetal = 2 * halfEdge * tan(0.3 * PI);
  const flower = (x: number, y: number, angle: (petal: number) => number): Placement[] => [
    [x, y],
    ...fifths.map((i): Placement => [x + toPetal * cos(PI * angle(i)), y + toPetal * sin(PI * angle(i))]),
  ];
  const top = [halfEdge * (1 + 2 * golden), halfEdge * (1 / sin(0.2 * PI) + 2 * cos(0.1 * PI))] as const;
  const bottom = [halfEdge * (4 + 5 * golden), toPetal + halfEdge / cos(0.3 * PI)] as const;
  return {
    size: [top[0] + bottom[0], top[1] + bottom[1]],
    placements: [...flower(...top, (i) => 0.5 - 0.4 * i), ...flower(...bottom, (i) => 1.5 + 0.4 * i)],
  };
}

function layoutOf(faces: number, spread: number): Layout {
  switch (faces) {
    case 4:
      return onGrid(sqrt(6) * spread, sqrt(2) * spread, '4,6', '2,4 1,1 3,1 2,2');
    case 6:
      return onGrid(spread, spread, '8,6', '3,1 5,3 3,3 3,5 1,3 7,3');
    case 8:
      return octahedronLayout(spread);
    case 12:
      return dodecahedronLayout(spread);
    default: {
      const places = '6,2 6,4 8,2 8,4 10,2 10,4 2,2 2,4 4,2 4,4 1,7 1,5 3,7 3,5 5,7 5,5 7,7 7,5 9,7 9,5';
      return onGrid((sqrt(3) * spread) / golden ** 2, spread / golden ** 2, '11,9', places);
    }
  }
}

/** `gap` is the room between faces, as a share of their size. */
export function renderNet(puzzle: PolyhedronPuzzle, gap = 0, leastArea = 0): Net {
  const { size, placements } = layoutOf(puzzle.facePlanes.length, 1 + gap);
  const stickers: Net[1][number][] = [];
  const faces: Net[2][number][] = [];
  puzzle.enumFacesPolys((face, _, polygon, sticker) => {
    stickers[sticker] = undefined;
    if (polygon.area < leastArea) return;
    const [x, y, stretchX = 1, stretchY = 1] = placements[face]!;
    const outline = polygon.projection(puzzle.faceUVs[face]!);
    stickers[sticker] = [outline.map(([u]) => x + u! * stretchX), outline.map(([, v]) => y - v! * stretchY), face];
    faces[face] = [x, y, puzzle.faceNames[face]!];
  });
  return [size, stickers, faces];
}
