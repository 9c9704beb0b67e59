/**
 * The sixteen symmetries that keep the U–D axis, and the third of a turn that leads to the other two axes.
 *
 * Symmetry s is F2^(s div 8) · LR^(s div 4 mod 2) · U^(s mod 4): a half turn about F–B, the left–right mirror,
 * quarter turns about U–D. The even ones multiply as the exclusive-or of their halves.
 */
import { CubieCube, EdgeMult, moveCube, multiply } from './cubie-cube.ts';

/** The corner product that keeps count of mirrored twists. */
function multiplyMirrored(a: CubieCube, b: CubieCube): CubieCube {
  const product = new CubieCube();
  EdgeMult(a, b, product);
  for (let slot = 0; slot < 8; slot++) {
    const from = b.ca[slot]!;
    const corner = a.ca[from & 7]!;
    const [twistA, twistB] = [corner >> 3, from >> 3];
    const twist = twistA < 3 ? twistA + twistB : twistA + 6 - twistB;
    product.ca[slot] = (corner & 7) | (((twist % 3) + (twistA >= 3 !== twistB >= 3 ? 3 : 0)) << 3);
  }
  return product;
}

const quarterTurn = new CubieCube().initCoord(15138, 0, 119765538, 7);
const mirror = new CubieCube().initCoord(5167, 0, 83473207, 0);
for (let slot = 0; slot < 8; slot++) mirror.ca[slot]! |= 3 << 3;
const halfTurn = new CubieCube().initCoord(28783, 0, 259268407, 0);

export const SymCube: readonly CubieCube[] = Array.from({ length: 16 }, (_, s) => {
  let cube = new CubieCube();
  if (s >> 3) cube = multiplyMirrored(cube, halfTurn);
  if ((s >> 2) & 1) cube = multiplyMirrored(cube, mirror);
  for (let turns = s & 3; turns > 0; turns--) cube = multiplyMirrored(cube, quarterTurn);
  return cube;
});

const sameCorners = (a: CubieCube, b: CubieCube) => a.ca.every((corner, slot) => corner === b.ca[slot]);

/** `SymMult[a * 16 + b]` is the symmetry a · b. */
export const SymMult = new Uint8Array(256);
/** `SymMultInv[c * 16 + b]` is the a with a · b = c; `SymMultInv[b]` is the inverse of b. */
export const SymMultInv = new Uint8Array(256);
for (let a = 0; a < 16; a++) {
  for (let b = 0; b < 16; b++) {
    const product = multiplyMirrored(SymCube[a]!, SymCube[b]!);
    const c = SymCube.findIndex((cube) => sameCorners(cube, product));
    SymMult[a * 16 + b] = c;
    SymMultInv[c * 16 + b] = a;
  }
}

/** b = S⁻¹ · a · S, corners alone. */
export function CornConjugate(a: CubieCube, s: number, b: CubieCube): void {
  const sym = SymCube[s]!.ca;
  const inverse = SymCube[SymMultInv[s]!]!.ca;
  for (let slot = 0; slot < 8; slot++) {
    const corner = a.ca[sym[slot]! & 7]!;
    const to = inverse[corner & 7]!;
    const twist = corner >> 3;
    b.ca[slot] = (to & 7) | ((to >= 24 && twist ? 3 - twist : twist) << 3);
  }
}

/** b = S⁻¹ · a · S, edges alone. */
export function EdgeConjugate(a: CubieCube, s: number, b: CubieCube): void {
  const sym = SymCube[s]!.ea;
  const inverse = SymCube[SymMultInv[s]!]!.ea;
  for (let slot = 0; slot < 12; slot++) {
    const from = sym[slot]!;
    const edge = a.ea[from >> 1]!;
    b.ea[slot] = inverse[edge >> 1]! ^ ((edge ^ from) & 1);
  }
}

const third = new CubieCube().initCoord(2531, 1373, 67026819, 1367);
const thirdBack = new CubieCube().initCoord(2089, 1906, 322752913, 2040);
const scratch = new CubieCube();

/** Replaces a cube by the same cube seen after a third of a turn about the URF–DBL diagonal. */
export function URFConjugate(cube: CubieCube): void {
  multiply(thirdBack, cube, scratch);
  multiply(scratch, third, cube);
}

/**
 * The moves of a given cube that stand for those found on its six versions: itself, its two URF conjugates, and the
 * same for its inverse.
 */
export const urfMove: readonly (readonly number[])[] = [
  [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17],
  [6, 7, 8, 0, 1, 2, 3, 4, 5, 15, 16, 17, 9, 10, 11, 12, 13, 14],
  [3, 4, 5, 6, 7, 8, 0, 1, 2, 12, 13, 14, 15, 16, 17, 9, 10, 11],
  [2, 1, 0, 5, 4, 3, 8, 7, 6, 11, 10, 9, 14, 13, 12, 17, 16, 15],
  [8, 7, 6, 2, 1, 0, 5, 4, 3, 17, 16, 15, 11, 10, 9, 14, 13, 12],
  [5, 4, 3, 8, 7, 6, 2, 1, 0, 14, 13, 12, 17, 16, 15, 11, 10, 9],
];

/** The ten moves that keep the phase-2 subgroup: U, U2, U', R2, F2, D, D2, D', L2, B2. */
export const phase2Moves: readonly number[] = [0, 1, 2, 4, 7, 9, 10, 11, 13, 16];

/** `SymMove[s * 18 + m]` is the move S · M · S⁻¹. */
export const SymMove = new Uint8Array(16 * 18);
/** The same among the phase-2 moves, `[s * 10 + m]`. */
export const SymMoveUD = new Uint8Array(16 * 10);
/** The same for the even symmetries, `[m * 8 + s / 2]`. */
export const Sym8Move = new Uint8Array(18 * 8);
for (let s = 0; s < 16; s++) {
  for (let m = 0; m < 18; m++) {
    CornConjugate(moveCube[m]!, SymMultInv[s]!, scratch);
    SymMove[s * 18 + m] = moveCube.findIndex((cube) => sameCorners(cube, scratch));
    if (s % 2 === 0) Sym8Move[m * 8 + s / 2] = SymMove[s * 18 + m]!;
  }
  phase2Moves.forEach((move, m) => {
    SymMoveUD[s * 10 + m] = phase2Moves.indexOf(SymMove[s * 18 + move]!);
  });
}
