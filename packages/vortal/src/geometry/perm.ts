/** Plain permutations, as group theory and its programs want them. */
import { identityOrbitData, leastCommonMultiple } from '../model/transformation-data.ts';

/**
 * A bigint because 19! already exceeds Number.MAX_SAFE_INTEGER. For 0 and 1 the loop does not run
 * and the result is 1n.
 */
export function factorial(n: number): bigint {
  let product = 1n;
  for (let factor = 2; factor <= n; factor++) product *= BigInt(factor);
  return product;
}

/**
 * The array is kept without copying or checking, so it must hold each of 0 to n - 1 once and stay
 * unchanged.
 */
export class Perm {
  readonly n: number;
  readonly p: readonly number[];

  constructor(p: readonly number[]) {
    this.n = p.length;
    this.p = p;
  }

  static identity(n: number): Perm {
    return new Perm(identityOrbitData(n).permutation);
  }

  toString(): string {
    return `Perm[${this.p.join(' ')}]`;
  }

  /** This one, then q. */
  mul(q: Perm): Perm {
    // With p = [1, 2, 0] and q = [1, 0, 2] this gives [q[1], q[2], q[0]] = [0, 2, 1].
    return new Perm(this.p.map((image) => q.p[image]!));
  }

  rmul(q: Perm): Perm {
    return q.mul(this);
  }

  inv(): Perm {
    const inverse = [...this.p];
    for (let i = 0; i < this.n; i++) inverse[this.p[i]!] = i;
    return new Perm(inverse);
  }

  /**
   * Compares by the first differing image; both must have the same size.
   */
  compareTo(q: Perm): number {
    const i = this.p.findIndex((image, point) => image !== q.p[point]);
    return i < 0 ? 0 : this.p[i]! - q.p[i]!;
  }

  /** The cycles that move something, counted from 1, each following a piece on its way. */
  #cycles(): number[][] {
    // Walking the inverse sets the direction: [1, 2, 0] gives the cycle 1, 3, 2.
    const next = this.inv().p;
    const seen = new Uint8Array(this.n);
    const cycles: number[][] = [];
    for (let start = 0; start < this.n; start++) {
      const cycle: number[] = [];
      for (let point = start; !seen[point]; point = next[point]!) {
        seen[point] = 1;
        cycle.push(point + 1);
      }
      if (cycle.length > 1) cycles.push(cycle);
    }
    return cycles;
  }

  toGap(): string {
    return this.#cycles()
      .map((cycle) => `(${cycle.join(',')})`)
      .join('');
  }

  toMathematica(): string {
    const cycles = this.#cycles().map((cycle) => `{${cycle.join(',')}}`);
    return `Cycles[{${cycles.join(',')}}]`;
  }

  /**
   * Cycles of lengths 2 and 3 give 6; the identity has no cycles and gives 1.
   */
  order(): number {
    return this.#cycles().reduce((order, cycle) => leastCommonMultiple(order, cycle.length), 1);
  }
}
