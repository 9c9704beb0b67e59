/** The searches keep models of their own; what they print must mean the same to the catalogue's puzzles. */
import { FtoCubie, FtoMult } from '@tavrinel/puzzle-math/fto/fto-cubie.ts';
import { moveNames as ftoMoveNames, moveCube } from '@tavrinel/puzzle-math/fto/moves.ts';
import { solveFacelet } from '@tavrinel/puzzle-math/fto/solver.ts';
import { expect, test } from 'vitest';
import type { KPattern } from '../model/kpuzzle.ts';
import { puzzles } from '../puzzles/catalogue.ts';
import { solvedState } from './master-tetraminx/model.ts';
import { masterTetraminxSearch } from './master-tetraminx/random-state.ts';
import { randomBelow } from './random-below.ts';
import { rediSearch } from './redi-cube/random-state.ts';
import { solveInTwoPhases, sourcesOf, type TwoPhases } from './two-phases.ts';

/**
 * Two hundred random numbers, each an index into the move names of the puzzle being tested.
 */
const longWalk = (moves: number) => Array.from({ length: 200 }, () => randomBelow(moves));

/** A long walk and the solution that the search finds for its end, as one text. */
function thereAndBack<State>(search: TwoPhases<State>, solved: State): string {
  // The solved state must give the empty text, which means no moves at all rather than moves that
  // cancel out.
  expect(solveInTwoPhases(search, solved)).toBe('');
  const walk = longWalk(search.moveNames.length);
  // `reduce` calls `turn` as a bare function, so a search's `turn` must not depend on `this`. It
  // also gets an index and the array, which `turn` has no parameters for.
  const solution = solveInTwoPhases(search, walk.reduce(search.turn, solved));
  return `${walk.map((axis) => search.moveNames[axis]).join(' ')} ${solution}`;
}

// `sourcesOf(12)` without cycles is the identity, 0 to 11: each edge in its own place. Names and
// states are the search's, while the check below is done by the catalogue's puzzle, so a turn that
// the two understand differently shows up.
test.each([
  ['redi_cube', () => thereAndBack(rediSearch(), { edges: sourcesOf(12), twists: Array(8).fill(0) })],
  ['master_tetraminx', () => thereAndBack(masterTetraminxSearch(), solvedState)],
] as const)("a solution solves the catalogue's %s", async (id, roundTrip) => {
  const solved = (await puzzles[id].kpuzzle()).defaultPattern();
  // The twist of a centre cannot be seen.
  const seen = ({ patternData }: KPattern) => ({ ...patternData, CENTERS: patternData.CENTERS?.pieces });
  for (let run = 0; run < 5; run++) expect(seen(solved.applyAlg(roundTrip()))).toEqual(seen(solved));
});

test("a scramble gives the catalogue's FTO the state that it was made for, however the puzzle is held", async () => {
  const solved = (await puzzles.fto.kpuzzle()).defaultPattern();
  // The solved pattern has centre n at place n, so a place that holds another number after the
  // turn was moved by that face. `colourOf` looks for the group of four in which exactly one face
  // moves the centre, and takes that face as its colour.
  const centresAfter = (face: string) => solved.applyMove(face).patternData.CENTERS!.pieces;
  // Of four faces that share no edge, only its own turns a centre.
  const colourOf = (centre: number) =>
    ['U F BR BL', 'D B R L']
      .map((faces) => faces.split(' ').filter((face) => centresAfter(face)[centre] !== centre))
      .find((faces) => faces.length === 1)![0];
  // Centres of one colour look alike, so each piece number is replaced by its face before
  // comparing. Two equal centres that changed places then make no difference.
  const seen = ({ patternData }: KPattern) => ({ ...patternData, CENTERS: patternData.CENTERS!.pieces.map(colourOf) });
  // Gives 27 texts: a tilt or none, between two turns about U or none. Some mean the same hold, as
  // `Uv` and `Uv'` without a tilt cancel out, but repeats do no harm where one match is enough.
  const rotations = ['', 'Fv', "Fv'"].flatMap((tilt) =>
    ['', 'Uv', "Uv'"].flatMap((first) => ['', 'Uv', "Uv'"].map((last) => `${first} ${tilt} ${last}`)),
  );
  const solvedLooks = rotations.map((rotation) => seen(solved.applyAlg(rotation)));

  for (let run = 0; run < 4; run++) {
    const walk = longWalk(ftoMoveNames.length);
    // The walk's numbers index both `moveCube` and `ftoMoveNames`, so the two lists must have the
    // same order for the catalogue to follow the same walk.
    const state = FtoMult(new FtoCubie(), ...walk.map((move) => moveCube[move]!));
    // The scramble leads from solved to the state. The brackets make the prime invert it as a
    // whole, so walk and inverse together must end at solved, in one of the holds above.
    const undoScramble = `(${solveFacelet(state.toFaceCube(), true)})'`;
    const end = solved.applyAlg(walk.map((move) => ftoMoveNames[move]).join(' ')).applyAlg(undoScramble);
    expect(solvedLooks).toContainEqual(seen(end));
  }
});
