/**
 * The table of a cross and one pair, 109 million cells, walked 24 at a time: a word holds one bit for each code of
 * the pair's edge, and a turn permutes the bits by three look-ups.
 */
import { FAR, turned } from './cells';

const ALL_EDGES = 0xffffff;
const ROW_BYTES = 24 * 4;
/** By turn, byte of the word and its value: the edge codes which that turn takes to these. */
const origins = memory.data(18 * 3 * 256 * 4, 4);
/** By turn and corner code: where the turned corner's word lies in a row. */
const cornerWords = memory.data(18 * 24);

function prepare(pairTurns: usize): void {
  for (let turn = 0; turn < 18; turn++) {
    for (let code = 0; code < 24; code++) {
      store<u8>(cornerWords + turn * 24 + code, (turned(pairTurns, code * 24, turn) / 24) << 2);
      const target = turned(pairTurns, code, turn) % 24;
      for (let value = 0; value < 256; value++) {
        const at = origins + (((turn * 3 + (target >> 3)) * 256 + value) << 2);
        if ((value >> (target & 7)) & 1) store<i32>(at, load<i32>(at) | (1 << code));
      }
    }
  }
}

/** Adds to a row the cells from which `turn` leads to a cell of `from`. */
@inline function pull(row: usize, from: usize, turn: i32): void {
  const lookup = origins + turn * 3072;
  for (let corner = 0; corner < 24; corner++) {
    const word = load<i32>(from + load<u8>(cornerWords + turn * 24 + corner));
    const at = row + (corner << 2);
    store<i32>(at, load<i32>(at)
      | load<i32>(lookup + ((word & 255) << 2))
      | load<i32>(lookup + (((word >> 8) & 255) << 2), 1024)
      | load<i32>(lookup + ((word >> 16) << 2), 2048));
  }
}

let crossTurns: usize = 0;
let crosses = 0;
let seen: usize = 0;
let next: usize = 0;
/** By cross: the depth of its latest cells, plus one. A row without news has nothing to pass on. */
let latest: usize = 0;

/** The solved cross is row 0; a pair is corner code × 24 + edge code. */
export function startPairs(crossTurnTable: usize, crossCount: i32, pairTurns: usize, solvedPair: i32): void {
  prepare(pairTurns);
  crossTurns = crossTurnTable;
  crosses = crossCount;
  seen = heap.alloc(crosses * ROW_BYTES);
  next = heap.alloc(crosses * ROW_BYTES);
  latest = heap.alloc(crosses);
  store<i32>(seen + ((solvedPair / 24) << 2), 1 << solvedPair % 24);
  store<i32>(next + ((solvedPair / 24) << 2), 1 << solvedPair % 24);
  store<u8>(latest, 1);
}

@inline function isFull(row: usize): bool {
  let common = v128.load(row);
  for (let at = 16; at < ROW_BYTES; at += 16) common = v128.and(common, v128.load(row + at));
  return i32x4.all_true(i32x4.eq(common, i32x4.splat(ALL_EDGES)));
}

/** Writes the cells of one depth and answers whether there were any. */
export function fillPairLayer(table: usize, depth: i32): bool {
  for (let cross = 0; cross < crosses; cross++) {
    const row = next + cross * ROW_BYTES;
    for (let turn = 0; turn < 18 && !isFull(row); turn++) {
      const neighbour = turned(crossTurns, cross, turn);
      if (<i32>load<u8>(latest + neighbour) == depth) pull(row, seen + neighbour * ROW_BYTES, turn);
    }
  }
  let grew = false;
  for (let word = 0; word < crosses * 24; word++) {
    const all = load<i32>(next + (word << 2));
    const fresh = all ^ load<i32>(seen + (word << 2));
    if (!fresh) continue;
    grew = true;
    store<i32>(seen + (word << 2), all);
    store<u8>(latest + word / 24, depth + 1);
    for (let part = 0; part < 3; part++) {
      const at = table + word * 12 + (part << 2);
      store<i32>(at, load<i32>(at) ^ (spread((fresh >> (part << 3)) & 255) * (FAR ^ depth)));
    }
  }
  return grew;
}

/** Eight bits, each moved to the foot of a cell. */
@inline function spread(bits: i32): i32 {
  bits = (bits | (bits << 12)) & 0x000f000f;
  bits = (bits | (bits << 6)) & 0x03030303;
  return (bits | (bits << 3)) & 0x11111111;
}
