/**
 * The pieces of the 3x3x3, as its solvers, the trainers and the smart cubes number them.
 *
 * Corners: 0 URF, 1 UFL, 2 ULB, 3 UBR, 4 DFR, 5 DLF, 6 DBL, 7 DRB.
 * Edges: 0 UR, 1 UF, 2 UL, 3 UB, 4 DR, 5 DF, 6 DL, 7 DB, 8 FR, 9 FL, 10 BL, 11 BR.
 */

export interface CubieState {
  /** The corner at each place. */
  cp: number[];
  /** Its twist, 0 to 2: on which of the place's facelets its U or D sticker shows. */
  co: number[];
  /** The edge at each place. */
  ep: number[];
  /** Its flip, 0 or 1. */
  eo: number[];
}

/** Face by face in the order U R F D L B: face f owns facelets 9f to 9f + 8. */
export const SOLVED_FACELETS = 'UUUUUUUUURRRRRRRRRFFFFFFFFFDDDDDDDDDLLLLLLLLLBBBBBBBBB';

/** The facelets of each corner place, clockwise from the one on U or D. */
// biome-ignore format: one layer a row
export const CORNER_FACELETS: readonly (readonly [number, number, number])[] = Object.freeze([
  [8, 9, 20], [6, 18, 38], [0, 36, 47], [2, 45, 11],
  [29, 26, 15], [27, 44, 24], [33, 53, 42], [35, 17, 51],
]);

// biome-ignore format: one layer a row
export const EDGE_FACELETS: readonly (readonly [number, number])[] = Object.freeze([
  [5, 10], [7, 19], [3, 37], [1, 46],
  [32, 16], [28, 25], [30, 43], [34, 52],
  [23, 12], [21, 41], [50, 39], [48, 14],
]);
