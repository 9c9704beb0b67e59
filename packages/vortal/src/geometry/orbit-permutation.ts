/** One orbit of a generated puzzle: its size, and what a move does to it or how a state fills it. */
import type { KOrbitPatternData, KOrbitTransformationData } from '../model/puzzle-definition.ts';
import { identityOrbitData } from '../model/transformation-data.ts';
import { factorial, Perm } from './perm.ts';

export class OrbitDef {
  readonly size: number;
  /** The number of orientations. */
  readonly mod: number;

  constructor(size: number, mod: number) {
    this.size = size;
    this.mod = mod;
  }

  /** In how many ways the orbit can be taken apart and put together again. */
  reassemblySize(): bigint {
    return factorial(this.size) * BigInt(this.mod) ** BigInt(this.size);
  }
}

const zeros = (size: number): readonly number[] => identityOrbitData(size).orientationDelta;

/**
 * As a move, position i receives the piece from `perm[i]`, twisted further by `ori[i]`. As a state, `perm[i]` is the
 * value of the piece there, which pieces that look alike share. The lists are shared freely and never written to.
 */
export class OrbitPermutation {
  readonly perm: readonly number[];
  ori: readonly number[];
  orimod: number;

  constructor(perm: readonly number[], ori: readonly number[], orimod: number) {
    this.perm = perm;
    this.ori = ori;
    this.orimod = orimod;
  }

  static identity(size: number, orimod: number): OrbitPermutation {
    return new OrbitPermutation(identityOrbitData(size).permutation, zeros(size), orimod);
  }

  /** This one, then q. */
  mul(q: OrbitPermutation): OrbitPermutation {
    const { perm, ori, orimod } = this;
    const twists = orimod === 1 ? ori : q.perm.map((from, i) => (ori[from]! + q.ori[i]!) % orimod);
    return new OrbitPermutation(
      q.perm.map((from) => perm[from]!),
      twists,
      orimod,
    );
  }

  inv(): OrbitPermutation {
    const { ori, orimod } = this;
    const perm = new Perm(this.perm).inv().p;
    return new OrbitPermutation(
      perm,
      perm.map((from) => (orimod - ori[from]!) % orimod),
      orimod,
    );
  }

  equal(q: OrbitPermutation): boolean {
    return this.perm.every((piece, i) => piece === q.perm[i] && this.ori[i] === q.ori[i]);
  }

  killOri(): this {
    this.ori = zeros(this.perm.length);
    this.orimod = 1;
    return this;
  }

  /** Over one point for each position and orientation. */
  toPerm(): Perm {
    const { perm, ori, orimod } = this;
    if (orimod === 1) return new Perm(perm);
    return new Perm(
      perm.flatMap((from, i) =>
        Array.from({ length: orimod }, (_, twist) => orimod * from + ((ori[i]! + twist) % orimod)),
      ),
    );
  }

  /** The positions of a state, grouped by the value they hold. */
  identicalPieces(): number[][] {
    return [...new Set(this.perm)].map((value) => this.perm.flatMap((piece, i) => (piece === value ? [i] : [])));
  }

  order(): number {
    return this.toPerm().order();
  }

  /** Whether the move brings another piece to the position, or twists the one there. */
  changes(position: number): boolean {
    return this.perm[position] !== position || this.ori[position] !== 0;
  }

  isIdentity(): boolean {
    const { perm } = this;
    return (
      (perm === identityOrbitData(perm.length).permutation || perm.every((from, i) => from === i)) && this.zeroOris()
    );
  }

  zeroOris(): boolean {
    return this.ori === zeros(this.ori.length) || this.ori.every((twist) => twist === 0);
  }

  /** The move on the first `count` of some positions, which it exchanges only among themselves. */
  remap(positions: readonly number[], newIndexOf: readonly number[], count: number): OrbitPermutation {
    return this.#restricted(positions.slice(0, count), (from) => newIndexOf[from]!);
  }

  /** The state on the first `count` of some positions, its values numbered anew. */
  remapVS(positions: readonly number[], count: number): OrbitPermutation {
    const chosen = positions.slice(0, count);
    const values = [...new Set(chosen.map((position) => this.perm[position]))];
    return this.#restricted(chosen, (value) => values.indexOf(value));
  }

  #restricted(positions: readonly number[], renumber: (entry: number) => number): OrbitPermutation {
    const perm = positions.map((position) => renumber(this.perm[position]!));
    return new OrbitPermutation(
      perm,
      positions.map((position) => this.ori[position]!),
      this.orimod,
    );
  }

  /** The orbit's lines in an exported definition, which gives the twists of a move by where the pieces start. */
  appendDefinition(lines: string[], name: string, reindexOri: boolean, skipIdentity = true): void {
    if (skipIdentity && this.isIdentity()) return;
    lines.push(name, this.perm.map((piece) => piece + 1).join(' '));
    if (this.zeroOris()) return;
    lines.push((reindexOri ? new Perm(this.perm).inv().p.map((to) => this.ori[to]) : this.ori).join(' '));
  }

  toKTransformationOrbitData(): KOrbitTransformationData {
    return this.isIdentity()
      ? identityOrbitData(this.perm.length)
      : { permutation: this.perm, orientationDelta: this.ori };
  }

  toKPatternOrbitData(): KOrbitPatternData {
    return { pieces: this.perm, orientation: this.ori, orientationMod: zeros(this.perm.length) };
  }
}
