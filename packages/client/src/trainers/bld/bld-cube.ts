/**
 * A 3x3x3 whose stickers carry the letters of the "chichu" scheme: one alphabet for the edges, one for the corners.
 *
 * Letters are read against the grid, not the centres: a rotation in the scramble moves every piece.
 */
import { parseCubeImageAlg } from '@tavrinel/cube-image/cube-image-alg.ts';
import { FaceTurnModel } from '@tavrinel/cube-image/face-turn-model.ts';

/** U, R, F, D, L, B, each row by row. */
const solvedLetters = [...['DEGCUGAAJ', 'KHIRRZZPS', 'BBLSFQNJY', 'WIXKDOOMR', 'EDCXLTQLM', 'HFFYBWTNP'].join('')];

export interface PieceKind {
  /** The letters of each piece: the primary one first, a corner's clockwise. */
  readonly pieces: readonly string[];
  /** Where such stickers lie on a face. */
  readonly cells: readonly number[];
}

export const EDGES: PieceKind = { pieces: 'AB CD EF GH IJ KL MN OP QR ST WX YZ'.split(' '), cells: [1, 3, 5, 7] };
export const CORNERS: PieceKind = { pieces: 'ABC DEF GHI JKL WMN OPQ RST XYZ'.split(' '), cells: [0, 2, 6, 8] };

const BLD_MOVE_TOKENS = /^([RLFBUD]w?|[rlfbudxyzSME])[2']?$/;

/** The letters of the piece that carries this one, the primary letter first. */
export function pieceOf(kind: PieceKind, letter: string): string {
  const piece = kind.pieces.find((letters) => [...letters].includes(letter));
  if (!piece) throw new Error(`No sticker has the letter "${letter}"`);
  return piece;
}

/** The letter so many stickers further round the same piece: an edge flipped, a corner twisted clockwise. */
export function turnLetter(kind: PieceKind, letter: string, times: number): string {
  const piece = pieceOf(kind, letter);
  return piece.charAt((piece.indexOf(letter) + times) % piece.length);
}

export class BldCube {
  private readonly letters: readonly string[];

  /** Whatever is no plain move is skipped. */
  constructor(scramble: string) {
    const moves = scramble.split(' ').filter((token) => BLD_MOVE_TOKENS.test(token));
    this.letters = new FaceTurnModel(3, solvedLetters).apply(parseCubeImageAlg(moves.join(' '), 3)).values;
  }

  /** The letter that now lies at the home of this one: where that sticker has to go. */
  track(kind: PieceKind, letter: string): string {
    const found = this.letters.find((_, cell) => solvedLetters[cell] === letter && kind.cells.includes(cell % 9));
    if (!found) throw new Error(`No sticker has the letter "${letter}"`);
    return found;
  }
}
