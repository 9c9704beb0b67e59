/**
 * A 3x3x3 as its pieces: which corner and edge sits in each place, and how it is turned.
 *
 * States are values, and every operation allocates: searches use them to build tables, never in their loops.
 */
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';

export const solvedCubieState = (): CubieState => ({
  cp: [0, 1, 2, 3, 4, 5, 6, 7],
  co: [0, 0, 0, 0, 0, 0, 0, 0],
  ep: [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11],
  eo: [0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0],
});

export const cloneCubieState = ({ cp, co, ep, eo }: Record<keyof CubieState, readonly number[]>): CubieState => ({
  cp: cp.slice(),
  co: co.slice(),
  ep: ep.slice(),
  eo: eo.slice(),
});

/** `b` applied after `a`. */
export function multiplyCubieStates(a: CubieState, b: CubieState): CubieState {
  const product = solvedCubieState();
  for (let place = 0; place < 8; place++) {
    const from = b.cp[place]!;
    product.cp[place] = a.cp[from]!;
    product.co[place] = (a.co[from]! + b.co[place]!) % 3;
  }
  for (let place = 0; place < 12; place++) {
    const from = b.ep[place]!;
    product.ep[place] = a.ep[from]!;
    product.eo[place] = a.eo[from]! ^ b.eo[place]!;
  }
  return product;
}

export function invertCubieState({ cp, co, ep, eo }: CubieState): CubieState {
  const inverse = solvedCubieState();
  cp.forEach((corner, place) => {
    inverse.cp[corner] = place;
    inverse.co[corner] = (3 - co[place]!) % 3;
  });
  ep.forEach((edge, place) => {
    inverse.ep[edge] = place;
    inverse.eo[edge] = eo[place]!;
  });
  return inverse;
}

export const isCubieStateSolved = ({ cp, co, ep, eo }: CubieState): boolean =>
  cp.every((corner, place) => corner === place && co[place] === 0) &&
  ep.every((edge, place) => edge === place && eo[place] === 0);

/** U, R, F, D, L and B, clockwise; what a row leaves out is as on the solved cube. */
// biome-ignore format: one face a row, its edges below its corners
const quarterTurns: readonly Partial<CubieState>[] = [
  { cp: [3, 0, 1, 2, 4, 5, 6, 7],
    ep: [3, 0, 1, 2, 4, 5, 6, 7, 8, 9, 10, 11] },
  { cp: [4, 1, 2, 0, 7, 5, 6, 3], co: [2, 0, 0, 1, 1, 0, 0, 2],
    ep: [8, 1, 2, 3, 11, 5, 6, 7, 4, 9, 10, 0] },
  { cp: [1, 5, 2, 3, 0, 4, 6, 7], co: [1, 2, 0, 0, 2, 1, 0, 0],
    ep: [0, 9, 2, 3, 4, 8, 6, 7, 1, 5, 10, 11], eo: [0, 1, 0, 0, 0, 1, 0, 0, 1, 1, 0, 0] },
  { cp: [0, 1, 2, 3, 5, 6, 7, 4],
    ep: [0, 1, 2, 3, 5, 6, 7, 4, 8, 9, 10, 11] },
  { cp: [0, 2, 6, 3, 4, 1, 5, 7], co: [0, 1, 2, 0, 0, 2, 1, 0],
    ep: [0, 1, 10, 3, 4, 5, 9, 7, 8, 2, 6, 11] },
  { cp: [0, 1, 3, 7, 4, 5, 2, 6], co: [0, 0, 1, 2, 0, 0, 2, 1],
    ep: [0, 1, 2, 11, 4, 5, 6, 10, 8, 9, 3, 7], eo: [0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 1, 1] },
];

/** A move is a number, face × 3 + k: k is 0 for a clockwise quarter, 1 for a half turn, 2 for the other quarter. */
export const CUBIE_MOVES: readonly CubieState[] = Object.freeze(
  quarterTurns.flatMap((turn) => {
    const quarter = { ...solvedCubieState(), ...turn };
    const half = multiplyCubieStates(quarter, quarter);
    return [quarter, half, multiplyCubieStates(half, quarter)];
  }),
);

export const CUBIE_MOVE_NAMES: readonly string[] = Object.freeze(
  [...'URFDLB'].flatMap((face) => [face, `${face}2`, `${face}'`]),
);

/** The ten moves that twist and flip nothing and keep the middle layer's edges in it. Tables rely on their order. */
export const G1_MOVE_INDICES: readonly number[] = Object.freeze([0, 1, 2, 9, 10, 11, 4, 7, 13, 16]);

export const applyCubieMove = (state: CubieState, move: number): CubieState =>
  multiplyCubieStates(state, CUBIE_MOVES[move]!);

/** Without moves, the very state that was given. */
export const applyCubieMoves = (state: CubieState, moves: readonly number[]): CubieState =>
  moves.reduce(applyCubieMove, state);

/** Reads the eighteen plain face turns and nothing else, not even "U2'". */
export const parseCubieMoves = (text: string): number[] =>
  (text.match(/\S+/g) ?? []).map((token) => {
    const move = CUBIE_MOVE_NAMES.indexOf(token);
    if (move < 0) throw new Error(`Bad move token: ${token}`);
    return move;
  });

export const formatCubieMoves = (moves: readonly number[]): string =>
  moves.map((move) => CUBIE_MOVE_NAMES[move]).join(' ');

export const invertCubieMoves = (moves: readonly number[]): number[] =>
  moves.map((move) => move + 2 - 2 * (move % 3)).reverse();
