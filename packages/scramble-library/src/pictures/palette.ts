/** The colours of the pictures, read anew for each: a caller may have changed them. */

import type { LibraryProperties } from '../properties.ts';

export const grey = '#888';

export const coloursOf = (properties: LibraryProperties, scheme: string): string[] =>
  properties.getProp(scheme, '').match(/#[\da-f]{3}/gi) ?? [];

/** Gives a face's colour by its letter; any other letter, or none, is grey. */
export type Palette = (letter: string | undefined) => string;

export function paletteOf(properties: LibraryProperties, scheme: string, faceOrder: string): Palette {
  const colours = coloursOf(properties, scheme);
  return (letter) => (letter && colours[faceOrder.indexOf(letter)]) || grey;
}

export const cubePalette = (properties: LibraryProperties): Palette => paletteOf(properties, 'colcube', 'DLBURF');

/** Styles whose values are properties. One that is not set is left out, so that the viewer's default holds. */
export const labelStyle = (properties: LibraryProperties, keys: Record<string, string>): Record<string, string> =>
  Object.fromEntries(
    Object.entries(keys)
      .map(([style, key]) => [style, properties.getProp(key, '')])
      .filter(([, colour]) => colour),
  );
