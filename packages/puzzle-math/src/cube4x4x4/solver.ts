/**
 * Random-state scrambles of the 4x4x4, all but their beginning.
 *
 * The moves given here lead from a cube with solved centres and paired edges to one whose centres and wings are drawn
 * at random. A random-state 3x3x3 scramble of outer layers goes before them.
 *
 * Every state is equally likely, but the search decides which way up it is reached: seen from the faces rather than from
 * a corner, the centres are not spread evenly. Where the way up counts, as blindfolded, random rotations must follow.
 */
import { farWideFrames, getSolvedSym, SymInv, SymMove, SymMult } from './centers.ts';
import { FullCube, type RandomBelow } from './full-cube.ts';
import { firstFarWideMove, invertMove, moveNames } from './moves.ts';
import { ReductionSearch } from './reduction-search.ts';

let search: ReductionSearch | undefined;

/** Builds the tables, which the first scramble does otherwise. */
export function initialize(): void {
  // A draw may have its centres solved: phase 2 then starts on a goal, and would never end if no path led through one.
  search ??= new ReductionSearch({ axisOrder: [2, 0, 1], openGoalsFrom: 5 });
}

/** Moves of U R F D L B Uw Rw Fw, separated by blanks. */
export function randomReductionScramble(random: RandomBelow): string {
  initialize();
  const reduced = search!.reduce(FullCube.random(random));
  return scrambleMoves(reduced)
    .map((move) => moveNames[move])
    .join(' ');
}

/**
 * The moves that lead from the solved cube to the one that was drawn.
 *
 * A far wide turn is written as the near one, and what follows as seen after the turn of the whole cube between them.
 */
export function scrambleMoves(solved: FullCube): number[] {
  const moves = [...solved.moveBuffer.subarray(0, solved.moveLength)];
  const later = withoutFarTurns(moves.slice(solved.length1 + (solved.isRotated ? 2 : 0)), solved.sym);
  const solution = [...moves.slice(0, solved.length1), ...later.moves];
  const frame = SymMult[SymInv[later.frame]! * 48 + getSolvedSym(solved.center)]!;
  return withoutFarTurns(solution.reverse().map(invertMove), frame).moves;
}

function withoutFarTurns(moves: readonly number[], start: number) {
  let frame = start;
  const written = moves.map((move) => {
    const seen = SymMove[frame * 36 + move]!;
    if (seen < firstFarWideMove) return seen;
    frame = SymMult[frame * 48 + farWideFrames[seen - firstFarWideMove]!]!;
    return seen - 9;
  });
  return { moves: written, frame };
}
