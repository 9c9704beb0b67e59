/**
 * The pieces of the face-turning octahedron, and the 72 stickers that show them.
 *
 * Faces and colours are numbered U F BR BL D B R L. The first four border only the last four, and no turn takes a
 * sticker from one set to the other: edges have no flip, a corner lies one of two ways, and centres form two orbits.
 */
import { detectFacelet, fillFacelet } from '../library-cubie.ts';
import { getNParity, getNPerm, permOriMult, setNOri } from '../permutations.ts';

const cornerFacelets = [
  [0, 54, 9, 63],
  [4, 53, 22, 62],
  [8, 67, 35, 49],
  [27, 36, 18, 45],
  [13, 44, 31, 71],
  [26, 40, 17, 58],
];

// biome-ignore format: six edges a line
const edgeFacelets = [
  [1, 57], [3, 64], [6, 51], [28, 39], [21, 37], [15, 42],
  [12, 55], [10, 66], [33, 69], [30, 46], [19, 48], [24, 60],
];

const ufFacelets = [2, 5, 7, 11, 14, 16, 20, 23, 25, 29, 32, 34];
const rlFacelets = [38, 41, 43, 47, 50, 52, 65, 68, 70, 56, 59, 61];

const STICKERS_A_FACE = 9;
const faceOf = (facelet: number) => Math.floor(facelet / STICKERS_A_FACE);

const inOrder = (length: number) => Array.from({ length }, (_, piece) => piece);
const [sixInOrder, twelveInOrder] = [inOrder(6), inOrder(12)];
const isOdd = (pieces: readonly number[]) => getNParity(getNPerm(pieces), pieces.length) === 1;
const isEvenPermutation = (pieces: readonly number[]) => new Set(pieces).size === pieces.length && !isOdd(pieces);

/** Each list gives for a place the piece that is there. */
export class FtoCubie {
  readonly cp: number[];
  /** 1: the corner is turned by half. */
  readonly co: number[];
  readonly ep: number[];
  /** The centres of U, F, BR and BL, three a face. */
  readonly uf: number[];
  /** The centres of D, B, L and R. */
  readonly rl: number[];

  constructor(
    cp: readonly number[] = sixInOrder,
    co: readonly number[] = [0, 0, 0, 0, 0, 0],
    ep: readonly number[] = twelveInOrder,
    uf: readonly number[] = twelveInOrder,
    rl: readonly number[] = twelveInOrder,
  ) {
    this.cp = cp.slice();
    this.co = co.slice();
    this.ep = ep.slice();
    this.uf = uf.slice();
    this.rl = rl.slice();
  }

  isEqual(other: FtoCubie): boolean {
    const parts = ['cp', 'co', 'ep', 'uf', 'rl'] as const;
    return parts.every((part) => this[part].every((value, place) => value === other[part][place]));
  }

  /** The colour of each sticker; with a divisor of 1, the sticker's number on the solved puzzle. */
  toFaceCube(divisor = STICKERS_A_FACE): number[] {
    const facelets = new Array<number>(72).fill(0);
    const quarterTurns = this.co.map((halfTurns) => 2 * halfTurns);
    fillFacelet(cornerFacelets, facelets, this.cp, quarterTurns, divisor);
    fillFacelet(edgeFacelets, facelets, this.ep, [], divisor);
    fillFacelet(ufFacelets, facelets, this.uf, [], divisor);
    fillFacelet(rlFacelets, facelets, this.rl, [], divisor);
    return facelets;
  }

  /** Becomes the puzzle with these colours; −1 when no turns lead to them. */
  fromFacelet(colours: readonly number[]): this | -1 {
    const { cp, co, ep } = this;
    const quarterTurns: number[] = [];
    const flips: number[] = [];
    if (colours.length !== 72) return -1;
    if (detectFacelet(cornerFacelets, [...colours], cp, quarterTurns, STICKERS_A_FACE) < 0) return -1;
    if (detectFacelet(edgeFacelets, [...colours], ep, flips, STICKERS_A_FACE) < 0) return -1;
    if (flips.includes(1) || quarterTurns.some((turns) => turns % 2 === 1)) return -1;
    for (const [place, turns] of quarterTurns.entries()) co[place] = turns / 2;
    if (co.reduce((sum, turned) => sum ^ turned) !== 0 || !isEvenPermutation(cp) || !isEvenPermutation(ep)) return -1;
    return readCentres(ufFacelets, colours, this.uf) && readCentres(rlFacelets, colours, this.rl) ? this : -1;
  }
}

/** Centres of one colour look alike: they are numbered as they are met, and then so that their permutation is even. */
function readCentres(facelets: readonly number[], colours: readonly number[], centres: number[]): boolean {
  const unused = facelets.map(faceOf);
  for (const [place, facelet] of facelets.entries()) {
    const piece = unused.indexOf(colours[facelet]!);
    if (piece < 0) return false;
    unused[piece] = Number.NaN;
    centres[place] = piece;
  }
  if (isOdd(centres)) for (const [place, piece] of centres.entries()) if (piece < 2) centres[place] = 1 - piece;
  return true;
}

/** The first, then each of the others in turn. */
export function FtoMult(first: FtoCubie, ...others: readonly FtoCubie[]): FtoCubie {
  return others.reduce((before, next) => {
    const product = new FtoCubie();
    permOriMult(before.cp, next.cp, product.cp, before.co, next.co, product.co, 2);
    permOriMult(before.ep, next.ep, product.ep);
    permOriMult(before.uf, next.uf, product.uf);
    permOriMult(before.rl, next.rl, product.rl);
    return product;
  }, first);
}

export interface FtoDraws {
  /** A whole number below `bound`. */
  below(bound: number): number;
  evenPermutation(length: number): number[];
}

export type FtoPieceKind = 'edges' | 'centres' | 'corners';

/** Any arrangement of these kinds of pieces, each as likely. Seeded scrambles depend on the order of the draws. */
export function randomFtoCubie(
  { below, evenPermutation }: FtoDraws,
  mixed: readonly FtoPieceKind[] = ['edges', 'centres', 'corners'],
): FtoCubie {
  const draw = (kind: FtoPieceKind, length: number) => (mixed.includes(kind) ? evenPermutation(length) : undefined);
  const [ep, uf, rl, cp] = [draw('edges', 12), draw('centres', 12), draw('centres', 12), draw('corners', 6)];
  return new FtoCubie(cp, cp && setNOri([], below(32), 6, -2), ep, uf, rl);
}
