/**
 * The Square-1: its pieces, and the two coordinates by which it is solved.
 *
 * First only the shape counts (where the corners are, and a parity), then, in cube shape, the order of the corners
 * and that of the edges. A layer has twelve slots of 30 degrees; an edge fills one, a corner two.
 */

import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { bitCount, circle, fact, getNParity, getNPerm, setNPerm } from '@tavrinel/puzzle-math/permutations.ts';

const word = 0xffffff;

/**
 * A state in four words of six slots: top left and right, bottom left and right, the first slot in the highest bits.
 *
 * Even ids are edges, odd ones corners; 0 to 7 belong on top. A move is 0 for the slice, 1 to 11 for a turn of the top
 * by so many slots, −1 to −11 for one of the bottom.
 */
export class SqCubie {
  ul = 0x011233;
  ur = 0x455677;
  dl = 0x998bba;
  dr = 0xddcffe;
  /** The middle layer: every slice flips it. */
  ml = 0;

  copy(other: SqCubie): void {
    this.ul = other.ul;
    this.ur = other.ur;
    this.dl = other.dl;
    this.dr = other.dr;
    this.ml = other.ml;
  }

  pieceAt(slot: number): number {
    const half = slot < 6 ? this.ul : slot < 12 ? this.ur : slot < 18 ? this.dl : this.dr;
    return (half >> (20 - 4 * (slot % 6))) & 15;
  }

  setPiece(slot: number, id: number): void {
    const half = slot < 6 ? 'ul' : slot < 12 ? 'ur' : slot < 18 ? 'dl' : 'dr';
    const shift = 20 - 4 * (slot % 6);
    this[half] = (this[half] & ~(15 << shift)) | (id << shift);
  }

  doMove(move: number): void {
    const { ul, ur, dl, dr } = this;
    if (move === 0) {
      this.ur = dl;
      this.dl = ur;
      this.ml = 1 - this.ml;
    } else if (move > 0) {
      this.ul = turnedHalf(ul, ur, move);
      this.ur = turnedHalf(ur, ul, move);
    } else {
      this.dl = turnedHalf(dl, dr, -move);
      this.dr = turnedHalf(dr, dl, -move);
    }
  }

  toString(): string {
    const text = (half: number) => half.toString(16).padStart(6, '0');
    return `${text(this.ul)}${text(this.ur)}${this.ml ? '/' : '|'}${text(this.dl)}${text(this.dr)}`;
  }
}

/** What half a layer holds after the layer has turned by so many slots. */
function turnedHalf(half: number, other: number, slots: number): number {
  if (slots <= 6) return ((half << (4 * slots)) | (other >> (24 - 4 * slots))) & word;
  const back = 4 * (12 - slots);
  return ((half >> back) | (other << (24 - back))) & word;
}

/** The parity of the order in which the pieces stand. */
export function FullCube_getParity(state: SqCubie): number {
  const pieces: number[] = [];
  for (let slot = 0; slot < 24; slot++) {
    const id = state.pieceAt(slot);
    if (id !== pieces.at(-1)) pieces.push(id);
  }
  return getNParity(getNPerm(pieces, 16), 16);
}

/** The shape index, or a negative number when a corner lies across a cut. */
export function FullCube_getShapeIdx(state: SqCubie): number {
  let shape = FullCube_getParity(state);
  for (let slot = 0; slot < 24; slot++) shape = (shape << 1) | (state.pieceAt(slot) & 1);
  return Shape_getShape2Idx(shape);
}

/**
 * A random state, of the shape at this place of the shape list or of any.
 * Its draws never change: they decide what a seed gives.
 */
export function FullCube_randomCube({ rn }: RandomSource, shape = rn(shapeTables().Shape_ShapeIdx.length)): SqCubie {
  const mask = shapeTables().Shape_ShapeIdx[shape]!;
  const corners = [15, 13, 11, 9, 7, 5, 3, 1];
  const edges = [14, 12, 10, 8, 6, 4, 2, 0];
  const state = new SqCubie();
  for (let i = 0; i < 24; i++) {
    const isCorner = (mask >> i) & 1;
    const left = isCorner ? corners : edges;
    const [id] = left.splice(rn(left.length), 1);
    state.setPiece(23 - i, id!);
    if (isCorner) state.setPiece(23 - ++i, id!);
  }
  state.ml = rn(2);
  return state;
}

/**
 * Shapes are numbered by their place in the list, twice, plus the parity.
 *
 * A layer's entry holds the smallest turn that leaves no corner across a cut (four bits) and the shape it leads to.
 */
export interface ShapeTables {
  /** All shapes without a corner across a cut: a bit for each slot, set where a corner is. */
  readonly Shape_ShapeIdx: Int32Array;
  readonly Shape_TopMove: Int32Array;
  readonly Shape_BottomMove: Int32Array;
  readonly Shape_TwistMove: Int32Array;
  /** Moves from a solved shape. */
  readonly ShapePrun: Int8Array;
}

/** Half layers of whole pieces. */
const Shape_halflayer = [0, 3, 6, 12, 15, 24, 27, 30, 48, 51, 54, 60, 63] as const;
/** Cube shapes, with the parity that is solved in each: by which of the layers begin with a corner. */
const solvedShapes = [0x6dbdb6, 0xdb66db, 0x1db6db6, 0x16db6db] as const;

let builtShapeTables: ShapeTables | undefined;
export function shapeTables(): ShapeTables {
  builtShapeTables ??= Shape_init();
  return builtShapeTables;
}

export function Shape_getShape2Idx(shape: number): number {
  return shapeIndex(shapeTables().Shape_ShapeIdx, shape);
}

function shapeIndex(list: Int32Array, shape: number): number {
  const place = binarySearch(list, shape & word);
  return place < 0 ? place : place * 2 + (shape >> 24);
}

/** The place of the key in a sorted list; if it is missing, minus the place where it belongs, minus one. */
export function binarySearch(list: ArrayLike<number>, key: number): number {
  let low = 0;
  let high = list.length - 1;
  while (low <= high) {
    const middle = low + ((high - low) >> 1);
    const found = list[middle]!;
    if (found === key) return middle;
    if (found < key) low = middle + 1;
    else high = middle - 1;
  }
  return -low - 1;
}

function Shape_init(): ShapeTables {
  const shapes: number[] = [];
  for (const ul of Shape_halflayer) {
    for (const ur of Shape_halflayer) {
      for (const dl of Shape_halflayer) {
        for (const dr of Shape_halflayer) {
          const mask = (ul << 18) | (ur << 12) | (dl << 6) | dr;
          if (bitCount(mask) === 16) shapes.push(mask);
        }
      }
    }
  }
  const Shape_ShapeIdx = Int32Array.from(shapes);
  const size = shapes.length * 2;
  const Shape_TopMove = new Int32Array(size);
  const Shape_BottomMove = new Int32Array(size);
  const Shape_TwistMove = new Int32Array(size);
  /** Where parity 0 leads; from parity 1 it is the same shape with the other parity. */
  const enter = (table: Int32Array, place: number, shape: number, amount: number, shift: number) => {
    const index = shapeIndex(Shape_ShapeIdx, shape);
    table[place * 2] = amount | (index << shift);
    table[place * 2 + 1] = amount | ((index ^ 1) << shift);
  };
  shapes.forEach((mask, place) => {
    const top = mask >> 12;
    const bottom = mask & 0xfff;
    const [newTop, topAmount, topParity] = layerMove(top);
    enter(Shape_TopMove, place, (topParity << 24) | (newTop << 12) | bottom, topAmount, 4);
    const [newBottom, bottomAmount, bottomParity] = layerMove(bottom);
    enter(Shape_BottomMove, place, (bottomParity << 24) | (top << 12) | newBottom, bottomAmount, 4);
    // The halves that change places hold each other's pieces in a new order: odd only if both have odd corners.
    const sliceParity = (bitCount(top & 63) & bitCount(bottom & 0xfc0) & 2) >> 1;
    const sliced = ((top & 0xfc0) << 12) | ((bottom >> 6) << 12) | ((top & 63) << 6) | (bottom & 63);
    enter(Shape_TwistMove, place, (sliceParity << 24) | sliced, 0, 0);
  });

  const ShapePrun = new Int8Array(size).fill(-1);
  const queue = new Int32Array(size);
  let reached = 0;
  const reach = (index: number, distance: number) => {
    if (ShapePrun[index] !== -1) return;
    ShapePrun[index] = distance;
    queue[reached++] = index;
  };
  for (const shape of solvedShapes) reach(shapeIndex(Shape_ShapeIdx, shape), 0);
  for (let i = 0; i < reached; i++) {
    const index = queue[i]!;
    const distance = ShapePrun[index]! + 1;
    for (const table of [Shape_TopMove, Shape_BottomMove]) {
      let next = table[index]! >> 4;
      for (let turned = table[index]! & 15; turned < 12; turned += table[next]! & 15, next = table[next]! >> 4) {
        reach(next, distance);
      }
    }
    reach(Shape_TwistMove[index]!, distance);
  }
  return { Shape_ShapeIdx, Shape_TopMove, Shape_BottomMove, Shape_TwistMove, ShapePrun };
}

/** Turns a layer of twelve slots to its next position without a corner across a cut. */
function layerMove(layer: number): [layer: number, amount: number, parity: number] {
  let mask = layer;
  let amount = 0;
  let passed = 0;
  do {
    if (mask & 0x800) {
      mask = (mask << 2) ^ 0x3003;
      amount += 2;
    } else {
      mask <<= 1;
      amount += 1;
    }
    passed ^= 1;
  } while (bitCount(mask & 63) & 1);
  return [mask, amount, bitCount(mask) & 2 ? 0 : passed];
}

/** A state in cube shape: ranks of the corners and of the edges, and whether a corner begins each layer. */
export interface Square {
  cornperm: number;
  edgeperm: number;
  topEdgeFirst: boolean;
  botEdgeFirst: boolean;
  ml: number;
}

export function FullCube_getSquare(state: SqCubie): Square {
  const topEdgeFirst = state.pieceAt(0) === state.pieceAt(1);
  const botEdgeFirst = state.pieceAt(12) === state.pieceAt(13);
  const corners: number[] = [];
  const edges: number[] = [];
  for (let i = 0; i < 8; i++) {
    corners.push(state.pieceAt(3 * i + 1) >> 1);
    edges.push(state.pieceAt(3 * i + ((i < 4 ? topEdgeFirst : botEdgeFirst) ? 2 : 0)) >> 1);
  }
  return {
    cornperm: getNPerm(corners, 8),
    edgeperm: getNPerm(edges, 8),
    topEdgeFirst,
    botEdgeFirst,
    ml: state.ml,
  };
}

/** Moves of the rank of eight corners, or of eight edges; distances by rank · 2 + middle layer. */
export interface SquareTables {
  readonly Square_TwistMove: Uint16Array;
  readonly Square_TopMove: Uint16Array;
  readonly Square_BottomMove: Uint16Array;
  readonly SquarePrun: Int8Array;
  /**
   * The same after a slice that left both layers beginning alike, by (rank · 2 + middle layer) · 2 + 1 if with a corner.
   * A turn must follow, and what both layers begin with counts: this tells more than the plain distance.
   */
  readonly SlicedPrun: Int8Array;
}

let builtSquareTables: SquareTables | undefined;
export function squareTables(): SquareTables {
  builtSquareTables ??= Square_init();
  return builtSquareTables;
}

/** For each arrangement of n pieces the rank after place i has taken the piece of place `from[i]`. */
function movedRanks(n: number, from: readonly number[]): number[] {
  const count = fact[n]!;
  return Array.from({ length: count }, (_, rank) => {
    const pieces = setNPerm([], rank, n);
    return getNPerm(from.map((place) => pieces[place]!));
  });
}

function Square_init(): SquareTables {
  const size = 40320;
  const Square_TwistMove = new Uint16Array(size);
  const Square_TopMove = new Uint16Array(size);
  const Square_BottomMove = new Uint16Array(size);

  // Ranks are lexicographic: the first pieces choose a block, the others an entry in it, the same in every block.
  // The slice leaves the first two pieces, a turn of the bottom the first four, a turn of the top the last four.
  const sliced = movedRanks(6, [2, 3, 0, 1, 4, 5]);
  const bottomTurned = movedRanks(4, [1, 2, 3, 0]);
  const pieces = new Array(8).fill(0);
  for (let rank = 0; rank < size; rank++) {
    const slicedRank = rank % 720;
    const bottomRank = rank % 24;
    Square_TwistMove[rank] = rank - slicedRank + sliced[slicedRank]!;
    Square_BottomMove[rank] = rank - bottomRank + bottomTurned[bottomRank]!;
    if (bottomRank === 0) {
      setNPerm(pieces, rank, 8);
      circle(pieces, 3, 2, 1, 0);
      Square_TopMove[rank] = getNPerm(pieces, 8);
    } else {
      Square_TopMove[rank] = Square_TopMove[rank - bottomRank]! + bottomRank;
    }
  }

  const SquarePrun = new Int8Array(size * 2).fill(-1);
  const queue = new Int32Array(size * 2);
  let reached = 1;
  SquarePrun[0] = 0;
  for (let i = 0; i < reached; i++) {
    const index = queue[i]!;
    const distance = SquarePrun[index]! + 1;
    const ml = index & 1;
    const sliced = (Square_TwistMove[index >> 1]! << 1) | (ml ^ 1);
    if (SquarePrun[sliced] === -1) {
      SquarePrun[sliced] = distance;
      queue[reached++] = sliced;
    }
    let top = index >> 1;
    let bottom = top;
    for (let turn = 0; turn < 3; turn++) {
      top = Square_TopMove[top]!;
      if (SquarePrun[(top << 1) | ml] === -1) {
        SquarePrun[(top << 1) | ml] = distance;
        queue[reached++] = (top << 1) | ml;
      }
      bottom = Square_BottomMove[bottom]!;
      if (SquarePrun[(bottom << 1) | ml] === -1) {
        SquarePrun[(bottom << 1) | ml] = distance;
        queue[reached++] = (bottom << 1) | ml;
      }
    }
  }
  const tables = { Square_TwistMove, Square_TopMove, Square_BottomMove, SquarePrun };
  return { ...tables, SlicedPrun: distancesAfterSlice(tables) };
}

function distancesAfterSlice({
  Square_TwistMove,
  Square_TopMove,
  Square_BottomMove,
}: Omit<SquareTables, 'SlicedPrun'>): Int8Array {
  const far = 99;
  const distances = new Int8Array(Square_TwistMove.length * 4).fill(far);
  const lower = (index: number, distance: number) => {
    if (distances[index]! > distance) distances[index] = distance;
  };
  /** Gives every state from which layer turns lead to this rank its distance, by which of the layers turn. */
  const spread = (rank: number, enter: (from: number, topTurns: boolean, bottomTurns: boolean) => void) => {
    let from = rank;
    for (let i = 0; i < 4; i++) {
      for (let j = 0; j < 4; j++) {
        enter(from, i > 0, j > 0);
        from = Square_BottomMove[from]!;
      }
      from = Square_TopMove[from]!;
    }
  };
  // Solved, the top begins with an edge and the bottom with a corner: one layer has to turn by an odd number of pieces.
  spread(0, (from, topTurns, bottomTurns) => {
    lower(from * 4, topTurns ? 2 : 1);
    lower(from * 4 + 1, bottomTurns ? 2 : 1);
  });
  for (let distance = 1; distance < 20; distance++) {
    for (let index = 0; index < distances.length; index++) {
      if (distances[index] !== distance) continue;
      const others = (index & 3) ^ 2;
      spread(Square_TwistMove[index >> 2]!, (from, topTurns, bottomTurns) => {
        if (topTurns || bottomTurns) lower(from * 4 + others, distance + (topTurns && bottomTurns ? 3 : 2));
        lower(from * 4 + (others ^ 1), distance + 3);
      });
    }
  }
  return distances;
}
