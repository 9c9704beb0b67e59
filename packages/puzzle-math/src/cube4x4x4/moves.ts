/**
 * The 36 turns of the 4x4x4 and how they carry pieces.
 *
 * A turn is 3 × family + power: outer layers U R F D L B first, then the same six two layers deep; a family's
 * powers are the clockwise quarter, the half and the anticlockwise quarter turn.
 *
 * A permutation tells for each place where its new piece comes from.
 */
export type Permutation = Uint8Array;

/** One cycle moves a piece from each of its places to the next. */
type Cycle = readonly [number, number, number, number];

const families = ['U', 'R', 'F', 'D', 'L', 'B', 'Uw', 'Rw', 'Fw', 'Dw', 'Lw', 'Bw'] as const;

export const moveNames: readonly string[] = families.flatMap((family) => [family, `${family}2`, `${family}'`]);

/** From here on a turn is the one nine lower and a turn of the whole cube. */
export const firstFarWideMove = 27;

export const invertMove = (move: number): number => move + 2 - 2 * (move % 3);

const familyOf = (move: number) => Math.floor(move / 3);
const axisOf = (move: number) => familyOf(move) % 3;

/** Layers of one axis turn in one order only, each once: any other order gives nothing new. */
const mayFollow = (previous: number, move: number): boolean =>
  familyOf(previous) !== familyOf(move) && (axisOf(previous) !== axisOf(move) || previous < move);

/** The turns that one phase of the search tries, with what lets it skip the needless ones. */
export interface MoveList {
  readonly moves: readonly number[];
  /** After each entry, the entries that may not follow it, as bits; the last mask is for the first turn of all. */
  readonly barred: Uint32Array;
  /** The last entry of the same family. */
  readonly familyEnd: Uint8Array;
}

export function moveList(moves: readonly number[]): MoveList {
  const barredAfter = (previous: number) =>
    moves.reduce((bits, move, entry) => (mayFollow(previous, move) ? bits : bits | (1 << entry)), 0);
  return {
    moves,
    barred: Uint32Array.from([...moves.map(barredAfter), 0]),
    familyEnd: Uint8Array.from(moves, (move) => moves.findLastIndex((other) => familyOf(other) === familyOf(move))),
  };
}

export const identity = (size: number): Permutation => Uint8Array.from({ length: size }, (_, place) => place);

/** The permutations one after the other, as one. */
export const sequence = (...steps: Permutation[]): Permutation =>
  steps.reduce((before, step) => step.map((source) => before[source]!));

export const inverse = (permutation: Permutation): Permutation => {
  const result = new Uint8Array(permutation.length);
  permutation.forEach((source, place) => {
    result[source] = place;
  });
  return result;
};

/** 1 when an odd number of exchanges sorts the list, else 0. */
export function parityOf(list: ArrayLike<number>): number {
  let parity = 0;
  for (let i = 0; i < list.length; i++) for (let j = i + 1; j < list.length; j++) if (list[i]! > list[j]!) parity ^= 1;
  return parity;
}

/** All 36 turns from the cycles of the outer layers and those that the inner layers add. */
export function turnsFromCycles(
  size: number,
  outer: readonly (readonly Cycle[])[],
  inner: readonly (readonly Cycle[])[],
): Permutation[] {
  return [...outer, ...outer.map((cycles, face) => [...cycles, ...inner[face]!])].flatMap((cycles) => {
    const quarter = identity(size);
    for (const [a, b, c, d] of cycles) [quarter[b], quarter[c], quarter[d], quarter[a]] = [a, b, c, d];
    return [quarter, sequence(quarter, quarter), sequence(quarter, quarter, quarter)];
  });
}
