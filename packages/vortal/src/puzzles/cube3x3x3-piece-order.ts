/**
 * Two orders of the 3x3x3's pieces are in use: that of the puzzle model, and that of the trainers, the solvers and the
 * facelet checks (corners URF UFL ULB UBR DFR DLF DBL DRB, edges UR UF UL UB DR DF DL DB FR FL BL BR). Twists and
 * flips are counted alike in both, so that going over only renames places and pieces.
 *
 * Each row gives the model's number of a piece. Both rows only swap pairs, so they lead back as well.
 */
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import type { KOrbitPatternData, KPatternData } from '../model/puzzle-definition.ts';
import { cube3x3x3Definition } from './cube3x3x3.ts';

export const cornerPieceOrder: readonly number[] = [0, 3, 2, 1, 4, 5, 6, 7];
export const edgePieceOrder: readonly number[] = [1, 0, 3, 2, 5, 4, 7, 6, 8, 9, 11, 10];

function renumbered(order: readonly number[], pieces: ArrayLike<number>, orientation: ArrayLike<number>) {
  return {
    pieces: order.map((place) => order[pieces[place]!]!),
    orientation: order.map((place) => orientation[place]!),
  };
}

/** The pattern with these pieces and its centres at home. */
export function patternDataFromCubiePieces(
  cubies: {
    readonly [Field in keyof CubieState]: ArrayLike<number>;
  },
): KPatternData {
  return {
    EDGES: renumbered(edgePieceOrder, cubies.ep, cubies.eo),
    CORNERS: renumbered(cornerPieceOrder, cubies.cp, cubies.co),
    CENTERS: cube3x3x3Definition.defaultPattern.CENTERS!,
  };
}

/** The pieces of a pattern whose centres are at home. */
export function cubiePiecesFromPatternData(data: KPatternData): CubieState {
  const read = (order: readonly number[], orbit: KOrbitPatternData) =>
    renumbered(order, orbit.pieces, orbit.orientation);
  const corners = read(cornerPieceOrder, data.CORNERS!);
  const edges = read(edgePieceOrder, data.EDGES!);
  return { cp: corners.pieces, co: corners.orientation, ep: edges.pieces, eo: edges.orientation };
}
