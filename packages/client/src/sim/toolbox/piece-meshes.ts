/** The plastic and the stickers of pieces. Every mesh says in `simRole` what it is, for views that see through some. */
import {
  type BufferGeometry,
  type ColorRepresentation,
  DoubleSide,
  ExtrudeGeometry,
  type Material,
  Matrix4,
  Mesh,
  MeshBasicMaterial,
  MeshPhongMaterial,
  SphereGeometry,
  Vector3,
} from 'three';
import type { Point } from '../../base/plane-points.ts';
import { centroidOf } from './plane-solids.ts';
import { distance, roundPolygonCorners, shapeOf, vertexAt } from './polygons.ts';

type SimRole = 'body' | 'sticker' | 'core' | 'artwork';

export const bodyMaterial = (color = 0x141414, specular = 0x222222, shininess = 25) =>
  new MeshPhongMaterial({ color, specular, shininess, side: DoubleSide });

export const stickerMaterial = (color: ColorRepresentation) =>
  new MeshPhongMaterial({ color, specular: 0x444444, shininess: 60, side: DoubleSide });

export function roleMesh(simRole: SimRole, geometry: BufferGeometry, material: Material | Material[], tags = {}): Mesh {
  const mesh = new Mesh(geometry, material);
  mesh.userData = { simRole, ...tags };
  return mesh;
}

/** Of an extrusion: its caps take the first material, its rim the second. */
export const stickerMesh = (geometry: BufferGeometry, sticker: Material, side: Material, tags = {}): Mesh =>
  roleMesh('sticker', geometry, [sticker, side], tags);

/** Fills the gaps between the pieces. */
export const coreSphere = (radius: number, material: Material = new MeshBasicMaterial({ color: 0x0a0a0a })): Mesh =>
  roleMesh('core', new SphereGeometry(radius, 32, 24), material);

/** The point (a, b) of a face lies at origin + a·u + b·v; n points out of it. */
export type FaceBasis = Readonly<Record<'u' | 'v' | 'n' | 'origin', Vector3>>;

/** For a normal along x, y or z. */
export function axisFaceBasis(n: Vector3): Omit<FaceBasis, 'origin'> {
  const others = [0, 1, 2].filter((axis) => n.getComponent(axis) === 0);
  const [u, v] = others.map((axis) => new Vector3().setComponent(axis, 1)) as [Vector3, Vector3];
  return u.clone().cross(v).dot(n) < 0 ? { u: v, v: u, n } : { u, v, n };
}

/** For any unit normal. Its first axis points up, or to the right on a face that lies nearly flat. */
export function faceBasisAt(origin: Vector3, n: Vector3): FaceBasis {
  const u = (Math.abs(n.y) >= 0.9 ? new Vector3(1, 0, 0) : new Vector3(0, 1, 0)).projectOnPlane(n).normalize();
  return { u, v: n.clone().cross(u), n, origin };
}

export function pointOnFace(point: Vector3, { u, v, origin }: FaceBasis): Point {
  const offset = point.clone().sub(origin);
  return [offset.dot(u), offset.dot(v)];
}

/** Counter-clockwise, seen from where the normal points. */
export function orderAroundNormal(points: readonly Vector3[], normal: Vector3): Vector3[] {
  const basis = faceBasisAt(centroidOf(points), normal);
  const angleOf = (point: Vector3) => {
    const [x, y] = pointOnFace(point, basis);
    return Math.atan2(y, x);
  };
  return points.toSorted((a, b) => angleOf(a) - angleOf(b));
}

/** Those corners of a piece that lie on a face of the puzzle, in order; none unless they span an area. */
export function cornersOnFace(corners: readonly Vector3[], normal: Vector3, offset: number): Vector3[] {
  const onFace = corners.filter((corner) => Math.abs(corner.dot(normal) - offset) < 0.5);
  return onFace.length < 3 ? [] : orderAroundNormal(onFace, normal);
}

export function extrudePolygonOnFace(
  polygon: readonly Point[],
  basis: FaceBasis,
  depth: number,
  behind = false,
): BufferGeometry {
  const geometry = new ExtrudeGeometry(shapeOf(polygon), { depth, bevelEnabled: false });
  if (behind) geometry.translate(0, 0, -depth);
  return geometry.applyMatrix4(new Matrix4().makeBasis(basis.u, basis.v, basis.n).setPosition(basis.origin));
}

export interface TileSettings {
  /** How far a corner moves towards the middle, given how far it is from there. */
  readonly inset: (fromCentroid: number) => number;
  readonly lift: number;
  /** As a fraction of the shortest side. */
  readonly rounding: number;
  readonly depth: number;
  readonly segments: number;
}

/** Stands on the face of a piece whose corners are given in order. */
function roundedStickerTile(points: readonly Vector3[], normal: Vector3, tile: TileSettings): BufferGeometry {
  const basis = faceBasisAt(centroidOf(points).addScaledVector(normal, tile.lift), normal);
  const outline = points.map((point): Point => {
    const [x, y] = pointOnFace(point, basis);
    const scale = 1 - tile.inset(Math.hypot(x, y)) / Math.hypot(x, y);
    return [x * scale, y * scale];
  });
  const shortest = Math.min(...outline.map((point, k) => distance(point, vertexAt(outline, k + 1))));
  const rounded = roundPolygonCorners(outline, shortest * tile.rounding, 0, tile.segments);
  const geometry = extrudePolygonOnFace(rounded, basis, tile.depth);
  // The underside comes first among the caps. It is plastic like the rim: it shows where the tile juts over a rounded body.
  const caps = geometry.groups[0]!;
  caps.count /= 2;
  caps.start = caps.count;
  geometry.addGroup(0, caps.count, 1);
  return geometry;
}

/** For the part of a piece that lies on a face of the puzzle, if it has one. */
export function stickersOnFace(
  corners: readonly Vector3[],
  normal: Vector3,
  offset: number,
  tile: TileSettings,
  sticker: Material,
  side: Material,
): Mesh[] {
  const outline = cornersOnFace(corners, normal, offset);
  return outline.length === 0 ? [] : [stickerMesh(roundedStickerTile(outline, normal, tile), sticker, side)];
}
