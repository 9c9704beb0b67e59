/** Which layers a drag takes hold of, and how far it has turned them. */
import { Vector3 } from 'three';
import type { Cube } from '../cube/cube.ts';
import { AXES, cellCoordinates } from '../cube/cube-grid.ts';
import { SliceGroup } from '../cube/slice-group.ts';
import { SIZE } from '../define.ts';
import { insist } from '../motion/tweener.ts';
import type { SimWorld } from '../world/sim-world.ts';
import { type CubePick, faceNormal, pointOnFace, uprightDragAxis, type ViewPoint } from './cube-picking.ts';

/**
 * The groups are already held when a caller gets this, so each of them still has to be landed or
 * let go.
 */
export interface DraggedTurn {
  readonly cube: Cube;
  readonly groups: readonly SliceGroup[];
  /** The move of a positive quarter turn. */
  readonly sign: string;
  readonly isWholeCube: boolean;
  /** The angle at which the layers were caught. */
  readonly contingle: number;
  /** How far the pointer has come the positive way, in pieces of a 3x3x3; nothing when that can't be told. */
  travelTo(point: ViewPoint): number | undefined;
}

/**
 * A group that can't be caught is logged and left out of `groups`, so a drag moves only layers
 * that it holds.
 */
function takeHold(group: SliceGroup, kind: 'whole-cube' | 'layer' | 'wide-extra'): boolean {
  const isHeld = insist(() => group.drag());
  if (!isHeld) console.warn(`[sim] controller ${kind} drag: lock never cleared`);
  return isHeld;
}

export function beginCubeTurn(world: SimWorld, cube: Cube, press: ViewPoint, now: ViewPoint): DraggedTurn {
  const way = Math.abs(now.x - press.x) > Math.abs(now.y - press.y) ? 'y' : uprightDragAxis(world, press);
  // `z'` takes the same layers as `z`. Only `travelTo` tells them apart: dragging up is positive
  // for `z'`, dragging down for `z`.
  const axis = way === "z'" ? 'z' : way;
  const groups = cube.table.groups[axis].filter((group) => takeHold(group, 'whole-cube'));
  const angle = groups[0]?.angle ?? 0;
  return {
    cube,
    groups,
    sign: axis,
    isWholeCube: true,
    contingle: groups.every((group) => group.angle === angle) ? angle : 0,
    travelTo: ({ x, y }) => (way === 'y' ? press.x - x : way === 'z' ? y - press.y : press.y - y) / SIZE,
  };
}

/** Nothing for a drag along a diagonal of the face. */
export function beginLayerTurn(
  world: SimWorld,
  cube: Cube,
  pick: CubePick,
  press: ViewPoint & { alt: boolean },
  now: ViewPoint,
): DraggedTurn | undefined {
  const start = pointOnFace(world, press, pick.face);
  const dragTo = (point: ViewPoint) => start && pointOnFace(world, point, pick.face)?.sub(start);
  const lengths = dragTo(now)?.toArray().map(Math.abs) ?? [];
  const longest = Math.max(...lengths);
  const along = lengths.indexOf(longest);
  // The axis numbers 0, 1 and 2 add up to 3, so this leaves the one that is neither the drag's nor
  // the face's: a drag along 0 on face 4 or 5 gives 3 - 0 - 2 = 1.
  const axisIdx = 3 - along - (pick.face >> 1);
  // A missing point leaves `lengths` empty and `along` at -1. This has to come before a layer is
  // caught, as nobody would let it go.
  if (along < 0 || along !== lengths.lastIndexOf(longest) || along === pick.face >> 1) return undefined;

  const axis = AXES[axisIdx]!;
  const layer = cellCoordinates(pick.index, cube.order)[axisIdx]!;
  const layers = cube.table.groups[axis];
  const group = layers[layer]!;
  if (!takeHold(group, 'layer')) return undefined;
  const wide = press.alt ? SliceGroup.wideFromClick(axis, layer, cube.order) : { sign: '', layers: [] };
  // `takeHold` comes last, so that no layer outside the wide move is caught.
  const extras = layers.filter(
    (other) => other !== group && wide.layers.includes(other.layer) && takeHold(other, 'wide-extra'),
  );
  // A layer turning about its axis carries the points of this face along axis x normal. The dot
  // product in `travelTo` drops what runs across: 1.2 pieces along and 0.3 across count as 1.2.
  const positiveWay = new Vector3().crossVectors(SliceGroup.AXIS_VECTOR[axis], faceNormal(pick.face));
  return {
    cube,
    groups: [group, ...extras],
    sign: extras.length > 0 ? wide.sign : group.name,
    isWholeCube: false,
    contingle: group.angle,
    travelTo: (point) => dragTo(point)?.divideScalar(SIZE).dot(positiveWay),
  };
}
