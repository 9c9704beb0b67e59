/** A twisty puzzle in a few letters: a regular solid and the planes that cut it. "c f 0" is the 2x2x2. */

/** Cube, tetrahedron, octahedron, dodecahedron, icosahedron. */
export const EXPERIMENTAL_PUZZLE_BASE_SHAPES = Object.freeze(['c', 't', 'o', 'd', 'i'] as const);
export const EXPERIMENTAL_PUZZLE_CUT_TYPES = Object.freeze(['f', 'v', 'e'] as const);

export type PuzzleBaseShape = (typeof EXPERIMENTAL_PUZZLE_BASE_SHAPES)[number];
/** Face, vertex or edge. */
export type FeatureKind = (typeof EXPERIMENTAL_PUZZLE_CUT_TYPES)[number];

/** One plane across every axis of its kind. */
export interface PuzzleCut {
  readonly cutType: FeatureKind;
  /** From the centre, where the faces lie at 1. */
  readonly distance: number;
}

export interface PuzzleDescription {
  readonly shape: PuzzleBaseShape;
  readonly cuts: readonly PuzzleCut[];
}

export function parsePuzzleDescription(text: string): PuzzleDescription | undefined {
  const words = text.split(' ').filter(Boolean);
  const shape = EXPERIMENTAL_PUZZLE_BASE_SHAPES.find((letter) => letter === words[0]);
  if (!shape || words.length % 2 === 0) return undefined;
  const cuts: PuzzleCut[] = [];
  for (let i = 1; i < words.length; i += 2) {
    const cutType = EXPERIMENTAL_PUZZLE_CUT_TYPES.find((letter) => letter === words[i]);
    const distance = Number.parseFloat(words[i + 1]!);
    if (!cutType || !Number.isFinite(distance)) return undefined;
    cuts.push({ cutType, distance });
  }
  return { shape, cuts };
}
