/** Solves a 3x3x3 with the first solution of at most 21 moves. */
import { readFacelets } from './cubie-cube.ts';
import { initPrunTables } from './tables.ts';
import { movesToText, TwoPhaseSearch } from './two-phase-search.ts';

/** Builds the solver's tables, so that the first solve need not. */
export function initialize(): void {
  initPrunTables();
}

/**
 * Answers the moves that solve 54 stickers (faces in the order U R F D L B, colours named by the centres), or "Error 1"
 * to "Error 8": 1 to 6 as in `readFacelets`, 7 no solution, 8 given up.
 */
export function solvePattern(facelets: string): string {
  const cube = readFacelets(facelets);
  if (typeof cube === 'number') return `Error ${cube}`;
  const search = new TwoPhaseSearch({ skipSymmetricVersions: true, turnLastMove: true });
  const finished = search.begin(cube, { maxDepth: 21, probeMax: 1e8, probeMin: 0 });
  if (search.solution) return movesToText(search.solution);
  return finished ? 'Error 7' : 'Error 8';
}
