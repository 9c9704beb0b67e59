/**
 * The 24 centre pieces: their turns and the 48 symmetries of the cube, mirrored ones included.
 *
 * Places come four to a face in the order U D F B R L, clockwise on each; solved, place p shows colour p div 4.
 */
import { firstFarWideMove, identity, moveNames, type Permutation, sequence, turnsFromCycles } from './moves.ts';
import { carrier, carry, rankOfSet } from './place-sets.ts';

/** The colour at each place: 0 to 5 for U D F B R L, so that colours 2a and 2a + 1 share axis a. */
export type CenterColors = Uint8Array;

export const solvedCenters: CenterColors = Uint8Array.from({ length: 24 }, (_, place) => place >> 2);

export const centerTurns: readonly Permutation[] = turnsFromCycles(
  24,
  [[[0, 1, 2, 3]], [[16, 17, 18, 19]], [[8, 9, 10, 11]], [[4, 5, 6, 7]], [[20, 21, 22, 23]], [[12, 13, 14, 15]]],
  [
    [[8, 20, 12, 16], [9, 21, 13, 17]], // biome-ignore format: one layer a line
    [
      [1, 15, 5, 9],
      [2, 12, 6, 10],
    ],
    [
      [2, 19, 4, 21],
      [3, 16, 5, 22],
    ],
    [
      [10, 18, 14, 22],
      [11, 19, 15, 23],
    ],
    [
      [0, 8, 4, 14],
      [3, 11, 7, 13],
    ],
    [
      [1, 20, 7, 18],
      [0, 23, 6, 17],
    ],
  ],
);

const turn = (name: string) => centerTurns[moveNames.indexOf(name)]!;

const mirror = identity(24);
for (const [a, b] of [
  [0, 1],
  [3, 2],
  [8, 9],
  [11, 10],
  [4, 5],
  [7, 6],
  [12, 13],
  [15, 14],
  [16, 21],
  [19, 22],
  [17, 20],
  [18, 23],
] as const)
  [mirror[a], mirror[b]] = [b, a];

/**
 * The symmetries in the order of a walk that meets each once: every step is a half turn about U,
 * every second one also a quarter turn about R, every eighth a mirror, every sixteenth a turn about a corner.
 */
export const symmetries: readonly Permutation[] = (() => {
  const steps = [
    { every: 1, does: sequence(turn('Uw2'), turn('Dw2')) },
    { every: 2, does: sequence(turn('Rw'), turn("Lw'")) },
    { every: 8, does: mirror },
    { every: 16, does: sequence(turn('Uw'), turn("Dw'"), turn('Fw'), turn("Bw'")) },
  ];
  const walk = [identity(24)];
  for (let step = 1; step < 48; step++)
    walk.push(sequence(walk[step - 1]!, ...steps.filter(({ every }) => step % every === 0).map(({ does }) => does)));
  return walk;
})();

const numbered = (list: readonly Permutation[]) => new Map(list.map((permutation, i) => [permutation.join(), i]));
const symmetryNumbers = numbered(symmetries);
const moveNumbers = numbered(centerTurns);

/** The symmetry that equals a followed by b, at 48 × a + b. */
export const SymMult = Uint8Array.from(
  { length: 48 * 48 },
  (_, i) => symmetryNumbers.get(sequence(symmetries[Math.floor(i / 48)]!, symmetries[i % 48]!).join())!,
);

export const SymInv = Uint8Array.from({ length: 48 }, (_, a) => SymMult.indexOf(0, 48 * a) - 48 * a);

/** The move that does to a cube seen through symmetry s what move m does to the cube itself, at 36 × s + m. */
export const SymMove = Uint8Array.from({ length: 48 * 36 }, (_, i) => {
  const s = Math.floor(i / 36);
  return moveNumbers.get(sequence(symmetries[SymInv[s]!]!, centerTurns[i % 36]!, symmetries[s]!).join())!;
});

/** For each far wide turn, the symmetry that undoes the turn of the whole cube left by the near wide turn in its stead. */
export const farWideFrames = centerTurns.slice(firstFarWideMove).map((far, i) => {
  const near = centerTurns[firstFarWideMove - 9 + i]!;
  return symmetries.findIndex((symmetry) => sequence(far, symmetry).join() === near.join());
});

/** The first symmetry that turns these centres into the solved ones; -1 when none does. */
export const getSolvedSym = (centers: CenterColors): number =>
  symmetries.findIndex((symmetry) => symmetry.every((source, place) => centers[source] === solvedCenters[place]));

const turnCarriers = centerTurns.map(carrier);
const symmetryCarriers = symmetries.map(carrier);

/** The places that a set of centres takes after a move. */
export const turnSet = (move: number, set: number): number => carry(turnCarriers[move]!, set);
/** The same after a symmetry. */
export const mirrorSet = (symmetry: number, set: number): number => carry(symmetryCarriers[symmetry]!, set);

export const setWhere = (centers: CenterColors, wanted: (colour: number) => boolean): number =>
  centers.reduce((set, colour, place) => (wanted(colour) ? set | (1 << place) : set), 0);

/** For each symmetry that leads to U and D: the rank of the pair of faces it started from. */
export const pairRanks = Int32Array.from({ length: 48 }, (_, s) => rankOfSet(mirrorSet(SymInv[s]!, 255)));
