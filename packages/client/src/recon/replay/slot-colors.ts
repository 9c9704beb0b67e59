/** The colours that the labels of crosses and slots name. */
import { type ColorLetter, isColorLetter } from '../../base/cube-colors.ts';

/** The side colours in the order in which they stand round a cross of each colour. */
const neighbourRings: Readonly<Record<ColorLetter, string>> = {
  W: 'GOBR',
  Y: 'GRBO',
  G: 'WRYO',
  B: 'YRWO',
  R: 'GWBY',
  O: 'GYBW',
};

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
