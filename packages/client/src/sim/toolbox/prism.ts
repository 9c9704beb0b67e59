import { BufferGeometry, Vector3 } from 'three';
import type { Point } from '../../base/plane-points.ts';
import { toCounterClockwise } from './polygons.ts';

/** A convex outline of (x, z) between two heights. Its triangles share their vertices, so that it is shaded smoothly. */
export function prismGeometry(outline: readonly Point[], y1: number, y2: number): BufferGeometry {
  const ring = toCounterClockwise(outline);
  const top = ring.length;
  const triangles = ring.flatMap((_, k) => {
    const next = (k + 1) % top;
    const caps = k > 0 && next > 0 ? [0, k, next, top, top + next, top + k] : [];
    return [...caps, k, top + k, next, next, top + k, top + next];
  });
  const vertices = [Math.min(y1, y2), Math.max(y1, y2)].flatMap((y) => ring.map(([x, z]) => new Vector3(x, y, z)));
  const geometry = new BufferGeometry().setFromPoints(vertices).setIndex(triangles);
  geometry.addGroup(0, triangles.length);
  geometry.computeVertexNormals();
  return geometry;
}
