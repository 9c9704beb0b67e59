/**
 * Puzzles whose state is two coordinates that move independently: `row * columnCount + column`.
 *
 * The walk goes row by row and move by move, so it stays within two short stretches of memory, and needs no queue.
 */
import { type DistanceTable, UNREACHED } from './distance-bands.ts';

export interface StateGrid {
  readonly moveCount: number;
  /** Both at `coordinate * moveCount + move`. */
  readonly rows: Uint16Array;
  readonly columns: Uint16Array;
}

function stateAfter({ moveCount, rows, columns }: StateGrid, state: number, move: number): number {
  const width = columns.length / moveCount;
  return rows[Math.floor(state / width) * moveCount + move]! * width + columns[(state % width) * moveCount + move]!;
}

export const stateAfterMoves = (grid: StateGrid, moves: readonly number[]): number =>
  moves.reduce((state, move) => stateAfter(grid, state, move), 0);

/** Marks the states one move beyond `depth`, from those at it or, where fewer are left, from those not reached. */
function widen(grid: StateGrid, moves: readonly number[], distances: Uint8Array, depth: number, inward: boolean) {
  const { moveCount, rows, columns } = grid;
  const width = columns.length / moveCount;
  const sought = inward ? UNREACHED : depth;
  const starts = new Uint16Array(width);
  let found = 0;
  for (let row = 0, base = 0; base < distances.length; row++, base += width) {
    let startCount = 0;
    for (let column = 0; column < width; column++) {
      starts[startCount] = column;
      startCount += Number(distances[base + column] === sought);
    }
    for (let m = 0; m < moves.length && startCount > 0; m++) {
      const move = moves[m]!;
      const nextBase = rows[row * moveCount + move]! * width;
      let left = 0;
      for (let i = 0; i < startCount; i++) {
        const column = starts[i]!;
        const next = nextBase + columns[column * moveCount + move]!;
        if (distances[next] === (inward ? depth : UNREACHED)) {
          distances[inward ? base + column : next] = depth + 1;
          found++;
          if (inward) continue;
        }
        starts[left++] = column;
      }
      startCount = left;
    }
  }
  return found;
}

/** How far every state is from the nearest goal. With each move, `moves` must hold its inverse. */
export function distancesInGrid(
  grid: StateGrid,
  goals: Iterable<number> = [0],
  moves: readonly number[] = Array.from({ length: grid.moveCount }, (_, move) => move),
): DistanceTable {
  const distances = new Uint8Array((grid.rows.length * grid.columns.length) / grid.moveCount ** 2).fill(UNREACHED);
  const distinctGoals = new Set(goals);
  for (const goal of distinctGoals) distances[goal] = 0;
  const counts: number[] = [];
  for (let found = distinctGoals.size, left = distances.length; found > 0; ) {
    counts.push(found);
    left -= found;
    found = left && widen(grid, moves, distances, counts.length - 1, left < 2 * found);
  }
  return { distances, counts };
}

/** Of the shortest ways to a goal, the first in the order of the moves. */
export function descend(grid: StateGrid, { distances }: DistanceTable, start: number): number[] {
  const path: number[] = [];
  for (let state = start, move = 0; distances[state] !== 0; move++) {
    if (move === grid.moveCount) throw new Error('no move leads nearer to the goal');
    const next = stateAfter(grid, state, move);
    if (distances[next]! >= distances[state]!) continue;
    path.push(move);
    [state, move] = [next, -1];
  }
  return path;
}
