/** One face of the Pyraminx Duo, as a unit triangle with its point up: three corner regions round a centre. */
import { DEFAULT_FACE_COLORS } from '../base/cube-colors.ts';
import { type Point, pointBetween } from '../base/plane-points.ts';

export const TRIANGLE_HEIGHT = Math.sqrt(3) / 2;

export const DUO_FACE_COLORS: readonly string[] = Object.freeze(
  (['D', 'B', 'R', 'F'] as const).map((face) => DEFAULT_FACE_COLORS[face]),
);

export interface TriangleRegion {
  /** The vertex of the triangle that it covers; none for the centre. */
  readonly vertex?: number;
  readonly points: readonly Point[];
}

const outer: readonly Point[] = [
  [0.5, 0],
  [0, TRIANGLE_HEIGHT],
  [1, TRIANGLE_HEIGHT],
];
const inner = outer.map((vertex) => pointBetween([0.5, (2 * TRIANGLE_HEIGHT) / 3], vertex, 0.4));

function cornerRegion(vertex: number): TriangleRegion {
  const midway = (ring: readonly Point[], step: number) => pointBetween(ring[vertex]!, ring[(vertex + step) % 3]!, 0.5);
  return {
    vertex,
    points: [outer[vertex]!, midway(outer, 1), midway(inner, 1), inner[vertex]!, midway(inner, 2), midway(outer, 2)],
  };
}

export const TRIANGLE_FACE_POLYGONS: readonly TriangleRegion[] = Object.freeze([
  ...[0, 1, 2].map(cornerRegion),
  { points: inner },
]);

/** How much of each vertex a point is: the same weights place it in any other triangle. */
export function triangleWeights([x, y]: Point): [number, number, number] {
  const depth = y / TRIANGLE_HEIGHT;
  return [1 - depth, depth / 2 + 0.5 - x, depth / 2 - 0.5 + x];
}
