/**
 * The clock. Dials 0 to 8 are on the front and 9 to 17 on the back, each side in reading order as one looks at it.
 *
 * A dial's orientation is the hour it shows. Faces, frame and hour marks only move with the whole puzzle: they tell a
 * picture which side is in front and where twelve o'clock is. The notation reads "UR3+" as three times `UR_PLUS_`.
 */
import { definitionFromRows } from './definition-rows.ts';

const bySide = (front: number, back: number) => [...new Array(9).fill(front), ...new Array(9).fill(back)];

const turnedOver = { permutation: [9, 10, 11, 12, 13, 14, 15, 16, 17, 0, 1, 2, 3, 4, 5, 6, 7, 8] };
const quarterTurned = { permutation: [6, 3, 0, 7, 4, 1, 8, 5, 2, 11, 14, 17, 10, 13, 16, 9, 12, 15] };

export const clockJSON = definitionFromRows({
  name: 'clock',
  orbits: { DIALS: [18, 12], FACES: [18, 1], FRAME: [1, 2], HOUR_MARKS: [18, 4] },
  moves: {
    UL_PLUS_: { DIALS: { orientationDelta: [1, 1, 0, 1, 1, 0, 0, 0, 0, 0, 0, 11, 0, 0, 0, 0, 0, 0] } },
    U_PLUS_: { DIALS: { orientationDelta: [1, 1, 1, 1, 1, 1, 0, 0, 0, 11, 0, 11, 0, 0, 0, 0, 0, 0] } },
    ALL_PLUS_: { DIALS: { orientationDelta: [1, 1, 1, 1, 1, 1, 1, 1, 1, 11, 0, 11, 0, 0, 0, 11, 0, 11] } },
    y2: { DIALS: turnedOver, FACES: turnedOver, FRAME: { orientationDelta: [1] }, HOUR_MARKS: turnedOver },
    z: {
      DIALS: { ...quarterTurned, orientationDelta: bySide(3, 9) },
      FACES: quarterTurned,
      HOUR_MARKS: { ...quarterTurned, orientationDelta: bySide(1, 3) },
    },
  },
  derivedMoves: {
    UR_PLUS_: "[z': UL_PLUS_]",
    DR_PLUS_: '[z2: UL_PLUS_]',
    DL_PLUS_: '[z: UL_PLUS_]',
    R_PLUS_: "[z': U_PLUS_]",
    D_PLUS_: '[z2: U_PLUS_]',
    L_PLUS_: '[z: U_PLUS_]',
    F_PLUS_: 'ALL_PLUS_',
    x2: 'y2 z2',
    ULw_PLUS_: "U_PLUS_ L_PLUS_ UL_PLUS_'",
    URw_PLUS_: "U_PLUS_ R_PLUS_ UR_PLUS_'",
    DLw_PLUS_: "D_PLUS_ L_PLUS_ DL_PLUS_'",
    DRw_PLUS_: "D_PLUS_ R_PLUS_ DR_PLUS_'",
    BULw_PLUS_: "[y2: URw_PLUS_']",
    BURw_PLUS_: "[y2: ULw_PLUS_']",
    BDLw_PLUS_: "[y2: DRw_PLUS_']",
    BDRw_PLUS_: "[y2: DLw_PLUS_']",
    B_PLUS_: "[y2: ALL_PLUS_']",
    BU_PLUS_: "[y2: U_PLUS_']",
    BR_PLUS_: "[y2: L_PLUS_']",
    BD_PLUS_: "[y2: D_PLUS_']",
    BL_PLUS_: "[y2: R_PLUS_']",
    BUR_PLUS_: "[y2: UL_PLUS_']",
    BUL_PLUS_: "[y2: UR_PLUS_']",
    BDL_PLUS_: "[y2: DR_PLUS_']",
    BDR_PLUS_: "[y2: DL_PLUS_']",
    MUL_PLUS_: "UR_PLUS_' DL_PLUS_' U_PLUS_ R_PLUS_ D_PLUS_ L_PLUS_ ALL_PLUS_'",
    MUR_PLUS_: "UL_PLUS_' DR_PLUS_' U_PLUS_ L_PLUS_ D_PLUS_ R_PLUS_ ALL_PLUS_'",
    MDR_PLUS_: 'MUL_PLUS_',
    MDL_PLUS_: 'MUR_PLUS_',
    BMUL_PLUS_: "[y2: MUR_PLUS_']",
    BMUR_PLUS_: "[y2: MUL_PLUS_']",
    BMDR_PLUS_: "[y2: MDL_PLUS_']",
    BMDL_PLUS_: "[y2: MDR_PLUS_']",
    // The pins that a scramble leaves up: they turn nothing.
    UL: '.',
    UR: '.',
    DL: '.',
    DR: '.',
  },
});
