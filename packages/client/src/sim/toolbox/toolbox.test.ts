/*
 * Holds solids and outlines against figures that can be worked out by hand. Each solid is built
 * and its triangles are summed to a signed volume, so a wrong size and a reversed winding both
 * show in one number. Outlines are compared by their points instead.
 */
import { BoxGeometry, type BufferGeometry, Vector3 } from 'three';
import { Evaluator } from 'three-bvh-csg';
import { expect, test } from 'vitest';
import type { Point } from '../../base/plane-points.ts';
import { FACE_NORMALS } from '../define.ts';
import { carvePiece, orientedIcosphere, placedBrush } from './carved-solids.ts';
import { axisFaceBasis, extrudePolygonOnFace } from './piece-meshes.ts';
import { atMost, roundedSolidGeometry, unitVector } from './plane-solids.ts';
import { circleIntersections, offsetPolygon, roundPolygonCorners } from './polygons.ts';
import { prismGeometry } from './prism.ts';

/** Negative for a solid that is inside out. */
function volumeOf(solid: BufferGeometry): number {
  const positions = (solid.index ? solid.toNonIndexed() : solid).getAttribute('position');
  const at = (vertex: number) => new Vector3().fromBufferAttribute(positions, vertex);
  let volume = 0;
  // Each triangle spans a tetrahedron with the origin, of signed volume a·(b×c)/6, and what lies
  // outside the solid cancels out. `cross` overwrites its vector, which is harmless as `at` makes
  // a new one each time.
  for (let k = 0; k < positions.count; k += 3) volume += at(k).dot(at(k + 1).cross(at(k + 2))) / 6;
  return volume;
}

const square: Point[] = [
  [0, 0],
  [10, 0],
  [10, 10],
  [0, 10],
];
const box = FACE_NORMALS.map((normal) => atMost(unitVector(normal), 5));
const corner = new Vector3(5, 5, 5);
const carved = (inside: number[]) =>
  carvePiece(
    new Evaluator(),
    placedBrush(new BoxGeometry(10, 10, 10)),
    [placedBrush(orientedIcosphere(6, corner), corner)],
    inside,
  );
const onFace = (n: Vector3) => extrudePolygonOnFace(square, { ...axisFaceBasis(n), origin: n }, 2, true);

// The ball of radius 6 is centred on a corner of the box, so an eighth of it lies inside:
// 4/3·π·6³/8 = 36π, about 113 of the 1000.
test.each<[string, () => BufferGeometry, number]>([
  ['a rounded box', () => roundedSolidGeometry(box, 0.1), 1000],
  ['a box too small for its rounding', () => roundedSolidGeometry(box, 6), 1000],
  ['a prism given backwards', () => prismGeometry(square.toReversed(), 3, 1), 200],
  ['a tile on the top', () => onFace(new Vector3(0, 1, 0)), 200],
  ['a tile on the bottom', () => onFace(new Vector3(0, -1, 0)), 200],
  ['an eighth of a ball', () => carved([0]), 36 * Math.PI],
  ['a box without it', () => carved([]), 1000 - 36 * Math.PI],
])('%s has its volume', (_, build, volume) => {
  expect(Math.abs(volumeOf(build()) / volume - 1)).toBeLessThan(0.03);
});

test('outlines are inset, rounded and crossed', () => {
  expect(offsetPolygon(square, 1).flat()).toEqual([1, 1, 9, 1, 9, 9, 1, 9].map((value) => expect.closeTo(value)));
  // The added [1, 0] lies on a straight edge and yields no points: four corners of 17 make 68, and
  // the first arc runs from [0, 2] to [2, 0].
  const rounded = roundPolygonCorners([[0, 0], [1, 0], ...square.slice(1)], 2);
  expect([rounded.length, rounded[0], rounded[16]]).toEqual([68, [0, 2], [2, 0]]);
  expect(circleIntersections([0, 0], 5, [8, 0], 5)).toEqual([
    [4, -3],
    [4, 3],
  ]);
});
