/** Reading and writing tables. */

/** The depth of a cell that no walk has reached. */
export const FAR = 15;
/** In place of a turn: nothing moves. */
export const NO_TURN = 255;
/** Written to keep loads alive that are made only to bring their line into the cache. */
export const TOUCHED = memory.data(4, 4);

@inline export function depthAt(table: usize, cell: u32): i32 {
  return (<i32>load<u8>(table + (cell >> 1)) >> ((cell & 1) << 2)) & 15;
}

/** Only for a cell that is still FAR. */
@inline export function setDepth(table: usize, cell: u32, depth: i32): void {
  const at = table + (cell >> 1);
  store<u8>(at, <i32>load<u8>(at) ^ ((FAR ^ depth) << ((cell & 1) << 2)));
}

/** A value's turns fill one cache line: a spare byte, then three for each. */
@inline export function turnsOf(turns: usize, value: i32): usize {
  return turns + (value << 6);
}

@inline export function turned(turns: usize, value: i32, turn: i32): i32 {
  return load<i32>(turnsOf(turns, value) + turn * 3) >> 8;
}
