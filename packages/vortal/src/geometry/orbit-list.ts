/** Moves and states of a whole generated puzzle: one entry for each orbit, in the order of its definition. */
import { leastCommonMultiple } from '../model/transformation-data.ts';
import { OrbitPermutation } from './orbit-permutation.ts';
import { Perm } from './perm.ts';

/**
 * Each operation works orbit by orbit, so two lists can be combined only if their orbits have the
 * same sizes in the same order. The products and inverses come as bare arrays, which the
 * subclasses wrap in their own type.
 */
export class OrbitList {
  readonly orbits: readonly OrbitPermutation[];

  constructor(orbits: readonly OrbitPermutation[]) {
    this.orbits = orbits;
  }

  protected internalMul(q: OrbitList): OrbitPermutation[] {
    return this.orbits.map((orbit, i) => orbit.mul(q.orbits[i]!));
  }

  protected internalInv(): OrbitPermutation[] {
    return this.orbits.map((orbit) => orbit.inv());
  }

  equal(q: OrbitList): boolean {
    return this.orbits.every((orbit, i) => orbit.equal(q.orbits[i]!));
  }

  /**
   * Changes the orbits in place, so any other list that holds the same objects loses its twists
   * too.
   */
  killOri(): this {
    for (const orbit of this.orbits) orbit.killOri();
    return this;
  }

  /** The points of each orbit follow those of the one before. */
  toPerm(): Perm {
    // With 8 pieces of 3 orientations first, that orbit takes points 0 to 23 and the next one
    // starts at 24.
    const points: number[] = [];
    for (const orbit of this.orbits) {
      const start = points.length;
      for (const point of orbit.toPerm().p) points.push(start + point);
    }
    return new Perm(points);
  }

  /** As points of `toPerm`. */
  identicalPieces(): number[][] {
    const groups: number[][] = [];
    let start = 0;
    for (const orbit of this.orbits) {
      for (const group of orbit.identicalPieces())
        groups.push(group.map((position) => start + orbit.orimod * position));
      // A piece is represented by its first point alone: at position 2 with 3 orientations, that
      // is start + 6.
      start += orbit.orimod * orbit.perm.length;
    }
    return groups;
  }

  order(): number {
    // Orbits of order 3 and 4 come back together after 12 turns; without orbits the order is 1.
    return this.orbits.reduce((order, orbit) => leastCommonMultiple(order, orbit.order()), 1);
  }
}

export class OrbitsTransformation extends OrbitList {
  /** This one, then q. */
  mul(q: OrbitsTransformation): OrbitsTransformation {
    return new OrbitsTransformation(this.internalMul(q));
  }

  inv(): OrbitsTransformation {
    return new OrbitsTransformation(this.internalInv());
  }

  /** The identity over the same orbits. */
  e(): OrbitsTransformation {
    return new OrbitsTransformation(
      this.orbits.map(({ perm, orimod }) => OrbitPermutation.identity(perm.length, orimod)),
    );
  }

  /**
   * Doubling keeps the products few: for 5, the square is raised to 2 and one more turn is added.
   * Negative counts are inverted first, because halving -1 with floor gives -1 again and would
   * never end.
   */
  mulScalar(times: number): OrbitsTransformation {
    if (times === 0) return this.e();
    if (times === 1) return this;
    if (times < 0) return this.inv().mulScalar(-times);
    const even = this.mul(this).mulScalar(Math.floor(times / 2));
    return times % 2 === 0 ? even : even.mul(this);
  }
}

/**
 * A state can only be followed by a move. It has no inverse, since pieces that look alike share a
 * value and its entries need not form a permutation.
 */
export class OrbitsState extends OrbitList {
  mul(q: OrbitsTransformation): OrbitsState {
    return new OrbitsState(this.internalMul(q));
  }
}
