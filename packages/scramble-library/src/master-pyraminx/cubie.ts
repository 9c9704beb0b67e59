/** The body of the Master Pyraminx: everything but its tips. U turns the layer under the tip, Uw one more. */

import { detectFacelet, fillFacelet } from '@tavrinel/puzzle-math/library-cubie.ts';
import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { permOriMult, setNOri } from '@tavrinel/puzzle-math/permutations.ts';

/** Stickers by face and number: thirteen on each of F, R, D and L, row by row from the long side. */
const piecesOf = (text: string): number[][] =>
  text
    .split(', ')
    .map((piece) => piece.split(' ').map(([face, k]) => 13 * 'FRDL'.indexOf(face!) + Number.parseInt(k!, 16)));

const edgeFacelets = piecesOf('F8 L8, D8 R8, F6 R6, D6 L6, F2 D2, R2 L2');
const wingFacelets = piecesOf('F9 Lc, L9 Fc, D9 Rc, R9 Dc, Fa R5, Ra F5, Da L5, La D5, F1 D3, D1 F3, R1 L3, L1 R3');
const cornerFacelets = piecesOf('F0 Rb D4, D0 Lb F4, R0 Fb L4, L0 Db R4');
const centreFacelets = piecesOf('F7, D7, R7, L7');

/** A state, by position. Wings 2e and 2e + 1 belong beside edge e; no move takes a corner from its tip. */
export class MpyrCubie {
  constructor(
    readonly ep = [0, 1, 2, 3, 4, 5],
    readonly eo = [0, 0, 0, 0, 0, 0],
    readonly wp = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11],
    readonly ct = [0, 1, 2, 3],
    readonly co = [0, 0, 0, 0],
    readonly cp = [0, 1, 2, 3],
  ) {}

  /** a, then b. */
  static MpyrMult(a: MpyrCubie, b: MpyrCubie): MpyrCubie {
    const result = new MpyrCubie();
    permOriMult(a.ep, b.ep, result.ep, a.eo, b.eo, result.eo, 2);
    permOriMult(a.wp, b.wp, result.wp);
    permOriMult(a.ct, b.ct, result.ct);
    permOriMult(a.cp, b.cp, result.cp, a.co, b.co, result.co, 3);
    return result;
  }

  /** The 52 stickers: their colours, or with a divisor of 1 their home numbers. */
  toFaceCube(div = 13): number[] {
    const stickers = new Array<number>(52).fill(0);
    fillFacelet(edgeFacelets, stickers, this.ep, this.eo, div);
    fillFacelet(wingFacelets, stickers, this.wp, [], div);
    fillFacelet(cornerFacelets, stickers, this.cp, this.co, div);
    fillFacelet(centreFacelets, stickers, this.ct, [], div);
    return stickers;
  }
}

/** The body that shows these 52 colours; −1 unless they are those of its pieces, each once. */
export function fromFacelet(colours: number[]): MpyrCubie | -1 {
  const cubie = new MpyrCubie();
  const { ep, eo, wp, ct, co, cp } = cubie;
  detectFacelet(edgeFacelets, colours, ep, eo, 13);
  detectFacelet(cornerFacelets, colours, cp, co, 13);
  detectFacelet(centreFacelets, colours, ct, [], 13);
  // A wing can't be flipped: its colours the other way round are its twin's.
  const flips: number[] = [];
  detectFacelet(wingFacelets, colours, wp, flips, 13);
  for (const [place, flip] of flips.entries()) wp[place]! ^= flip;
  const hasEachOnce = [ep, wp, ct, cp].every((pieces) => new Set(pieces).size === pieces.length);
  return hasEachOnce && cubie.toFaceCube().join() === colours.join() ? cubie : -1;
}

/** Its draws never change: they decide what a seed gives. */
export const randomCube = ({ rn, rndPerm }: RandomSource): MpyrCubie =>
  new MpyrCubie(
    rndPerm(6, true),
    setNOri([], rn(32), 6, -2),
    rndPerm(12, true),
    rndPerm(4, true),
    setNOri([], rn(27), 4, -3),
  );

/** Each turn's edges, flips, wings, centres and twists, in hexadecimal digits. */
const turns = {
  U: '012345 000000 0423a567891b 0123 0010',
  Uw: '215340 100001 5423ab678910 2130 0010',
  B: '012345 000000 012645b789a3 0123 0001',
  Bw: '032541 010100 017645ba8923 0312 0001',
  R: '012345 000000 0153486729ab 0123 1000',
  Rw: '024315 011000 0154986723ab 1203 1000',
  L: '012345 000000 7123456980ab 0123 0100',
  Lw: '312405 100010 7623458910ab 3021 0100',
} as const;

/** Moves are numbered 2 × turn, and one more for its inverse. */
export const move2str: readonly string[] = Object.keys(turns).flatMap((name) => [name, `${name}'`]);

export const moveCube: readonly MpyrCubie[] = Object.values(turns).flatMap((text) => {
  const turn = new MpyrCubie(...text.split(' ').map((list) => [...list].map((digit) => Number.parseInt(digit, 16))));
  return [turn, MpyrCubie.MpyrMult(turn, turn)];
});

export const applyMoves = (cubie: MpyrCubie, moves: readonly number[]): MpyrCubie =>
  moves.reduce((before, move) => MpyrCubie.MpyrMult(before, moveCube[move]!), cubie);

export const prettyMoves = (moves: readonly number[]): string => moves.map((move) => move2str[move]).join(' ');
