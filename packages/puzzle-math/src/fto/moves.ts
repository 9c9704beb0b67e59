/** The turns of the face-turning octahedron, and the twelve ways to hold it that keep its two sets of faces apart. */
import { moveSkipMasks } from '../move-skip-masks.ts';
import { FtoCubie, FtoMult } from './fto-cubie.ts';

/** `cp`, `co`, `ep`, `uf` and `rl`, one hexadecimal digit a place. */
const cubieOf = (row: string) =>
  new FtoCubie(...row.split(' ').map((digits) => [...digits].map((digit) => Number.parseInt(digit, 16))));

const faceTurns = {
  U: cubieOf('120345 000000 2013456789ab 1203456789ab 012367b985a4'),
  F: cubieOf('412350 100010 0123467589ab 0124536789ab 09a34527186b'),
  BR: cubieOf('052143 010001 0123a56789b4 0123457869ab 532b4a678901'),
  BL: cubieOf('013425 001100 0128456793ab 012345678ab9 8172056349ab'),
  D: cubieOf('012534 000000 0124536789ab 01239a57486b 1203456789ab'),
  B: cubieOf('031245 011000 01a34567829b 067345b982a1 0124536789ab'),
  R: cubieOf('502341 110000 612345b789a0 5328476019ab 012345678ab9'),
  L: cubieOf('214305 101000 0823456179ab b1a205678934 0123457869ab'),
};

const aboutU = cubieOf('120453 000000 201534ab6789 120786ab9453 201867b9a534');
const aboutR = cubieOf('504231 110110 65792ab43810 534867201b9a 453786120ab9');

/** The rotations of the whole puzzle. Their order decides which solution is found first, so it never changes. */
export const symCube: readonly FtoCubie[] = (() => {
  const rotations = [new FtoCubie()];
  for (let last = 0; last < 11; last++) {
    let next = FtoMult(rotations[last]!, aboutU);
    if (last % 3 === 2) next = FtoMult(next, aboutR, aboutU);
    if (last % 6 === 5) next = FtoMult(next, aboutU, aboutR);
    rotations.push(next);
  }
  return rotations;
})();

export const FACES = 8;

/** Turns 8 to 11 move everything but one layer: the whole puzzle is rotated, and that face turned back. */
export const wideTurns = [
  { rotation: 1, face: 4 },
  { rotation: 10, face: 5 },
  { rotation: 5, face: 3 },
  { rotation: 11, face: 2 },
] as const;

const singleTurns = Object.values(faceTurns);

/** Move 2k is turn k, move 2k + 1 its inverse. */
export const moveCube: readonly FtoCubie[] = [
  ...singleTurns,
  ...wideTurns.map(({ rotation, face }) => FtoMult(symCube[rotation]!, singleTurns[face]!)),
].flatMap((turn) => [turn, FtoMult(turn, turn)]);

/** Of the moves that turn one face. */
export const moveNames: readonly string[] = Object.keys(faceTurns).flatMap((face) => [face, `${face}'`]);

const indexIn = (cubies: readonly FtoCubie[], wanted: FtoCubie) => cubies.findIndex((cubie) => cubie.isEqual(wanted));

/** `symMult[a][b]`: rotation a, then b. */
export const symMult = symCube.map((a) => symCube.map((b) => indexIn(symCube, FtoMult(a, b))));

/** `symMulI[a][b]`: the rotation that, followed by b, is a. */
export const symMulI = symCube.map((_, a) => symCube.map((_, b) => symMult.findIndex((row) => row[b] === a)));

/** `symMulM[r][face]`: what the face is called after rotation r. */
export const symMulM = symCube.map((rotation, r) =>
  singleTurns.map((turn) => indexIn(singleTurns, FtoMult(symCube[symMulI[0]![r]!]!, turn, rotation))),
);

/** Which of these turns a search skips after each of them. */
export const skipMasksOf = (turns: readonly FtoCubie[]): number[] =>
  moveSkipMasks(turns, (a, b) => FtoMult(a, b).isEqual(FtoMult(b, a)));
