/** Sizes, face numbers and colours that the simulated cubes share with the flat pictures. */
import { type CubeFace, DEFAULT_FACE_COLORS } from '../base/cube-colors.ts';

export type Triple = readonly [x: number, y: number, z: number];

/** The edge of one cubelet, in scene units. */
export const SIZE = 64;
export const STICKER_BORDER_WIDTH = 3;
export const STICKER_INNER = 56;
export const STICKER_CORNER_RADIUS = STICKER_INNER / 8;
/** As a fraction of `SIZE`. */
export const STICKER_GAP_DEFAULT = (SIZE - STICKER_INNER) / SIZE;

/** The number of each face, and the face of each number. */
export const FACE: Readonly<{ L: 0; R: 1; D: 2; U: 3; B: 4; F: 5; [face: number]: CubeFace }> = Object.freeze({
  ...({ L: 0, R: 1, D: 2, U: 3, B: 4, F: 5 } as const),
  ...(['L', 'R', 'D', 'U', 'B', 'F'] as Readonly<Record<number, CubeFace>>),
});

/** Outwards, by the number of the face. */
// biome-ignore format: one line
export const FACE_NORMALS: readonly Triple[] = Object.freeze([[-1, 0, 0], [1, 0, 0], [0, -1, 0], [0, 1, 0], [0, 0, -1], [0, 0, 1]]);

/** What the keys that stickers carry look like. A renderer's `setFaceColors` changes the faces for every cube. */
export const COLORS: Record<CubeFace | 'Core' | 'Gray' | 'High', string> & Partial<Record<string, string>> = {
  ...DEFAULT_FACE_COLORS,
  Core: '#202020',
  Gray: '#808080',
  High: '#FF0080',
};

/** For text that stands on a face's colour. */
export const FACE_TEXT_COLORS: Readonly<Record<CubeFace, string>> = Object.freeze({
  U: '#171717',
  D: '#171717',
  F: '#171717',
  L: '#171717',
  B: '#ffffff',
  R: '#ffffff',
});
