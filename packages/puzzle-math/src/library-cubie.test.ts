/*
 * Plays move texts on the piece-based cube and on a separate sticker model, and expects both to
 * end with the same sticker permutation. Most cubes come from one helper that feeds a text move by
 * move into a fresh cube. The other cases pin turn numbers, holding indices, sticker reading and
 * edge cycle counts to fixed values.
 */
import { expect, test } from 'vitest';
import { CubieCube, cFacelet, detectFacelet, faceMap, fillFacelet, rot2str, SOLVED_FACELET } from './library-cubie.ts';
import { faceletsOf, stickerCube } from './sticker-fixtures.ts';

const stickers = stickerCube(3);

/**
 * An empty text splits into one empty string, which is no move, so it yields the solved cube at
 * `ori` 0.
 */
function after(moves: string): CubieCube {
  const cube = new CubieCube();
  for (const move of moves.split(' ')) cube.selfMoveStr(move);
  return cube;
}
const asHeld = (cube: CubieCube) => cube.toPerm(undefined, undefined, undefined, true);

test.each([
  ["R U2 F' D L2 B", "R U2 F' D L2 B"],
  ["x R y' U z2 F Rw Dw' Bw2 Lw Uw Fw' L", "x R y' U z2 F Rw Dw' Bw2 Lw Uw Fw' L"],
  ["M U E' R S2 2-2Rw F", "Lw L' U Dw' D R Fw2 F2 Rw R' F"],
  ["r U3 U2' constructor U@1234", 'U'],
])('%s moves the stickers as on a real cube', (moves, same) => {
  expect(asHeld(after(moves))).toEqual(stickers.after(same));
});

test('turns are told in the frame of the centres, and every way to hold the cube has its text', () => {
  const cube = new CubieCube();
  // With `x` held, U turns the fixed F, hence 6. M returns 14 + 18 = 32 and leaves the cube held
  // as 11.
  const turns = "x R U R' U' x' M".split(' ').map((move) => cube.selfMoveStr(move));
  expect([turns, cube.ori]).toEqual([[undefined, 3, 6, 5, 8, undefined, 32], 11]);
  expect(rot2str.map((text) => after(text).ori)).toEqual([...Array(24).keys()]);

  const turned = after('R y');
  turned.selfConj();
  expect([turned.isEqual(after('F')), turned.ori]).toEqual([true, 0]);
});

test('stickers are read back, and impossible cubes told apart', () => {
  const cube = after("R U2 F' D L2 B");
  expect(new CubieCube().fromFacelet(faceletsOf(stickers.after("R U2 F' D L2 B")))).toEqual(cube);
  expect(new CubieCube().invFrom(cube).isEqual(after("B' L2 D' F U2 R'"))).toBe(true);
  expect(new CubieCube().fromFacelet(`R${SOLVED_FACELET.slice(1)}`)).toBe(-1);

  const [colours, perm, ori] = [[], [], []];
  fillFacelet(cFacelet, colours, [1, 0, 2, 3, 4, 5, 7, 6], [1, 2, 0, 0, 0, 0, 2, 1], 9);
  // The call must stand first in the array: it fills `perm` and `ori` before they are joined.
  expect([detectFacelet(cFacelet, colours, perm, ori, 9), perm.join(''), ori.join('')]).toEqual([
    0,
    '10234576',
    '12000021',
  ]);
});

// One swap counts 1, less 1 for the odd permutation, so 0.
test.each([
  ['nothing changed', [], 0, 0],
  ['a three-cycle', [2, 4, 0], 0, 1],
  ['one swap', [2, 0], -1, 0],
  ['two swaps', [2, 0, 6, 4], 0, 2],
  ['one flip', [1], -1, 0],
  ['two flips', [1, 3], 0, 2],
  ['twelve flips', [1, 3, 5, 7, 9, 11, 13, 15, 17, 19, 21, 23], 0, 9],
])('edges with %s', (_, edges, verdict, cycles) => {
  const cube = new CubieCube();
  cube.ea.splice(0, edges.length, ...edges);
  expect([cube.verify(), cube.edgeCycles()]).toEqual([verdict, cycles]);
});

test('on every face, corner and edge stickers alternate round the centre', () => {
  // `Array.from` also visits the holes at the centres, which `map` would skip.
  expect(Array.from(faceMap, (sticker) => sticker?.[0] ?? '.').join('')).toBe('0101.1010'.repeat(6));
});
