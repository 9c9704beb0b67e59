/** For each solid: its symmetry, and by its number of faces its net, the names of its pieces, its pose and colours. */
import type { PuzzleOrientation } from './geometry-options.ts';
import type { PuzzleBaseShape } from './puzzle-description.ts';
import { Quat } from './quat.ts';

const thirdTurn = new Quat(0.5, 0.5, 0.5, 0.5);
const fifthTurn = new Quat(0.8090169943749475, 0.5, 0.3090169943749474, 0);
const root = Math.SQRT1_2;

/** Two rotations that generate the solid's group. The first, read as a plane, is also its first face. */
export const baseQuaternions: ReadonlyMap<PuzzleBaseShape, readonly [Quat, Quat]> = new Map([
  ['c', [new Quat(root, root, 0, 0), new Quat(root, 0, root, 0)]],
  ['t', [thirdTurn, new Quat(0.5, 0.5, 0.5, -0.5)]],
  ['o', [thirdTurn, new Quat(root, 0, 0, root)]],
  ['d', [fifthTurn, thirdTurn]],
  ['i', [thirdTurn, fifthTurn]],
]);

/** Each row is a face that has its name, then the faces across its edges in turn; an empty name passes an edge over. */
export type Net = string[][];

const rowsOf = (rows: string): Net =>
  rows.split(', ').map((row) => row.split(' ').map((name) => (name === '-' ? '' : name)));

export function defaultNets(): Record<number, Net> {
  return {
    4: rowsOf('F D L R'),
    6: rowsOf('F D L U R, R F - B -'),
    8: rowsOf('F D L R, D F BR -, BR D - BB, BB BR U BL'),
    12: rowsOf('U F - - - -, F U R C A L, R F - - E -, E R - BF - -, BF E BR BL I D'),
    20: rowsOf('R C F E, F R L U, L F A -, E R G I, I E S H, S I J B, B S K D, K B M O, O K P N, P O Q -'),
  };
}

/**
 * Names separated by blanks. A corner or an edge starts with the face whose sticker is its orientation 0; a centre is
 * its face, then the face it points to.
 */
type FeatureNames = Readonly<Record<'corners' | 'edges' | 'centers', string>>;

export const defaultFeatureNames: Readonly<Record<number, FeatureNames>> = Object.freeze({
  4: { corners: 'DFR DLF DRL FLR', edges: 'FR LF DF DL RD RL', centers: 'DF FD RL LR' },
  6: {
    corners: 'URF UBR ULB UFL DFR DRB DBL DLF',
    edges: 'UF UR UB UL DF DR DB DL FR FL BR BL',
    centers: 'UB LU FU RU BU DF',
  },
  8: {
    corners: 'UBBBRR URFL ULBLBB DBRBBBL DBLLF DFRBR',
    edges: 'UL UBB UR BRD BLD FD BRR FR FL BLL BLBB BRBB',
    centers: 'BBU LU RU BRD FD BLD DF UBB',
  },
  12: {
    corners: 'URF UFL ULBL UBLBR UBRR DEBF DBFI DIA DAC DCE LAI ALF FCA CFR REC ERBR BRBFE BFBRBL BLIBF IBLL',
    edges: 'UF UR UBR UBL UL ER EBR EBF ED EC IBF IBL IL IA ID AC CF FA BFBR BRBL BLBF CD AD AL FL FR CR BFD BRR BLL',
    centers: 'UF FU DBF BFD AD CD BRU BLU LA RA EBR IBL',
  },
  20: {
    corners: 'FLPQU FUGER FRCAL HCREI ISBDH JSIEG BSJMK MQPOK ONDBK NOPLA UQMJG DNACH',
    edges: 'FU FL FR EG ER EI SJ SI SB KM KB KO PQ PO PL UG JG MQ UQ HC HD ND NA JM CA AL CR HI DB NO',
    centers: 'FU UF GE EG JS SJ MK KM QP PQ LA AL RC CR IH HI BD DB ON NO',
  },
});

const upAndFront = (up: string): PuzzleOrientation => [
  [up, [0, 1, 0]],
  ['F', [0, 0, 1]],
];

export function defaultOrientations(): Record<number, PuzzleOrientation> {
  return { 4: upAndFront('FLR'), 6: upAndFront('U'), 8: upAndFront('U'), 12: upAndFront('U'), 20: upAndFront('GUQMJ') };
}

export function defaultColors(): Record<number, Record<string, string>> {
  return {
    4: { F: '#44ee00', D: '#f4f400', L: '#ff0000', R: '#2266ff' },
    6: { U: '#ffffff', F: '#44ee00', R: '#ff0000', D: '#f4f400', B: '#2266ff', L: '#ff8000' },
    8: {
      U: '#ffffff',
      F: '#44ee00',
      R: '#ff0000',
      D: '#f4f400',
      BB: '#2266ff',
      L: '#8800dd',
      BL: '#ff8000',
      BR: '#888888',
    },
    12: {
      U: '#ffffff',
      F: '#008800',
      R: '#ff0000',
      C: '#e8d0a0',
      A: '#3399ff',
      L: '#8800dd',
      E: '#ff66cc',
      BF: '#99ff00',
      BR: '#0000ff',
      BL: '#f4f400',
      I: '#ff8000',
      D: '#888888',
    },
    20: {
      R: '#f4f400',
      C: '#d41f69',
      F: '#008800',
      E: '#5c5c5c',
      L: '#8800dd',
      U: '#ffffff',
      A: '#007a89',
      G: '#ff0000',
      I: '#7d3b11',
      S: '#b9a1ff',
      H: '#3399ff',
      J: '#5ec4b6',
      B: '#44ee00',
      K: '#e8d0a0',
      D: '#aaaaaa',
      M: '#ff66cc',
      O: '#292929',
      P: '#ff8000',
      N: '#980000',
      Q: '#0000ff',
    },
  };
}
