/** Random-state scrambles of the 4x4x4, of all its pieces or of those that a step of a method leaves. */

import type { LibraryContext } from '../context.ts';
import type { ScramblerCallback } from '../registry.ts';
import { type FreePlaces, partialSolvedState } from './partial-state.ts';

/**
 * Serves corners too: only the bits of existing places are read, so the upper sixteen do nothing
 * there.
 */
export const all = 0xffffff;
const none = 0;
/**
 * Bits 4 to 7 and 16 to 19, the first and second wings of DB, DL, DF and DR.
 */
const bottomWings = 0x0f00f0;
const wingsBelowTop = 0xff0ff0;
const centersOffUD = 0xffff00;

export function getPartialScramble({ random, genFacelet444 }: LibraryContext, free: FreePlaces, neut?: number): string {
  if (!genFacelet444) throw new Error('this library was made without the 4x4x4 solver');
  return genFacelet444(partialSolvedState(random, free, neut));
}

export function register(context: LibraryContext): void {
  const { rn } = context.random;
  const upright = (free: FreePlaces) => () => getPartialScramble(context, free);
  // Takes a function rather than a mask, so that types with a random part draw it anew for each
  // scramble. That draw comes before the colour map's, and a seed's results depend on this order.
  const neutral =
    (draw: () => FreePlaces): ScramblerCallback =>
    (_type, _length, _state, neut) =>
      getPartialScramble(context, draw(), neut);
  /** The centres of D, and those of F or of B. */
  const lastTwoCenters = () => 0xf0 | (0xf00 << (4 * rn(2)));

  const getRandomScramble = upright([all, all, all]);
  const getEdgeScramble = upright([none, all, all]);
  const getEdgeOnlyScramble = upright([none, all, none]);
  const getCenterOnlyScramble = upright([all, none, none]);
  const getLastLayerScramble = neutral(() => [none, bottomWings, 0xf0]);
  const getELLScramble = neutral(() => [none, bottomWings, none]);
  const getCenterUDSolvedScramble = neutral(() => [centersOffUD, all, all]);
  // Clears bits 16 to 23, the centres of R and L.
  const getCenterRLSolvedScramble = neutral(() => [0x00ffff, all, all]);
  const getLast8DedgeScramble = neutral(() => [none, wingsBelowTop, all]);
  // Frees one top edge as well, both wings at once, since these lie twelve bits apart: a draw of 2
  // gives 0x4004, the two wings of UB.
  const getYauUD3CScramble = neutral(() => [centersOffUD, wingsBelowTop | (0x1001 << rn(4)), all]);
  const getHoyaRLDAScramble = neutral(() => [lastTwoCenters(), all, all]);
  // A draw of 1 makes the centre mask 0xf0f0, D and B; unlike the type above, this one keeps the
  // top edges solved.
  const getHoyaRLCAScramble = neutral(() => [lastTwoCenters(), wingsBelowTop, all]);

  const { reg } = context.scrMgr;
  reg('444wca', getRandomScramble);
  reg('4edge', getEdgeScramble);
  reg('444edo', getEdgeOnlyScramble);
  reg('444cto', getCenterOnlyScramble);
  reg('444ll', getLastLayerScramble);
  reg('444ell', getELLScramble);
  reg('444ctud', getCenterUDSolvedScramble);
  reg('444ctrl', getCenterRLSolvedScramble);
  reg('444l8e', getLast8DedgeScramble);
  reg('444ud3c', getYauUD3CScramble);
  reg('444rlda', getHoyaRLDAScramble);
  reg('444rlca', getHoyaRLCAScramble);
}
