/**
 * Mirror blocks: the outer layers differ in thickness. All cuts lie evenly about one point off the middle, so that turns
 * about that point bring cuts onto cuts.
 */
import { cellCoordinates } from '../cube/cube-grid.ts';
import { SIZE } from '../define.ts';
import type { FaceColors } from './raw-core.ts';

/** How far that point is from the middle along x, y and z, as a part of the cube's width. */
const SHIFTS = [0.05, 0.15, 0.1];

export function mirrorLayout(order: number) {
  const shift = (axis: number) => SHIFTS[axis]! * order;
  /** Where a layer begins, in pieces from the middle. */
  const cut = (axis: number, layer: number) => layer - order / 2 + (layer > 0 && layer < order ? shift(axis) : 0);
  const perAxis = (initial: number, of: (from: number, to: number) => number) =>
    cellCoordinates(initial, order).map((layer, axis) => of(cut(axis, layer), cut(axis, layer + 1)));
  return {
    center: (initial: number) => perAxis(initial, (from, to) => ((from + to) / 2) * SIZE),
    scale: (initial: number) => perAxis(initial, (from, to) => to - from),
    pivot: () => SHIFTS.map((_, axis) => shift(axis) * SIZE),
  };
}

export function mirrorFaceColors(color = '#E3B23C'): FaceColors {
  return { U: color, D: color, F: color, B: color, L: color, R: color };
}
