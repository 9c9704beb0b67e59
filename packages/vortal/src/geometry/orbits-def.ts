/** A generated puzzle without its geometry: orbits, the solved state and the moves. */
import type { KPatternData, KPuzzleDefinition, KTransformationData } from '../model/puzzle-definition.ts';
import { externalMoveName, IdentityMapper, type NotationMapper } from './notation-mapper.ts';
import { type OrbitList, OrbitsState, OrbitsTransformation } from './orbit-list.ts';
import { connectedParts, twistsMatter } from './orbit-parts.ts';
import { OrbitDef, type OrbitPermutation } from './orbit-permutation.ts';

/**
 * Shared by every OrbitsDef in this module, so two definitions exported in one run get different
 * names; the first is "PG3D #1".
 */
let definitionsMade = 0;

/**
 * Pairs each name with the value at its index. Names have to be distinct, since a repeated name
 * would keep only its last value.
 */
const byName = <T>(names: readonly string[], valueAt: (i: number) => T): Record<string, T> =>
  Object.fromEntries(names.map((name, i) => [name, valueAt(i)]));

const randomIndex = (list: readonly unknown[]): number => Math.floor(Math.random() * list.length);

/** Outside programs take no prime in a name: the move is written as its inverse instead. */
export function withoutPrime(name: string, move: OrbitsTransformation): [name: string, move: OrbitsTransformation] {
  // Just one trailing prime is cut: "R'" with move m becomes "R" with m.inv(). Name and move must
  // change together, or the exported name would stand for the opposite turn.
  return name.endsWith("'") ? [name.slice(0, -1), move.inv()] : [name, move];
}

/**
 * Two sets of parallel lists. An orbit index i links orbitnames, orbitdefs, solved.orbits and the
 * orbits of every entry in moveops; a move index links movenames, moveops, isRotation and
 * forcenames. The constructor neither checks the lengths nor copies the arrays, so callers must
 * pass lists that match.
 */
export class OrbitsDef {
  readonly orbitnames: readonly string[];
  readonly orbitdefs: readonly OrbitDef[];
  /**
   * The one field that can be reassigned: scramble replaces it, and every later export then takes
   * the scrambled state as its starting pattern.
   */
  solved: OrbitsState;
  readonly movenames: readonly string[];
  readonly moveops: readonly OrbitsTransformation[];
  readonly isRotation: readonly boolean[];
  /** The caller chose the move's name, and no notation may change it. */
  readonly forcenames: readonly boolean[];

  constructor(
    orbitnames: readonly string[],
    orbitdefs: readonly OrbitDef[],
    solved: OrbitsState,
    movenames: readonly string[],
    moveops: readonly OrbitsTransformation[],
    isRotation: readonly boolean[],
    forcenames: readonly boolean[],
  ) {
    this.orbitnames = orbitnames;
    this.orbitdefs = orbitdefs;
    this.solved = solved;
    this.movenames = movenames;
    this.moveops = moveops;
    this.isRotation = isRotation;
    this.forcenames = forcenames;
  }

  static transformToKTransformationData(names: readonly string[], { orbits }: OrbitList): KTransformationData {
    return byName(names, (i) => orbits[i]!.toKTransformationOrbitData());
  }

  toKTransformationData(transformation: OrbitList): KTransformationData {
    return OrbitsDef.transformToKTransformationData(this.orbitnames, transformation);
  }

  toKPatternData({ orbits }: OrbitList): KPatternData {
    return byName(this.orbitnames, (i) => orbits[i]!.toKPatternOrbitData());
  }

  /** Under a running name, which callers replace. */
  toKPuzzleDefinition(includeMoves: boolean): KPuzzleDefinition {
    return {
      name: `PG3D #${++definitionsMade}`,
      orbits: this.orbitdefs.map(({ size, mod }, i) => ({
        orbitName: this.orbitnames[i]!,
        numPieces: size,
        numOrientations: mod,
      })),
      defaultPattern: byName(this.orbitnames, (i) => {
        // The values pass through unchanged and just get the field names of a pattern: permutation
        // becomes pieces, orientationDelta becomes orientation.
        const { permutation, orientationDelta } = this.solved.orbits[i]!.toKTransformationOrbitData();
        return { pieces: permutation, orientation: orientationDelta };
      }),
      moves: includeMoves ? byName(this.movenames, (i) => this.toKTransformationData(this.moveops[i]!)) : {},
    };
  }

  /**
   * Keeps the order of movenames, so index i still finds the right entry in isRotation, forcenames
   * and moveops. A forced name skips the mapper but still goes through withoutPrime.
   */
  #exportedMoves(mapper: NotationMapper): [name: string, move: OrbitsTransformation][] {
    return this.movenames.map((name, i) =>
      withoutPrime(this.forcenames[i] ? name : externalMoveName(mapper, name), this.moveops[i]!),
    );
  }

  /** A comment for each position of the orbit, naming the moves that reach it. */
  describeSet(orbit: number, lines: string[], mapper: NotationMapper): void {
    const names = this.#exportedMoves(mapper).map(([name], i) => (this.forcenames[i] ? this.movenames[i] : name));
    for (let position = 0; position < this.orbitdefs[orbit]!.size; position++) {
      // Rotations are left out of the comment, although toKsolve still writes a Move block for
      // them.
      const reaching = names.filter((_, i) => !this.isRotation[i] && this.moveops[i]!.orbits[orbit]!.changes(position));
      lines.push(`# ${position + 1} ${reaching.join(' ')}`);
    }
  }

  /**
   * Returns separate lines, not joined text. The order is the name, then each Set with its
   * position comments, then Solved, then one block for each move.
   */
  toKsolve(name: string, mapper: NotationMapper = new IdentityMapper()): string[] {
    const lines = [`Name ${name}`, ''];
    this.orbitdefs.forEach(({ size, mod }, orbit) => {
      lines.push(`Set ${this.orbitnames[orbit]} ${size} ${mod}`);
      this.describeSet(orbit, lines, mapper);
    });
    const block = (title: string, { orbits }: OrbitList, isMove: boolean) => {
      lines.push('', title);
      for (const [i, orbit] of orbits.entries()) orbit.appendDefinition(lines, this.orbitnames[i]!, isMove, isMove);
      lines.push('End');
    };
    block('Solved', this.solved, false);
    for (const [moveName, move] of this.#exportedMoves(mapper)) block(`Move ${moveName}`, move, true);
    return lines;
  }

  /** The same puzzle with each orbit split into what the moves connect, and without twists that tell nothing. */
  optimize(): OrbitsDef {
    // Whether twists matter is decided on the whole orbit before it is split, so all parts of one
    // orbit keep or lose their orientations together, in the solved state and in the moves alike.
    const parts = this.solved.orbits.flatMap((solved, orbit) => {
      const moves = this.moveops.map((move) => move.orbits[orbit]!);
      const keepsTwists = twistsMatter(solved, moves);
      const trimmed = (part: OrbitPermutation) => (keepsTwists ? part : part.killOri());
      return connectedParts(solved.perm.length, moves, this.isRotation).map((positions, _, all) => {
        // Maps old positions to new ones, with -1 outside the part: positions [0, 2, 3] in an
        // orbit of four give [0, -1, 1, 2].
        const newIndexOf = solved.perm.map((_piece, position) => positions.indexOf(position));
        // The suffix is the part's first old position, as in CORNERS_p0 and CORNERS_p1. A sole
        // part keeps the plain name, even if it has fewer positions than the orbit had.
        return {
          name: this.orbitnames[orbit] + (all.length > 1 ? `_p${positions[0]}` : ''),
          solved: trimmed(solved.remapVS(positions, positions.length)),
          moves: moves.map((move) => trimmed(move.remap(positions, newIndexOf, positions.length))),
        };
      });
    });
    // Sizes and orientation counts are read back from the trimmed solved parts, so they agree with
    // what killOri left. The lists of the moves carry over, because no move is dropped or
    // reordered.
    return new OrbitsDef(
      parts.map(({ name }) => name),
      parts.map(({ solved }) => new OrbitDef(solved.perm.length, solved.orimod)),
      new OrbitsState(parts.map(({ solved }) => solved)),
      this.movenames,
      this.moveops.map((_, i) => new OrbitsTransformation(parts.map(({ moves }) => moves[i]!))),
      this.isRotation,
      this.forcenames,
    );
  }

  /**
   * Builds on the current state, so repeated calls accumulate.
   */
  scramble(steps: number): void {
    this.solved = this.solved.mul(this.getScrambleTransformation(steps));
  }

  /** Products of products: their length grows exponentially with the steps, where a plain walk would mix slowly. */
  getScrambleTransformation(steps: number): OrbitsTransformation {
    const pool = [...this.moveops];
    // The reduce at the end has no initial value and would throw on an empty pool.
    if (pool.length === 0) return new OrbitsTransformation(this.solved.orbits).e();
    for (let i = 0; i < pool.length; i++) {
      const j = randomIndex(pool);
      [pool[i], pool[j]] = [pool[j]!, pool[i]!];
    }
    // At least 100 rounds, and at least one for each move: 20 steps with 18 moves still run 100
    // rounds, while 500 steps run 500.
    for (let left = Math.max(steps, 100, pool.length); left > 0; left--) {
      const i = randomIndex(pool);
      const move = this.moveops[randomIndex(pool)]!;
      const product = pool[i]!.mul(pool[randomIndex(pool)]!).mul(move);
      // Without the occasional extra factor every pool entry would stay a product of an odd number
      // of moves: 1 + 1 + 1 is 3, and odd + odd + 1 is odd again. The extra one gives even lengths
      // too.
      pool[i] = Math.random() < 0.1 ? product.mul(move) : product;
    }
    return pool.reduce((product, factor) => product.mul(factor));
  }

  /**
   * Each orbit is counted on its own, so limits that tie orbits together do not enter. Without
   * orbits the result is 1n.
   */
  reassemblySize(): bigint {
    return this.orbitdefs.reduce((product, orbit) => product * orbit.reassemblySize(), 1n);
  }
}
