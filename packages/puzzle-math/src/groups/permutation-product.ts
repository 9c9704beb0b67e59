/**
 * Permutations as the group tools see them: entry i is where point i goes.
 *
 * The cubie models hold the other list, which piece sits at place i, and so multiply the other way round.
 */

export type Permutation = readonly number[];

/** a, then b. In place of a may stand any list of points: each is sent through b. */
export function permMult(a: readonly number[], b: Permutation): number[] {
  const product = a.slice();
  for (let i = 0; i < a.length; i++) product[i] = b[a[i]!]!;
  return product;
}

export function permInv(perm: Permutation): number[] {
  const inverse = perm.slice();
  for (let i = 0; i < perm.length; i++) inverse[perm[i]!] = i;
  return inverse;
}

/** For sorting: the shorter first, then by the last entry that differs. */
export function permCmp(p: Permutation, q: Permutation): number {
  if (p.length !== q.length) return p.length - q.length;
  const place = p.findLastIndex((point, i) => point !== q[i]);
  return place < 0 ? 0 : p[place]! - q[place]!;
}

export const identityPerm = (points: number): number[] => Array.from({ length: points }, (_, i) => i);

/** A key for maps: one code unit an entry. */
export const permHash = (points: readonly number[]): string => String.fromCharCode(...points);
