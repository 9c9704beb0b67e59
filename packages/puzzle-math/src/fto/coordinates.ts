/** What the phases of the octahedron's solver have in common: coordinates found by walking, and lists of moves. */
import { createMoveHash, type MoveTable } from '../permutations.ts';
import { createPrun, getPruning, pruningTable, type Step } from '../pruning-search.ts';
import { FtoCubie } from './fto-cubie.ts';

/** One kind of piece: for each place the piece that is there. */
export type Pieces = (cubie: FtoCubie) => readonly number[];

export interface Coordinate {
  readonly size: number;
  readonly moves: MoveTable;
  /** 0 when solved. */
  of(cubie: FtoCubie): number;
}

/** Numbers the arrangements that the turns reach; those with one key count as one. */
export function coordinate(
  turns: readonly FtoCubie[],
  piecesOf: Pieces,
  keyOf: (pieces: readonly number[]) => number,
): Coordinate {
  const turn = (pieces: readonly number[], sources: readonly number[]) => sources.map((place) => pieces[place]!);
  const [rows, indexOf] = createMoveHash(piecesOf(new FtoCubie()), turns.map(piecesOf), keyOf, turn);
  return {
    size: indexOf.size,
    moves: rows.map((row) => Int32Array.from(row)),
    of: (cubie) => indexOf.get(keyOf(piecesOf(cubie)))!,
  };
}

/** How many moves each value is from 0. */
export function distances(size: number, turn: (value: number, axis: number) => number, axes: number) {
  const table = pruningTable(size);
  createPrun(table, 0, size, 14, turn, axes, 2);
  return (value: number) => getPruning(table, value);
}

/** The two places of `uf` centres that each corner touches. */
const besideCorner = [0, 3, 1, 7, 2, 11, 9, 6, 4, 10, 8, 5];

/** The corners as their twelve stickers on U, F, BR and BL, each numbered as the centre that it touches. */
export const cornerStickers: Pieces = ({ cp, co }) => {
  const stickers = besideCorner.slice();
  for (let i = 0; i < 12; i++) stickers[besideCorner[i]!] = besideCorner[2 * cp[i >> 1]! + ((i & 1) ^ co[i >> 1]!)]!;
  return stickers;
};

/** The colours of twelve centres, two bits a place. */
export function colourPattern(centres: readonly number[]): number {
  let pattern = 0;
  for (let place = 0; place < 12; place++) pattern |= Math.floor(centres[place]! / 3) << (2 * place);
  return pattern;
}

/** A search's steps as entries of `moveCube`. */
export const movesOf = (steps: readonly Step[], axes: readonly number[]): number[] =>
  steps.map(([axis, power]) => axes[axis]! + power);
