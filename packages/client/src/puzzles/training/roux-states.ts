/**
 * Random positions of the last steps of Roux: the six edges, alone or with the four top corners.
 *
 * Seeded scrambles rely on the order of the draws, and on the solver's first solution being taken: no clock decides.
 */
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { permutationParity } from '../cube/facelet-cubies.ts';
import { formatCubieMoves, solvedCubieState } from '../cubie/cubie-state.ts';
import { scrambleFromState } from '../cubie/two-phase-solver.ts';
import { ensureTwoPhaseTables } from '../cubie/two-phase-tables.ts';

/** UR, UF, UL, UB, DF, DB. */
const ROUX_FREE_EDGE_SLOTS = [0, 1, 2, 3, 5, 7];

function randomPermutation(count: number, random: () => number): number[] {
  const order = Array.from({ length: count }, (_, index) => index);
  for (let last = count - 1; last > 0; last--) {
    const other = Math.floor(random() * (last + 1));
    [order[last], order[other]] = [order[other]!, order[last]!];
  }
  return order;
}

/** The last one is not drawn: it makes the sum a multiple of the base. */
function randomOrientations(count: number, base: number, random: () => number): number[] {
  const drawn = Array.from({ length: count - 1 }, () => Math.floor(random() * base));
  return [...drawn, drawn.reduce((rest, turn) => (rest + base - turn) % base, 0)];
}

export function generateRouxCubieState(withCorners: boolean, random: () => number = Math.random): CubieState {
  const state = solvedCubieState();
  if (withCorners) {
    state.cp.splice(0, 4, ...randomPermutation(4, random));
    state.co.splice(0, 4, ...randomOrientations(4, 3, random));
  }
  const order = randomPermutation(6, random);
  if (permutationParity(order) !== permutationParity(state.cp)) [order[0], order[1]] = [order[1]!, order[0]!];
  const flips = randomOrientations(6, 2, random);
  ROUX_FREE_EDGE_SLOTS.forEach((place, index) => {
    state.ep[place] = ROUX_FREE_EDGE_SLOTS[order[index]!]!;
    state.eo[place] = flips[index]!;
  });
  return state;
}

/** "roux-l10p" mixes the corners too. The text is empty when the solved cube was drawn. */
export function generateRouxTrainingCandidate(kind: string, random?: () => number): string {
  const state = generateRouxCubieState(kind === 'roux-l10p', random);
  return formatCubieMoves(scrambleFromState(state, ...ensureTwoPhaseTables(), { maxTotalLen: 30, targetLen: 30 }));
}
