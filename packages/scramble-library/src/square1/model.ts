/**
 * The Square-1: its pieces, and its shape (where the corners are, and a parity), which is solved first.
 *
 * A layer has twelve slots of 30 degrees; an edge fills one, a corner two.
 */

import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { bitCount, getNParity, getNPerm } from '@tavrinel/puzzle-math/permutations.ts';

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
export function FullCube_randomCube(
  { rn }: Pick<RandomSource, 'rn'>,
  shape = rn(shapeTables().Shape_ShapeIdx.length),
): SqCubie {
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
  const place = binarySearch(shapeTables().Shape_ShapeIdx, shape & word);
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
  const layers = Shape_halflayer.flatMap((left) => Shape_halflayer.map((right) => (left << 6) | right));
  // Eight corners in all: the top decides how many the bottom has. A shape's place is a sum of one part for each.
  const byCorners = Array.from({ length: 9 }, (_, corners) =>
    layers.filter((layer) => bitCount(layer) === 2 * corners),
  );
  const [topPart, bottomPart] = [new Int32Array(4096), new Int32Array(4096)];
  const shapes: number[] = [];
  for (const top of layers) {
    topPart[top] = shapes.length;
    bottomPart[top] = byCorners[bitCount(top) / 2]!.indexOf(top);
    for (const bottom of byCorners[8 - bitCount(top) / 2]!) shapes.push((top << 12) | bottom);
  }
  const indexOf = (top: number, bottom: number, parity: number) => (topPart[top]! + bottomPart[bottom]!) * 2 + parity;

  const turned = new Map(layers.map((layer) => [layer, layerMove(layer)]));
  const Shape_TopMove = new Int32Array(shapes.length * 2);
  const Shape_BottomMove = new Int32Array(shapes.length * 2);
  const Shape_TwistMove = new Int32Array(shapes.length * 2);
  shapes.forEach((mask, place) => {
    const top = mask >> 12;
    const bottom = mask & 0xfff;
    const up = turned.get(top)!;
    const down = turned.get(bottom)!;
    const afterTop = (indexOf(up.layer, bottom, up.parity) << 4) | up.amount;
    const afterBottom = (indexOf(top, down.layer, down.parity) << 4) | down.amount;
    // The halves that change places hold each other's pieces in a new order: odd only if both have odd corners.
    const sliceParity = (bitCount(top & 63) & bitCount(bottom & 0xfc0) & 2) >> 1;
    const afterSlice = indexOf((top & 0xfc0) | (bottom >> 6), ((top & 63) << 6) | (bottom & 63), sliceParity);
    for (let parity = 0; parity < 2; parity++) {
      Shape_TopMove[place * 2 + parity] = afterTop ^ (parity << 4);
      Shape_BottomMove[place * 2 + parity] = afterBottom ^ (parity << 4);
      Shape_TwistMove[place * 2 + parity] = afterSlice ^ parity;
    }
  });

  const solved = solvedShapes.map((shape) => indexOf((shape >> 12) & 0xfff, shape & 0xfff, shape >> 24));
  const ShapePrun = shapeDistances(solved, [Shape_TopMove, Shape_BottomMove], Shape_TwistMove);
  return { Shape_ShapeIdx: Int32Array.from(shapes), Shape_TopMove, Shape_BottomMove, Shape_TwistMove, ShapePrun };
}

function shapeDistances(
  solved: readonly number[],
  layerMoves: readonly Int32Array[],
  twistMove: Int32Array,
): Int8Array {
  const distances = new Int8Array(twistMove.length).fill(-1);
  const queue = [...solved];
  for (const index of solved) distances[index] = 0;
  const reach = (index: number, distance: number) => {
    if (distances[index] !== -1) return;
    distances[index] = distance;
    queue.push(index);
  };
  const turn = (table: Int32Array, from: number, distance: number) => {
    for (let entry = table[from]!, turned = entry & 15; turned < 12; turned += entry & 15) {
      reach(entry >> 4, distance);
      entry = table[entry >> 4]!;
    }
  };
  for (let i = 0; i < queue.length; i++) {
    const index = queue[i]!;
    turn(layerMoves[0]!, index, distances[index]! + 1);
    turn(layerMoves[1]!, index, distances[index]! + 1);
    reach(twistMove[index]!, distances[index]! + 1);
  }
  return distances;
}

/** Turns a layer of twelve slots to its next position without a corner across a cut. */
function layerMove(layer: number): { layer: number; amount: number; parity: number } {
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
  return { layer: mask, amount, parity: bitCount(mask) & 2 ? 0 : passed };
}
