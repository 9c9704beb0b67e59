/** Breadth first over any table: outwards from the last layer at first, then inwards from the cells that are left. */
import { depthAt, FAR, NO_TURN, setDepth, turned } from './cells';

const targetRows = memory.data(32 * 4, 4);

@inline function stepped(turns: usize, value: i32, step: usize): i32 {
  const once = turned(turns, value, load<u8>(step));
  const second = <i32>load<u8>(step, 1);
  return second == NO_TURN ? once : turned(turns, once, second);
}

/**
 * Writes the cells one step beyond `depth` and answers how many they are. A step is two bytes, each a turn; every
 * step's inverse is a step too.
 */
export function fillLayer(
  table: usize, rowTurns: usize, rows: i32, columnTurns: usize, columns: i32,
  steps: usize, stepCount: i32, depth: i32, inwards: bool,
): i32 {
  let reached = 0;
  const wanted = inwards ? FAR : depth;
  for (let row = 0; row < rows; row++) {
    for (let s = 0; s < stepCount; s++) store<i32>(targetRows + (s << 2), stepped(rowTurns, row, steps + 2 * s) * columns);
    for (let column = 0; column < columns; column++) {
      const cell = row * columns + column;
      if (depthAt(table, cell) != wanted) continue;
      for (let s = 0; s < stepCount; s++) {
        const neighbour = load<i32>(targetRows + (s << 2)) + stepped(columnTurns, column, steps + 2 * s);
        if (depthAt(table, neighbour) != (inwards ? depth : FAR)) continue;
        setDepth(table, inwards ? cell : neighbour, depth + 1);
        reached++;
        if (inwards) break;
      }
    }
  }
  return reached;
}
