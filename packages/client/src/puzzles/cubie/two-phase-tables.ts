/**
 * The coordinates of the two-phase solver, what each move makes of them, and how far pairs of them are from solved.
 *
 * Phase 1 knows twist, flip and where the middle layer's edges are; phase 2 the order of the corners, of the eight
 * upper and lower edges, and of the middle four. A thread builds the tables once and only reads them afterwards.
 */
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { Cnk, getNPerm, permOriMult, setNPerm } from '@tavrinel/puzzle-math/permutations.ts';
import { type PruningTable, pruningTable } from '@tavrinel/puzzle-math/pruning-search.ts';
import { applyCubieMove, CUBIE_MOVES, G1_MOVE_INDICES, solvedCubieState } from './cubie-state.ts';

export const SLICE_COUNT = 495;
export const SOLVED_SLICE = 494;
export const SLICE_ORDER_COUNT = 24;

/** Entry coordinate × moves + j: j is the move in phase 1, and its place in `G1_MOVE_INDICES` in phase 2. */
export type TwoPhaseMoveTables = Readonly<
  Record<'twist' | 'flip' | 'sliceRaw' | 'cperm' | 'eperm' | 'sperm', Int32Array>
>;

/** Cell first coordinate × count of the second + second coordinate. */
export type TwoPhasePruneTables = Readonly<
  Record<'twistSlice' | 'flipSlice' | 'cpermSperm' | 'epermSperm', PruningTable>
>;

/** All turns but the last, which follows from them, as the digits of one number. */
function orientationNumber(turns: readonly number[], base: number): number {
  let value = 0;
  for (let place = 0; place < turns.length - 1; place++) value = value * base + turns[place]!;
  return value;
}

function setOrientations(turns: number[], value: number, base: number): void {
  let sum = 0;
  for (let place = turns.length - 2, rest = value; place >= 0; place--, rest = Math.floor(rest / base)) {
    turns[place] = rest % base;
    sum += rest % base;
  }
  turns[turns.length - 1] = (base - (sum % base)) % base;
}

export const twistOf = ({ co }: CubieState): number => orientationNumber(co, 3);
export const flipOf = ({ eo }: CubieState): number => orientationNumber(eo, 2);

/** Which four places hold the middle layer's edges. */
export function sliceOf({ ep }: CubieState): number {
  let slice = 0;
  for (let place = 11, left = 4; left > 0; place--) if (ep[place]! >= 8) slice += Cnk[place]![left--]!;
  return slice;
}

function setSlice({ ep }: CubieState, slice: number): void {
  for (let place = 11, left = 4, rest = slice; place >= 0; place--) {
    const isMiddle = left > 0 && rest >= Cnk[place]![left]!;
    ep[place] = isMiddle ? 12 - left : place - left;
    if (isMiddle) rest -= Cnk[place]![left--]!;
  }
}

/** The pieces whose order phase 2 counts, each kind numbered from 0. */
export const cornersOf = ({ cp }: CubieState): number[] => cp;
export const outerEdgesOf = ({ ep }: CubieState): number[] => ep.slice(0, 8);
export const middleEdgesOf = ({ ep }: CubieState): number[] => ep.slice(8).map((edge) => edge - 8);

function phase1Table(
  count: number,
  write: (state: CubieState, coordinate: number) => void,
  read: (state: CubieState) => number,
): Int32Array {
  const table = new Int32Array(count * 18);
  const state = solvedCubieState();
  for (let coordinate = 0; coordinate < count; coordinate++) {
    write(state, coordinate);
    for (let move = 0; move < 18; move++) table[coordinate * 18 + move] = read(applyCubieMove(state, move));
  }
  return table;
}

function phase2Table(count: number, piecesOf: (state: CubieState) => number[]): Int32Array {
  const turns = G1_MOVE_INDICES.map((move) => piecesOf(CUBIE_MOVES[move]!));
  const table = new Int32Array(count * 10);
  const before = piecesOf(solvedCubieState());
  const after = before.slice();
  for (let rank = 0; rank < count; rank++) {
    setNPerm(before, rank, before.length);
    for (let j = 0; j < 10; j++) {
      permOriMult(before, turns[j]!, after);
      table[rank * 10 + j] = getNPerm(after);
    }
  }
  return table;
}

export const buildTwoPhaseTables = (): TwoPhaseMoveTables => ({
  twist: phase1Table(2187, ({ co }, twist) => setOrientations(co, twist, 3), twistOf),
  flip: phase1Table(2048, ({ eo }, flip) => setOrientations(eo, flip, 2), flipOf),
  sliceRaw: phase1Table(SLICE_COUNT, setSlice, sliceOf),
  cperm: phase2Table(40320, cornersOf),
  eperm: phase2Table(40320, outerEdgesOf),
  sperm: phase2Table(SLICE_ORDER_COUNT, middleEdgesOf),
});

const UNSEEN = 15;

/**
 * Breadth first over a pair of coordinates. Once a layer is larger than a quarter of what is left, it is cheaper to ask
 * each unseen cell for a neighbour in that layer. Walking the pair in two loops spares a division a cell.
 */
function pairDistances(first: Int32Array, second: Int32Array, moves: number, goal: number): PruningTable {
  const rows = first.length / moves;
  const columns = second.length / moves;
  const depths = new Uint8Array(rows * columns).fill(UNSEEN);
  depths[goal] = 0;
  for (let depth = 0, layer = 1, left = depths.length - 1; left > 0 && depth < UNSEEN - 1; depth++) {
    const looksBack = layer * 4 > left;
    const scanned = looksBack ? UNSEEN : depth;
    const wanted = looksBack ? depth : UNSEEN;
    layer = 0;
    for (let row = 0, cell = 0; row < rows; row++) {
      for (let column = 0; column < columns; column++, cell++) {
        if (depths[cell] !== scanned) continue;
        for (let j = 0; j < moves; j++) {
          const next = first[row * moves + j]! * columns + second[column * moves + j]!;
          if (depths[next] !== wanted) continue;
          depths[looksBack ? cell : next] = depth + 1;
          layer++;
          if (looksBack) break;
        }
      }
    }
    left -= layer;
  }
  const table = pruningTable(depths.length);
  for (let cell = 0; cell < depths.length; cell++) table[cell >> 3]! |= depths[cell]! << ((cell & 7) << 2);
  return table;
}

export const buildTwoPhasePruneTables = (moves: TwoPhaseMoveTables): TwoPhasePruneTables => ({
  twistSlice: pairDistances(moves.twist, moves.sliceRaw, 18, SOLVED_SLICE),
  flipSlice: pairDistances(moves.flip, moves.sliceRaw, 18, SOLVED_SLICE),
  cpermSperm: pairDistances(moves.cperm, moves.sperm, 10, 0),
  epermSperm: pairDistances(moves.eperm, moves.sperm, 10, 0),
});

let built: readonly [TwoPhaseMoveTables, TwoPhasePruneTables] | undefined;

/** This thread's tables, built when first asked for. */
export function ensureTwoPhaseTables(): readonly [TwoPhaseMoveTables, TwoPhasePruneTables] {
  if (!built) {
    const moves = buildTwoPhaseTables();
    built = [moves, buildTwoPhasePruneTables(moves)];
  }
  return built;
}
