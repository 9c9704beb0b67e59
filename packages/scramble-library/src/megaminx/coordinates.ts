/** A solver's phase looks at some of the pieces only, and numbers them and their positions as it lists them. */

import { type Pieces, TrackedPieces } from '@tavrinel/puzzle-math/tracked-pieces.ts';
import type { MgmCubie } from './cubie.ts';
import { moveCube } from './moves.ts';

/** The listed pieces must stand among the listed positions. */
export type PieceView = (state: MgmCubie) => Pieces;

const listed = (list: readonly number[], perm: readonly number[], ori: readonly number[]): Pieces => ({
  perm: list.map((position) => list.indexOf(perm[position]!)),
  ori: list.map((position) => ori[position]!),
});

export const cornerView =
  (list: readonly number[]): PieceView =>
  ({ corn, twst }) =>
    listed(list, corn, twst);

export const edgeView =
  (list: readonly number[]): PieceView =>
  ({ edge, flip }) =>
    listed(list, edge, flip);

/** The first pieces of a list, under all turns of the first faces. */
export interface CombCoord {
  readonly pieces: TrackedPieces;
  get(state: MgmCubie): number;
}

function combCoord(view: PieceView, positions: number, tracked: number, base: number, faces: number): CombCoord {
  const moves = moveCube().slice(0, 4 * faces);
  const pieces = new TrackedPieces(positions, tracked, base, moves.map(view));
  return { pieces, get: (state) => pieces.get(view(state)) };
}

export const CCombCoord = (list: readonly number[], tracked: number, faces: number): CombCoord =>
  combCoord(cornerView(list), list.length, tracked, 3, faces);

export const ECombCoord = (list: readonly number[], tracked: number, faces: number): CombCoord =>
  combCoord(edgeView(list), list.length, tracked, 2, faces);
