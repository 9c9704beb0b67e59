/** What a point of the view means on a cube. Everything is in the scene's own frame, however the view is turned. */
import { Matrix4, Plane, Ray, Sphere, Vector3 } from 'three';
import type { Cube } from '../cube/cube.ts';
import { cellIndex } from '../cube/cube-grid.ts';
import { FACE, FACE_NORMALS, SIZE } from '../define.ts';
import { SPHERE_RADIUS } from '../render/cube-geometry.ts';
import type { SimWorld } from '../world/sim-world.ts';

/**
 * In pixels from the top left corner of the view, with y downwards.
 */
export interface ViewPoint {
  readonly x: number;
  readonly y: number;
}

export interface CubePick {
  /** The cell. */
  readonly index: number;
  /**
   * The side of the cube as it stands in the scene, whatever sticker is there.
   */
  readonly face: number;
}

/**
 * The same for every order, since the layers divide a fixed width.
 */
const HALF_WIDTH = 1.5 * SIZE;
const FACES = [FACE.R, FACE.U, FACE.F, FACE.L, FACE.D, FACE.B];

export const faceNormal = (face: number): Vector3 => new Vector3(...FACE_NORMALS[face]!);

function pointerRay({ width, height, camera, scene }: SimWorld, { x, y }: ViewPoint): Ray | undefined {
  // The sum is finite only if all four numbers are, so one check covers them.
  if (!(width > 0 && height > 0 && Number.isFinite(x + y + width + height))) return undefined;
  // At a width of 400, x = 100 becomes -0.5; y is flipped, as it grows upwards here.
  const through = new Vector3((2 * x) / width - 1, 1 - (2 * y) / height, 0.5).unproject(camera);
  return new Ray(camera.position.clone()).lookAt(through).applyMatrix4(scene.matrix.clone().invert());
}

/** In the plane of the face, also beyond its edges. */
export function pointOnFace(world: SimWorld, point: ViewPoint, face: number): Vector3 | undefined {
  const hit = pointerRay(world, point)?.intersectPlane(new Plane(faceNormal(face), -HALF_WIDTH), new Vector3());
  // A ray that runs beside the plane or away from it gives null, which becomes undefined.
  return hit && Number.isFinite(hit.lengthSq()) ? hit : undefined;
}

type Hit = CubePick & { readonly at: Vector3 };

function faceHits(world: SimWorld, { order }: Cube, point: ViewPoint): Hit[] {
  // At order 3, a point halfway from the middle to the far side gives 2.25, so layer 2. The clamp
  // keeps a point right on the edge in the last layer.
  const layerOf = (along: number) =>
    Math.max(0, Math.min(order - 1, Math.floor((along / (2 * HALF_WIDTH) + 0.5) * order)));
  return FACES.flatMap((face) => {
    const at = pointOnFace(world, point, face);
    // The small margin keeps a ray through an edge from slipping between two faces.
    if (!at?.toArray().every((along) => Math.abs(along) <= 1.0002 * HALF_WIDTH)) return [];
    return { at, face, index: cellIndex(layerOf(at.x), layerOf(at.y), layerOf(at.z), order) };
  });
}

function ballHits(ray: Ray, cube: Cube): Hit[] {
  return [...cube.initials.values()].flatMap(({ initial, index }) => {
    const drawn = cube.instancedRenderer.getCubeletRenderMatrix(initial, new Matrix4())!;
    const centre = new Vector3().setFromMatrixPosition(drawn).applyMatrix4(cube.matrix);
    const at = ray.intersectSphere(new Sphere(centre, SPHERE_RADIUS * cube.scale.x), new Vector3());
    if (!at) return [];
    const facing = (face: number) => faceNormal(face).dot(at.clone().sub(centre));
    // The face is the one whose normal leans most towards the point hit, seen from the ball's
    // middle.
    return { at, index, face: FACES.reduce((best, face) => (facing(face) > facing(best) ? face : best)) };
  });
}

export function pickCubelet(world: SimWorld, point: ViewPoint): CubePick | undefined {
  const [ray, cube] = [pointerRay(world, point), world.layeredCube];
  if (!ray || !cube) return undefined;
  const hits = cube.isSphere ? ballHits(ray, cube) : faceHits(world, cube, point);
  // A ray also meets the far side, so the hit nearest the eye is taken; no hit gives undefined.
  return hits.sort((a, b) => a.at.distanceTo(ray.origin) - b.at.distanceTo(ray.origin))[0];
}

/** About which axis an upright drag beside the cube turns it: by the side of its nearest upright edge that it is on. */
export function uprightDragAxis({ scene, camera, width }: SimWorld, press: ViewPoint): 'x' | 'z' | "z'" {
  const edge = (side: number) =>
    new Vector3(side * HALF_WIDTH, 0, HALF_WIDTH).applyMatrix4(scene.matrix).project(camera);
  // Brings the projected x, from -1 to 1, to pixels like those of the press.
  const isLeftOf = ({ x }: Vector3) => press.x < Math.round(((x + 1) * width) / 2);
  const [left, right] = [edge(-1), edge(1)];
  // A smaller projected z is nearer. Left of the near left edge is the left side, and between the
  // edges is the front.
  if (left.z < right.z) return isLeftOf(left) ? "z'" : 'x';
  return isLeftOf(right) ? 'x' : 'z';
}
