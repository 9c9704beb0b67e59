/*
 * Plain lookup tables that tie each colour letter to a bilingual name, a face and, by face, a hex
 * colour. Frozen, so that callers can share them.
 */
import type { LocalizedText } from './localized-text.ts';

/** The six colours of a cube by the letters that name them in labels, and the faces they have by default. */

export type ColorLetter = 'W' | 'Y' | 'R' | 'O' | 'B' | 'G';
export type CubeFace = 'U' | 'D' | 'F' | 'B' | 'L' | 'R';

export const COLOR_NAMES: Readonly<Record<ColorLetter, LocalizedText>> = Object.freeze({
  W: { en: 'White', zh: '白' },
  Y: { en: 'Yellow', zh: '黄' },
  R: { en: 'Red', zh: '红' },
  O: { en: 'Orange', zh: '橙' },
  B: { en: 'Blue', zh: '蓝' },
  G: { en: 'Green', zh: '绿' },
});

export const COLOR_LETTER_TO_FACE: Readonly<Record<ColorLetter, CubeFace>> = Object.freeze({
  W: 'U',
  Y: 'D',
  G: 'F',
  B: 'B',
  O: 'L',
  R: 'R',
});

/**
 * The exact inverse of `COLOR_LETTER_TO_FACE`, so a change to one needs the same change here: G
 * gives F there, and F gives G here.
 */
export const FACE_TO_COLOR_LETTER: Readonly<Record<CubeFace, ColorLetter>> = Object.freeze({
  U: 'W',
  D: 'Y',
  F: 'G',
  B: 'B',
  L: 'O',
  R: 'R',
});

export const DEFAULT_FACE_COLORS: Readonly<Record<CubeFace, string>> = Object.freeze({
  U: '#FFFFFF',
  D: '#FEFE00',
  F: '#00D800',
  B: '#0000F2',
  L: '#FFA100',
  R: '#EE0000',
});

/**
 * Asks for own keys alone, so that an inherited name such as `toString` is refused; so is a
 * lower-case `w`.
 */
export const isColorLetter = (letter: string): letter is ColorLetter => Object.hasOwn(COLOR_NAMES, letter);
