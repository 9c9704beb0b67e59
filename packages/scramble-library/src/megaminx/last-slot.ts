/**
 * Scrambles of the megaminx's last layer, with or without the last slot, in U, R U R' and F' U F.
 *
 * Positions 0 to 4 lie around the top face; 5 is the slot.
 */

import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { acycle, Coord } from '@tavrinel/puzzle-math/permutations.ts';
import { Solver, type StateParam } from '@tavrinel/puzzle-math/pruning-search.ts';
import type { LibraryContext } from '../context.ts';
import { topTurnsText } from './moves.ts';

/** The positions that a move carries round, and the turn gained by the piece that leaves each. */
type Cycle = readonly [positions: readonly number[], gains: readonly number[]];

// biome-ignore format: one move a row
const edgeCycles: readonly Cycle[] = [
  [[0, 1, 2, 3, 4], [0, 0, 0, 0, 0]],
  [[0, 1, 2, 3, 5], [0, 0, 0, 0, 0]],
  [[1, 2, 3, 4, 5], [0, 0, 0, 1, 1]],
];
// biome-ignore format: one move a row
const cornerCycles: readonly Cycle[] = [
  [[0, 1, 2, 3, 4], [0, 0, 0, 0, 0]],
  [[0, 5, 1, 2, 3], [1, 0, 0, 0, 2]],
  [[0, 2, 3, 4, 5], [2, 0, 0, 1, 0]],
];

const order = new Coord('p', 6, -1);
const [flips, twists] = [32, 243];

/** Six pieces as order × orientations + orientation. */
function coordinate(cycles: readonly Cycle[], base: number, orientations: number): StateParam {
  const orientation = new Coord('o', 6, -base);
  const move = (index: number, axis: number) => {
    const [positions, gains] = cycles[axis]!;
    const perm = order.set([], Math.floor(index / orientations));
    const ori = orientation.set([], index % orientations);
    positions.forEach((position, i) => {
      ori[position]! += gains[i]!;
    });
    acycle(perm, positions)(ori, positions);
    return order.get(perm) * orientations + orientation.get(ori);
  };
  return [0, move, 360 * orientations];
}

const solver = new Solver(3, 4, [coordinate(edgeCycles, 2, flips), coordinate(cornerCycles, 3, twists)]);

function draw(type: string, { rn, rndPerm }: RandomSource): [edges: number, corners: number] {
  if (type === 'mlsll') return [rn(360 * flips), rn(360 * twists)];
  // The slot's orientation is the highest digit, and is dropped.
  const [flip, twist] = type === 'mgmll' ? [rn(flips) % (flips / 2), rn(twists) % (twists / 3)] : [0, 0];
  const topOrder = () => order.get([...rndPerm(5, true), 5]);
  return [topOrder() * flips + flip, topOrder() * twists + twist];
}

export function register({ random, scrMgr }: LibraryContext): void {
  scrMgr.reg(['mlsll', 'mgmpll', 'mgmll'], (type) => {
    for (;;) {
      const state = draw(type, random);
      if (state.some(Boolean)) return topTurnsText(solver.search(state, 0)!);
    }
  });
}
