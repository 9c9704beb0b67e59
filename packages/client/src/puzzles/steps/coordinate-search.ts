/**
 * The step search over numbers in place of texts. It tries moves in the order of `StepSearchSolver`, so its shortest
 * solution is the same one, found without a map of a hundred thousand texts for every goal.
 */
import type { MoveCodeMap } from './facelet-moves.ts';
import { followersOf, type StepSolver } from './step-search.ts';

/** One aspect of a position, as a number. */
export interface Coordinate {
  /** At value × number of moves + move. */
  readonly moved: Uint16Array;
  readonly read: (facelets: string) => number;
}

/** How far two coordinates, given by their places, are from the goal: at first value × size of the second + second. */
export interface PairBound {
  readonly first: number;
  readonly second: number;
  readonly distances: Uint8Array;
}

const UNREACHED = 255;

export function distancesOfPair(first: Coordinate, second: Coordinate, moveCount: number, goal: string): Uint8Array {
  const [rowMoves, columnMoves] = [first.moved, second.moved];
  const columns = columnMoves.length / moveCount;
  const distances = new Uint8Array((rowMoves.length / moveCount) * columns).fill(UNREACHED);
  const queue = new Int32Array(distances.length);
  const [goalRow, goalColumn] = [first.read(goal), second.read(goal)];
  queue[0] = (goalRow << 16) | goalColumn;
  distances[goalRow * columns + goalColumn] = 0;
  for (let head = 0, tail = 1; head < tail; head++) {
    const row = queue[head]! >> 16;
    const column = queue[head]! & 0xffff;
    const distance = distances[row * columns + column]! + 1;
    for (let move = 0; move < moveCount; move++) {
      const nextRow = rowMoves[row * moveCount + move]!;
      const nextColumn = columnMoves[column * moveCount + move]!;
      if (distances[nextRow * columns + nextColumn] !== UNREACHED) continue;
      distances[nextRow * columns + nextColumn] = distance;
      queue[tail++] = (nextRow << 16) | nextColumn;
    }
  }
  return distances;
}

/** The goal is where every bound is 0. */
export function coordinateSolver(
  moveCodes: MoveCodeMap,
  coordinates: readonly Coordinate[],
  bounds: readonly PairBound[],
): StepSolver {
  const tokens = [...moveCodes.keys()];
  const moveCount = tokens.length;
  const followers = followersOf(moveCodes);
  const width = coordinates.length;
  const moved = coordinates.map((coordinate) => coordinate.moved);
  const sizes = moved.map((table) => table.length / moveCount);

  return {
    search(start, minDepth, maxDepth) {
      /** A row of coordinates for each position along the path. */
      const values = new Int32Array((maxDepth + 1) * width);
      const path = new Uint8Array(maxDepth);
      values.set(coordinates.map(({ read }) => read(start)));

      function isWithin(row: number, left: number): boolean {
        for (let bound = 0; bound < bounds.length; bound++) {
          const { first, second, distances } = bounds[bound]!;
          if (distances[values[row + first]! * sizes[second]! + values[row + second]!]! > left) return false;
        }
        return true;
      }

      function reaches(length: number, left: number, last: number): boolean {
        if (left === 0) return true;
        const row = length * width;
        const moves = followers[last]!;
        for (let turn = 0; turn < moves.length; turn++) {
          const move = moves[turn]!;
          for (let k = 0; k < width; k++) values[row + width + k] = moved[k]![values[row + k]! * moveCount + move]!;
          if (!isWithin(row + width, left - 1)) continue;
          path[length] = move;
          if (reaches(length + 1, left - 1, move)) return true;
        }
        return false;
      }

      for (let depth = minDepth; depth <= maxDepth; depth++) {
        if (isWithin(0, depth) && reaches(0, depth, moveCount))
          return Array.from(path.subarray(0, depth), (move) => tokens[move]!);
      }
      return undefined;
    },
  };
}
