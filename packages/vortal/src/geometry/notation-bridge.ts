/** Lets a `KPuzzle` make every move that a generated puzzle can read, whether its definition lists the move or not. */
import type { MoveMapper } from '../model/kpuzzle.ts';
import type { KPuzzleDefinition, KTransformationData } from '../model/puzzle-definition.ts';
import { Move } from '../notation/alg.ts';
import { type ParsedMove, rangeOf } from './move-names.ts';
import { OrbitsDef } from './orbits-def.ts';
import type { PuzzleGeometry } from './puzzle-geometry.ts';

/** The same slices of the same axis from the same end, however far they are turned. */
const sameGrip = (a: ParsedMove, b: ParsedMove): boolean =>
  a[1] === b[1] && a[2] === b[2] && a[3] === b[3] && a[4] === b[4];

export class ExperimentalPGNotation implements MoveMapper {
  readonly pg: PuzzleGeometry;
  readonly orbitNames: readonly string[];

  /** The definition must hold every orbit of the geometry, as it is: names and orbits are paired by position. */
  constructor(pg: PuzzleGeometry, orbitsDef: OrbitsDef) {
    this.pg = pg;
    this.orbitNames = orbitsDef.orbitnames;
  }

  /** Null for a move outside the geometry's own list, where it has one. */
  lookupMove(move: Move): KTransformationData | null {
    const { pg } = this;
    const parsed = pg.parseMove(move);
    if (pg.parsedMoveList && !pg.parsedMoveList.some((listed) => sameGrip(listed, parsed))) return null;
    const [, axis, , , fromPositiveEnd, amount] = parsed;
    const range = rangeOf(parsed, pg.movePlaneSets[axis]!.length);
    const turn = pg.getMoveFromBits(
      range,
      amount,
      !fromPositiveEnd,
      pg.cmovesBySlice[axis]!,
      undefined,
      pg.movesetorders[axis]!,
    );
    return OrbitsDef.transformToKTransformationData(this.orbitNames, turn);
  }

  /** A copy whose moves bear the names that players use; those that have none are left out. */
  remapKPuzzleDefinition<Definition extends KPuzzleDefinition>(definition: Definition): Definition {
    const moves: Record<string, KTransformationData> = {};
    for (const [name, transformation] of Object.entries(definition.moves)) {
      const bare = name.replace(/[vw]$/, '');
      const external = this.pg.notationMapper.notationToExternal(Move.fromString(bare));
      if (external) moves[external.toString() + name.slice(bare.length)] = transformation;
    }
    return { ...definition, moves };
  }
}
