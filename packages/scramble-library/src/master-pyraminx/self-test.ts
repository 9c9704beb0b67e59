/** Apart from the scramblers, so that no worker carries it. */

import { applyMoves, MpyrCubie } from './cubie.ts';
import { masterPyraminxPhases, solveMpyr } from './solver.ts';

/** Solves a body after `n` random turns, and answers the lengths of the two phases and then their milliseconds. */
export function solveTest(n: number): number[] {
  const turns = Array.from({ length: n }, () => 2 * Math.floor(8 * Math.random()));
  const scrambled = applyMoves(new MpyrCubie(), turns);
  const { pairing } = masterPyraminxPhases();
  const startMs = performance.now();
  const phase1 = pairing.solve(scrambled);
  const pairedMs = performance.now();
  const paired = applyMoves(scrambled, phase1);
  const phase2 = solveMpyr(paired);
  const solvedMs = performance.now();
  const colours = applyMoves(paired, phase2).toFaceCube();
  if (colours.some((colour, i) => colour !== colours[i - (i % 13)])) console.log('ERROR! NOT SOLVED!');
  return [phase1.length, phase2.length, pairedMs - startMs, solvedMs - pairedMs];
}
