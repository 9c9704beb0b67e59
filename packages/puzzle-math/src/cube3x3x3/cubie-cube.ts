/**
 * The 3x3x3 as pieces in slots, its face turns, and its coordinates.
 *
 * A product a · b means a followed by b. Moves are numbered 3 · face + quarter turns − 1, faces in the order U R F D L B.
 */

import { bitCount, Cnk, getNParity, setNPerm } from '../permutations.ts';
import { CORNER_FACELETS, type CubieState, EDGE_FACELETS } from './pieces.ts';

const faceOf = (facelet: number) => Math.floor(facelet / 9);

const bitCounts = Uint8Array.from({ length: 4096 }, (_, bits) => bitCount(bits));

/** As `getNPerm`, for lists of up to twelve bytes alone: the tables rank so many that they take a tenth longer with that. */
export function rankOrder(order: Uint8Array): number {
  let rank = 0;
  let used = 0;
  for (let i = 0; i < order.length; i++) {
    const piece = order[i]!;
    rank = rank * (order.length - i) + piece - bitCounts[used & ((1 << piece) - 1)]!;
    used |= 1 << piece;
  }
  return rank;
}

const eight = new Uint8Array(8);
const twelve = new Uint8Array(12);

/** Which slots hold the four pieces of `group` (pieces 4 · group to 4 · group + 3), as a number. */
function combinationRank(slots: Uint8Array, n: number, shift: number, mask: number, group: number): number {
  let rank = 0;
  for (let i = n - 1, k = 4; k > 0; i--) {
    if (((slots[i]! >> shift) & mask) >> 2 === group) rank += Cnk[i]![k--]!;
  }
  return rank;
}

function piecesOfCombination(rank: number, n: number, group: number): Uint8Array {
  const pieces = new Uint8Array(n);
  let other = n - 1;
  for (let i = n - 1, k = 4, rest = rank; i >= 0; i--) {
    if (k > 0 && rest >= Cnk[i]![k]!) {
      rest -= Cnk[i]![k--]!;
      pieces[i] = group * 4 + k;
    } else {
      if (other >> 2 === group) other -= 4;
      pieces[i] = other--;
    }
  }
  return pieces;
}

export class CubieCube {
  /** Piece + 8 · twist for each corner slot. Twists 3 to 5 are 0 to 2 mirrored; only symmetries have them. */
  readonly ca = Uint8Array.of(0, 1, 2, 3, 4, 5, 6, 7);
  /** 2 · piece + flip for each edge slot. */
  readonly ea = Uint8Array.of(0, 2, 4, 6, 8, 10, 12, 14, 16, 18, 20, 22);

  initCoord(corners: number, twist: number, edges: number, flip: number): this {
    this.setCPerm(corners);
    this.setTwst(twist);
    this.setEPermFull(edges);
    this.setFlip(flip);
    return this;
  }

  static fromPieces({ cp, co, ep, eo }: CubieState): CubieCube {
    const cube = new CubieCube();
    cube.ca.set(cp.map((piece, slot) => piece + 8 * co[slot]!));
    cube.ea.set(ep.map((piece, slot) => 2 * piece + eo[slot]!));
    return cube;
  }

  pieces(): CubieState {
    const corners = Array.from(this.ca);
    const edges = Array.from(this.ea);
    return {
      cp: corners.map((corner) => corner & 7),
      co: corners.map((corner) => corner >> 3),
      ep: edges.map((edge) => edge >> 1),
      eo: edges.map((edge) => edge & 1),
    };
  }

  copy(from: CubieCube): this {
    this.ca.set(from.ca);
    this.ea.set(from.ea);
    return this;
  }

  equals(other: CubieCube): boolean {
    return this.ca.every((corner, i) => corner === other.ca[i]) && this.ea.every((edge, i) => edge === other.ea[i]);
  }

  private setCorners(pieces: Uint8Array): void {
    pieces.forEach((piece, i) => {
      this.ca[i] = (this.ca[i]! & ~7) | piece;
    });
  }

  private setEdges(pieces: Uint8Array): void {
    pieces.forEach((piece, i) => {
      this.ea[i] = (this.ea[i]! & 1) | (piece << 1);
    });
  }

  /** 0 to 2186 */
  getTwst(): number {
    let twist = 0;
    for (let i = 0; i < 7; i++) twist = twist * 3 + (this.ca[i]! >> 3);
    return twist;
  }

  setTwst(twist: number): void {
    let sum = 0;
    for (let i = 6, rest = twist; i >= 0; i--) {
      this.ca[i] = (this.ca[i]! & 7) | ((rest % 3) << 3);
      sum += rest % 3;
      rest = Math.floor(rest / 3);
    }
    this.ca[7] = (this.ca[7]! & 7) | (((15 - sum) % 3) << 3);
  }

  /** 0 to 2047 */
  getFlip(): number {
    let flip = 0;
    for (let i = 0; i < 11; i++) flip = (flip << 1) | (this.ea[i]! & 1);
    return flip;
  }

  setFlip(flip: number): void {
    for (let i = 0; i < 11; i++) this.ea[i] = (this.ea[i]! & ~1) | ((flip >> (10 - i)) & 1);
    this.ea[11] = (this.ea[11]! & ~1) | (bitCounts[flip]! & 1);
  }

  /** Where the four middle-layer edges are, 0 to 494; 0 when they are in their layer. */
  getSlice(): number {
    return 494 - combinationRank(this.ea, 12, 1, 15, 2);
  }

  setSlice(slice: number): void {
    this.setEdges(piecesOfCombination(494 - slice, 12, 2));
  }

  /** 0 to 40319 */
  getCPerm(): number {
    for (let slot = 0; slot < 8; slot++) eight[slot] = this.ca[slot]! & 7;
    return rankOrder(eight);
  }

  setCPerm(rank: number): void {
    setNPerm(eight, rank, 8);
    this.setCorners(eight);
  }

  /** The order of the edges outside the middle layer, 0 to 40319; they must be in their slots 0 to 7. */
  getEPerm(): number {
    for (let slot = 0; slot < 8; slot++) eight[slot] = this.ea[slot]! >> 1;
    return rankOrder(eight);
  }

  /** 0 to 12! − 1 */
  getEPermFull(): number {
    for (let slot = 0; slot < 12; slot++) twelve[slot] = this.ea[slot]! >> 1;
    return rankOrder(twelve);
  }

  setEPermFull(rank: number): void {
    setNPerm(twelve, rank, 12);
    this.setEdges(twelve);
  }

  /** The order of the edges in the middle layer, 0 to 23. */
  getMPerm(): number {
    return this.getEPermFull() % 24;
  }

  /** Which slots hold corners 0 to 3, 0 to 69. */
  getCComb(): number {
    return combinationRank(this.ca, 8, 0, 7, 0);
  }

  setCComb(rank: number): void {
    this.setCorners(piecesOfCombination(rank, 8, 0));
  }

  /** Makes this cube the inverse of another one. */
  invFrom(cube: CubieCube): this {
    for (let slot = 0; slot < 12; slot++) {
      const edge = cube.ea[slot]!;
      this.ea[edge >> 1] = (slot << 1) | (edge & 1);
    }
    for (let slot = 0; slot < 8; slot++) {
      const corner = cube.ca[slot]!;
      this.ca[corner & 7] = slot | (((3 - (corner >> 3)) % 3) << 3);
    }
    return this;
  }

  /** 54 letters, face by face, each the face on which that sticker lies when solved. */
  toFaceCube(): string {
    const letters = Array.from({ length: 54 }, (_, i) => 'URFDLB'[faceOf(i)]!);
    CORNER_FACELETS.forEach((facelets, slot) => {
      const home = CORNER_FACELETS[this.ca[slot]! & 7]!;
      for (let n = 0; n < 3; n++) letters[facelets[(n + (this.ca[slot]! >> 3)) % 3]!] = 'URFDLB'[faceOf(home[n]!)]!;
    });
    EDGE_FACELETS.forEach((facelets, slot) => {
      const home = EDGE_FACELETS[this.ea[slot]! >> 1]!;
      for (let n = 0; n < 2; n++) letters[facelets[(n + (this.ea[slot]! & 1)) % 2]!] = 'URFDLB'[faceOf(home[n]!)]!;
    });
    return letters.join('');
  }
}

export function CornMult(a: CubieCube, b: CubieCube, product: CubieCube): void {
  for (let slot = 0; slot < 8; slot++) {
    const from = b.ca[slot]!;
    const corner = a.ca[from & 7]! + (from & 0x18);
    product.ca[slot] = corner >= 24 ? corner - 24 : corner;
  }
}

export function EdgeMult(a: CubieCube, b: CubieCube, product: CubieCube): void {
  for (let slot = 0; slot < 12; slot++) {
    const from = b.ea[slot]!;
    product.ea[slot] = a.ea[from >> 1]! ^ (from & 1);
  }
}

export function multiply(a: CubieCube, b: CubieCube, product: CubieCube): void {
  CornMult(a, b, product);
  EdgeMult(a, b, product);
}

/** The eighteen face turns. */
export const moveCube: readonly CubieCube[] = [
  [15120, 0, 119750400, 0],
  [21021, 1494, 323403417, 0],
  [8064, 1236, 29441808, 550],
  [9, 0, 5880, 0],
  [1230, 412, 2949660, 0],
  [224, 137, 328552, 137],
].flatMap(([corners, twist, edges, flip]) => {
  const quarter = new CubieCube().initCoord(corners!, twist!, edges!, flip!);
  const half = new CubieCube();
  const back = new CubieCube();
  multiply(quarter, quarter, half);
  multiply(half, quarter, back);
  return [quarter, half, back];
});

/**
 * Reads 54 stickers, whose colours are named by the characters at the six centres, and checks the pieces.
 *
 * Answers the cube, or why there is none: 1 colours, 2 a missing edge, 3 a flipped edge, 4 a missing corner,
 * 5 a twisted corner, 6 two exchanged pieces.
 */
export function readFacelets(text: string): CubieCube | 1 | 2 | 3 | 4 | 5 | 6 {
  const stickers = text.padEnd(54, '\0');
  const centres = [4, 13, 22, 31, 40, 49].map((i) => stickers[i]!);
  const colours = Array.from({ length: 54 }, (_, i) => centres.indexOf(stickers[i]!));
  if (centres.some((_, face) => colours.filter((colour) => colour === face).length !== 9)) return 1;

  const edges = EDGE_FACELETS.map(([first, second]) => {
    const shows = (a: number, b: number) =>
      EDGE_FACELETS.findIndex((home) => faceOf(home[0]) === colours[a] && faceOf(home[1]) === colours[b]);
    const straight = shows(first, second);
    return straight >= 0 ? straight * 2 : shows(second, first) * 2 + 1;
  });
  if (new Set(edges.map((edge) => edge >> 1)).size < 12 || edges.some((edge) => edge < 0)) return 2;
  if (edges.reduce((sum, edge) => sum + (edge & 1), 0) % 2) return 3;

  const corners = CORNER_FACELETS.map((facelets) => {
    const twist = facelets.findIndex((facelet) => colours[facelet] === 0 || colours[facelet] === 3);
    if (twist < 0) return -1;
    const [first, second, third] = [0, 1, 2].map((n) => colours[facelets[(twist + n) % 3]!]);
    const piece = CORNER_FACELETS.findIndex(
      (home) => faceOf(home[0]) === first && faceOf(home[1]) === second && faceOf(home[2]) === third,
    );
    return piece < 0 ? -1 : piece + twist * 8;
  });
  if (new Set(corners.map((corner) => corner & 7)).size < 8 || corners.some((corner) => corner < 0)) return 4;
  if (corners.reduce((sum, corner) => sum + (corner >> 3), 0) % 3) return 5;

  const cube = new CubieCube();
  cube.ea.set(edges);
  cube.ca.set(corners);
  return getNParity(cube.getEPermFull(), 12) === getNParity(cube.getCPerm(), 8) ? cube : 6;
}
