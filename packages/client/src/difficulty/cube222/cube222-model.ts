/**
 * The 2x2x2 under the turns U, R and F, which leave the corner DBL where it is.
 *
 * Positions 0 to 7 are UFR, UFL, UBL, UBR, DFR, DFL, DBL, DBR. Searches walk two coordinates, the order of the
 * seven moving corners and their twists; their tables take a few milliseconds and are built on first use.
 */
import { getNPerm, setNPerm } from '@tavrinel/puzzle-math/permutations.ts';

export interface Cube222State {
  /** The piece at each position. */
  readonly cp: Int8Array;
  /** Its twist, 0 to 2. */
  readonly co: Int8Array;
}

/** A move is its place here: three times its face, plus its quarter turns less one. */
export const MOVE_NAMES_222: readonly string[] = Object.freeze(['U', 'U2', "U'", 'R', 'R2', "R'", 'F', 'F2', "F'"]);
export const MOVE_COUNT = 9;
/** No state is further from solved. */
export const MAX_MOVES = 11;
export const PERMUTATIONS = 5040;
export const TWISTS = 729;

export const faceOf = (move: number): number => (move / 3) | 0;
export const quarterTurnsOf = (move: number): number => (move % 3 === 1 ? 2 : 1);
export const inverseOf = (move: number): number => move + 2 - 2 * (move % 3);

const stateOf = (cp: ArrayLike<number>, co: ArrayLike<number> = new Int8Array(8)): Cube222State => ({
  cp: Int8Array.from(cp),
  co: Int8Array.from(co),
});

export const solved222State = (): Cube222State => stateOf([0, 1, 2, 3, 4, 5, 6, 7]);

function multiply(state: Cube222State, move: Cube222State, into: Cube222State): Cube222State {
  for (let position = 0; position < 8; position++) {
    const from = move.cp[position]!;
    into.cp[position] = state.cp[from]!;
    into.co[position] = (state.co[from]! + move.co[position]!) % 3;
  }
  return into;
}

const moves: readonly Cube222State[] = [
  stateOf([3, 0, 1, 2, 4, 5, 6, 7]),
  stateOf([4, 1, 2, 0, 7, 5, 6, 3], [2, 0, 0, 1, 1, 0, 0, 2]),
  stateOf([1, 5, 2, 3, 0, 4, 6, 7], [1, 2, 0, 0, 2, 1, 0, 0]),
].flatMap((quarter) => {
  const half = multiply(quarter, quarter, solved222State());
  return [quarter, half, multiply(half, quarter, solved222State())];
});

/** The state after a move, written `into` another state. */
export const turn222 = (state: Cube222State, move: number, into = solved222State()): Cube222State =>
  multiply(state, moves[move]!, into);

export const stateAfter222 = (path: readonly number[]): Cube222State =>
  path.reduce((state, move) => turn222(state, move), solved222State());

/** Nothing for a text with any other move than the nine. */
export function parse222Scramble(text: string): Cube222State | undefined {
  const path = (text.match(/\S+/g) ?? []).map((token) => MOVE_NAMES_222.indexOf(token));
  return path.includes(-1) ? undefined : stateAfter222(path);
}

/** The scramble that a solution undoes. */
export const scrambleOfSolution = (path: readonly number[]): string =>
  path
    .toReversed()
    .map((move) => MOVE_NAMES_222[inverseOf(move)])
    .join(' ');

/** Any face but the one just turned; −1 stands before the first move. */
export function randomFaceAfter(previous: number, rng: () => number): number {
  if (previous < 0) return Math.floor(rng() * 3);
  const face = Math.floor(rng() * 2);
  return face < previous ? face : face + 1;
}

/** The last corner's twist follows from the others. */
function withTwists(cp: readonly number[], sixTwists: readonly number[]): Cube222State {
  const sum = sixTwists.reduce((total, twist) => total + twist, 0);
  return stateOf(cp, [...sixTwists, 0, (12 - sum) % 3]);
}

/** Each of the 3,674,160 states is as likely as any other. */
export function random222State(rng: () => number): Cube222State {
  const pieces = [0, 1, 2, 3, 4, 5, 7];
  for (let i = 6; i > 0; i--) {
    const j = Math.floor(rng() * (i + 1));
    [pieces[i], pieces[j]] = [pieces[j]!, pieces[i]!];
  }
  const twists = Array.from({ length: 6 }, () => Math.floor(rng() * 3));
  return withTwists(pieces.toSpliced(6, 0, 6), twists);
}

const order = new Int8Array(7);

/** Among the moving corners, DBR takes the number that DBL leaves free. */
export function permutationOf({ cp }: Cube222State): number {
  for (let i = 0; i < 7; i++) order[i] = Math.min(cp[i < 6 ? i : 7]!, 6);
  return getNPerm(order, 7);
}

export function twistOf({ co }: Cube222State): number {
  let twist = 0;
  for (let position = 0; position < 6; position++) twist = twist * 3 + co[position]!;
  return twist;
}

export function stateOfPermutation(permutation: number): Cube222State {
  const pieces = setNPerm([], permutation, 7).map((piece) => (piece === 6 ? 7 : piece));
  return stateOf(pieces.toSpliced(6, 0, 6));
}

export const stateOfTwist = (twist: number): Cube222State =>
  withTwists(
    [0, 1, 2, 3, 4, 5, 6, 7],
    [243, 81, 27, 9, 3, 1].map((weight) => Math.floor(twist / weight) % 3),
  );

export interface CoordinateTables {
  /** At `coordinate * MOVE_COUNT + move`. */
  readonly moved: Uint16Array;
  /** The fewest moves that solve this coordinate alone. */
  readonly distance: Uint8Array;
}

function coordinateTables(
  size: number,
  decode: (coordinate: number) => Cube222State,
  encode: (state: Cube222State) => number,
): CoordinateTables {
  const moved = new Uint16Array(size * MOVE_COUNT);
  const distance = new Uint8Array(size).fill(255, 1);
  const next = solved222State();
  const reached = [0];
  for (const coordinate of reached) {
    const state = decode(coordinate);
    for (let move = 0; move < MOVE_COUNT; move++) {
      const successor = encode(turn222(state, move, next));
      moved[coordinate * MOVE_COUNT + move] = successor;
      if (distance[successor] !== 255) continue;
      distance[successor] = distance[coordinate]! + 1;
      reached.push(successor);
    }
  }
  return { moved, distance };
}

let tables: { readonly permutations: CoordinateTables; readonly twists: CoordinateTables } | undefined;

export function tables222(): NonNullable<typeof tables> {
  tables ??= {
    permutations: coordinateTables(PERMUTATIONS, stateOfPermutation, permutationOf),
    twists: coordinateTables(TWISTS, stateOfTwist, twistOf),
  };
  return tables;
}
