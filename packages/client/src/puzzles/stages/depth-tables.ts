/** Complete tables of depths, a byte a value: how they are walked, and how a value of a wanted depth is drawn. */
import { CODES, MOVES } from './piece-codes.ts';
import { type Random, randomBelow } from './random-states.ts';

const UNREACHED = 255;

/** Breadth first over a move table. */
export function depthsFrom(moves: Int32Array, sources: readonly number[]): Uint8Array {
  const depths = new Uint8Array(moves.length / MOVES).fill(UNREACHED);
  const queue = new Int32Array(depths.length);
  const moveCount = MOVES; // Under test, each reading of an imported constant is a call.
  queue.set(sources);
  for (const source of sources) depths[source] = 0;
  for (let head = 0, tail = sources.length; head < tail && tail < queue.length; head++) {
    const from = queue[head]!;
    for (let move = 0; move < moveCount; move++) {
      const to = moves[from * moveCount + move]!;
      if (depths[to] !== UNREACHED) continue;
      depths[to] = depths[from]! + 1;
      queue[tail++] = to;
    }
  }
  return depths;
}

/** By move, then for each of a set's three bytes by its value: the codes that those codes become. */
function codeSetMoves(codeMoves: Uint8Array): Int32Array {
  const sets = new Int32Array(MOVES * 768);
  for (let move = 0; move < MOVES; move++)
    for (let code = 0; code < CODES; code++)
      for (let byte = 0; byte < 256; byte++)
        if (byte & (1 << (code & 7)))
          sets[move * 768 + (code >> 3) * 256 + byte]! |= 1 << codeMoves[move * CODES + code]!;
  return sets;
}

/**
 * Depths over some edges and one more piece, by coordinate × 24 + code. Two such tables can share their bytes, the
 * second one shifted by four bits.
 *
 * The 24 codes that go with one coordinate travel together as the bits of one number, which saves most of the steps.
 */
export function pieceDepthTable(
  moves: Int32Array,
  codeMoves: Uint8Array,
  sources: readonly number[],
  depths: Uint8Array = new Uint8Array((moves.length / MOVES) * CODES),
  shift = 0,
): Uint8Array {
  const sets = codeSetMoves(codeMoves);
  const reached = new Int32Array(moves.length / MOVES);
  let layer = new Int32Array(reached.length);
  for (const source of sources) layer[Math.floor(source / CODES)]! |= 1 << (source % CODES);
  for (let depth = 0; keepNew(layer, reached, depths, depth << shift); depth++) layer = stepOn(layer, moves, sets);
  return depths;
}

/** Takes out of a layer what was reached before and marks the rest; answers whether there was any. */
function keepNew(layer: Int32Array, reached: Int32Array, depths: Uint8Array, mark: number): boolean {
  let any = 0;
  for (let coord = 0; coord < layer.length; coord++) {
    const fresh = layer[coord]! & ~reached[coord]!;
    layer[coord] = fresh;
    reached[coord]! |= fresh;
    any |= fresh;
    for (let rest = fresh; rest !== 0; rest &= rest - 1) depths[coord * CODES + 31 - Math.clz32(rest & -rest)]! |= mark;
  }
  return any !== 0;
}

function stepOn(layer: Int32Array, moves: Int32Array, sets: Int32Array) {
  const next = new Int32Array(layer.length);
  const moveCount = MOVES;
  for (let coord = 0; coord < layer.length; coord++) {
    const codes = layer[coord]!;
    if (codes === 0) continue;
    const low = codes & 255;
    const middle = 256 + ((codes >> 8) & 255);
    const high = 512 + (codes >> 16);
    for (let move = 0, row = 0; move < moveCount; move++, row += 768)
      next[moves[coord * moveCount + move]!]! |= sets[row + low]! | sets[row + middle]! | sets[row + high]!;
  }
  return next;
}

const STRETCH = 512;
const DEPTHS = 16;

/** A table with running counts of each depth, so that the n-th value of a depth is found without a list of them. */
export interface DepthLayers {
  readonly dist: Uint8Array;
  /** How many values each depth has. */
  readonly hist: readonly number[];
  /** By stretch × 16 + depth: how many stand before that stretch of the table. */
  readonly cum: Int32Array;
}

export function depthLayers(dist: Uint8Array): DepthLayers {
  const cum = new Int32Array(Math.ceil(dist.length / STRETCH) * DEPTHS);
  const counts = new Int32Array(DEPTHS);
  for (let start = 0; start < dist.length; start += STRETCH) {
    cum.set(counts, (start / STRETCH) * DEPTHS);
    const end = Math.min(start + STRETCH, dist.length);
    for (let value = start; value < end; value++) counts[dist[value]!]!++;
  }
  return { dist, cum, hist: [...counts].filter((count) => count > 0) };
}

/** One of all the values from `lo` to `hi`, as its depth and its number among those of that depth. */
export function pickInBand(hist: readonly number[], lo: number, hi: number, random: Random) {
  const total = hist.slice(lo, hi + 1).reduce((sum, count) => sum + count, 0);
  if (lo < 0 || total === 0) return undefined;
  let depth = lo;
  let index = randomBelow(total, random);
  while (index >= hist[depth]!) index -= hist[depth++]!;
  return { depth, index };
}

export function sampleFromLayers({ dist, hist, cum }: DepthLayers, lo: number, hi: number, random: Random) {
  const picked = pickInBand(hist, lo, hi, random);
  if (!picked) return undefined;
  const { depth, index } = picked;
  let low = 0;
  for (let high = cum.length / DEPTHS; low + 1 < high; ) {
    const middle = (low + high) >> 1;
    if (cum[middle * DEPTHS + depth]! <= index) low = middle;
    else high = middle;
  }
  let value = low * STRETCH - 1;
  for (let count = cum[low * DEPTHS + depth]!; count <= index; ) if (dist[++value] === depth) count++;
  return { value, depth };
}
