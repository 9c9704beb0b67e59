import { rewriteRotationFree } from '../puzzles/notation/rotation-free.ts';
import { normalizeScrambleText } from '../puzzles/notation/scramble-text.ts';

/**
 * The scramble for a cube that stays as it lies. A smart cube names its faces by their centres, so rotations and wide
 * turns, with which the scrambles for blindfolded solves end, must not leave other centres in their place.
 */
export function sensedScramble(scramble: string): string {
  const text = normalizeScrambleText(scramble);
  return rewriteRotationFree(text) ?? text;
}
