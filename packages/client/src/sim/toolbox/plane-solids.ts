/** Convex pieces, cut out of space by planes and rounded off. */
import { BufferGeometry, Vector3 } from 'three';
import { ConvexHull } from 'three/addons/math/ConvexHull.js';
import type { Triple } from '../define.ts';

/** Keeps the points x with n·x ≤ d. */
export interface Plane {
  readonly n: Vector3;
  readonly d: number;
}

export const unitVector = (triple: Triple): Vector3 => new Vector3(...triple).normalize();

export const atMost = (n: Vector3, d: number): Plane => ({ n, d });
export const atLeast = (n: Vector3, d: number): Plane => ({ n: n.clone().negate(), d: -d });

export const centroidOf = (points: readonly Vector3[]): Vector3 =>
  points.reduce((sum, point) => sum.add(point), new Vector3()).divideScalar(points.length);

/** From the north pole to the south pole, evenly spread. */
export const fibonacciSpherePoints = (count: number): Vector3[] =>
  Array.from({ length: count }, (_, index) => {
    const y = 1 - (2 * index) / (count - 1);
    const [radius, angle] = [Math.sqrt(Math.max(0, 1 - y * y)), index * Math.PI * (3 - Math.sqrt(5))];
    return new Vector3(Math.cos(angle) * radius, y, Math.sin(angle) * radius);
  });

const across = new Vector3();

/** Nothing unless they meet in one point, which is written into `point`. */
export function intersectPlanes(a: Plane, b: Plane, c: Plane, point = new Vector3()): Vector3 | undefined {
  const determinant = a.n.dot(point.crossVectors(b.n, c.n));
  if (Math.abs(determinant) < 1e-9) return undefined;
  return point
    .multiplyScalar(a.d)
    .addScaledVector(across.crossVectors(c.n, a.n), b.d)
    .addScaledVector(across.crossVectors(a.n, b.n), c.d)
    .divideScalar(determinant);
}

export function planeSolidVertices(planes: readonly Plane[], tolerance = 0.001): Vector3[] {
  const vertices: Vector3[] = [];
  const point = new Vector3();
  const keepsPoint = ({ n, d }: Plane) => n.dot(point) <= d + tolerance;
  const isPoint = (vertex: Vector3) => vertex.distanceTo(point) <= 0.001;
  for (let i = 0; i < planes.length; i++) {
    for (let j = i + 1; j < planes.length; j++) {
      for (let k = j + 1; k < planes.length; k++) {
        if (!intersectPlanes(planes[i]!, planes[j]!, planes[k]!, point)) continue;
        if (planes.every(keepsPoint) && !vertices.some(isPoint)) vertices.push(point.clone());
      }
    }
  }
  return vertices;
}

/** Whether the points span a volume. */
export function isProperSolid(points: readonly Vector3[]): boolean {
  const spans = points.slice(1).map((point) => point.clone().sub(points[0]!));
  return spans.some((a) => spans.some((b) => spans.some((c) => Math.abs(across.crossVectors(a, b).dot(c)) > 0.001)));
}

/** Its triangles share their vertices, so that it is shaded smoothly. */
export function hullGeometry(cloud: Vector3[]): BufferGeometry {
  const numbers = new Map<Vector3, number>();
  const triangles: number[] = [];
  for (const { edge } of new ConvexHull().setFromPoints(cloud).faces) {
    for (const { vertex } of [edge, edge.next, edge.prev]) {
      if (!numbers.has(vertex.point)) numbers.set(vertex.point, numbers.size);
      triangles.push(numbers.get(vertex.point)!);
    }
  }
  const geometry = new BufferGeometry().setFromPoints([...numbers.keys()]).setIndex(triangles);
  geometry.computeVertexNormals();
  return geometry;
}

/** The hull of small balls at the corners of the shrunken solid. One too thin to shrink keeps its sharp corners. */
export function roundedSolidGeometry(planes: readonly Plane[], radius: number, directions = 26): BufferGeometry {
  const corners = planeSolidVertices(planes.map(({ n, d }) => ({ n, d: d - radius * n.length() })));
  if (corners.length < 4) return hullGeometry(planeSolidVertices(planes));
  const ball = fibonacciSpherePoints(directions);
  return hullGeometry(corners.flatMap((corner) => ball.map((point) => corner.clone().addScaledVector(point, radius))));
}
