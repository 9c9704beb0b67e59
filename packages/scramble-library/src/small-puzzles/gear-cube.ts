/** Random-state scrambles of the gear cube: four corners, and three rings of four edges whose gears turn together. */

import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import { circle, createMove, getNPerm, type MoveTable, setNPerm } from '@tavrinel/puzzle-math/permutations.ts';
import { createPrun, getPruning, pruningTable, Searcher } from '@tavrinel/puzzle-math/pruning-search.ts';
import type { LibraryContext } from '../context.ts';

const cornerOrders = 24;
/** A ring's order × 3 + the phase of its gears. */
const ringStates = 72;
const rings = [0, 1, 2];
const unreachable = 15;

/** What a turn does to a ring: about the ring's own axis, where the gears turn too, and about the other two. */
const ringCycles = [
  [0, 3, 2, 1],
  [0, 1],
  [0, 3],
] as const;

/** For one to eleven turns. */
const suffixes = ["'", "2'", "3'", "4'", "5'", '6', '5', '4', '3', '2', ''] as const;

function moveRing(state: number, kind: number): number {
  const edges = setNPerm([], Math.floor(state / 3), 4);
  circle(edges, ...ringCycles[kind]!);
  return getNPerm(edges) * 3 + ((state + (kind === 0 ? 1 : 0)) % 3);
}

/** The search knows each ring together with the corners: corner order × 72 + ring state. */
const tables = lazy(() => {
  const [cmv, emv]: [MoveTable, MoveTable] = [[], []];
  createMove(cmv, cornerOrders, [(corners, axis) => circle(corners, 0, axis + 1), 'p', 4], 3);
  createMove(emv, ringStates, moveRing, 3);
  const movePair = (pair: number, ring: number, axis: number) =>
    cmv[axis]![Math.floor(pair / ringStates)]! * ringStates + emv[(axis + ring) % 3]![pair % ringStates]!;
  const prun = rings.map((ring) => {
    const table = pruningTable(cornerOrders * ringStates);
    createPrun(table, 0, cornerOrders * ringStates, 5, (pair, axis) => movePair(pair, ring, axis), 3, 11);
    return table;
  });
  const searcher = new Searcher<number[]>(
    null,
    (pairs) => Math.max(...pairs.map((pair, ring) => getPruning(prun[ring]!, pair))),
    (pairs, axis) => pairs.map((pair, ring) => movePair(pair, ring, axis)),
    3,
    11,
  );
  return { prun, searcher };
});

export function register({ random: { rn }, scrMgr }: LibraryContext): void {
  const draw = () => {
    const corners = rn(cornerOrders);
    return tables().prun.map((distances) => {
      for (;;) {
        const pair = corners * ringStates + rn(ringStates);
        if (getPruning(distances, pair) !== unreachable) return pair;
      }
    });
  };

  scrMgr.reg(['gearo', 'gearso'], function generateScramble(type) {
    let state = draw();
    while (!state.some(Boolean)) state = draw();
    const solution = tables().searcher.solve(state, type === 'gearso' ? 4 : 0, Number.POSITIVE_INFINITY)!;
    return solution.map(([axis, power]) => 'URF'[axis]! + suffixes[power]).join(' ');
  });
}
