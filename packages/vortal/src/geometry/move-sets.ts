/** Which moves the definition of a generated puzzle lists, and the orbit model made of them. */
import { amountSuffix } from '../notation/quantum-move.ts';
import { mirrored, moveNameForSlices, rangeOf, type SliceRange, sameRange } from './move-names.ts';
import { OrbitsState, type OrbitsTransformation } from './orbit-list.ts';
import { OrbitDef, OrbitPermutation } from './orbit-permutation.ts';
import { OrbitsDef } from './orbits-def.ts';
import type { PuzzleGeometry } from './puzzle-geometry.ts';

/** The slices are counted from the positive end of the axis. */
export interface AxisMove {
  readonly range: SliceRange;
  readonly amount: number;
}

/**
 * An axis with n planes has n + 1 slices, numbered 0 to n, so this count is also the index of the
 * last slice.
 */
const planeCount = (pg: PuzzleGeometry, axis: number): number => pg.movePlaneSets[axis]!.length;

const isRotation = ({ range }: AxisMove, planes: number): boolean => sameRange(range, [0, planes]);

/**
 * Undefined when the puzzle has no move list, but an empty array when the list has nothing on this
 * axis. Only the first case makes movesOfAxis fall back to the usual ranges.
 */
const listedMoves = (pg: PuzzleGeometry, axis: number) => pg.parsedMoveList?.filter((move) => move[1] === axis);

export function movesOfAxis(pg: PuzzleGeometry, axis: number): AxisMove[] {
  const planes = planeCount(pg, axis);
  const moves =
    listedMoves(pg, axis)?.map((move) => ({ range: rangeOf(move, planes), amount: move[5] })) ??
    usualRanges(pg, axis).map((range) => ({ range, amount: 1 }));
  // A negative index means that no piece is held still.
  if (pg.fixedCubie < 0) return moves;

  // The slice that holds the fixed piece, found from the centre of the piece's first sticker.
  const fixed = pg.sliceOf(axis, pg.faces[pg.cubies[pg.fixedCubie]![0]!]!.centermass());
  const kept: AxisMove[] = [];
  for (const move of moves) {
    // A rotation has no other slices to turn instead.
    if (isRotation(move, planes)) continue;
    const sparing = { range: rangeSparing(fixed, move.range, planes), amount: move.amount };
    // Two moves can become one when they avoid the fixed slice. With 2 planes and slice 0 fixed,
    // [0, 0] turns into [1, 2], which may be there already; it is kept once for each amount.
    if (diffmvsets([sparing], kept, planes, false)) kept.push(sparing);
  }
  return kept;
}

/**
 * One range for each slice, grown from the nearer end if outer blocks are wanted. With 4 slices
 * and outerBlockMoves the ranges are [0, 0], [0, 1], [2, 3] and [3, 3]. With 3 slices the middle
 * one, where 2 * 1 equals the 2 planes, is left out unless allMoves is set.
 */
function usualRanges(pg: PuzzleGeometry, axis: number): SliceRange[] {
  const { allMoves, outerBlockMoves, vertexMoves } = pg.options;
  const [, positiveKind, , negativeKind, sliceCount] = pg.movesetgeos[axis]!;
  const planes = sliceCount - 1;
  const slices = Array.from({ length: sliceCount }, (_, slice) => slice);
  const upTo = (slice: number): SliceRange => [outerBlockMoves ? 0 : slice, slice];
  const from = (slice: number): SliceRange => [slice, outerBlockMoves ? planes : slice];
  // With different kinds at the two ends, the ranges all start from one end. The slice at the far
  // end is dropped, since a block reaching it would be the whole puzzle.
  if (vertexMoves && !allMoves && positiveKind !== negativeKind) {
    return positiveKind === 'v' ? slices.slice(0, -1).map(upTo) : slices.slice(1).map(from);
  }
  return slices
    .filter((slice) => allMoves || 2 * slice !== planes)
    .map((slice) => (2 * slice > planes ? from(slice) : upTo(slice)));
}

/** Instead of turning the fixed slice, the rest of the puzzle is turned. */
function rangeSparing(fixed: number, [first, last]: SliceRange, planes: number): SliceRange {
  // With 3 planes and slice 0 fixed, [0, 1] becomes [2, 3]. A range inside the puzzle that holds
  // the fixed slice has a rest in two pieces, hence the error. The full range must not get here,
  // as it would become the empty [4, 3].
  if (fixed < first || fixed > last) return [first, last];
  if (first === 0) return [last + 1, planes];
  if (last === planes) return [0, first - 1];
  throw new Error('fixed cubie option would disconnect move');
}

/** Whether a holds a move that b lacks; `reversed` when their axes point opposite ways. */
export function diffmvsets(a: readonly AxisMove[], b: readonly AxisMove[], planes: number, reversed: boolean): boolean {
  // This looks one way only: moves that b has beyond those of a go unnoticed. Amounts must be
  // equal as well as ranges.
  return a.some(({ range, amount }) => {
    const wanted = reversed ? mirrored(range, planes) : range;
    return !b.some((move) => move.amount === amount && sameRange(move.range, wanted));
  });
}

/** How far the puzzle may be rotated about an axis so that a restricted set of moves stays the same set; 0 for never. */
function symmetricRotationAmount(pg: PuzzleGeometry, moveSets: readonly AxisMove[][], about: number): number {
  const keepsMoves = (amount: number) =>
    moveSets.every((moves, axis) => {
      const planes = planeCount(pg, axis);
      // An axis that already lists a rotation puts no condition on the result.
      if (moves.some((move) => isRotation(move, planes))) return true;
      // Entry 0 of moveRotations is the rotation by one step, hence the amount less one.
      const normal = pg.movePlaneNormals[axis]!.rotatepoint(pg.moveRotations[about]![amount - 1]!);
      const image = pg.movePlaneNormals.findIndex((other) => other.isNearUpToSign(normal));
      if (image < 0) throw new Error('Could not find rotation');
      // The normal may land on an axis that points the opposite way, whose slices then count from
      // the other end and have to be mirrored before comparing.
      const reversed = !pg.movePlaneNormals[image]!.isNear(normal);
      const there = moveSets[image]!;
      // Equal lengths make the one-way comparison enough, as long as no range occurs twice in a
      // set.
      return (
        there.length === moves.length && planeCount(pg, image) === planes && !diffmvsets(there, moves, planes, reversed)
      );
    });
  if (keepsMoves(1)) return 1;
  // For an order of 3 or less a double step is no new chance: it is the inverse of the single step
  // that has just failed, or no turn at all.
  return pg.movesetorders[about]! > 3 && keepsMoves(2) ? 2 : 0;
}

function movesWithRotations(pg: PuzzleGeometry): AxisMove[][] {
  const { addRotations, moveList, fixedPieceType } = pg.options;
  // The sets of all axes are made before any rotation is added, because symmetricRotationAmount
  // compares each axis with the others.
  const moveSets = pg.movePlaneSets.map((_, axis) => pg.getmovesets(axis));
  return moveSets.map((moves, axis) => {
    // Two moves over the same slices are refused even if their amounts differ. The lookup by range
    // in orbitsDefOf depends on this.
    if (moves.some((move, i) => moves.findIndex((other) => sameRange(other.range, move.range)) !== i)) {
      throw new Error('Redundant moves in moveset.');
    }
    const planes = planeCount(pg, axis);
    if (!addRotations || moves.some((move) => isRotation(move, planes))) return moves;
    const amount = moveList || fixedPieceType ? symmetricRotationAmount(pg, moveSets, axis) : 1;
    return amount === 0 ? moves : [...moves, { range: [0, planes], amount }];
  });
}

/** The orbits in which some move turns a piece of a kind that is not switched off. */
function movedOrbits(pg: PuzzleGeometry, moveSets: readonly AxisMove[][]): Set<number> {
  const moved = new Set<number>();
  moveSets.forEach((moves, axis) => {
    for (const cycles of moves.flatMap(({ range }) => pg.cmovesBySlice[axis]!.slice(range[0], range[1] + 1))) {
      // A cycle takes up two entries for each step of the axis, so 8 for an order of 4. Its first
      // piece stands for the whole cycle.
      for (let start = 0; start < cycles.length; start += 2 * pg.movesetorders[axis]!) {
        if (!pg.skipcubie(cycles[start]!)) moved.add(pg.cubieSetNums[cycles[start]!]!);
      }
    }
  });
  return moved;
}

function solvedOrbit(
  pg: PuzzleGeometry,
  orbit: number,
  { size, mod }: OrbitDef,
  allDistinct: boolean,
): OrbitPermutation {
  const distinct = OrbitPermutation.identity(size, mod);
  if (allDistinct) return distinct;
  // Copied because the identity's list is shared and must not be written to. Pieces that look
  // alike then get the same value, each at its ordinal within the orbit.
  const pieces = [...distinct.perm];
  for (const cubie of pg.cubieSetCubies[orbit]!) pieces[pg.cubieOrdNums[cubie]!] = pg.cubieValueMap[cubie]!;
  return new OrbitPermutation(pieces, distinct.ori, mod);
}

/**
 * The move sets come first, since they decide which orbits stay; the orbits then fix the order of
 * definitions, solved state and names. With includeAll, unmoved orbits stay too and all pieces
 * count as distinct, but omitSet can still drop an orbit.
 */
export function orbitsDefOf(pg: PuzzleGeometry, includeAll: boolean, includeMoves: boolean): OrbitsDef {
  const { fixedOrientation, optimizeOrbits, scrambleAmount } = pg.options;
  const moveSets = movesWithRotations(pg);
  const moved = includeAll ? undefined : movedOrbits(pg, moveSets);
  const included = pg.cubieSetNames.map((name, orbit) => (moved?.has(orbit) ?? true) && !pg.omitSet(name));
  const orbits = included.flatMap((isIncluded, orbit) => (isIncluded ? [orbit] : []));
  const defs = orbits.map(
    (orbit) => new OrbitDef(pg.cubieOrbitSizes[orbit]!, fixedOrientation ? 1 : pg.orbitOrientations[orbit]!),
  );

  // These four lists run in parallel: entry i of each belongs to the same move.
  const names: string[] = [];
  const operations: OrbitsTransformation[] = [];
  const rotations: boolean[] = [];
  const forced: boolean[] = [];
  for (const [axis, moves] of includeMoves ? moveSets.entries() : []) {
    const planes = planeCount(pg, axis);
    for (const move of moves) {
      const { range, amount } = move;
      // A move that was changed to spare the fixed piece, or a rotation added later, may match no
      // listed entry and is then named by its slices.
      const listed = listedMoves(pg, axis)?.find((entry) => sameRange(rangeOf(entry, planes), range));
      const [name, inverted] = listed
        ? [listed[0]!, !listed[4]]
        : moveNameForSlices(pg.movesetgeos[axis]!, range, planes);
      // The listed text is used as it stands, so only a generated name has its amount appended.
      names.push(listed ? name : name + amountSuffix(amount));
      operations.push(
        pg.getMoveFromBits(range, amount, inverted, pg.cmovesBySlice[axis]!, included, pg.movesetorders[axis]!),
      );
      rotations.push(isRotation(move, planes));
      forced.push(listed !== undefined);
    }
  }

  const solved = new OrbitsState(orbits.map((orbit, i) => solvedOrbit(pg, orbit, defs[i]!, includeAll)));
  const orbitNames = orbits.map((orbit) => pg.cubieSetNames[orbit]!);
  const plain = new OrbitsDef(orbitNames, defs, solved, names, operations, rotations, forced);
  const def = optimizeOrbits ? plain.optimize() : plain;
  // Scrambling changes def in place and comes last, so that optimize works from the solved state.
  if (scrambleAmount !== 0) def.scramble(scrambleAmount);
  return def;
}
