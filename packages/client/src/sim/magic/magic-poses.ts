/** Where every tile of a folding-panel puzzle lies at a position on its route, between two steps as well. */
import type { MagicKind } from '../../puzzles/notation/magic-notation.ts';
import { magicRouteLength } from '../../puzzles/notation/magic-route.ts';
import {
  type Fold,
  MAGIC_ROUTE,
  MAGIC_STACK_TABLE,
  MASTER_MAGIC_ROUTE,
  MASTER_MAGIC_STACK_TABLE,
} from './magic-route-tables.ts';

export type Vector = readonly [x: number, y: number, z: number];

/** A unit square: its centre and its axes. */
export interface TilePose {
  readonly position: Vector;
  readonly right: Vector;
  readonly up: Vector;
  /**
   * The three axes are unit vectors at right angles, with the normal equal to right × up. Every
   * function here keeps this, and the model needs it to make a rotation out of them.
   */
  readonly normal: Vector;
}

const mix = (a: number, u: Vector, b: number, v: Vector): Vector => [
  a * u[0] + b * v[0],
  a * u[1] + b * v[1],
  a * u[2] + b * v[2],
];

const flatAt = (x: number, y: number): TilePose => ({
  position: [x, y, 0],
  right: [1, 0, 0],
  up: [0, 1, 0],
  normal: [0, 0, 1],
});

const moved = (pose: TilePose, by: Vector): TilePose => ({ ...pose, position: mix(1, pose.position, 1, by) });

function turned(pose: TilePose, axis: Fold['axis'], line: number, angle: number): TilePose {
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  const turn = ([x, y, z]: Vector): Vector =>
    axis === 'x' ? [x, y * cos - z * sin, y * sin + z * cos] : [x * cos + z * sin, y, z * cos - x * sin];
  const pivot: Vector = axis === 'x' ? [0, line, 0] : [line, 0, 0];
  const position = mix(1, pivot, 1, turn(mix(1, pose.position, -1, pivot)));
  return { position, right: turn(pose.right), up: turn(pose.up), normal: turn(pose.normal) };
}

/** The tile that hangs on one side of another. Above or below it, it lies upside down. */
function hinged({ position, right, up, normal }: TilePose, side: string, angle: number): TilePose {
  const sign = side === 'R' || side === 'U' ? 1 : -1;
  const sideways = side === 'R' || side === 'L';
  const [cos, sin] = [Math.cos(angle), sign * Math.sin(angle)];
  const across = sideways ? right : up;
  // The direction in which the hung tile extends from the hinge. Its centre is half a tile across
  // to the hinge and half a tile onwards: at angle 0 it lies one tile further on, and at π the
  // halves cancel and it lies on its neighbour, face to face.
  const onwards = mix(cos, across, -sin, normal);
  return {
    position: mix(1, position, sign / 2, mix(1, across, 1, onwards)),
    right: sideways ? onwards : mix(-1, right, 0, right),
    up: sideways ? up : mix(-1, onwards, 0, onwards),
    normal: mix(sin, across, cos, normal),
  };
}

function eightTilePoses(position: number): TilePose[] {
  const folded = MAGIC_ROUTE.length;
  // Held at the last row, so that at the end of the folding and during the final turn the fraction
  // is 1 and the last fold stays closed.
  const step = Math.min(Math.floor(position), folded - 1);
  const fraction = Math.min(position, folded) - step;
  const { sides, from, to } = MAGIC_ROUTE[step]!;
  const poses = [flatAt(0, 0)];
  from.forEach((start, hinge) => {
    // Each tile hangs on the one pushed before it, so the order matters and a change at one hinge
    // carries all later tiles along. The table gives angles in half turns.
    poses.push(hinged(poses[hinge]!, sides[hinge]!, Math.PI * (start + (to[hinge]! - start) * fraction)));
  });
  // The route ends with turning the folded puzzle over.
  return position > folded ? poses.map((pose) => turned(pose, 'x', 1, Math.PI * (position - folded))) : poses;
}

function twelveTilePose(tile: number, position: number): TilePose {
  // Tiles 1 to 6 run rightwards along the upper row and 7 to 12 come back along the lower, so 7
  // lies under 6 and 12 under 1.
  let pose = tile <= 6 ? flatAt(tile - 1, 1) : flatAt(12 - tile, 0);
  // Replays the route from its start. At 2.25, steps 0 and 1 are complete and step 2 has turned by
  // a quarter of its angle.
  for (let step = 0; step < position; step++) {
    const { folds, carried } = MASTER_MAGIC_ROUTE[step]!;
    const angle = Math.PI * Math.min(1, position - step);
    const fold = folds.find(({ tiles }) => tiles.includes(tile));
    if (fold) pose = turned(pose, fold.axis, fold.line, fold.sense * angle);
    // Carried tiles keep their orientation and travel along a half circle: one tile up at the
    // middle of the step, two tiles along x at its end.
    if (carried?.includes(tile)) pose = moved(pose, [1 - Math.cos(angle), 0, Math.sin(angle)]);
  }
  // Puts the middle of the flat 6 by 2 layout at the origin.
  return moved(pose, [-2.5, -0.5, 0]);
}

/**
 * NaN fails both comparisons and so counts as off the route.
 */
const isOnRoute = (kind: MagicKind, position: number) => position >= 0 && position <= magicRouteLength(kind);

export function magicPoses(kind: MagicKind, position: number): TilePose[] {
  if (!isOnRoute(kind, position)) throw new RangeError('Invalid Magic route position');
  if (kind === 'magic') return eightTilePoses(position);
  return Array.from({ length: 12 }, (_, index) => twelveTilePose(index + 1, position));
}

/** By how many thicknesses each tile is lifted along its normal, so that tiles folded together stay apart. */
export function magicStackOffsets(kind: MagicKind, position: number): number[] {
  if (!isOnRoute(kind, position)) {
    const puzzle = kind === 'magic' ? 'Magic eight-panel' : 'Master Magic';
    throw new RangeError(`${puzzle} progress must be finite and in [0, ${magicRouteLength(kind)}]`);
  }
  const table = kind === 'magic' ? MAGIC_STACK_TABLE : MASTER_MAGIC_STACK_TABLE;
  // Past the end of the table the last row is repeated. The interpolation below asks for the row
  // after the present one even at the end of the route.
  const row = (point: number) => table[Math.min(point, table.length - 1)]!;
  const step = Math.floor(position);
  return row(step).map((start, tile) => start + (row(step + 1)[tile]! - start) * (position - step));
}

export interface PoseBounds {
  readonly minX: number;
  readonly maxX: number;
  readonly minY: number;
  readonly maxY: number;
}

/** What the tiles cover, seen from above. */
export function magicPoseBounds(poses: readonly TilePose[]): PoseBounds {
  const ends = (axis: 0 | 1) =>
    poses.flatMap(({ position, right, up }) => {
      // Half of the tile's extent along this axis. A flat tile gives 0.5 both ways, and one
      // standing on edge gives 0 across its thickness.
      const reach = (Math.abs(right[axis]) + Math.abs(up[axis])) / 2;
      return [position[axis] - reach, position[axis] + reach];
    });
  const [xs, ys] = [ends(0), ends(1)];
  return { minX: Math.min(...xs), maxX: Math.max(...xs), minY: Math.min(...ys), maxY: Math.max(...ys) };
}
