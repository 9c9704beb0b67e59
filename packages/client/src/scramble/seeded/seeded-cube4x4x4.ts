/** The seeded 4x4x4: the seed draws the state, and a search that never looks at the clock finds the way to it. */
import { toFacelet } from '@tavrinel/puzzle-math/cube4x4x4/facelets.ts';
import { ReductionSearch } from '@tavrinel/puzzle-math/cube4x4x4/reduction-search.ts';
import { scrambleToState } from '@tavrinel/puzzle-math/cube4x4x4/scramble-to-state.ts';
import { faceletsToCubie } from '../../puzzles/cube/facelet-cubies.ts';
import { formatCubieMoves } from '../../puzzles/cubie/cubie-state.ts';
import { solveTwoPhase, type TwoPhaseOptions } from '../../puzzles/cubie/two-phase-solver.ts';
import { ensureTwoPhaseTables } from '../../puzzles/cubie/two-phase-tables.ts';
import { drawBelow, type Random } from './seeded-random.ts';

const DRAW_ATTEMPTS = 100;

/** Every one of these decides which scramble a seed gives. */
const finishLimits: TwoPhaseOptions = {
  maxTotalLen: 30,
  targetLen: 22,
  phase1MaxDepth: 14,
  phase2MaxDepth: 22,
  timeoutMs: Infinity,
  maxVisits: 10_000_000,
};

let search: ReductionSearch | undefined;

function drawPermutation(length: number, random: Random): number[] {
  const pieces = Array.from({ length }, (_, place) => place);
  for (let place = 0; place < length - 1; place++) {
    const other = place + drawBelow(length - place, random);
    [pieces[place], pieces[other]] = [pieces[other]!, pieces[place]!];
  }
  return pieces;
}

function drawColours(random: Random): number[] {
  const centers = drawPermutation(24, random);
  const wings = drawPermutation(24, random);
  const cp = drawPermutation(8, random);
  const co = cp.map(() => drawBelow(3, random));
  co[0] = (co[0]! + 24 - co.reduce((sum, twist) => sum + twist)) % 3;
  return toFacelet({ centers, wings, cp, co });
}

const isSolved = (colours: readonly number[]) => colours.every((colour, sticker) => colour === colours[sticker & ~15]);

/** The 96 stickers of a cube, each as likely as any other. */
export function drawFacelets444(random: Random): string {
  let colours = drawColours(random);
  for (let attempt = 1; attempt < DRAW_ATTEMPTS && isSolved(colours); attempt++) colours = drawColours(random);
  return colours.map((colour) => 'URFDLB'[colour]).join('');
}

const solveReduced = (facelets: string): string =>
  formatCubieMoves(solveTwoPhase(faceletsToCubie(facelets), ...ensureTwoPhaseTables(), finishLimits));

/** Builds what the search needs; a device on which that fails must say so, and not give a scramble of its own. */
export function prepareSeeded444(): (random: Random) => string {
  search ??= new ReductionSearch({ axisOrder: [1, 0, 2], openGoalsFrom: 5 });
  const reduction = search;
  ensureTwoPhaseTables();
  return (random) => scrambleToState(drawFacelets444(random), reduction, solveReduced).join(' ');
}
