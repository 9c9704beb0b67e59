/**
 * Reduces a 4x4x4: afterwards all centres are solved and all wings paired, so that it can be solved as a 3x3x3.
 *
 * 1. The eight centres of one axis come onto two opposite faces. Of 10,000 ways the 500 most promising are kept.
 * 2. These go to R and L, the other axes get their faces and the wings become such that phase 3 can pair them;
 *    the first 100 results are kept.
 * 3. Centres are solved and wings paired. The first solution found is taken.
 *
 * The order in which everything is tried is fixed: one cube always gets one solution.
 */
import {
  type AxisTables,
  axisCoordinate,
  axisMoves,
  axisPlaces,
  barCoordinate,
  barRanks,
  buildAxisTables,
  finishCoordinate,
  flipsWings,
  splitCoordinate,
} from './center-phases.ts';
import { pairRanks, SymMove, SymMult, setWhere, turnSet } from './centers.ts';
import { CompiledSearch } from './compiled-search.ts';
import { FullCube } from './full-cube.ts';
import { parityOf } from './moves.ts';
import { edgeParity, pairingOf } from './pairing-edges.ts';

const longest = 100;

/** What differs between the users of this search. */
export interface ReductionRules {
  /** The axes as phase 1 tries them at each length: 0 for U and D, 1 for F and B, 2 for R and L. */
  readonly axisOrder: readonly number[];
  /** With this many moves left or more, phase 2 goes on through a goal; by default it never does. */
  readonly openGoalsFrom?: number;
  /** How many results phase 1 looks at, how many of them go on, and how many phase 2 collects. */
  readonly phase1Solutions?: number;
  readonly phase1Kept?: number;
  readonly phase2Solutions?: number;
}

const usualRules = { openGoalsFrom: longest, phase1Solutions: 10000, phase1Kept: 500, phase2Solutions: 100 };

/** The turn of the whole cube that brings an axis onto R and L, and the symmetry that it amounts to, by the axis's rank. */
const axisFrames = new Map([
  [0, { rotation: [24, 35], sym: 19 }],
  [12869, { rotation: [18, 29], sym: 34 }],
  [735470, { rotation: [], sym: 0 }],
]);

export class ReductionSearch {
  readonly #axis: AxisTables;
  readonly #compiled: CompiledSearch;
  readonly #rules: Required<ReductionRules>;
  readonly #p1sols = new CubeHeap();
  readonly #phase2Results: FullCube[] = [];
  readonly #move1 = new Uint8Array(longest);
  #p1SolsCnt = 0;
  #cube = new FullCube();
  /** One colour of the axis under search, the places of another axis and the parity of the wings. */
  #colour = 0;
  #otherAxis = 0;
  #wingParity = 0;

  constructor(rules: ReductionRules) {
    tables ??= { axis: buildAxisTables(), compiled: new CompiledSearch() };
    this.#axis = tables.axis;
    this.#compiled = tables.compiled;
    this.#rules = { ...usualRules, ...rules };
  }

  /** The cube reduced, with the moves that did it. */
  reduce(cube: FullCube): FullCube {
    this.#phase1(cube);
    this.#phase2();
    return this.#phase3();
  }

  #phase1(cube: FullCube): void {
    this.#cube = cube;
    this.#wingParity = parityOf(cube.edge);
    this.#p1SolsCnt = 0;
    this.#p1sols.clear();
    const starts = this.#rules.axisOrder.map((axis) => {
      const coordinate = axisCoordinate(this.#axis, axisPlaces(cube.center, axis));
      return { axis, coordinate, distance: this.#axis.Center1SymPrun[coordinate >> 6]! };
    });
    for (let length = Math.min(...starts.map(({ distance }) => distance)); length < longest; length++)
      for (const { axis, coordinate, distance } of starts) {
        if (distance > length) continue;
        this.#colour = setWhere(cube.center, (colour) => colour === 2 * axis);
        this.#otherAxis = axisPlaces(cube.center, (axis + 1) % 3);
        if (this.#searchAxis(coordinate >> 6, coordinate & 63, length, axisMoves.moves.length, 0)) return;
      }
  }

  #searchAxis(axisClass: number, symmetry: number, left: number, previous: number, depth: number): boolean {
    if (axisClass === 0) return left === 0 && this.#keepAxis(symmetry, depth);
    const { Center1SymMove, Center1SymPrun } = this.#axis;
    const barred = axisMoves.barred[previous]!;
    for (let move = 0; move < 27; move++) {
      if ((barred >> move) & 1) {
        move = axisMoves.familyEnd[move]!;
        continue;
      }
      const next = Center1SymMove[axisClass * 36 + SymMove[symmetry * 36 + move]!]!;
      const distance = Center1SymPrun[next >> 6]!;
      if (distance >= left) {
        if (distance > left) move = axisMoves.familyEnd[move]!;
        continue;
      }
      this.#move1[depth] = move;
      if (this.#searchAxis(next >> 6, SymMult[symmetry * 48 + (next & 63)]!, left - 1, move, depth + 1)) return true;
    }
    return false;
  }

  /** Judges a result of phase 1 by its distance in phase 2; a whole cube is made only of those worth keeping. */
  #keepAxis(symmetry: number, length: number): boolean {
    const { rotation, sym } = axisFrames.get(pairRanks[symmetry]!)!;
    let [colour, otherAxis, wingParity] = [this.#colour, this.#otherAxis, this.#wingParity];
    const turn = (move: number) => {
      colour = turnSet(move, colour);
      otherAxis = turnSet(move, otherAxis);
      if (flipsWings(move)) wingParity ^= 1;
    };
    for (let i = 0; i < length; i++) turn(this.#move1[i]!);
    for (const move of rotation) turn(move);
    const state = splitCoordinate(otherAxis) * barRanks + barCoordinate(colour, wingParity);
    const value = this.#compiled.splitDistances[state]! + length;

    const full = this.#p1sols.size === this.#rules.phase1Kept;
    const result = full ? this.#p1sols.poll() : new FullCube();
    if (!full || result.value > value) {
      result.copyFrom(this.#cube);
      result.push(...this.#move1.subarray(0, length), ...rotation);
      result.value = value;
      result.length1 = length;
      result.isRotated = rotation.length > 0;
      result.sym = sym;
    }
    this.#p1sols.offer(result);
    return ++this.#p1SolsCnt === this.#rules.phase1Solutions;
  }

  #phase2(): void {
    this.#phase2Results.length = 0;
    const starts = this.#p1sols.sorted().map((cube) => {
      const axis = cube.center[15]! >> 1;
      return {
        cube,
        split: splitCoordinate(axisPlaces(cube.center, axis)),
        bars: barCoordinate(
          setWhere(cube.center, (colour) => colour === cube.center[23]),
          parityOf(cube.edge),
        ),
      };
    });
    for (let limit = 9; ; limit++)
      for (let total = starts[0]!.cube.value; total < longest; total++)
        for (const { cube, split, bars } of starts) {
          if (cube.value > total) break;
          const length = total - cube.length1;
          if (length > limit) continue;
          const start = { split, bars, wings: cube.edge, length, openFrom: this.#rules.openGoalsFrom };
          if (this.#compiled.searchSplit(start, (moves) => this.#keepSplit(cube, moves))) return;
        }
  }

  #keepSplit(start: FullCube, moves: number[]): boolean {
    const result = new FullCube().copyFrom(start);
    result.push(...moves);
    const { pairing, centers } = finishStart(result);
    result.length2 = moves.length;
    result.value =
      result.length1 +
      result.length2 +
      Math.max(this.#compiled.pairingDistance(pairing), this.#compiled.finishDistances[centers]!);
    return this.#phase2Results.push(result) === this.#rules.phase2Solutions;
  }

  #phase3(): FullCube {
    const starts = this.#phase2Results
      .sort((a, b) => a.value - b.value)
      .map((cube) => ({ cube, ...finishStart(cube) }));
    for (let limit = 13; ; limit++)
      for (let total = starts[0]!.cube.value; total < longest; total++)
        for (const { cube, pairing, centers } of starts) {
          if (cube.value > total) break;
          const length = total - cube.length1 - cube.length2;
          if (length > limit) continue;
          const moves = this.#compiled.searchFinish(pairing, centers, length);
          if (!moves) continue;
          cube.push(...moves);
          return cube;
        }
  }
}

/** Built when first asked for, once for all searches of a thread. */
let tables: { axis: AxisTables; compiled: CompiledSearch } | undefined;

function finishStart(cube: FullCube) {
  const oddPieces = edgeParity(cube.edge) ^ parityOf(cube.corner.cp);
  return { pairing: pairingOf(cube.edge), centers: finishCoordinate(cube.center, oddPieces) };
}

/** A binary heap with the largest value on top. Its order among equals decides which cubes are tried first. */
class CubeHeap {
  readonly #cubes: FullCube[] = [];

  get size(): number {
    return this.#cubes.length;
  }

  clear(): void {
    this.#cubes.length = 0;
  }

  offer(cube: FullCube): void {
    const cubes = this.#cubes;
    let at = cubes.length;
    while (at > 0) {
      const parent = (at - 1) >> 1;
      if (cubes[parent]!.value >= cube.value) break;
      cubes[at] = cubes[parent]!;
      at = parent;
    }
    cubes[at] = cube;
  }

  poll(): FullCube {
    const cubes = this.#cubes;
    const top = cubes[0]!;
    const last = cubes.pop()!;
    if (cubes.length === 0) return top;
    let at = 0;
    for (let child = 1; child < cubes.length; child = 2 * at + 1) {
      if (child + 1 < cubes.length && cubes[child + 1]!.value > cubes[child]!.value) child++;
      if (cubes[child]!.value < last.value) break;
      cubes[at] = cubes[child]!;
      at = child;
    }
    cubes[at] = last;
    return top;
  }

  sorted(): FullCube[] {
    return this.#cubes.toSorted((a, b) => a.value - b.value);
  }
}
