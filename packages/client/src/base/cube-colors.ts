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

/** The side colours in the order in which they stand round a cross of each colour. */
const neighbourRings: Readonly<Record<ColorLetter, string>> = {
  W: 'GOBR',
  Y: 'GRBO',
  G: 'WRYO',
  B: 'YRWO',
  R: 'GWBY',
  O: 'GYBW',
};

export const isColorLetter = (letter: string): letter is ColorLetter => Object.hasOwn(COLOR_NAMES, letter);

/** The one or two colours that a label begins with: "BR" of "BR/F2", none of "Brown". */
export const colorPrefixOf = (label: string): string | undefined => /^[WYGBOR]{1,2}(?=$|[\s/(+])/.exec(label)?.[0];

/** The colour of the first label that names a cross: "Y" of "y xxcross". */
export function parseCrossColor(labels: readonly string[]): ColorLetter | undefined {
  for (const label of labels) {
    const letter = /^([wygbor])\s+x*cross\b/i.exec(label.trim())?.[1]?.toUpperCase();
    if (letter && isColorLetter(letter)) return letter;
  }
  return undefined;
}

/** A slot's two colours in the order in which they stand round the cross. */
export function orderSlotColors(pair: string, cross: ColorLetter | undefined): string {
  const ring = cross ? neighbourRings[cross] : '';
  const [first = '', second = ''] = pair;
  if (pair.length !== 2 || !ring.includes(first) || !ring.includes(second)) return pair;
  return ring.indexOf(first) > ring.indexOf(second) ? second + first : pair;
}
