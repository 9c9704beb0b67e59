/*
 * Colours each sticker with the letter of its home face, so that the result shows where every
 * sticker came from. Algorithms are checked against written-out cubes or against a second spelling
 * that must move the stickers alike.
 */
import { expect, test } from 'vitest';
import { type GivenCubeImageOptions, withDefaults } from './options.ts';
import { computeStickerColors } from './sticker-colors.ts';

const colorScheme = ['U', 'R', 'F', 'D', 'L', 'B'] as const;
const letters = (options: GivenCubeImageOptions) =>
  computeStickerColors(withDefaults({ colorScheme, maskColor: '-', ...options })).join('');

// A `case` is the state that its algorithm solves, here F U, and it overrides `algorithm`: the D
// leaves no trace. The mask is laid on before the moves and travels with them, while `maskAlg`
// turns the mask alone.
test.each<[GivenCubeImageOptions, string]>([
  [{ algorithm: 'R' }, 'UUFUUFUUF RRRRRRRRR FFDFFDFFD DDBDDBDDB LLLLLLLLL UBBUBBUBB'],
  [
    { algorithm: "U R2 F B R B2 R U2 L B2 R U' D' R2 F R' L B2 U2 F2" },
    'UBULURUFU RURFRBRDR FUFLFRFDF DFDLDRDBD LULBLFLDL BUBRBLBDB',
  ],
  [{ case: "U' F'", algorithm: 'D' }, 'LUULUULUU BBBURRURR URRFFFFFF RRRDDDDDD FFFLLDLLD LLDBBBBBB'],
  [{ mask: 'oll', algorithm: 'R' }, 'UU-UU-UU- --------- --------- --------- --------- U--U--U--'],
  [{ mask: 'oll', maskAlg: 'x' }, '--------- --------- --------- --------- --------- BBBBBBBBB'],
])('%j', (options, faces) => expect(letters(options)).toBe(faces.replaceAll(' ', '')));

test.each([
  [4, '2R', "Rw R'"],
  [4, "2-3Rw'", "3Rw' R"],
  [4, 'M', '2-3l'],
  [5, "3R2 3-4u' 1-3Fw 1-2Bw2", "3Rw2 r2 4Uw' u 3Fw b2"],
  [5, "E' S2", '2-4u 2-4Bw2'],
  [4, 'x y2 z`', '9Rw 4u2 4Bw'],
  [2, 'M E S', ''],
  [3, "(R U2')3 R4 F'3 L7?", "R U2 R U2 R U2 F L'"],
])('on size %i, %j is %j', (cubeSize, algorithm, same) => {
  // Each sticker gets a number of its own, so equal texts mean equal permutations; the blank keeps
  // 1 and 11 apart once joined.
  const stickerColors = Array.from({ length: 6 * cubeSize ** 2 }, (_, index) => `${index} `);
  expect(letters({ cubeSize, stickerColors, algorithm })).toBe(letters({ cubeSize, stickerColors, algorithm: same }));
});
