/*
 * Replays move texts from the solved cube and compares the resulting sticker strings. Literal
 * strings pin single turns on order 3; the other orders are checked by comparing two spellings of
 * the same moves.
 */
import { expect, test } from 'vitest';
import {
  applyMoves,
  faceletCubeFromScramble,
  parseFaceletString,
  parseMoveTokens,
  solvedFaceletCube,
  toFaceletString,
} from './facelet-cube.ts';

const after = (n: number, text: string) => toFaceletString(faceletCubeFromScramble(n, text));

test.each([
  ['R', 'UUFUUFUUF RRRRRRRRR FFDFFDFFD DDBDDBDDB LLLLLLLLL UBBUBBUBB'],
  ['U', 'UUUUUUUUU BBBRRRRRR RRRFFFFFF DDDDDDDDD FFFLLLLLL LLLBBBBBB'],
  ['F', 'UUUUUULLL URRURRURR FFFFFFFFF RRRDDDDDD LLDLLDLLD BBBBBBBBB'],
  ['M', 'UBUUBUUBU RRRRRRRRR FUFFUFFUF DFDDFDDFD LLLLLLLLL BDBBDBBDB'],
  ['x', 'FFFFFFFFF RRRRRRRRR DDDDDDDDD BBBBBBBBB LLLLLLLLL UUUUUUUUU'],
  ["U R2 F B R B2 R U2 L B2 R U' D' R2 F R' L B2 U2 F2", 'UBULURUFU RURFRBRDR FUFLFRFDF DFDLDRDBD LULBLFLDL BUBRBLBDB'],
])('the stickers after %s', (text, faces) => expect(after(3, text)).toBe(faces.replaceAll(' ', '')));

// An empty right side means that the left text changes nothing, because it cancels out or because
// its words are skipped. Counts go modulo four: B6' is -6 quarters, which leaves 2, so B2.
test.each([
  [2, "R U R' U' ".repeat(6), ''],
  [5, "R U R' U' ".repeat(6), ''],
  [4, 'x', '4Rw'],
  [4, 'r 2U', 'Rw Uw'],
  [4, "M E' S2", "Lw L' Dw' D Fw2 F2"],
  [5, "y 3R y' z Rw z' x Fw x'", '3B Uw Dw'],
  [3, "U3 R3' F5 B6'", "U' R F B2"],
  [3, 'R, U // F', 'R U F'],
  [3, "U4 R0 y8' 3r R'2 R++ D-- #x 0R 5R 999999999999U", ''],
])('on order %i, %j is %j', (n, text, same) => {
  // On a solved face a wrongly turned grid would not show, so both texts start from a mixed cube.
  const mixed = "R U' Fw L2 Dw B' ";
  expect(after(n, mixed + text)).toBe(after(n, mixed + same));
});

test('applying moves leaves the given cube alone', () => {
  const cube = solvedFaceletCube(3);
  applyMoves(cube, 3, parseMoveTokens('R x'));
  expect(cube).toEqual(solvedFaceletCube(3));
});

// The third bad text keeps its 54 letters but has ten U and eight R.
test('a facelet string needs nine letters of each face', () => {
  const text = after(3, "R U F'");
  expect(parseFaceletString(text)).toEqual(faceletCubeFromScramble(3, "R U F'"));
  for (const bad of [text.slice(1), `${text}U`, text.replace('R', 'U'), text.toLowerCase()]) {
    expect(parseFaceletString(bad)).toBeNull();
  }
});
