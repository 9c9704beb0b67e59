/**
 * Where the faces of a cube lie in space. The turns and the projection both follow from this one table.
 *
 * The origin is the middle of the cube; x runs from L to R, y from U down to D and z from F back to B.
 * A list of stickers holds face after face, each row by row from its top left as seen from outside.
 */

export type Vector = readonly [x: number, y: number, z: number];

export const FACE = Object.freeze({ U: 0, R: 1, F: 2, D: 3, L: 4, B: 5 } as const);
export type FaceLetter = keyof typeof FACE;
export type Face = (typeof FACE)[FaceLetter];
export const FACES: readonly Face[] = Object.freeze(Object.values(FACE));

/** A value for each face, by its index. */
export type PerFace<T> = Readonly<Record<Face, T>>;

/** `across` runs along a row, `down` along a column. */
export const FACE_AXES: PerFace<{ normal: Vector; across: Vector; down: Vector }> = Object.freeze([
  { normal: [0, -1, 0], across: [1, 0, 0], down: [0, 0, -1] },
  { normal: [1, 0, 0], across: [0, 0, 1], down: [0, 1, 0] },
  { normal: [0, 0, -1], across: [1, 0, 0], down: [0, 1, 0] },
  { normal: [0, 1, 0], across: [1, 0, 0], down: [0, 0, 1] },
  { normal: [-1, 0, 0], across: [0, 0, -1], down: [0, 1, 0] },
  { normal: [0, 0, 1], across: [-1, 0, 0], down: [0, 1, 0] },
] as const);

export function perFace<T>(valueFor: (face: Face) => T): [T, T, T, T, T, T] {
  return [valueFor(0), valueFor(1), valueFor(2), valueFor(3), valueFor(4), valueFor(5)];
}

/** A value for each sticker of one face, row by row. */
export function perSticker<T>(n: number, valueFor: (row: number, column: number) => T): T[] {
  return Array.from({ length: n * n }, (_, index) => valueFor(Math.floor(index / n), index % n));
}

export function stickerIndex(n: number, face: Face, row: number, column: number): number {
  return (face * n + row) * n + column;
}

/** The point `i` stickers across and `j` down from a face's top left corner, measured in stickers. */
export function facePoint(n: number, face: Face, i: number, j: number): Vector {
  const { normal, across, down } = FACE_AXES[face];
  const along = (axis: 0 | 1 | 2) => (normal[axis] * n) / 2 + across[axis] * (i - n / 2) + down[axis] * (j - n / 2);
  return [along(0), along(1), along(2)];
}
