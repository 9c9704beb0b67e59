/**
 * Moves of puzzles on which a turn may be repeated only once something that it does not commute with has been turned.
 *
 * A row names a move and the moves that it allows again.
 */

import { minxSuffixes } from './random-move-tables.ts';

export interface MoveGraph {
  readonly moves: readonly string[];
  /** For each move a bit for every move that it allows again. */
  readonly allows: readonly number[];
  readonly suffixes: readonly string[];
  readonly weights?: readonly number[];
}

function graph(rows: string, suffixes: readonly string[] = [''], weights?: readonly number[]): MoveGraph {
  const parsed = rows.split('; ').map((row) => row.split(': ') as [string, string]);
  const moves = parsed.map(([move]) => move);
  const allows = parsed.map(([, allowed]) =>
    allowed.split(' ').reduce((mask, move) => mask | (1 << moves.indexOf(move)), 0),
  );
  return { moves, allows, suffixes, ...(weights && { weights }) };
}

const primes = ['', "'"];
const helicopter = graph(
  'UF: UR UL FR FL; UR: UF UB FR BR; UB: UR UL BR BL; UL: UF UB BL FL; FR: UF UR DF DR; BR: UR UB DR DB; ' +
    'BL: UB UL DB DL; FL: UF UL DF DL; DF: FR FL DR DL; DR: FR BR DF DB; DB: BR BL DR DL; DL: BL FL DF DB',
);

export const moveGraphs: Readonly<Record<string, MoveGraph>> = {
  mgmo: graph(
    'F: U L DL DR R; B: D DBR BR BL DBL; U: F L BR BL R; D: B DBR DL DR DBL; L: F U DL BL DBL; DBR: B D BR DR R; ' +
      'DL: F D L DR DBL; BR: B U DBR BL R; DR: F D DBR DL R; BL: B U L BR DBL; R: F U DBR BR DR; DBL: B D L DL BL',
    minxSuffixes,
  ),
  mgms2l: graph('F: R L U; R: F BR U; BR: R BL U; BL: BR L U; L: F BL U; U: F R BR BL L', minxSuffixes),
  heli: helicopter,
  helicv: helicopter,
  heli2x2: graph(
    'UR: UFR UBR U R F; UF: UFR UFL U R F; UL: UFL UBL U F; UB: UBL UBR U R; DR: DFR DBR R F; DF: DFR DFL R F; ' +
      'DL: DFL DBL F; DB: DBL DBR R; FR: UFR DFR U R F; FL: UFL DFL U F; BL: UBL DBL U; BR: UBR DBR U R; ' +
      'UFR: UR UF FR U R F; UFL: UF UL FL U F; UBL: UL UB BL U; UBR: UR UB BR U R; ' +
      'DFR: DR DF FR R F; DFL: DF DL FL F; DBL: DL DB BL; DBR: DR DB BR R; ' +
      'U: UR UF UL UB FR FL BL BR UFR UFL UBL UBR R F; R: UR UF UB DR DF DB FR BR UFR UBR DFR DBR U F; ' +
      'F: UR UF UL DR DF DL FR FL UFR UFL DFR DFL U R',
    [''],
    [...new Array(20).fill(1), 3, 3, 3],
  ),
  redi: graph('L: F B l; R: F B r; F: L R f; B: L R b; l: L f b; r: R f b; f: F l r; b: B l r', primes),
  mpyr: graph(
    'U!: Lw Rw Bw; L!: Uw Rw Bw; R!: Uw Lw Bw; B!: Uw Lw Rw; Uw: L! R! B! Lw Rw Bw; Lw: U! R! B! Uw Rw Bw; ' +
      'Rw: U! L! B! Uw Lw Bw; Bw: U! L! R! Uw Lw Rw',
    ['!', "'"],
  ),
  ctico: graph(
    ['UL', 'UR', 'UrUl', 'FlFr', 'LBl', 'RBr'].map((move) => `${move}: UL UR UrUl FlFr LBl RBr`).join('; '),
    minxSuffixes,
  ),
};

/** Clock scrambles to fill in: 14 amounts, then up to four pins that stay up. */
export const clockTemplates: Readonly<Record<string, string>> = {
  clkwca: 'UR? DR? DL? UL? U? R? D? L? ALL? y2 U? R? D? L? ALL?',
  clkwcab: 'UR? DR? DL? UL? U? R? D? L? ALL? y2 U? R? D? L? ALL?????',
  clknf: 'UR? DR? DL? UL? U(?,?) R(?,?) D(?,?) L(?,?) ALL? all?????',
};
export const clockAmounts = ['0+', '1+', '2+', '3+', '4+', '5+', '6+', '1-', '2-', '3-', '4-', '5-'];

/** Pin pairs, each followed by the dial to turn; a dash turns none. */
export const clockScripts: Readonly<Record<string, readonly string[]>> = {
  clk: ['UUu dUu ddu Udu dUu Udu UUu UUu UUu dd-', 'ddd dUd UUd Udd UU- UU- Ud- dU- UU- ddd'],
  clke: ['UUu dUu dUu UUu UUu UUu Udu Udu ddu dd-', 'UU- UU- dUd dU- ddd Ud- Udd UU- UUd ddd'],
};
export const dialSteps = ['=0', '+1', '+2', '+3', '+4', '+5', '+6', '-5', '-4', '-3', '-2', '-1'];

/** The 3x3x3 for people who read no notation. */
export const wordyMoves = [
  ['turn the top face', 'turn the bottom face'],
  ['turn the right face', 'turn the left face'],
  ['turn the front face', 'turn the back face'],
];
export const wordySuffixes = [' clockwise –', ' twice –', ' counterclockwise –'];
