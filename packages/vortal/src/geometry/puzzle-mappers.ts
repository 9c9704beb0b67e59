/** The established notations of the cubes, the skewb, the pyraminx family, the megaminx and the FTO. */
import { Move, QuantumMove } from '../notation/alg.ts';
import type { FaceNameSwizzler } from './face-name-swizzler.ts';
import type { NotationMapper } from './notation-mapper.ts';

/** From one family to another, in the order in which they are tried. */
type Families = ReadonlyMap<string, string>;

/**
 * The written order is kept, since these keys are plain strings, so a table's first line is also
 * the first that `toExternal` tries.
 */
const families = (table: Record<string, string>): Families => new Map(Object.entries(table));
const hasLayers = (move: Move): boolean => move.innerLayer !== null;
/**
 * Turning by 1 about one grip equals turning by -1 about the grip facing it, hence the changed
 * sign.
 */
const opposite = (move: Move, family: string): Move => move.modified({ family, amount: -move.amount });

/**
 * An exact lookup that keeps amount and layers; null means that the family is not in the table, so
 * a caller can try another one with `??`.
 */
function toInternal(table: Families, move: Move): Move | null {
  const family = table.get(move.family);
  return family ? move.modified({ family }) : null;
}

/**
 * Searches the table by its values, and the first match wins. The caller supplies the comparison
 * because a grip may be spelled in more than one way.
 */
function toExternal(table: Families, move: Move, matches: (internal: string) => boolean): Move | null {
  for (const [family, internal] of table) if (matches(internal)) return move.modified({ family });
  return null;
}

const cubeRotations = families({ x: 'Rv', y: 'Uv', z: 'Fv' });
const oppositeCubeRotations = families({ x: 'Lv', y: 'Dv', z: 'Bv' });

/**
 * An `Lv` by 1 is not among the first three, so it is inverted and found as `x` by -1. Inverting
 * leaves the family alone, which is why `isMove` can go on comparing with the original move.
 */
function externalCubeRotation(move: Move): Move | null {
  const isMove = (internal: string) => internal === move.family;
  return toExternal(cubeRotations, move, isMove) ?? toExternal(oppositeCubeRotations, move.invert(), isMove);
}

/**
 * The face from which the layers are counted, which also sets the direction: `M` turns as `L`
 * does.
 */
const middleSlices = families({ E: 'D', M: 'L', S: 'F' });
const innerBlocks = families({ e: 'D', m: 'L', s: 'F' });

export class NxNxNCubeMapper implements NotationMapper {
  readonly slices: number;

  constructor(slices: number) {
    this.slices = slices;
  }

  notationToInternal(move: Move): Move {
    if (hasLayers(move)) return move;
    const { slices } = this;
    const middle = middleSlices.get(move.family);
    // Only an odd cube has a single middle layer: with 3 slices `M` becomes layer 2 of `L`, with 5
    // layer 3. On an even cube `M` comes back unchanged.
    if (middle && slices % 2 === 1) return move.modified({ family: middle, innerLayer: (slices + 1) / 2 });
    const block = innerBlocks.get(move.family);
    // Everything between the two outer layers: with 4 slices `m` is layers 2 to 3 of `L`. With 2
    // slices the range would run from 2 to 1, so the move is left as it is.
    if (block && slices > 2) return move.modified({ family: block, outerLayer: 2, innerLayer: slices - 1 });
    return toInternal(cubeRotations, move) ?? move;
  }

  /**
   * Only whole rotations are renamed; a middle slice keeps its layer number and does not turn back
   * into `M`.
   */
  notationToExternal(move: Move): Move {
    return hasLayers(move) ? move : (externalCubeRotation(move) ?? move);
  }
}

const skewbCorners = { U: 'UBL', UL: 'ULF', F: 'UFR', UR: 'URB', B: 'DBL', D: 'DFR', L: 'DLF', R: 'DRB' };
/**
 * Each corner is entered twice, so `U` gives `UBL` and `Uv` gives `UBLv`. This table is asked
 * before the cube rotations, so `Uv` is about a corner here and only `y` is about the face.
 */
const skewbFamilies: Families = new Map(
  ['', 'v'].flatMap((suffix) =>
    Object.entries(skewbCorners).map(([name, grip]) => [name + suffix, grip + suffix] as const),
  ),
);

export class SkewbMapper implements NotationMapper {
  readonly #swizzler: FaceNameSwizzler;

  constructor(swizzler: FaceNameSwizzler) {
    this.#swizzler = swizzler;
  }

  notationToInternal(move: Move): Move | null {
    return hasLayers(move) ? null : (toInternal(skewbFamilies, move) ?? toInternal(cubeRotations, move));
  }

  notationToExternal(move: Move): Move | null {
    const matches = (internal: string) => this.#swizzler.spinmatchv(internal, move.family);
    return toExternal(skewbFamilies, move, matches) ?? externalCubeRotation(move);
  }
}

const tetrahedronFamilies = { Uv: 'FRLv', Lv: 'FLDv', Rv: 'FDRv', Bv: 'DLRv', D: 'D', F: 'F', BL: 'L', BR: 'R' };

/** The one puzzle whose capital turns two slices, and whose small letter the tip alone. */
const pyraminxFamilies = families({
  U: 'frl',
  L: 'fld',
  R: 'fdr',
  B: 'dlr',
  u: 'FRL',
  l: 'FLD',
  r: 'FDR',
  b: 'DLR',
  ...tetrahedronFamilies,
});

/**
 * Upper and lower case are swapped against the pyraminx: `U` gives `FRL` here, which there belongs
 * to `u`.
 */
const tetraminxFamilies = families({
  U: 'FRL',
  L: 'FLD',
  R: 'FDR',
  B: 'DLR',
  u: 'frl',
  l: 'fld',
  r: 'fdr',
  b: 'dlr',
  ...tetrahedronFamilies,
  d: 'd',
  f: 'f',
  bl: 'l',
  br: 'r',
});

abstract class TetrahedronMapper implements NotationMapper {
  /**
   * Set by the subclass only after this constructor has run, so the constructor must not read it.
   */
  protected abstract readonly families: Families;
  readonly #swizzler: FaceNameSwizzler;

  constructor(swizzler: FaceNameSwizzler) {
    this.#swizzler = swizzler;
  }

  notationToInternal(move: Move): Move | null {
    // `y` is seen from above but turns about the face below, so `y` by 1 is `Dv` by -1. It cannot
    // stand in the table, which keeps the amount.
    return move.family === 'y' && !hasLayers(move) ? opposite(move, 'Dv') : toInternal(this.families, move);
  }

  notationToExternal(move: Move): Move | null {
    if (move.family === 'Dv' && !hasLayers(move)) return opposite(move, 'y');
    return toExternal(this.families, move, (internal) => this.#swizzler.spinmatch(internal, move.family));
  }
}

export class PyraminxMapper extends TetrahedronMapper {
  protected readonly families = pyraminxFamilies;
}

export class TetraminxMapper extends TetrahedronMapper {
  protected readonly families = tetraminxFamilies;
}

/** A scrambling move turns all of the megaminx but one face: that face, and how far about it. */
const megaminxBlocks: ReadonlyMap<string, readonly [face: string, amount: number]> = new Map([
  ['R++', ['L', -2]],
  ['R--', ['L', 2]],
  ['R_PLUSPLUS_', ['L', -2]],
  ['D++', ['U', -2]],
  ['D--', ['U', 2]],
  ['D_PLUSPLUS_', ['U', -2]],
]);

export class MegaminxMapper implements NotationMapper {
  readonly child: NotationMapper;

  constructor(child: NotationMapper) {
    this.child = child;
  }

  notationToInternal(move: Move): Move | null {
    const { family, amount } = move;
    if (!hasLayers(move)) {
      const block = megaminxBlocks.get(family);
      // `R++` becomes layers 2 and 3 of `L` by -2, and its inverse the same by 2. Other amounts go
      // on to the child.
      if (block && Math.abs(amount) === 1) return new Move(new QuantumMove(block[0], 3, 2), block[1] * amount);
      if (family === 'y') return move.modified({ family: 'Uv' });
      // Only a double `x` has a counterpart: 2 becomes `ERv` by 1, -2 becomes -1. A single `x`
      // would give half a turn step, so it is left to the child.
      if (family === 'x' && Math.abs(amount) === 2) return move.modified({ family: 'ERv', amount: amount / 2 });
    }
    return this.child.notationToInternal(move);
  }

  notationToExternal(move: Move): Move | null {
    const { family, amount } = move;
    if (family === 'ERv' && Math.abs(amount) === 1) return move.modified({ family: 'x', amount: 2 * amount });
    // The same axis seen from its other end, so 1 becomes `x` by -2.
    if (family === 'ILv' && Math.abs(amount) === 1) return move.modified({ family: 'x', amount: -2 * amount });
    if (family === 'Uv') return move.modified({ family: 'y' });
    if (family === 'Dv') return new Move('y', -amount);
    return this.child.notationToExternal(move);
  }
}

/** "T" rotates the puzzle about the tip that points at the solver. */
export class FTOMapper implements NotationMapper {
  readonly child: NotationMapper;
  readonly #swizzler: FaceNameSwizzler;

  constructor(child: NotationMapper, swizzler: FaceNameSwizzler) {
    this.child = child;
    this.#swizzler = swizzler;
  }

  notationToInternal(move: Move): Move | null {
    // Caught before the child is asked, which receives every other move unchanged.
    if (move.family === 'T' && !hasLayers(move)) return move.modified({ family: 'FLRv' });
    return this.child.notationToInternal(move);
  }

  notationToExternal(move: Move): Move | null {
    // The target is written without the `v` of a rotation, so that ending is removed before the
    // comparison.
    if (this.#swizzler.spinmatch(move.family.replace(/v$/, ''), 'FLUR')) return move.modified({ family: 'T' });
    return this.child.notationToExternal(move);
  }
}
