/** How little of an orbit a solver needs: the parts that the moves connect, and whether twists tell it anything. */
import type { OrbitPermutation } from './orbit-permutation.ts';

/** Classes of numbers; the root of a class is its smallest member. */
class UnionFind {
  readonly n: number;
  readonly heads: number[];

  constructor(n: number) {
    this.n = n;
    this.heads = Array.from({ length: n }, (_, i) => i);
  }

  find(i: number): number {
    if (this.heads[i] !== i) this.heads[i] = this.find(this.heads[i]!);
    return this.heads[i]!;
  }

  union(i: number, j: number): void {
    const [a, b] = [this.find(i), this.find(j)];
    this.heads[Math.max(a, b)] = Math.min(a, b);
  }
}

/** The groups of positions that the moves exchange, without those that only a rotation reaches. */
export function connectedParts(
  size: number,
  moves: readonly OrbitPermutation[],
  isRotation: readonly boolean[],
): number[][] {
  const classes = new UnionFind(size);
  for (const move of moves) for (const [position, from] of move.perm.entries()) classes.union(position, from);
  const positions = Array.from({ length: size }, (_, position) => position);
  const isMoved = (position: number) => moves.some((move, i) => !isRotation[i] && move.changes(position));
  return positions
    .filter((position) => classes.find(position) === position)
    .map((root) => positions.filter((position) => classes.find(position) === root))
    .filter((part) => part.some(isMoved));
}

/** They do unless every piece is unlike the others and its twist follows from where it is. */
export function twistsMatter(solved: OrbitPermutation, moves: readonly OrbitPermutation[]): boolean {
  const { perm: pieces, orimod } = solved;
  if (orimod === 1) return false;
  if (new Set(pieces).size < pieces.length) return true;
  const classes = new UnionFind(pieces.length * orimod);
  for (const move of moves) for (const [point, from] of move.toPerm().p.entries()) classes.union(point, from);
  for (let point = 0; point < classes.n; point++) {
    const twist = point % orimod;
    if (twist > 0 && classes.find(point) === classes.find(point - twist)) return true;
  }
  return false;
}
