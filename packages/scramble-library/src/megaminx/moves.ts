/** The megaminx's face turns and rotations, and how a solution is written. */

import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import { minx } from '@tavrinel/puzzle-math/minx.ts';
import { moveSkipMasks } from '@tavrinel/puzzle-math/move-skip-masks.ts';
import type { Step } from '@tavrinel/puzzle-math/pruning-search.ts';
import { MgmCubie } from './cubie.ts';

const { MgmMult, MgmMult3 } = MgmCubie;

const faceNames = ['U', 'R', 'F', 'L', 'BL', 'BR', 'DR', 'DL', 'DBL', 'B', 'DBR', 'D'] as const;
const suffixes = ['', '2', "2'", "'"] as const;

/** A turn of U, alone or between the moves that bring the front right slot to the top and back. */
const topTurns = [
  ['U', ''],
  ['R U', " R'"],
  ["F' U", ' F'],
] as const;

export const faceTurnsText = (steps: readonly Step[]): string =>
  steps.map(([face, power]) => faceNames[face]! + suffixes[power]).join(' ');

export const topTurnsText = (steps: readonly Step[]): string =>
  steps.map(([axis, power]) => topTurns[axis]!.join(suffixes[power])).join(' ');

export const skipMasks = moveSkipMasks([...faceNames.keys()], (a, b) => !minx.adjFaces[a]!.includes(b));

/** One to four steps of a turn. */
export function powersOf(step: MgmCubie): MgmCubie[] {
  const twice = MgmMult(step, step);
  return [step, twice, MgmMult(twice, step), MgmMult(twice, twice)];
}

/** Entry 4 × face + power. */
export const moveCube = lazy(() => faceNames.flatMap((_, face) => powersOf(new MgmCubie().faceletMove(face, 1, 0))));

export const afterSteps = (state: MgmCubie, steps: readonly Step[], moves = moveCube()): MgmCubie =>
  steps.reduce((before, [axis, power]) => MgmMult(before, moves[4 * axis + power]!), state);

/** The 60 rotations. The first five are about U; every fifth brings another face to D. */
const symCube = lazy(() => {
  const [aboutU, aboutR, aboutF] = [0, 1, 2].map((face) => new MgmCubie().faceletMove(face, 1, 1));
  const rotations = [MgmCubie.SOLVED];
  for (let r = 0; r < 59; r++) {
    const turns = [aboutU];
    if (r % 5 === 4) turns.push(r % 10 === 4 ? aboutR : aboutF);
    if (r === 29) turns.push(aboutR, aboutR, aboutF, aboutU, aboutU, aboutU);
    rotations.push(turns.reduce<MgmCubie>((before, turn) => MgmMult(before, turn!), rotations[r]!));
  }
  return rotations;
});

/** A rotation is known by what it puts at the first corner. */
const firstCorner = ({ corn, twst }: MgmCubie) => 3 * corn[0]! + twst[0]!;

/** `[a][b]`: rotation a, then rotation b. */
export const symMult = lazy(() => {
  const known = symCube().map(firstCorner);
  return symCube().map((a) =>
    symCube().map(({ corn, twst }) => known.indexOf(3 * a.corn[corn[0]!]! + ((a.twst[corn[0]!]! + twst[0]!) % 3))),
  );
});

/** The state as it looks when the puzzle is held by this rotation. */
export function conjugate(state: MgmCubie, rotation: number): MgmCubie {
  const inverse = symMult()[rotation]!.indexOf(0);
  return MgmMult3(symCube()[inverse]!, state, symCube()[rotation]!);
}

/** `[rotation][face]`: what the face is called when the puzzle is held by the rotation. */
export const symMulM = lazy(() => {
  const movedCorners = (corners: number[]) => corners.reduce((bits, corner) => bits | (1 << corner), 0);
  const cornersOf = faceNames.map((_, face) => moveCube()[4 * face]!.corn.filter((corner, i) => corner !== i));
  const known = cornersOf.map(movedCorners);
  return symCube().map(({ corn }) =>
    cornersOf.map((corners) => known.indexOf(movedCorners(corners.map((corner) => corn.indexOf(corner))))),
  );
});
