/**
 * Which puzzles are nothing but a shape with cuts, and the width over height of each one's picture. The first screen
 * keeps room for a picture by this alone; the cuts and scrambles in `native-puzzles.ts` arrive when they are wanted.
 */

export const NATIVE_PUZZLE_ASPECTS = Object.freeze({
  superz: 4 / 3,
  cube3dino: 4 / 3,
  dogic: 8 / 5,
  octahedron4: 8 / 5,
  dinoskewb: 4 / 3,
  lattice: 4 / 3,
  hyperx: 4 / 3,
  latticex: 4 / 3,
  masterbrilic: 8 / 5,
  masterftov2: 4 / 3,
  quadx: 4 / 3,
  dinoocta: 4 / 3,
  fto5: 4 / 3,
  eto: 4 / 3,
  radiocrystal: 8 / 5,
  cube3skewb: 4 / 3,
  heliskewb: 4 / 3,
  comboctahedron: 4 / 3,
  circoradiolarian: 8 / 5,
  icosababyface: 8 / 5,
  cube3heli: 4 / 3,
});

export type NativePuzzleId = keyof typeof NATIVE_PUZZLE_ASPECTS;

export const isNativePuzzleId = (value: unknown): value is NativePuzzleId =>
  typeof value === 'string' && Object.hasOwn(NATIVE_PUZZLE_ASPECTS, value);
