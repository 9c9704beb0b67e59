/** How a sticker is shown while one step of a solve is in view. */

export const FM_REGULAR = 0;
export const FM_DIM = 1;
export const FM_IGNORED = 2;
export const FM_ORIENTED = 3;
export const FM_ORIENTED2 = 4;
export const FM_OUTLINE = 5;

export const FM_FIXED_COLOR: Readonly<Partial<Record<number, string>>> = Object.freeze({
  [FM_IGNORED]: '#666666',
  [FM_ORIENTED]: '#44ddcc',
  [FM_ORIENTED2]: '#fffdaa',
});
/** Half of white would look like an ignored sticker. */
export const FM_DIM_WHITE = '#dddddd';

/** A piece is named by its cell on the solved cube, so that a mask follows the pieces as they move. */
export type StickeringMaskFn = (initial: number, face: number) => number;

/** How much each code shows. */
const PLAINNESS = [5, 2, 1, 3, 3, 4];

/** Each sticker as plainly as the most revealing of the masks shows it. */
export function mergeStickeringMaskFns(
  maskFns: readonly (StickeringMaskFn | undefined)[],
): StickeringMaskFn | undefined {
  const present = maskFns.filter((maskFn) => maskFn !== undefined);
  if (present.length < 2) return present[0];
  return (initial, face) =>
    present
      .map((maskFn) => maskFn(initial, face))
      .reduce((best, code) => (PLAINNESS[code]! > PLAINNESS[best]! ? code : best));
}

export function dimFaceletColor(color: string): string {
  const digits = /^#([\da-f]{6})$/i.exec(color.trim())?.[1];
  if (!digits) return color;
  const rgb = Number.parseInt(digits, 16);
  return rgb === 0xffffff ? FM_DIM_WHITE : `#${((rgb >> 1) & 0x7f7f7f).toString(16).padStart(6, '0')}`;
}

/** For flat drawings. */
export const faceletDisplayColor = (code: number, color: string): string =>
  FM_FIXED_COLOR[code] ?? (code === FM_DIM ? dimFaceletColor(color) : color);
