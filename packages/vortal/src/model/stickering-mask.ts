/** How a viewer draws every facelet of every piece, so that a picture stresses what one step of a method is about. */

/**
 * "regular" is the facelet's own colour, "dim" a darker shade of it, "ignored" a neutral grey; the two kinds of
 * "oriented" are marker colours that show orientation alone, "mystery" is a placeholder.
 */
export type FaceletKind =
  'regular' | 'dim' | 'ignored' | 'oriented' | 'experimentalOriented2' | 'invisible' | 'mystery';

export interface FaceletMask {
  mask: FaceletKind;
  /** For the hint image that shows the hidden sides; as `mask` when absent. */
  hintMask?: FaceletKind | undefined;
}

export interface PieceMask {
  /** In orientation order, the primary facelet first. */
  readonly facelets: readonly (FaceletKind | FaceletMask | null | undefined)[];
}

export interface StickeringMask {
  readonly orbits: Readonly<Record<string, { readonly pieces: readonly (PieceMask | null | undefined)[] }>>;
  /** "picture" draws the whole puzzle as a picture. */
  readonly specialBehaviour?: 'picture';
}

const facelets = (primary: FaceletKind, others: FaceletKind): PieceMask => ({
  facelets: [primary, others, others, others, others],
});

const presets = {
  Regular: facelets('regular', 'regular'),
  Ignored: facelets('ignored', 'ignored'),
  OrientationStickers: facelets('oriented', 'oriented'),
  IgnoreNonPrimary: facelets('regular', 'ignored'),
  Invisible: facelets('invisible', 'invisible'),
  PermuteNonPrimary: facelets('dim', 'regular'),
  Dim: facelets('dim', 'dim'),
  Ignoriented: facelets('dim', 'ignored'),
  OrientationWithoutPermutation: facelets('oriented', 'ignored'),
  ExperimentalOrientationWithoutPermutation2: facelets('experimentalOriented2', 'ignored'),
  Mystery: facelets('mystery', 'mystery'),
} as const;

export type PiecePreset = keyof typeof presets;

/** One record serves every piece with the preset. */
export const stickeringMaskPreset = (preset: PiecePreset): PieceMask => presets[preset];

export function faceletStickering(
  mask: StickeringMask,
  orbitName: string,
  pieceIndex: number,
  faceletIndex: number,
  hint: boolean,
): FaceletKind {
  const orbit = Object.hasOwn(mask.orbits, orbitName) ? mask.orbits[orbitName] : undefined;
  const facelet = orbit?.pieces[pieceIndex]?.facelets?.[faceletIndex];
  if (!facelet) return 'regular';
  if (typeof facelet === 'string') return facelet;
  return (hint && facelet.hintMask) || facelet.mask;
}
