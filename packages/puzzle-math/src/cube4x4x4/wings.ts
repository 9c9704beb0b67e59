/**
 * The 24 wings: two to each edge of the cube, which the reduction brings together.
 *
 * Edge k has the places k and k + 12, and wings w and w + 12 belong together. The edges are
 * UF UL UB UR DB DL DF DR FL BL BR FR.
 */
import { type Permutation, turnsFromCycles } from './moves.ts';

/** The wing at each place. */
export type WingEdges = Uint8Array;

export const wingTurns: readonly Permutation[] = turnsFromCycles(
  24,
  [
    [
      [0, 1, 2, 3],
      [12, 13, 14, 15],
    ],
    [
      [11, 15, 10, 19],
      [23, 3, 22, 7],
    ],
    [
      [0, 11, 6, 8],
      [12, 23, 18, 20],
    ],
    [
      [4, 5, 6, 7],
      [16, 17, 18, 19],
    ],
    [
      [1, 20, 5, 21],
      [13, 8, 17, 9],
    ],
    [
      [2, 9, 4, 10],
      [14, 21, 16, 22],
    ],
  ],
  [[[9, 22, 11, 20]], [[2, 16, 6, 12]], [[3, 19, 5, 13]], [[8, 23, 10, 21]], [[14, 0, 18, 4]], [[7, 15, 1, 17]]],
);
