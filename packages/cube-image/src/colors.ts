/** The colours that pictures know by name or by letter. */

import type { PerFace } from './cube-faces.ts';

export type ColorScheme = PerFace<string>;

export const CUBE_IMAGE_NAMED_COLORS = Object.freeze({
  black: '#000000',
  darkGray: '#404040',
  gray: '#808080',
  silver: '#BFBFBF',
  white: '#FFFFFF',
  yellow: '#FEFE00',
  red: '#EE0000',
  orange: '#FFA100',
  blue: '#0000F2',
  green: '#00D800',
  purple: '#A83DD9',
  pink: '#F33D7B',
  zero: '#1B1B1B',
  forest: '#006600',
  lpink: '#FF99FF',
  cream: '#EEE8AA',
  cyan: '#88DDFF',
  navy: '#3375B2',
  tan: '#885500',
});

const named = CUBE_IMAGE_NAMED_COLORS;

/** A sticker of this colour is not drawn at all. */
export const TRANSPARENT = 'transparent';

export const CUBE_IMAGE_LETTER_COLORS = Object.freeze({
  n: named.black,
  d: named.darkGray,
  l: named.gray,
  s: named.silver,
  w: named.white,
  y: named.yellow,
  r: named.red,
  o: named.orange,
  b: named.blue,
  g: named.green,
  m: named.purple,
  p: named.pink,
  t: TRANSPARENT,
  z: named.zero,
  f: named.forest,
  i: named.lpink,
  e: named.cream,
  c: named.cyan,
  v: named.navy,
  a: named.tan,
});

/** Yellow on top and red in front: the last layer of a solve begun on white. */
export const CUBE_IMAGE_SCHEME: ColorScheme = Object.freeze([
  named.yellow,
  named.green,
  named.red,
  named.white,
  named.blue,
  named.orange,
] as const);

/** By letter or by name. */
export const KNOWN_COLORS: ReadonlyMap<string, string> = new Map(
  Object.entries({ ...CUBE_IMAGE_LETTER_COLORS, ...CUBE_IMAGE_NAMED_COLORS }),
);

/** A colour as a query writes it: three or six hexadecimal digits, a letter or a name. Anything else is grey. */
export function cubeImageColor(value: string): string {
  if (/^(?:[0-9a-f]{3}){1,2}$/i.test(value)) return `#${value}`;
  return KNOWN_COLORS.get(value) ?? named.gray;
}

/** One spelling for each colour, so that colours can be compared. */
export function normalizeCubeImageColor(color: string): string {
  const text = color.trim();
  return (KNOWN_COLORS.get(text) ?? text).toLowerCase().replace(/^#([0-9a-f])([0-9a-f])([0-9a-f])$/, '#$1$1$2$2$3$3');
}

/** "y3r" is "yyyr". A text with a comma is a list of colours, whose digits mean something else. */
export function expandLetterRuns(text: string): string[] {
  if (text.includes(',')) return [...text];
  return [...text.replace(/([a-z])(\d+)/g, (_, letter: string, count: string) => letter.repeat(Number(count)))];
}
