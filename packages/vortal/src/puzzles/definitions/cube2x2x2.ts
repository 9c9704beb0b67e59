/** The 2x2x2: the corners of the 3x3x3, in the same order. */
import { cube3x3x3Moves } from '../cube3x3x3-moves.ts';
import { definitionFromRows } from './definition-rows.ts';

const { U, x, y } = cube3x3x3Moves.CORNERS;

export const cube2x2x2JSON = definitionFromRows({
  name: '2x2x2',
  orbits: { CORNERS: [8, 3] },
  moves: { U: { CORNERS: U }, x: { CORNERS: x }, y: { CORNERS: y } },
  derivedMoves: {
    z: '[x: y]',
    L: '[z: U]',
    F: '[x: U]',
    R: "[z': U]",
    B: "[x': U]",
    D: '[x2: U]',
    Uv: 'y',
    Lv: "x'",
    Fv: 'z',
    Rv: 'x',
    Bv: "z'",
    Dv: "y'",
  },
});
