/** Outlines that several pictures use. */

import type { PointList } from '../drawing.ts';

export const rectangle = (left: number, top: number, right = left + 1, bottom = top + 1): PointList => [
  [left, right, right, left],
  [top, top, bottom, bottom],
];

/** The height of a triangle whose sides are 1. */
export const triangleHeight = Math.sqrt(3) / 2;
