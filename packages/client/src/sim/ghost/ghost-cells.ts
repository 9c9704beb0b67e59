/**
 * The Ghost Cube's shape: a 3x3x3 mechanism, its top and bottom layers turned out of line, inside a cube that stands
 * askew to it. Everything here is in the frame of the middle layer.
 */
import { MathUtils, Matrix4, Quaternion, Vector3 } from 'three';
import { SIZE, type Triple } from '../define.ts';
import { atLeast, atMost, type Plane, planeSolidVertices } from '../toolbox/plane-solids.ts';

export const UNIT = SIZE / 19;
export const CUT = SIZE / 2;
export const HALF = 29 * UNIT;

const UP = new Vector3(0, 1, 0);
/** How the cuts of the bottom, middle and top layer stand about the upright, in the frame of `OUTER_DIRECTIONS`. */
const LAYER_DEGREES = [87, 52, 23] as const;
const OUTER_DIRECTIONS: readonly Triple[] = [
  [0.7986354924797165, 0.6018150464650089, 1.5009330714450797e-9],
  [-0.3804722704578621, 0.504903723683713, 0.7747987359456397],
  [0.4662855365163283, -0.618781770625671, 0.6322079711432301],
];

const turnedUpright = (direction: Triple, degrees: number): Vector3 =>
  new Vector3(...direction).applyAxisAngle(UP, MathUtils.degToRad(degrees)).normalize();

const outerAxes = OUTER_DIRECTIONS.map((direction) => turnedUpright(direction, LAYER_DEGREES[1]));

/** By the number of the face. */
export const OUTER_NORMALS: readonly Vector3[] = outerAxes.flatMap((axis) => [axis.clone().negate(), axis]);
export const OUTER_PLANES: readonly Plane[] = OUTER_NORMALS.map((normal) => atMost(normal, HALF));

/** Sets the outer cube square to the viewer. */
export const GHOST_ATTITUDE = new Quaternion()
  .setFromRotationMatrix(new Matrix4().makeBasis(outerAxes[0]!, outerAxes[1]!, outerAxes[2]!).transpose())
  .normalize();

export interface GhostCell {
  readonly cuts: readonly Plane[];
  readonly corners: readonly Vector3[];
}

function cutsAlong(axis: Vector3, slot: number): Plane[] {
  if (slot === 0) return [atMost(axis, CUT), atLeast(axis, -CUT)];
  return [slot < 0 ? atMost(axis, -CUT) : atLeast(axis, CUT)];
}

function cellAt(x: number, y: number, z: number): GhostCell {
  const degrees = LAYER_DEGREES[1] - LAYER_DEGREES[y + 1]!;
  const cuts = [
    ...cutsAlong(turnedUpright([1, 0, 0], degrees), x),
    ...cutsAlong(UP, y),
    ...cutsAlong(turnedUpright([0, 0, 1], degrees), z),
  ];
  return { cuts, corners: planeSolidVertices([...OUTER_PLANES, ...cuts]) };
}

const SLOTS = [-1, 0, 1];
export const GHOST_CELLS: readonly GhostCell[] = SLOTS.flatMap((x) =>
  SLOTS.flatMap((y) => SLOTS.map((z) => cellAt(x, y, z))),
);
