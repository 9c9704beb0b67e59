/** Random-state scrambles of the 3x3x3, of all its pieces or of some. */

import type { LibraryContext } from '../context.ts';
import {
  anyCorners,
  anyEdges,
  getAnyScramble,
  type PartialState,
  type PartialStateOptions,
  solvedCorners,
  solvedEdges,
} from './partial-state.ts';
import type { ScramblerCallback } from '../registry.ts';

const anyState: PartialState = { ep: anyEdges, eo: anyEdges, cp: anyCorners, co: anyCorners };

/** Every fewest-moves scramble begins and ends with these, so that nobody gains by solving its inverse. */
const fewestMovesFrame = "R' U' F";

const edgeNames = ['UR', 'UF', 'UL', 'UB', 'DR', 'DF', 'DL', 'DB', 'RF', 'LF', 'LB', 'RB'];
const cornerNames = ['URF', 'UFL', 'ULB', 'UBR', 'DFR', 'DLF', 'DBL', 'DRB'];
/** What can be left to chance, one flag each: pieces, then orientations. */
const customfilter = ['Perm', 'Ori'].flatMap((kind) => [
  ...edgeNames.map((name) => `${kind}E-${name}`),
  ...cornerNames.map((name) => `${kind}C-${name}`),
]);
const customprobs = customfilter.map(() => 0);

export function register({ random, registry }: LibraryContext): void {
  const scramble = (state: PartialState, options?: PartialStateOptions) => getAnyScramble(random, state, options);

  const getRandomScramble = () => scramble(anyState);
  // Nothing may cancel with the frame on either side.
  const getFMCScramble = () =>
    `${fewestMovesFrame} ${scramble(anyState, { firstAxisFilter: 2, lastAxisFilter: 1 })}${fewestMovesFrame}`;
  const getEdgeScramble = () => scramble({ ...anyState, cp: solvedCorners, co: 0 });
  const getCornerScramble = () => scramble({ ...anyState, ep: solvedEdges, eo: 0 });
  const getCustomScramble: ScramblerCallback = (_type, _length, flags, neut) => {
    const state = customState(Array.isArray(flags) ? flags : customfilter.map(() => 1));
    return state ? scramble(state, { neut }) : "U' U ";
  };

  const { reg } = registry;
  reg('333', getRandomScramble);
  reg('333fm', getFMCScramble);
  reg('edges', getEdgeScramble);
  reg('corners', getCornerScramble);
  reg('333custom', getCustomScramble, [customfilter, customprobs]);
}

/** The state that these flags leave to chance; nothing when only the solved cube fits. */
function customState(flags: readonly number[]): PartialState | undefined {
  const mask = (first: number, length: number, given: (place: number) => number) =>
    Array.from({ length }, (_, place) => (flags[first + place] ? -1 : given(place)));
  const home = (place: number) => place;
  const state = { ep: mask(0, 12, home), cp: mask(12, 8, home), eo: mask(20, 12, () => 0), co: mask(32, 8, () => 0) };
  const free = (list: readonly number[]) => list.filter((entry) => entry < 0).length;
  const [edges, corners] = [free(state.ep), free(state.cp)];
  const canMove = edges > 2 || corners > 2 || edges + corners > 3;
  return canMove || free(state.eo) > 1 || free(state.co) > 1 ? state : undefined;
}
