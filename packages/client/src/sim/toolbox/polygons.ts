/** Flat outlines: of stickers, and of pieces that are drawn out from one. */
import { MathUtils, Shape, Vector2 } from 'three';
import { type Point, pointAround, pointBetween } from '../../base/plane-points.ts';

type Polygon = readonly Point[];

const difference = (a: Point, b: Point): Point => [a[0] - b[0], a[1] - b[1]];
const dot = (a: Point, b: Point): number => a[0] * b[0] + a[1] * b[1];
export const distance = (a: Point, b: Point): number => Math.hypot(a[0] - b[0], a[1] - b[1]);

function normalized([x, y]: Point): Point {
  const length = Math.hypot(x, y) || 1;
  return [x / length, y / length];
}

/** Any index, round and round. */
export const vertexAt = (polygon: Polygon, index: number): Point => polygon.at(index % polygon.length)!;

/** Of the side that starts at a vertex. */
const sideDirection = (polygon: Polygon, index: number): Point =>
  normalized(difference(vertexAt(polygon, index + 1), vertexAt(polygon, index)));

function leftNormal(polygon: Polygon, index: number): Point {
  const [x, y] = sideDirection(polygon, index);
  return [-y, x];
}

/** Positive when counter-clockwise. */
export const polygonArea = (polygon: Polygon): number =>
  polygon.reduce((sum, [x, y], k) => sum + x * vertexAt(polygon, k + 1)[1] - y * vertexAt(polygon, k + 1)[0], 0) / 2;

export const toCounterClockwise = (polygon: Polygon): Polygon =>
  polygonArea(polygon) < 0 ? polygon.toReversed() : polygon;

/** Inwards for a counter-clockwise polygon. A sharp corner moves twice the distance at most. */
export function offsetPolygon(polygon: Polygon, by: number): Point[] {
  return polygon.map(([x, y], k) => {
    const [before, after] = [leftNormal(polygon, k - 1), leftNormal(polygon, k)];
    const bisector = normalized([before[0] + after[0], before[1] + after[1]]);
    const reach = by / Math.max(0.5, dot(bisector, before));
    return [x + bisector[0] * reach, y + bisector[1] * reach];
  });
}

/** Moves each side to its left by a distance of its own. No two neighbouring sides may be parallel. */
export function offsetSides(polygon: Polygon, distances: readonly number[]): Point[] {
  return polygon.map(([x, y], k) => {
    const [[a, b], [c, d]] = [leftNormal(polygon, k - 1), leftNormal(polygon, k)];
    const [before, after, determinant] = [distances.at(k - 1)!, distances[k]!, a * d - b * c];
    return [x + (before * d - after * b) / determinant, y + (after * a - before * c) / determinant];
  });
}

/** Turns of more than the threshold, in degrees, become curves that begin and end a radius away along the outline. */
export function roundPolygonCorners(points: Polygon, radius: number, threshold = 26, segments = 16): Polygon {
  if (points.length < 3) return points;
  const straightEnough = Math.cos((threshold * Math.PI) / 180);
  const passed = new Set<Point>();
  function walk(start: number, step: number): Point {
    let left = radius;
    for (let count = 0; count < points.length; count++) {
      const [from, to] = [vertexAt(points, start + count * step), vertexAt(points, start + (count + 1) * step)];
      const length = distance(from, to);
      if (length >= left) return pointBetween(from, to, left / (length || 1));
      left -= length;
      passed.add(to);
    }
    return points[start]!;
  }
  const curves = points.map((corner, k) => {
    if (dot(sideDirection(points, k - 1), sideDirection(points, k)) >= straightEnough) return undefined;
    const [from, to] = [walk(k, -1), walk(k, 1)];
    return Array.from({ length: segments + 1 }, (_, step) => {
      const t = step / segments;
      return pointBetween(pointBetween(from, corner, t), pointBetween(corner, to, t), t);
    });
  });
  return points.flatMap((point, k) => curves[k] ?? (passed.has(point) ? [] : [point]));
}

/** Circles that don't meet give one point on the line of their centres, twice. */
export function circleIntersections(c1: Point, r1: number, c2: Point, r2: number): [Point, Point] {
  const apart = distance(c1, c2);
  const along = (r1 ** 2 - r2 ** 2 + apart ** 2) / (2 * apart);
  const across = Math.sqrt(Math.max(0, r1 ** 2 - along ** 2));
  const [x, y] = pointBetween(c1, c2, along / apart);
  const [dx, dy] = normalized(difference(c2, c1));
  return [
    [x + across * dy, y - across * dx],
    [x - across * dy, y + across * dx],
  ];
}

/** The short way round a centre, without the last point. */
export function arcPoints(center: Point, from: Point, to: Point, count: number): Point[] {
  const [a, b] = [difference(from, center), difference(to, center)];
  const [start, sweep] = [Math.atan2(a[1], a[0]), Math.atan2(a[0] * b[1] - a[1] * b[0], dot(a, b))];
  return Array.from({ length: count }, (_, k) =>
    pointAround(center, distance(from, center), MathUtils.radToDeg(start + (sweep * k) / count)),
  );
}

export const shapeOf = (polygon: Polygon): Shape => new Shape(polygon.map(([x, y]) => new Vector2(x, y)));

export function shrinkPolygonToCentroid(polygon: Polygon, inset: number): Shape {
  const mean = (axis: 0 | 1) => polygon.reduce((sum, point) => sum + point[axis], 0) / polygon.length;
  const centroid: Point = [mean(0), mean(1)];
  const scale = Math.max(0.1, 1 - inset / Math.max(...polygon.map((point) => distance(point, centroid))));
  return shapeOf(polygon.map((point) => pointBetween(centroid, point, scale)));
}

export function roundedRectShape(width: number, height: number, radius: number): Shape {
  const [x, y] = [width / 2, height / 2];
  return shapeOf(
    roundPolygonCorners(
      [
        [-x, -y],
        [x, -y],
        [x, y],
        [-x, y],
      ],
      Math.min(radius, x, y),
      26,
      8,
    ),
  );
}
