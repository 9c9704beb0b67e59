/** Random-state scrambles of the 1x3x3 and the 2x2x3: a shortest solution of the drawn state, as it is. */

import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import {
  circle,
  createMove,
  getNParity,
  getNPerm,
  type MoveTable,
  setNPerm,
} from '@tavrinel/puzzle-math/permutations.ts';
import { createPrun, getPruning, pruningTable, Searcher, Solver } from '@tavrinel/puzzle-math/pruning-search.ts';
import type { LibraryContext } from '../context.ts';

/** The corners that R, L, F and B swap on the 1x3x3; each also flips its own edge. */
const flatSwaps = [
  [0, 1],
  [2, 3],
  [0, 3],
  [1, 2],
] as const;

/** A state is the corners' order × 16 + a bit for each edge. */
function moveFlat(state: number, axis: number): number {
  const corners = setNPerm([], state >> 4, 4);
  circle(corners, ...flatSwaps[axis]!);
  return (getNPerm(corners) << 4) | ((state & 15) ^ (1 << axis));
}

const flatSolver = new Solver(4, 1, [[0, moveFlat, 384]]);

/** The turns of the 2x2x3. Corners: UFL UBL UBR UFR DFL DFR DBR DBL; of the middle edges three move. */
// biome-ignore format: one turn a row
const towerTurns = [
  { names: ['U', 'U2', "U'"], corners: [[0, 1, 2, 3]], edges: [] },
  { names: ['D', 'D2', "D'"], corners: [[4, 5, 6, 7]], edges: [] },
  { names: ['R2'], corners: [[2, 5], [3, 6]], edges: [[0, 1]] },
  { names: ['F2'], corners: [[0, 5], [3, 4]], edges: [[0, 2]] },
] as const;

const cornerOrders = 40320;
const edgeOrders = 6;

function towerMoves(pieces: 'corners' | 'edges', count: number, orders: number): MoveTable {
  const turn = (list: number[], axis: number) => {
    for (const cycle of towerTurns[axis]![pieces]) circle(list, ...cycle);
  };
  const table: MoveTable = [];
  createMove(table, orders, [turn, 'p', count], 4);
  return table;
}

/** A state is the corners' order × 8 + the edges' order. */
const towerSearcher = lazy(() => {
  const cmv = towerMoves('corners', 8, cornerOrders);
  const emv = towerMoves('edges', 3, edgeOrders);
  const cprun = pruningTable(cornerOrders);
  createPrun(cprun, 0, cornerOrders, 12, cmv, 4, 3);
  return new Searcher<number>(
    (state) => state === 0,
    (state) => getPruning(cprun, state >> 3),
    (state, axis, power) =>
      power < towerTurns[axis]!.names.length ? (cmv[axis]![state >> 3]! << 3) | emv[axis]![state & 7]! : null,
    4,
    3,
  );
});

export function register({ random: { rn }, scrMgr }: LibraryContext): void {
  scrMgr.reg('133', () => {
    const drawn = 1 + rn(191);
    // The first edge's flip follows from the rest: every turn changes both parities.
    const flip = (getNParity(drawn >> 3, 4) ^ drawn ^ (drawn >> 1) ^ (drawn >> 2)) & 1;
    return flatSolver.toStr(flatSolver.search([2 * drawn + flip], 0)!, 'RLFB', ['']);
  });

  scrMgr.reg('223', () => {
    let state = 0;
    while (state === 0) state = (rn(cornerOrders) << 3) | rn(edgeOrders);
    const solution = towerSearcher().solve(state, 0, 14)!;
    return solution.map(([axis, power]) => towerTurns[axis]!.names[power]).join(' ');
  });
}
