/**
 * The scramble library's 3x3x3 cube: pieces, face turns, whole-cube rotations, stickers.
 *
 * Faces are numbered U R F D L B, the 18 turns 3·face + quarter turns − 1. Turns are kept in the fixed frame of the
 * centres; `ori` remembers how the cube has been turned in the hand, so that a text with rotations, slices and wide
 * turns can still be followed piece by piece.
 */

import { moveCube as faceTurns } from './cube3x3x3/cubie-cube.ts';
import { CORNER_FACELETS, EDGE_FACELETS, SOLVED_FACELETS } from './cube3x3x3/pieces.ts';
import { getNParity, getNPerm, type NumberList } from './permutations.ts';

export const SOLVED_FACELET = SOLVED_FACELETS;

const faceNames = 'URFDLB';

/** Stickers of the corners URF UFL ULB UBR DFR DLF DBL DRB: that of U or D first, then clockwise. */
export const cFacelet = CORNER_FACELETS;
/** Stickers of the edges UR UF UL UB DR DF DL DB FR FL BL BR. */
export const eFacelet = EDGE_FACELETS;
export const ctFacelet = [4, 13, 22, 31, 40, 49] as const;

/** For each sticker but the centres: 0 for a corner, 1 for an edge; which one; which of its stickers. */
export const faceMap: readonly (readonly [kind: 0 | 1, piece: number, position: number] | undefined)[] = (() => {
  const map: [0 | 1, number, number][] = [];
  cFacelet.forEach((stickers, piece) => {
    stickers.forEach((sticker, position) => {
      map[sticker] = [0, piece, position];
    });
  });
  eFacelet.forEach((stickers, piece) => {
    stickers.forEach((sticker, position) => {
      map[sticker] = [1, piece, position];
    });
  });
  return map;
})();

type PieceFacelets = readonly (readonly number[])[];

export class CubieCube {
  /** For each corner place the piece, plus 8 for each twist. */
  ca = [0, 1, 2, 3, 4, 5, 6, 7];
  /** For each edge place twice the piece, plus 1 when flipped. */
  ea = [0, 2, 4, 6, 8, 10, 12, 14, 16, 18, 20, 22];
  /** How the cube is held: an index into `rotCube`. */
  ori = 0;
  /** Where each face's centre goes; rotations alone have it. */
  ct: number[] | undefined;
  /** The time stamp of the last move that carried one. */
  tstamp: number | undefined;

  /** Writes corner by corner what `a` followed by `b` gives. */
  static CornMult(a: CubieCube, b: CubieCube, prod: CubieCube): void {
    for (let corner = 0; corner < 8; corner++) {
      const piece = a.ca[b.ca[corner]! & 7]!;
      prod.ca[corner] = (piece & 7) | ((((piece >> 3) + (b.ca[corner]! >> 3)) % 3) << 3);
    }
  }

  static EdgeMult(a: CubieCube, b: CubieCube, prod: CubieCube): void {
    for (let edge = 0; edge < 12; edge++) prod.ea[edge] = a.ea[b.ea[edge]! >> 1]! ^ (b.ea[edge]! & 1);
  }

  static CubeMult(a: CubieCube, b: CubieCube, prod: CubieCube): void {
    CubieCube.CornMult(a, b, prod);
    CubieCube.EdgeMult(a, b, prod);
  }

  static CentMult(a: CubieCube, b: CubieCube, prod: CubieCube): void {
    prod.ct = b.ct!.map((face) => a.ct![face]!);
  }

  init(ca: readonly number[], ea: readonly number[]): this {
    this.ca = [...ca];
    this.ea = [...ea];
    return this;
  }

  hashCode(): number {
    let hash = 0;
    for (const entry of this.ea) hash = (hash * 31 + entry) | 0;
    for (const entry of this.ca) hash = (hash * 31 + entry) | 0;
    return hash;
  }

  isEqual(c: CubieCube = SOLVED): boolean {
    return this.ca.every((entry, i) => entry === c.ca[i]) && this.ea.every((entry, i) => entry === c.ea[i]);
  }

  /** For each sticker the number that it has on a solved cube; with `withOri` as the cube is held. */
  toPerm(
    corners: PieceFacelets = cFacelet,
    edges: PieceFacelets = eFacelet,
    centres: readonly number[] = ctFacelet,
    withOri = false,
  ): number[] {
    const stickers = Array.from({ length: 54 }, (_, i) => i);
    let seen: CubieCube = this;
    if (withOri && this.ori) {
      const rotation = rotCube[rotMulI[0]![this.ori]!]!;
      seen = new CubieCube();
      CubieCube.CubeMult(this, rotation, seen);
      centres.forEach((centre, i) => {
        stickers[centre] = centres[rotation.ct![i]!]!;
      });
    }
    seen.ca.forEach((entry, place) => {
      for (let n = 0; n < 3; n++) stickers[corners[place]![(n + (entry >> 3)) % 3]!] = corners[entry & 7]![n]!;
    });
    seen.ea.forEach((entry, place) => {
      for (let n = 0; n < 2; n++) stickers[edges[place]![(n + entry) & 1]!] = edges[entry >> 1]![n]!;
    });
    return stickers;
  }

  toFaceCube(corners?: PieceFacelets, edges?: PieceFacelets, centres?: readonly number[], withOri?: boolean): string {
    const stickers = this.toPerm(corners, edges, centres, withOri);
    return stickers.map((sticker) => faceNames[Math.floor(sticker / 9)]).join('');
  }

  /** The unfolded net, nine lines. */
  prettyString(withOri = false): string {
    const text = this.toFaceCube(undefined, undefined, undefined, withOri);
    const row = (face: number, line: number) =>
      [...text.slice(face * 9 + line * 3, face * 9 + line * 3 + 3)].map((letter) => `${letter} `).join('');
    const lines = [0, 1, 2];
    return [
      ...lines.map((line) => ' '.repeat(8) + row(0, line)),
      ...lines.map((line) => [4, 2, 1, 5].map((face) => row(face, line)).join('  ')),
      ...lines.map((line) => ' '.repeat(8) + row(3, line)),
    ]
      .map((line) => `${line}\n`)
      .join('');
  }

  invFrom(cc: CubieCube): this {
    for (let edge = 0; edge < 12; edge++) this.ea[cc.ea[edge]! >> 1] = (edge << 1) | (cc.ea[edge]! & 1);
    for (let corner = 0; corner < 8; corner++) {
      this.ca[cc.ca[corner]! & 7] = corner | (((3 - (cc.ca[corner]! >> 3)) % 3) << 3);
    }
    return this;
  }

  /** Reads 54 letters, relative to their own centres; −1 when they are no cube's. Whether it can be solved: `verify`. */
  fromFacelet(facelet: string, corners: PieceFacelets = cFacelet, edges: PieceFacelets = eFacelet): this | -1 {
    const centres = ctFacelet.map((centre) => facelet[centre]);
    const colours = Array.from({ length: 54 }, (_, i) => centres.indexOf(facelet[i]));
    for (let colour = 0; colour < 6; colour++) {
      if (colours.filter((found) => found === colour).length !== 9) return -1;
    }
    const faceOf = (sticker: number) => Math.floor(sticker / 9);
    corners.forEach((stickers, place) => {
      const seen = stickers.map((sticker) => colours[sticker]!);
      const twist = Math.max(
        0,
        seen.findIndex((colour) => colour === 0 || colour === 3),
      );
      const piece = corners.findIndex(
        ([, second, third]) => faceOf(second!) === seen[(twist + 1) % 3] && faceOf(third!) === seen[(twist + 2) % 3],
      );
      if (piece >= 0) this.ca[place] = piece | (twist << 3);
    });
    edges.forEach(([first, second], place) => {
      const a = colours[first!]!;
      const b = colours[second!]!;
      const piece = edges.findIndex(([one, other]) => {
        const faces = [faceOf(one!), faceOf(other!)];
        return (faces[0] === a && faces[1] === b) || (faces[0] === b && faces[1] === a);
      });
      if (piece >= 0) this.ea[place] = (piece << 1) | (faceOf(edges[piece]![0]!) === a ? 0 : 1);
    });
    return this;
  }

  /** 0 when turns can solve the cube, else −1. */
  verify(): 0 | -1 {
    const corners = this.ca.map((entry) => entry & 7);
    const edges = this.ea.map((entry) => entry >> 1);
    if (new Set(corners).size !== 8 || new Set(edges).size !== 12) return -1;
    const twist = this.ca.reduce((sum, entry) => sum + (entry >> 3), 0);
    const flip = this.ea.reduce((sum, entry) => sum + (entry & 1), 0);
    if (twist % 3 !== 0 || flip % 2 !== 0) return -1;
    return getNParity(getNPerm(corners, 8), 8) === getNParity(getNPerm(edges, 12), 12) ? 0 : -1;
  }

  /** How many three-cycles, or as much work, solve the edges. */
  edgeCycles(): number {
    const singleFlips = [0, 2, 3, 5, 6, 8, 9];
    const visited = new Set<number>();
    let count = 0;
    let oddPermutation = false;
    let flippedSingles = 0;
    let flippedCycles = 0;
    let flippedOddCycle = 0;
    for (let start = 0; start < 12; start++) {
      if (visited.has(start)) continue;
      let length = -1;
      let flip = 0;
      for (let place = start; !visited.has(place); place = this.ea[place]! >> 1) {
        visited.add(place);
        flip ^= this.ea[place]! & 1;
        length++;
      }
      count += length >> 1;
      if (length & 1) {
        oddPermutation = !oddPermutation;
        count++;
      }
      if (!flip) continue;
      if (length === 0) flippedSingles++;
      else if (length & 1) flippedOddCycle ^= 1;
      else flippedCycles++;
    }
    flippedCycles += flippedOddCycle;
    count +=
      flippedSingles < flippedCycles
        ? (flippedSingles + flippedCycles) >> 1
        : flippedCycles + singleFlips[(flippedSingles - flippedCycles) >> 1]!;
    return oddPermutation ? count - 1 : count;
  }

  /**
   * Applies one move of a text, seen as the cube is held. Gives the turn in the fixed frame, 18 more for a slice,
   * and nothing for a rotation or a text that is no move.
   */
  selfMoveStr(moveStr: string, isInv = false): number | undefined {
    const parts = moveText.exec(moveStr);
    if (!parts) return undefined;
    const [, name = '', suffix = '', stamp] = parts;
    if (stamp) this.tstamp = Number(stamp);
    let amount = suffix === '' ? 1 : suffix === '2' ? 2 : 3;
    if (isInv) amount = 4 - amount;

    const held = rotMulM[this.ori]!;
    const opposite = (face: number) => 3 * ((face + 3) % 6);
    if (name.length === 1 && faceNames.includes(name)) {
      return this.turn(held[3 * faceNames.indexOf(name) + amount - 1]!);
    }
    if ('yxz'.includes(name)) {
      this.rotate(faceRotations['yxz'.indexOf(name)]!, amount);
      return undefined;
    }
    const slice = name.startsWith('2-2') ? faceNames.indexOf(name[3]!) : (sliceFaces[name] ?? -1);
    if (slice < 0) {
      const face = faceNames.indexOf(name[0]!);
      const turned = this.turn(held[opposite(face) + amount - 1]!);
      this.rotate(faceRotations[face]!, amount);
      return turned;
    }
    const turned = this.turn(held[3 * slice + 3 - amount]!);
    this.turn(held[opposite(slice) + amount - 1]!);
    this.rotate(faceRotations[slice]!, amount);
    return turned + 18;
  }

  /** Folds a whole-cube rotation into the pieces, as a rule the one in which the cube is held. */
  selfConj(conj = this.ori): void {
    if (conj === 0) return;
    CubieCube.CubeMult(rotCube[conj]!, this, scratch);
    CubieCube.CubeMult(scratch, rotCube[rotMulI[0]![conj]!]!, this);
    this.ori = rotMulI[this.ori]![conj]!;
  }

  private turn(move: number): number {
    CubieCube.CubeMult(this, moveCube[move]!, scratch);
    const { ca, ea } = this;
    this.ca = scratch.ca;
    this.ea = scratch.ea;
    scratch.ca = ca;
    scratch.ea = ea;
    return move;
  }

  private rotate(rotation: number, amount: number): void {
    for (let i = 0; i < amount; i++) this.ori = rotMult[rotation]![this.ori]!;
  }
}

const moveText = /^\s*([URFDLB]w?|[EMSyxz]|2-2[URFDLB]w)(['2]?)(?:@(\d+))?\s*$/;
/** The rotations that turn with U R F D L B. */
const faceRotations = [3, 15, 17, 1, 11, 23] as const;
/** The face that each slice turns with. */
const sliceFaces: Readonly<Record<string, number>> = { E: 3, M: 4, S: 2 };

const scratch = new CubieCube();
export const SOLVED = new CubieCube();

/** The 18 face turns. */
export const moveCube: readonly CubieCube[] = faceTurns.map(({ ca, ea }) => new CubieCube().init([...ca], [...ea]));

/** The 24 ways to hold the cube, as cubes whose pieces have all moved. */
export const rotCube: readonly CubieCube[] = rotations();

/** `rotMult[i][j]`: rotation i followed by rotation j. */
export const rotMult: readonly (readonly number[])[] = rotCube.map((first) =>
  rotCube.map((second) => {
    CubieCube.CubeMult(first, second, scratch);
    return rotCube.findIndex((rotation) => rotation.isEqual(scratch));
  }),
);
/** `rotMulI[k][j]`: what has to come before rotation j to give rotation k. */
export const rotMulI: readonly (readonly number[])[] = rotCube.map((_, k) =>
  rotCube.map((_, j) => rotMult.findIndex((row) => row[j] === k)),
);
/** `rotMulM[i][j]`: the turn in the fixed frame that turn j makes on a cube held in way i. */
export const rotMulM: readonly (readonly number[])[] = rotCube.map((rotation, i) =>
  moveCube.map((move) => {
    const half = new CubieCube();
    CubieCube.CubeMult(rotCube[rotMulI[0]![i]!]!, move, half);
    CubieCube.CubeMult(half, rotation, scratch);
    return moveCube.findIndex((turn) => turn.isEqual(scratch));
  }),
);

/** Each way to hold the cube, as rotations about fixed axes. */
export const rot2str: readonly string[] = [
  ...['', "y'", 'y2', 'y', 'z2', "y' z2", 'y2 z2', 'y z2'],
  ...["y' x'", "y2 x'", "y x'", "x'", "y' x", 'y2 x', 'y x', 'x'],
  ...['y z', 'z', "y' z", 'y2 z', "y' z'", "y2 z'", "y z'", "z'"],
];

function rotations(): CubieCube[] {
  const rotation = (ca: number[], ea: number[], ct: number[]) => {
    const cube = new CubieCube().init(ca, ea);
    cube.ct = ct;
    return cube;
  };
  const u4 = rotation([3, 0, 1, 2, 7, 4, 5, 6], [6, 0, 2, 4, 14, 8, 10, 12, 23, 17, 19, 21], [0, 5, 1, 3, 2, 4]);
  const f2 = rotation([5, 4, 7, 6, 1, 0, 3, 2], [12, 10, 8, 14, 4, 2, 0, 6, 18, 16, 22, 20], [3, 4, 2, 0, 1, 5]);
  const urf = rotation(
    [8, 20, 13, 17, 19, 15, 22, 10],
    [3, 16, 11, 18, 7, 22, 15, 20, 1, 9, 13, 5],
    [2, 0, 1, 5, 3, 4],
  );
  const all: CubieCube[] = [];
  let cube = rotation(SOLVED.ca, SOLVED.ea, [0, 1, 2, 3, 4, 5]);
  const then = (next: CubieCube) => {
    const prod = new CubieCube();
    CubieCube.CubeMult(cube, next, prod);
    CubieCube.CentMult(cube, next, prod);
    cube = prod;
  };
  for (let i = 0; i < 24; i++) {
    all.push(cube);
    then(u4);
    if (i % 4 === 3) then(f2);
    if (i % 8 === 7) then(urf);
  }
  return all;
}

/** The stickers of each piece, or a centre's single one. */
export type Facelets = readonly (number | readonly number[])[];

/** Colours the stickers of a puzzle: a colour is the number on the solved puzzle divided by `divcol`. */
export function fillFacelet(
  facelets: Facelets,
  f: NumberList,
  perm: NumberList,
  ori: NumberList,
  divcol: number,
): void {
  facelets.forEach((place, i) => {
    const piece = facelets[perm[i] ?? i]!;
    if (typeof place === 'number') {
      f[place] = Math.floor((piece as number) / divcol);
      return;
    }
    place.forEach((_, j) => {
      const sticker = place[(j + (ori[i] || 0)) % place.length]!;
      f[sticker] = Math.floor((piece as readonly number[])[j]! / divcol);
    });
  });
}

/** Reads pieces and orientations from coloured stickers; −1 when a place shows no piece. One may be found twice. */
export function detectFacelet(
  facelets: PieceFacelets,
  f: NumberList,
  perm: NumberList,
  ori: NumberList,
  divcol: number,
): 0 | -1 {
  for (let i = 0; i < facelets.length; i++) {
    const place = facelets[i]!;
    const size = place.length;
    let turned = -1;
    const piece = facelets.findIndex((stickers) => {
      if (stickers.length !== size) return false;
      turned = place.findIndex((_, o) =>
        stickers.every((sticker, t) => Math.floor(sticker / divcol) === f[place[(t + o) % size]!]),
      );
      return turned >= 0;
    });
    if (piece < 0) return -1;
    perm[i] = piece;
    ori[i] = turned;
  }
  return 0;
}
