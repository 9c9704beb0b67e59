/**
 * The numbers that cubers give the pieces of a cube: the usual lists for corners and for the 3x3x3, and the Speffz
 * letters A to X for the centres and wings of larger ones.
 */
import type { PiecedSolid } from './pieced-solid.ts';
import { epsilon } from './quat.ts';

const faceOrder = ['U', 'L', 'F', 'R', 'B', 'D'];
const pieceLists = [
  faceOrder,
  'UF UR UB UL DF DR DB DL FR FL BR BL'.split(' '),
  'UFR URB UBL ULF DRF DFL DLB DBR'.split(' '),
];

/** The corner at each of the 24 letters, four for each face. */
const speffzCorners = [
  'UBL URB UFR ULF',
  'UBL ULF DFL DLB',
  'ULF UFR DRF DFL',
  'UFR URB DBR DRF',
  'URB UBL DLB DBR',
  'DFL DRF DBR DLB',
].flatMap((face) => face.split(' '));

/** Where on its face a sticker belongs, by the corner that is nearest or the two that are. */
const positionByNearest: Readonly<Record<string, number>> = {
  0: 0,
  1: 1,
  2: 2,
  3: 3,
  '0,1': 0,
  '1,2': 1,
  '2,3': 2,
  '0,3': 3,
};

/** Each cubie's number in its orbit. The middle edges and centres of large cubes keep the one they have. */
export function standardCubeIndexes(cube: PiecedSolid): number[] {
  const corners = speffzCorners.map((corner) => cube.vertexNames.find(([, name]) => name === corner)![0]);
  const faceOf = (sticker: number) => cube.faceNames[cube.getfaceindex(sticker)]![1];

  function listIndex(stickers: readonly number[]): number {
    const letters = cube.upperStringToBitSet(stickers.map(faceOf).join(''));
    return pieceLists[stickers.length - 1]!.findIndex((name) => cube.upperStringToBitSet(name) === letters);
  }

  function letterOf(sticker: number): number | undefined {
    const first = 4 * faceOrder.indexOf(faceOf(sticker));
    const distances = corners.slice(first, first + 4).map((corner) => corner.dist(cube.faceCenterMass[sticker]!));
    const least = Math.min(...distances);
    const position = positionByNearest[[0, 1, 2, 3].filter((i) => distances[i]! - least < epsilon).join()];
    return position === undefined ? undefined : first + position;
  }

  /** Both stickers of a wing lie by one corner; the one that follows the corner's third face gives the letter. */
  function wingLetter(stickers: readonly number[]): number | undefined {
    const letters = stickers.map(letterOf);
    const [corner, other] = letters.map((letter) => speffzCorners[letter ?? -1]);
    if (!corner || corner !== other) return undefined;
    const faces = stickers.map(faceOf);
    const third = [...corner].findIndex((face) => !faces.includes(face));
    return letters[faces.indexOf(corner[(third + 1) % 3]!)];
  }

  return cube.cubies.map((stickers, cubie) => {
    if (stickers.length === 3 || cube.stickersPerFace <= 9) return listIndex(stickers);
    return (stickers.length === 1 ? letterOf(stickers[0]!) : wingLetter(stickers)) ?? cube.cubieOrdNums[cubie]!;
  });
}
