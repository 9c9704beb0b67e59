import { rewriteRotationFree } from '../puzzles/notation/rotation-free.ts';

/**
 * The scramble for a cube that stays as it lies. A smart cube names its faces by their centres, so rotations and wide
 * turns, with which the scrambles for blindfolded solves end, must not leave other centres in their place.
 */
export const sensedScramble = (scramble: string): string => rewriteRotationFree(scramble) ?? scramble.trim();
