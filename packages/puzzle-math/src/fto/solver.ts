/**
 * Solves the face-turning octahedron in three phases, leaving it in whichever orientation it ends.
 *
 * Phase 1 offers a thousand ways to complete one of four faces; phase 2 takes the one that it can continue shortest.
 * The order of the searches is part of the behaviour: a seed must give the same text on every device.
 */
import { lazy } from '../lazy.ts';
import { FtoCubie, FtoMult } from './fto-cubie.ts';
import { createPhase2 } from './middle-phase.ts';
import { FACES, moveCube, moveNames, symCube, symMulI, symMulM, symMult, wideTurns } from './moves.ts';
import { createPhase1, createPhase3 } from './outer-phases.ts';

/** The three searches; the first call builds their tables. */
export const ftoPhases = lazy(() => ({ phase1: createPhase1(), phase2: createPhase2(), phase3: createPhase3() }));

/** The recolourings that make D, B, L or R the face to complete first. */
const firstColours = [0, 3, 6, 9];
/** The edge between D and BR: the puzzle is held so that it is at home. */
const ANCHOR = 4;

const after = (cubie: FtoCubie, moves: readonly number[]) => FtoMult(cubie, ...moves.map((move) => moveCube[move]!));

/** Moves made while the puzzle is held rotated, as turns of the faces of the puzzle that stays put. */
function asFaceTurns(moves: readonly number[], rotation: number): number[] {
  let back = symMulI[0]![rotation]!;
  return moves.map((move) => {
    const [turn, power] = [move >> 1, move & 1];
    const wide = wideTurns[turn - FACES];
    const face = symMulM[back]![wide?.face ?? turn]!;
    if (wide) back = symMult[power === 0 ? symMulI[0]![wide.rotation]! : wide.rotation]![back]!;
    return 2 * face + power;
  });
}

/** A solution, or its inverse: the scramble that gives the cubie. Turns of one face may meet where phases do. */
export function solveFto(cubie: FtoCubie, inverse = false): string {
  const { phase1, phase2, phase3 } = ftoPhases();
  const frames = firstColours.map((colours) => {
    const recoloured = FtoMult(symCube[colours]!, cubie);
    const rotation = symCube.findIndex(({ ep }) => recoloured.ep[ep[ANCHOR]!] === ANCHOR);
    return { rotation, held: FtoMult(recoloured, symCube[rotation]!) };
  });
  const openings = phase1(frames.map(({ held }) => held));
  const opened = openings.map(({ start, moves }) => after(frames[start]!.held, moves));
  const middle = phase2(opened);
  const ending = middle && phase3(after(opened[middle.start]!, middle.moves));
  if (!ending) throw new Error('FTO solver: no solution found');

  const opening = openings[middle.start]!;
  const solution = asFaceTurns([...opening.moves, ...middle.moves, ...ending], frames[opening.start]!.rotation);
  const moves = inverse ? solution.map((move) => move ^ 1).reverse() : solution;
  return moves.map((move) => moveNames[move]).join(' ');
}

/** The same for the colours of the 72 stickers. */
export function solveFacelet(facelets: readonly number[], inverse = false): string {
  const cubie = new FtoCubie().fromFacelet(facelets);
  return cubie === -1 ? 'FTO Solver ERROR!' : solveFto(cubie, inverse);
}
