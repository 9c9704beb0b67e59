/** Moves as ranges of slices, and the way between those and their names in a puzzle's internal notation. */
import { Move, QuantumMove } from '../notation/alg.ts';
import type { AxisEnds } from './cut-solid.ts';
import type { PiecedSolid } from './pieced-solid.ts';

export type SliceRange = readonly [first: number, last: number];

/** The slices are counted from 0 at the gripped end. */
export type ParsedMove = readonly [
  text: string | undefined,
  axis: number,
  first: number,
  last: number,
  fromPositiveEnd: boolean,
  amount: number,
];

/** The same slices, counted from the other end of an axis with so many planes. */
export const mirrored = ([first, last]: SliceRange, planes: number): SliceRange => [planes - last, planes - first];

export const sameRange = (a: SliceRange, b: SliceRange): boolean => a[0] === b[0] && a[1] === b[1];

/** The slices of a move, counted from the positive end. */
export function rangeOf([, , first, last, fromPositiveEnd]: ParsedMove, planes: number): SliceRange {
  return fromPositiveEnd ? [first, last] : mirrored([first, last], planes);
}

/** Slices are named from the nearer end; from the negative one, the move turns the other way round the axis. */
export function moveNameForSlices(
  ends: AxisEnds,
  range: SliceRange,
  planes: number,
): [name: string, inverted: boolean] {
  const inverted = planes - range[1] < range[0];
  const [first, last] = inverted ? mirrored(range, planes) : range;
  const grip = inverted ? ends[2] : ends[0];
  if (first === 0 && last === planes) return [`${grip}v`, inverted];
  if (first === last) return [`${last > 0 ? last + 1 : ''}${grip}`, inverted];
  if (first === 0) return [`${last > 1 ? last + 1 : ''}${grip.toLowerCase()}`, inverted];
  throw new Error(`We only support slice and outer block moves right now. ${first},${last}`);
}

/** Unlike the reader of algs this takes any family, such as "R++". */
export function stringToBlockMove(text: string): Move {
  const match = /^(?:(\d+)-)?(\d+)?([^\d']+)(\d+)?(')?$/.exec(text);
  if (!match) throw new Error(`Bad move passed ${text}`);
  const [, outer, inner, family, times, prime] = match;
  if (outer && !inner) throw new Error('Missing second number in range');
  const quantum = new QuantumMove(family!, inner ? Number(inner) : null, outer ? Number(outer) : null);
  return new Move(quantum, Number(times ?? 1) * (prime ? -1 : 1));
}

const startsInUpperCase = (family: string): boolean => /^[A-Z]/.test(family);

export function parseMove(puzzle: PiecedSolid, external: Move): ParsedMove {
  const move = puzzle.notationMapper.notationToInternal(external);
  if (!move) throw new Error(`Bad move ${external.family}`);
  const { innerLayer, outerLayer, amount } = move;
  let { family } = move;
  const isRotation = family.endsWith('v') && startsInUpperCase(family);
  if (isRotation && innerLayer !== null) throw new Error('Cannot use a prefix with full cube rotations');
  if (isRotation) family = family.slice(0, -1);
  if (family.endsWith('w') && startsInUpperCase(family)) family = family.slice(0, -1).toLowerCase();

  const grip = puzzle.swizzler.unswizzle(family);
  const axis = puzzle.movesetgeos.findLastIndex((ends) => ends[0] === grip || ends[2] === grip);
  if (axis < 0) throw new Error(`Bad grip in move ${move.family}`);
  const fromPositiveEnd = puzzle.movesetgeos[axis]![0] === grip;
  const planes = puzzle.movePlaneSets[axis]!.length;
  if (isRotation) return [undefined, axis, 0, planes, fromPositiveEnd, amount];

  const first = (outerLayer ?? (startsInUpperCase(family) ? innerLayer : null) ?? 1) - 1;
  const last = (innerLayer ?? (family === family.toUpperCase() ? 1 : 2)) - 1;
  if (last > planes) throw new Error(`Bad slice spec ${first} ${last} vs ${planes}`);
  if (first === 0 && last === planes) throw new Error('! full puzzle rotations must be specified with v suffix.');
  return [undefined, axis, first, last, fromPositiveEnd, amount];
}
