/**
 * The table of a cross and one pair, 109 million cells, walked 24 at a time: a word holds one bit for each code of
 * the pair's edge, and a turn permutes the bits by three look-ups.
 */
import { FAR, TOUCHED, turned } from './cells';

export const ROWS_AT_ONCE = 64;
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

@inline function pullWord(row: usize, from: usize, corners: usize, lookup: usize, corner: i32): void {
  const at = from + load<u8>(corners + corner);
  store<i32>(row + (corner << 2), load<i32>(row + (corner << 2))
    | load<i32>(lookup + (<u32>load<u8>(at) << 2))
    | load<i32>(lookup + (<u32>load<u8>(at, 1) << 2), 1024)
    | load<i32>(lookup + (<u32>load<u8>(at, 2) << 2), 2048));
}

/** Adds to a row the cells from which `turn` leads to a cell of `from`. */
@inline function pull(row: usize, from: usize, turn: i32): void {
  for (let corner = 0; corner < 24; corner++) pullWord(row, from, cornerWords + turn * 24, origins + turn * 3072, corner);
}

let crossTurns: usize = 0;
let crosses = 0;
let edgesPerWord = 0;
let seen: usize = 0;
let next: usize = 0;
/** By cross: the depth of its latest cells, plus one. A row without news has nothing to pass on. */
let latest: usize = 0;

/** The rows that one row pulls from, each with its turn. */
const sources = memory.data(18 * 8, 4);
/** The caller passes the table through here, so it may lie outside this memory, which cannot be handed over. */
export const PAIR_CELLS = memory.data(ROWS_AT_ONCE * 24 * 12, 16);

/** The solved cross is row 0; a pair is corner code × 24 + edge code. Beside one cross the edge has `edgeCodes`. */
export function startPairs(crossTurnTable: usize, crossCount: i32, pairTurns: usize, solvedPair: i32, edgeCodes: i32): void {
  prepare(pairTurns);
  crossTurns = crossTurnTable;
  crosses = crossCount;
  edgesPerWord = edgeCodes;
  seen = heap.alloc(crosses * ROW_BYTES);
  next = heap.alloc(crosses * ROW_BYTES);
  latest = heap.alloc(crosses);
  store<i32>(next + ((solvedPair / 24) << 2), 1 << solvedPair % 24);
}

@inline function isFull(row: usize): bool {
  let common = v128.load(row);
  for (let at = 16; at < ROW_BYTES; at += 16) common = v128.and(common, v128.load(row + at));
  const halves = i64x2.extract_lane(common, 0) & i64x2.extract_lane(common, 1);
  return popcnt(<i32>(halves & (halves >> 32))) == edgesPerWord;
}

function reachRow(cross: i32, depth: i32): void {
  const row = next + cross * ROW_BYTES;
  if (isFull(row)) return;
  let end = sources, sum = 0;
  // All rows are asked for before any is used, so that their cache misses overlap.
  for (let turn = 0; turn < 18; turn++) {
    const neighbour = turned(crossTurns, cross, turn);
    if (<i32>load<u8>(latest + neighbour) != depth) continue;
    const from = seen + neighbour * ROW_BYTES;
    sum += load<i32>(from) + load<i32>(from, 48) + load<i32>(from, ROW_BYTES - 4);
    store<u32>(end, from);
    store<i32>(end, turn, 4);
    end += 8;
  }
  store<i32>(TOUCHED, sum);
  for (let at = sources; at < end && !isFull(row); at += 8) pull(row, load<u32>(at), load<i32>(at, 4));
}

/** Finds the cells of one depth, once those of the depth before are settled. */
export function reachPairs(depth: i32): void {
  for (let cross = 0; cross < crosses; cross++) reachRow(cross, depth);
}

/** Writes the cells just found of some rows into the copy of those rows at PAIR_CELLS; answers whether there were any. */
export function settlePairs(firstRow: i32, rows: i32, depth: i32): bool {
  let grew = false;
  for (let word = 0; word < rows * 24; word++) {
    const offset = firstRow * ROW_BYTES + (word << 2);
    const all = load<i32>(next + offset);
    const fresh = all ^ load<i32>(seen + offset);
    if (!fresh) continue;
    grew = true;
    store<i32>(seen + offset, all);
    store<u8>(latest + firstRow + word / 24, depth + 1);
    for (let part = 0; part < 3; part++) {
      const at = PAIR_CELLS + word * 12 + (part << 2);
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
