/** Hints for the 2x2x2, pyraminx and skewb: a shortest whole solution, and the shortest first step on each face. */
import { pathToGoal222 } from '../../difficulty/cube222/cube222-metrics.ts';
import { MOVE_NAMES_222, parse222Scramble } from '../../difficulty/cube222/cube222-model.ts';
import { solve222Optimal } from '../../difficulty/cube222/cube222-search.ts';
import { hasFaceOfColor } from '../../difficulty/cube222/cube222-stickers.ts';
import { normalizeAlgText } from '../../puzzles/notation/move-tokens.ts';
import { CORNER_MOVES } from '../../puzzles/small/corner-turners.ts';
import { pyraminxVSolutions, solvePyraminx } from '../../puzzles/small/pyraminx-solver.ts';
import { skewbLayerHints } from '../../puzzles/small/skewb-layers.ts';
import { skewbFacelets, solveSkewbFacelets } from '../../puzzles/small/skewb-solver.ts';
import { movesOfNote } from '../stage/noted-scramble.ts';
import { type HintEvent, hasSmallPuzzleHints } from './small-puzzle-labels.ts';

export interface SmallPuzzleHints {
  full: { moves: string[]; length: number };
  faces: { face: string; moves: string[] }[];
}

/**
 * How deep the search for one face may go; a face without a path within it makes the whole request
 * throw.
 */
const MAX_FACE_MOVES = 7;
/**
 * The colour number that the search looks for, by face. The order of the keys is also the order of
 * the faces in the answer.
 */
const colors222 = Object.freeze({ U: 0, R: 4, F: 2, D: 1, L: 5, B: 3 });

const whole = (moves: string[]): SmallPuzzleHints['full'] => ({ moves, length: moves.length });
/**
 * Pads each name to two characters, so "R" becomes "R " while "R'" and "R2" stay as they are.
 */
const named222 = (path: readonly number[]): string[] => path.map((move) => MOVE_NAMES_222[move]!.padEnd(2));

function solve222Hints(scramble: string): SmallPuzzleHints {
  const state = parse222Scramble(scramble);
  if (!state) throw new Error('cube222-timer-hints: expected a U/R/F scramble');
  // Each face is searched from the same scrambled state, so the six paths are alternatives and not
  // steps of one solution. A path of no moves is still an array and passes the check below.
  const faces = Object.entries(colors222).map(([face, color]) => {
    const path = pathToGoal222(state, (reached) => hasFaceOfColor(reached, color), MAX_FACE_MOVES);
    if (!path) throw new Error(`cube222-timer-hints: no ${face} face solution`);
    return { face, moves: named222(path) };
  });
  return { full: whole(named222(solve222Optimal(state))), faces };
}

const pyraminxHints = (scramble: string): SmallPuzzleHints => ({
  full: solvePyraminx(scramble),
  faces: pyraminxVSolutions(scramble),
});

/**
 * The whole solution goes by way of the stickers and comes back as move numbers, which are turned
 * into names here; the layer hints take the scramble text itself.
 */
const skewbHints = (scramble: string): SmallPuzzleHints => ({
  full: whole(solveSkewbFacelets(skewbFacelets(scramble)).moves.map((move) => CORNER_MOVES[move]!)),
  faces: skewbLayerHints(scramble),
});

/**
 * Keyed by `HintEvent`, so an event added there does not compile until it has a solver here.
 */
const solvers: Readonly<Record<HintEvent, (scramble: string) => SmallPuzzleHints>> = Object.freeze({
  '222': solve222Hints,
  pyra: pyraminxHints,
  skewb: skewbHints,
});

/**
 * Gives undefined for an event that has no hints, but throws when the scramble of a known event
 * cannot be used.
 */
export function computeSmallPuzzleHints(event: string, scramble: string): SmallPuzzleHints | undefined {
  if (!hasSmallPuzzleHints(event)) return undefined;
  const moves = normalizeAlgText(movesOfNote(scramble));
  // An empty scramble stands for a solved puzzle and goes on to the solver. Text that leaves no
  // moves, such as "// R U", must stop here, or it would be answered as if solved.
  if (!moves && scramble.trim()) throw new Error(`${event} hints: no move in the scramble`);
  return solvers[event](moves);
}
