/**
 * Random states of the group that a few moves generate.
 *
 * A small group is scrambled with its own moves. In a large one that search would take too long, and any face turns
 * lead to the state.
 */

import { insertion, SubgroupSolver } from '@tavrinel/puzzle-math/groups/subgroup-solver.ts';
import { CubieCube } from '@tavrinel/puzzle-math/library-cubie.ts';
import type { RandomSource } from '@tavrinel/puzzle-math/library-random.ts';
import { genFacelet, normOrient } from './partial-state.ts';

export const subsets = {
  half: ['U2', 'R2', 'F2', 'D2', 'L2', 'B2'],
  '333drud': ['U', 'R2', 'F2', 'D', 'L2', 'B2'],
  '3gen_F': ['U', 'R', 'F'],
  '3gen_L': ['U', 'R', 'L'],
  '2gen': ['U', 'R'],
  '2genl': ['U', 'L'],
  RrU: ['R', 'Rw', 'U'],
  roux: ['M', 'U'],
} as const;

const largeGroup = 1e8;
const subsetSolvs = new Map<string, SubgroupSolver>();

function solverOf(moves: readonly string[]): SubgroupSolver {
  const key = moves.join('|');
  let solver = subsetSolvs.get(key);
  if (!solver) {
    solver = new SubgroupSolver(moves.map(stickersAfter));
    subsetSolvs.set(key, solver);
  }
  return solver;
}

function stickersAfter(move: string): number[] {
  const cube = new CubieCube();
  cube.selfMoveStr(move);
  return cube.toPerm(undefined, undefined, undefined, true);
}

export function subsetScramble({ rn }: RandomSource, moves: readonly string[]): string {
  const solver = solverOf(moves);
  for (;;) {
    const state = solver.sgsG.rndElem(rn);
    const scramble = solver.sgsG.size() < largeGroup ? inOwnMoves(solver, moves, state) : inFaceTurns(state);
    if (scramble) return scramble;
  }
}

function inOwnMoves(solver: SubgroupSolver, moves: readonly string[], state: number[]): string {
  const solution = solver.DissectionSolve(state, 12, 20);
  if (!solution) throw new Error(`no solution with the moves ${moves.join(' ')}`);
  return solution
    .filter((step) => step !== insertion)
    .map(([move, power]) => `${moves[move]}${['', '2', "'"][power - 1]}`)
    .join(' ');
}

/** Nothing for a state within one move of solved. */
function inFaceTurns(state: readonly number[]): string | undefined {
  const rotations: string[] = [];
  const facelets = state.map((sticker) => 'URFDLB'[Math.floor(sticker / 9)]).join('');
  const turns = genFacelet(normOrient(facelets, rotations));
  return turns.length > 3 ? [turns, ...rotations].join(' ').replace(/ +/g, ' ') : undefined;
}
