/** From the cube in space to the picture, whose origin is its middle and whose y runs down. */

import { FACE_AXES, facePoint, type PerFace, perFace, type Vector } from './cube-faces.ts';

/** About x, y or z (0, 1, 2); positive degrees turn the cube the way the move of that name does. */
export type ViewportRotation = readonly [axis: 0 | 1 | 2, degrees: number];

export type Point = readonly [x: number, y: number];

/** Where a face's grid point lies in the picture, `i` stickers across and `j` down. */
export type FaceGrid = (i: number, j: number) => Point;

function rotateOnce([x, y, z]: Vector, [axis, degrees]: ViewportRotation): Vector {
  const cos = Math.cos((degrees * Math.PI) / 180);
  const sin = Math.sin((degrees * Math.PI) / 180);
  if (axis === 0) return [x, y * cos + z * sin, z * cos - y * sin];
  if (axis === 1) return [x * cos + z * sin, y, z * cos - x * sin];
  return [x * cos - y * sin, y * cos + x * sin, z];
}

export function rotatedNormals(rotations: readonly ViewportRotation[]): PerFace<Vector> {
  return perFace((face) => rotations.reduce(rotateOnce, FACE_AXES[face].normal));
}

export function projectFaceGrids(n: number, rotations: readonly ViewportRotation[], dist: number): PerFace<FaceGrid> {
  return perFace((face) => (i, j) => {
    const [across, down, back] = facePoint(n, face, i, j);
    const [x, y, z] = rotations.reduce<Vector>(rotateOnce, [across / n, down / n, back / n]);
    return [(x * dist) / (z + dist), (y * dist) / (z + dist)];
  });
}

export function midpoint(a: Point, b: Point): Point {
  return [(a[0] + b[0]) / 2, (a[1] + b[1]) / 2];
}

/** The point at `factor` times its distance from `center`. */
export function scaledAbout(center: Point, factor: number, [x, y]: Point): Point {
  return [center[0] + (x - center[0]) * factor, center[1] + (y - center[1]) * factor];
}

export function cellCenter(grid: FaceGrid, row: number, column: number): Point {
  return midpoint(grid(column, row), grid(column + 1, row + 1));
}

/** A cell's corners, clockwise from its top left, drawn in toward its middle. */
export function shrunkCell(grid: FaceGrid, row: number, column: number, factor: number): Point[] {
  const center = cellCenter(grid, row, column);
  const corners = [grid(column, row), grid(column + 1, row), grid(column + 1, row + 1), grid(column, row + 1)];
  return corners.map((corner) => scaledAbout(center, factor, corner));
}
