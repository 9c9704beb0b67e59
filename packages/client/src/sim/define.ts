/** Sizes, face numbers and colours that the simulated cubes share with the flat pictures. */
import { type ColorLetter, type CubeFace, DEFAULT_FACE_COLORS } from '../base/cube-colors.ts';

export type Triple = readonly [x: number, y: number, z: number];

/** The edge of one cubelet, in scene units. */
export const SIZE = 64;
export const STICKER_BORDER_WIDTH = 3;
/** Of the bevel. */
export const STICKER_EDGE_WIDTH = 2;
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

export const FACE_TO_COLOR_LETTER: Readonly<Record<CubeFace, ColorLetter>> = Object.freeze({
  U: 'W',
  D: 'Y',
  F: 'G',
  B: 'B',
  L: 'O',
  R: 'R',
});

/** A softer palette, with the strengths of the lights that suit it. */
export const CUBER_APPEARANCE = Object.freeze({
  faces: Object.freeze({ U: '#F7FAFC', D: '#FFD84D', F: '#18A35D', B: '#2F6FEB', L: '#FF8A2A', R: '#E6483D' }),
  core: '#17181C',
  specular: '#8A94A6',
  ambient: 0.9,
  directional: 0.25,
  emission: 0.5,
});
