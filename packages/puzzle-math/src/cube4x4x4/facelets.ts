/**
 * The 4x4x4 as 96 stickers: sixteen to a face, row by row, faces and colours numbered U R F D L B.
 *
 * Nothing here needs the search or its tables, so whoever only draws states stays light.
 */
import { detectFacelet, fillFacelet } from '../library-cubie.ts';

export const centerFacelet = [
  5, 6, 10, 9, 53, 54, 58, 57, 37, 38, 42, 41, 85, 86, 90, 89, 21, 22, 26, 25, 69, 70, 74, 73,
];

// biome-ignore format: the first wings, then the second
const edgeFacelet = [
  [13, 33], [4, 65], [2, 81], [11, 17], [61, 94], [52, 78], [50, 46], [59, 30], [75, 40], [68, 87], [27, 88], [20, 39],
  [34, 14], [66, 8], [82, 1], [18, 7], [93, 62], [77, 56], [45, 49], [29, 55], [36, 71], [91, 72], [84, 23], [43, 24],
] as const;

// biome-ignore format: a row
const cornerFacelet = [
  [15, 16, 35], [12, 32, 67], [0, 64, 83], [3, 80, 19], [51, 47, 28], [48, 79, 44], [60, 95, 76], [63, 31, 92],
] as const;

/** The piece at each place, and the corners' twists. Of a centre only the colour counts. */
export interface Pieces {
  readonly centers: number[];
  readonly wings: number[];
  readonly cp: number[];
  readonly co: number[];
}

const home = (length: number) => Array.from({ length }, (_, place) => place);
const faceOf = (sticker: number) => sticker >> 4;

export const solvedPieces = (): Pieces => ({ centers: home(24), wings: home(24), cp: home(8), co: Array(8).fill(0) });

export function toFacelet({ centers, wings, cp, co }: Pieces): number[] {
  const colours = new Array<number>(96);
  fillFacelet(centerFacelet, colours, centers, [], 16);
  fillFacelet(edgeFacelet, colours, wings, [], 16);
  fillFacelet(cornerFacelet, colours, cp, co, 16);
  return colours;
}

/**
 * Reads the pieces. The code is 0 for a possible cube, else the sum of 1 for wrong corners, 2 for a wrong sum of
 * twists, 4 for wrong centres and 8 for wrong wings.
 */
export function fromFacelet(colours: readonly number[]): { pieces: Pieces; code: number } {
  const centers = centerFacelet.map((sticker) => centerFacelet.findIndex((own) => faceOf(own) === colours[sticker]));
  const wings = edgeFacelet.map(([first, second]) =>
    edgeFacelet.findIndex((own) => faceOf(own[0]) === colours[first] && faceOf(own[1]) === colours[second]),
  );
  const { cp, co } = solvedPieces();
  const areCorners = detectFacelet(cornerFacelet, colours, cp, co, 16) === 0;
  const eachOnce = (list: number[]) => list.every((_, piece) => list.includes(piece));
  const faults = [
    !areCorners || !eachOnce(cp),
    co.reduce((sum, twist) => sum + twist) % 3 !== 0,
    home(6).some((face) => centerFacelet.filter((sticker) => colours[sticker] === face).length !== 4),
    !eachOnce(wings),
  ];
  return {
    pieces: { centers, wings, cp, co },
    code: faults.reduce((code, fault, bit) => code | (Number(fault) << bit), 0),
  };
}

/** The stickers of a face that make one of a 3x3x3. */
const blocks = [[0], [1, 2], [3], [4, 8], [5, 6, 9, 10], [7, 11], [12], [13, 14], [15]] as const;

/** The 54 stickers of a reduced cube; nothing when it is not reduced. */
export function to333Facelet(colours: readonly number[]): number[] | undefined {
  const shown = home(6).flatMap((face) => blocks.map((block) => block.map((sticker) => colours[16 * face + sticker]!)));
  return shown.every((block) => new Set(block).size === 1) ? shown.map((block) => block[0]!) : undefined;
}
