/**
 * A permutation group as a chain of stabilisers, built by Knuth's form of the Schreier-Sims method.
 *
 * Level k stands for the elements that fix every point above k, and holds one of them for each point that they can
 * send k to. Every element is one product of such representatives, which gives order, rank and random elements.
 */

import { identityPerm, type Permutation, permInv, permMult } from './permutation-product.ts';

/** By level, then by the point that the level's own is sent to; points outside the orbit have no entry. */
type ByOrbitPoint<T> = (T | undefined)[][];

export class SchreierSims {
  /** The identity. */
  e: Permutation = [];
  /** The levels that move their point, highest first: an element's images there, its key, tell it from all others. */
  keyIdx: number[] = [];
  /** Each level's orbit in the order of discovery. */
  i2t: number[][] = [];
  /** A point's place in that order. */
  private t2i: ByOrbitPoint<number> = [];
  /** The representatives, and their inverses. */
  private sgs: ByOrbitPoint<Permutation> = [];
  private sgsi: ByOrbitPoint<Permutation> = [];
  /** The generators that each level was given. */
  private Tk: Permutation[][] = [];

  /** `shuffle` renames the points, and with that changes the order in which they are fixed. */
  constructor(source: readonly Permutation[] | SchreierSims, shuffle?: Permutation) {
    if (source instanceof SchreierSims) {
      this.copy(source);
      return;
    }
    if (!source[0]) throw new Error('a group needs a generator');
    const e = identityPerm(source[0].length);
    const atOwnPoint = <T>(value: T) => e.map((level) => e.map((point) => (point === level ? value : undefined)));
    this.e = e;
    this.i2t = e.map((level) => [level]);
    this.t2i = atOwnPoint(0);
    this.sgs = atOwnPoint(e);
    this.sgsi = atOwnPoint(e);
    this.Tk = e.map(() => []);
    this.extend(source, shuffle);
  }

  extend(generators: readonly Permutation[], shuffle?: Permutation): void {
    for (const given of generators) {
      const generator = shuffle ? permMult(permMult(permInv(shuffle), given), shuffle) : given;
      if (this.isMember(generator) < 0) this.knutha(this.e.length - 1, generator);
    }
  }

  /** Becomes an independent copy. The permutations are shared: none is ever changed. */
  copy(other: SchreierSims): void {
    const levelsOf = <T>(levels: T[][]) => levels.map((level) => level.slice());
    this.e = other.e;
    this.keyIdx = other.keyIdx.slice();
    this.i2t = levelsOf(other.i2t);
    this.t2i = levelsOf(other.t2i);
    this.sgs = levelsOf(other.sgs);
    this.sgsi = levelsOf(other.sgsi);
    this.Tk = levelsOf(other.Tk);
  }

  toKeyIdx(perm: Permutation = this.e): number[] {
    return permMult(this.keyIdx, perm);
  }

  /** The element's rank, or −1 for one outside the group. Levels below `depth` take no part. */
  isMember(perm: Permutation, depth = 0): number {
    const levels = this.e.slice(depth).reverse();
    return this.sift(levels, permMult(levels, perm));
  }

  /** The rank in a subgroup of the element with this key, or −1. The start of a key gives the rank of its coset. */
  isSubgroupMemberByKey(key: readonly number[], sgsH: SchreierSims): number {
    return sgsH.sift(this.keyIdx, key.slice());
  }

  /** The order of the group; without `accuracy` it is exact below 2^53 only. */
  size(accuracy?: false): number;
  size(accuracy: true): bigint;
  size(accuracy = false): number | bigint {
    const order = this.i2t.reduce((product, orbit) => product * BigInt(orbit.length), 1n);
    return accuracy ? order : Number(order);
  }

  /** One element that stands for all of perm · h, for h in this group. */
  minElem(perm: Permutation): number[] {
    let inverse = permInv(perm);
    for (const level of this.keyIdx) {
      let best = level;
      for (const point of this.i2t[level]!) if (inverse[point]! > inverse[best]!) best = point;
      if (best !== level) inverse = permMult(this.sgs[level]![best]!, inverse);
    }
    return permInv(inverse);
  }

  /** One element of each coset h · x of a subgroup, the identity first. */
  listCoset(sgsH: SchreierSims): Permutation[] {
    const found: Permutation[] = [this.e.slice()];
    let wanted = 1;
    for (const level of this.keyIdx.toReversed()) {
      const [orbit, subOrbit] = [this.i2t[level]!, sgsH.i2t[level]!];
      if (orbit.length === subOrbit.length) continue;
      wanted = (wanted * orbit.length) / subOrbit.length;
      for (const known of found.slice()) {
        for (let i = 1; i < orbit.length && found.length < wanted; i++) {
          const point = orbit[i]!;
          const candidate = permMult(known, this.sgs[level]![point]!);
          if (subOrbit.every((other) => candidate[other]! <= point)) found.push(candidate);
        }
      }
      if (found.length < wanted) console.warn('[grouplib] listCoset ERROR, Not enough coset representatives');
    }
    return found;
  }

  /** Every element is equally likely. One draw for each orbit point, never fewer: they decide what a seed gives. */
  rndElem(rn: (bound: number) => number): number[] {
    let element = this.e.slice();
    for (let level = this.e.length - 1; level >= 0; level--) {
      let met = 0;
      let chosen = this.e;
      for (const inverse of this.sgsi[level]!) if (inverse && rn(++met) === 0) chosen = inverse;
      if (chosen !== this.e) element = permMult(element, chosen);
    }
    return element;
  }

  /** Takes an element apart level by level, knowing only its images at these levels, which it uses up. */
  private sift(levels: readonly number[], images: number[]): number {
    let rank = 0;
    for (let i = 0; i < images.length; i++) {
      const level = levels[i]!;
      const point = images[i]!;
      const correction = this.sgsi[level]![point];
      if (!correction) return -1;
      if (point !== level)
        for (let lower = i + 1; lower < images.length; lower++) images[lower] = correction[images[lower]!]!;
      rank = rank * this.i2t[level]!.length + this.t2i[level]![point]!;
    }
    return rank;
  }

  /** Gives a level another generator. */
  private knutha(level: number, generator: Permutation): void {
    this.Tk[level]!.push(generator);
    for (const representative of this.sgs[level]!) {
      if (representative) this.knuthb(level, permMult(representative, generator));
    }
  }

  /** Sees that an element of this level is covered: by a new orbit point, or by the levels below. */
  private knuthb(level: number, perm: Permutation): void {
    const point = perm[level]!;
    const correction = this.sgsi[level]![point];
    if (correction) {
      const rest = permMult(perm, correction);
      if (this.isMember(rest) < 0) this.knutha(level - 1, rest);
      return;
    }
    const orbit = this.i2t[level]!;
    this.sgs[level]![point] = perm;
    this.sgsi[level]![point] = permInv(perm);
    this.t2i[level]![point] = orbit.length;
    if (orbit.push(point) === 2) this.keyIdx = [...this.keyIdx, level].sort((a, b) => b - a);
    for (const generator of this.Tk[level]!) this.knuthb(level, permMult(perm, generator));
  }
}
