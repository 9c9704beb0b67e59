/** The sets of colours that a solver may start on: one, an opposite pair, the four around a pair, or all six. */

import { COLOR_LETTER_TO_FACE, type ColorLetter, DEFAULT_FACE_COLORS } from '../../base/cube-colors.ts';
import { isText } from '../../base/value-checks.ts';

export type ColorSubsetMode = 'dual' | 'cn' | 'single' | 'quad';

export interface ColorSubset {
  readonly colors: readonly ColorLetter[];
  /** Within its mode; four colours go by the pair they leave out. */
  readonly id: string;
  readonly key: string;
  readonly mode: ColorSubsetMode;
}

export const COLOR_LETTERS: readonly ColorLetter[] = ['B', 'G', 'O', 'R', 'W', 'Y'];
export const SINGLE_COLOR_ORDER: readonly ColorLetter[] = ['W', 'Y', 'G', 'B', 'R', 'O'];
export const DUAL_COLOR_PAIRS: readonly (readonly ColorLetter[])[] = [
  ['W', 'Y'],
  ['B', 'G'],
  ['O', 'R'],
];
export const COLOR_SUBSET_MODES: readonly ColorSubsetMode[] = ['dual', 'cn', 'single', 'quad'];

export const COLOR_HEX = Object.fromEntries(
  COLOR_LETTERS.map((letter) => [letter, DEFAULT_FACE_COLORS[COLOR_LETTER_TO_FACE[letter]]]),
) as Readonly<Record<ColorLetter, string>>;

export const colorKey = (colors: Iterable<string>): string => [...colors].sort().join('');

export function listColorSubsets(mode: ColorSubsetMode): ColorSubset[] {
  const subset = (id: string, colors: readonly ColorLetter[]) => ({ colors, id, key: colorKey(colors), mode });
  if (mode === 'cn') return [subset('cn', COLOR_LETTERS)];
  if (mode === 'single') return SINGLE_COLOR_ORDER.map((letter) => subset(letter, [letter]));
  return DUAL_COLOR_PAIRS.map((pair) =>
    subset(pair.join(''), mode === 'dual' ? pair : COLOR_LETTERS.filter((letter) => !pair.includes(letter))),
  );
}

export const listAllColorSubsets = (): ColorSubset[] => COLOR_SUBSET_MODES.flatMap(listColorSubsets);

/** All six for anything that names no subset. */
export function resolveColorSubset(value: unknown): ColorSubset {
  const key = colorKey(new Set(isText(value) ? value.toUpperCase().match(/[BGORWY]/g) : []));
  return listAllColorSubsets().find((subset) => subset.key === key) ?? listColorSubsets('cn')[0]!;
}

export const normalizeColorKey = (value: unknown): string => resolveColorSubset(value).key;
