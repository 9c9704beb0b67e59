/** For tests and for the tool that makes the ZBLL table: which case a last layer is, whichever way it is turned. */
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { faceletsToCubie } from '../cube/facelet-cubies.ts';
import { applyCubieMoves, multiplyCubieStates, solvedCubieState } from '../cubie/cubie-state.ts';
import { invertAlgText } from '../notation/invert-alg-text.ts';
import { scrambleToFacelets } from './packed-cubie.ts';

/** The stickers of the cube that the algorithm solves. */
export const faceletsSolvedBy = (alg: string): string => scrambleToFacelets(invertAlgText(alg))!;

export const stateSolvedBy = (alg: string): CubieState => faceletsToCubie(faceletsSolvedBy(alg));

const turnsOfU = [[], [0], [1], [2]].map((moves) => applyCubieMoves(solvedCubieState(), moves));

/** The sixteen states that differ from this one by turns of U before and after. */
export const turnedVersions = (state: CubieState): CubieState[] =>
  turnsOfU.flatMap((before) => turnsOfU.map((after) => [before, state, after].reduce(multiplyCubieStates)));

/** Equal texts for states that look alike in the chosen respects, up to turns of U. */
export const caseKey = (state: CubieState, ...respects: (keyof CubieState)[]): string =>
  turnedVersions(state)
    .map((version) => respects.map((respect) => version[respect].slice(0, 4).join('')).join(' '))
    .sort()[0]!;

/** For each ZBLL set, the OLL case that has its corner twist. */
export const ZBLL_SET_ORIENTATIONS: Readonly<Record<string, string>> = Object.freeze({
  H: 'OLL 21',
  L: 'OLL 25',
  Pi: 'OLL 22',
  S: 'OLL 27',
  T: 'OLL 24',
  U: 'OLL 23',
  aS: 'OLL 26',
});
