/** The cells of an NxN cube and the stickers on them. x runs from L to R, y from D to U and z from B to F. */
import { FACE, type Triple } from '../define.ts';

export const AXES = ['x', 'y', 'z'] as const;
export type Axis = (typeof AXES)[number];

export const cellIndex = (x: number, y: number, z: number, order: number): number => (z * order + y) * order + x;

export const cellCoordinates = (index: number, order: number): Triple => [
  index % order,
  Math.floor(index / order) % order,
  Math.floor(index / (order * order)),
];

export const faceIndexForAxis = (axis: number, isPositive: boolean): number => 2 * axis + Number(isPositive);

/** The faces in the order of a net: U, R, F, D, L, B. */
export const NET_FACES: readonly number[] = Object.freeze([FACE.U, FACE.R, FACE.F, FACE.D, FACE.L, FACE.B]);
/** Where each face comes in it. */
export const NET_FACE_ORDER: readonly number[] = Object.freeze(NET_FACES.map((_, face) => NET_FACES.indexOf(face)));

/** A sticker's number on its face, row by row as seen from outside. */
export function netIndexOf(x: number, y: number, z: number, face: number, last: number, order: number): number {
  if (face === FACE.U) return z * order + x;
  if (face === FACE.D) return (last - z) * order + x;
  const column = [z, last - z, undefined, undefined, last - x, x][face];
  return column === undefined ? 0 : (last - y) * order + column;
}

/** The other way round: the cell under a sticker. */
export function cellOfFacelet(face: number, netIndex: number, order: number): number {
  const [row, column, last] = [Math.floor(netIndex / order), netIndex % order, order - 1];
  if (face === FACE.U) return cellIndex(column, last, row, order);
  if (face === FACE.D) return cellIndex(column, 0, last - row, order);
  if (face === FACE.L) return cellIndex(0, last - row, column, order);
  if (face === FACE.R) return cellIndex(last, last - row, last - column, order);
  return face === FACE.F ? cellIndex(column, last - row, last, order) : cellIndex(last - column, last - row, 0, order);
}

/** Such as "U0". */
export const faceletNetLabel = (cell: number, face: number, order: number): string =>
  `${FACE[face]}${netIndexOf(...cellCoordinates(cell, order), face, order - 1, order)}`;

/** Bottom and top, then the rest of left and right, then the rest of back and front. */
export function surfaceCells(order: number): number[] {
  const cells: number[] = [];
  const last = order - 1;
  const add = (x: number, y: number, z: number) => cells.push(cellIndex(x, y, z, order));
  for (let z = 0; z < order; z++) for (let x = 0; x < order; x++) for (const y of [0, last]) add(x, y, z);
  for (let z = 0; z < order; z++) for (let y = 1; y < last; y++) for (const x of [0, last]) add(x, y, z);
  for (let y = 1; y < last; y++) for (let x = 1; x < last; x++) for (const z of [0, last]) add(x, y, z);
  return [...new Set(cells)];
}
