import { fact, setNPerm } from '@tavrinel/puzzle-math/permutations.ts';
import { randomBelow } from './random-below.ts';

/** Every even permutation is as likely. */
export const randomEvenPermutation = (length: number): number[] =>
  setNPerm([], randomBelow(fact[length]! / 2), length, -1);
