/** Scrambles of a 3x3x3's last six edges in U and M: four around the top, then the two at the bottom of the slice. */

import { circle, circleOri, getNParity, getNPerm, setNPerm } from '@tavrinel/puzzle-math/permutations.ts';
import { Solver } from '@tavrinel/puzzle-math/pruning-search.ts';
import type { LibraryContext } from '../context.ts';

const edgeCycles = [
  [0, 1, 2, 3],
  [0, 2, 5, 4],
] as const;

/**
 * The index is the edges' order × 8 + the top's quarter turns × 2 + the high bit of the slice's quarter turns.
 * Their low bit follows from the other two, since every quarter turn changes the edges' parity.
 */
function movePlaces(index: number, axis: number): number {
  const order = index >> 3;
  const top = (index >> 1) & 3;
  const slice = ((index & 1) << 1) | (getNParity(order, 6) ^ (top & 1));
  const edges = setNPerm([], order, 6);
  circle(edges, ...edgeCycles[axis]!);
  const [nextTop, nextSlice] = axis === 0 ? [(top + 1) & 3, slice] : [top, (slice + 1) & 3];
  return (getNPerm(edges) << 3) | (nextTop << 1) | (nextSlice >> 1);
}

/** M flips the edges that it moves. */
const moveFlips = (flips: number[], axis: number) =>
  axis === 0 ? circle(flips, ...edgeCycles[0]) : circleOri(flips, ...edgeCycles[1], 1);

const solv = new Solver(2, 3, [
  [0, movePlaces, 5760],
  [0, [moveFlips, 'o', 6, -2], 32],
]);

export function register({ random: { rn }, scrMgr }: LibraryContext): void {
  scrMgr.reg('lsemu', function generateScramble() {
    for (;;) {
      const state = [rn(5760), rn(32)];
      if (state.some(Boolean)) return solv.toStr(solv.search(state, 0)!, 'UM', ['', '2', "'"]);
    }
  });
}
