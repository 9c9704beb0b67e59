/**
 * The megaminx as a list of 132 stickers, and its turns.
 *
 * Faces are numbered U R F L BL BR DR DL DBL B DBR D. Each owns eleven entries: five corner stickers, five edge
 * stickers and its centre. Edge sticker j borders the face's neighbour j and lies between corner stickers j and j + 1.
 */

import { acycle, type NumberList } from './permutations.ts';

const [U, R, F, L, BL, BR, DR, DL, DBL, B, DBR, D] = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11] as const;

const oppFace: readonly number[] = [D, DBL, B, DBR, DR, DL, BL, BR, R, F, L, U];

/** The neighbours of each face, clockwise. */
const adjFaces: readonly (readonly number[])[] = [
  [BR, R, F, L, BL],
  [DBR, DR, F, U, BR],
  [DR, DL, L, U, R],
  [DL, DBL, BL, U, F],
  [DBL, B, BR, U, L],
  [B, DBR, R, U, BL],
  [D, DL, F, R, DBR],
  [D, DBL, L, F, DR],
  [D, B, BL, L, DL],
  [D, DBR, BR, BL, DBL],
  [D, DR, R, BR, B],
  [DR, DBR, B, DBL, DL],
];

const corner = (face: number, j: number) => 11 * face + (j % 5);
const edge = (face: number, j: number) => 11 * face + 5 + (j % 5);
const centre = (face: number) => 11 * face + 10;

/** A face's neighbour, and the side of that neighbour on which the face lies. */
function neighbour(face: number, i: number): [neighbour: number, side: number] {
  const other = adjFaces[face]![i]!;
  return [other, adjFaces[other]!.indexOf(face)];
}

/** The fifth of a face's layer that lies towards its neighbour i. */
function fifthOfLayer(face: number, i: number): number[] {
  const [near, side] = neighbour(face, i);
  return [corner(face, i), edge(face, i), edge(near, side), corner(near, side), corner(near, side + 1)];
}

/** The same fifth of all that lies below the layer. */
function fifthOfRest(face: number, i: number): number[] {
  const [near, side] = neighbour(face, i);
  const opposite = oppFace[face]!;
  const [far, farSide] = neighbour(opposite, 4 - i);
  return [
    centre(near),
    ...[1, 2, 3, 4].map((j) => edge(near, side + j)),
    ...[2, 3, 4].map((j) => corner(near, side + j)),
    corner(opposite, 4 - i),
    edge(opposite, 4 - i),
    centre(far),
    ...[0, 1, 2, 3, 4].flatMap((j) => [edge(far, farSide + j), corner(far, farSide + j)]),
  ];
}

/** Turns by `pow` fifths clockwise, in place. `wide`: 0 the face's layer, 1 the whole puzzle, 2 all but the layer. */
function doMove(state: NumberList, face: number, pow: number, wide: number): void {
  const steps = ((pow % 5) + 5) % 5;
  if (steps === 0) return;
  const fifths = [0, 1, 2, 3, 4].map((i) => [
    ...(wide === 2 ? [] : fifthOfLayer(face, i)),
    ...(wide === 0 ? [] : fifthOfRest(face, i)),
  ]);
  for (let k = 0; k < fifths[0]!.length; k++) {
    const cycle = fifths.map((fifth) => fifth[k]!);
    acycle(state, cycle, steps);
  }
}

export const minx = { doMove, oppFace, adjFaces } as const;
