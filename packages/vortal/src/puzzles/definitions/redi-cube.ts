/** The Redi Cube, its pieces in the order of the 3x3x3's. `F` twists the corner URF and cycles the edges around it. */
import { cube3x3x3Moves } from '../cube3x3x3-moves.ts';
import { definitionFromRows } from './definition-rows.ts';

const { EDGES, CORNERS } = cube3x3x3Moves;

export const rediCubeJSON = definitionFromRows({
  name: 'redi_cube',
  orbits: { EDGES: [12, 2], CORNERS: [8, 3] },
  moves: {
    F: { EDGES: '8 0 2 3 4 5 6 7 1 9 10 11 / 0 1 0 0 0 0 0 0 1 0 0 0', CORNERS: '0 1 2 3 4 5 6 7 / 1 0 0 0 0 0 0 0' },
    x: { EDGES: EDGES.x, CORNERS: CORNERS.x },
    y: { EDGES: EDGES.y, CORNERS: CORNERS.y },
  },
  derivedMoves: {
    z: '[x: y]',
    UR: '[y: F]',
    U: '[y2: F]',
    UL: "[y': F]",
    D: '[x: F]',
    L: '[z2: F]',
    B: '[y2 x: F]',
    R: '[x2: F]',
  },
});
