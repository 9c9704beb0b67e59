/** The small pictures of the puzzles that are a shape with cuts: one face, and where the cuts cross it. */
import type { Point } from '../../base/plane-points.ts';
import { type Chord, cutFace, face, pentagon, picture, squareCorners, triangleCorners } from './picture-strokes.ts';

// biome-ignore format: one puzzle a row
const faces: readonly (readonly [name: string, corners: readonly Point[], chords: Chord[]])[] = [
  ['astrominx', triangleCorners, [[0.33, 1.67], [0.67, 1.33]]],
  ['bigchop', pentagon, [[0, 2.5]]],
  ['superz', squareCorners, [[0.5, 1.5], [0.5, 2.5]]],
  ['cube3dino', squareCorners, [[0, 2], [0.67, 2.33]]],
  ['dogic', triangleCorners, [[0.5, 1.5]]],
  ['octahedron4', triangleCorners, [[0.5, 1.5]]],
  ['dinoskewb', squareCorners, [[0, 2], [0.5, 1.5]]],
  ['lattice', squareCorners, [[0, 2], [0.5, 1.5]]],
  ['hyperx', squareCorners, [[0.26, 1.74], [0.5, 2.5], [0.74, 1.26]]],
  ['latticex', squareCorners, [[0, 2], [0.5, 1.5], [0.5, 2.5]]],
  ['masterbrilic', pentagon, [[0.28, 2.72], [0.72, 2.28]]],
  ['masterftov2', triangleCorners, [[0.3, 1.7], [0.5, 1.5], [0.7, 1.3]]],
  ['quadx', squareCorners, [[0.33, 1.67], [0.67, 2.33]]],
  ['dinoocta', triangleCorners, [[0.25, 1.75], [0.75, 1.25]]],
  ['fto5', triangleCorners, [[0.2, 1.8], [0.4, 1.6], [0.6, 1.4], [0.8, 1.2]]],
  ['eto', triangleCorners, [[0.5, 1.25], [0.5, 1.5], [0.75, 1.5]]],
  ['radiocrystal', triangleCorners, [[0.13, 1.54], [0.46, 1.87], [0.87, 1.13]]],
  ['cube3skewb', squareCorners, [[0.5, 1.5], [0.67, 2.33]]],
  ['heliskewb', squareCorners, [[0.5, 1.5], [0.5, 2.5]]],
  ['comboctahedron', triangleCorners, [[0.33, 1.67], [0.67, 1.33]]],
  ['circoradiolarian', triangleCorners, [[0.33, 1.67], [0.67, 1.21], [0.79, 1.33]]],
  ['icosababyface', triangleCorners, []],
  ['cube3heli', squareCorners, [[0.5, 1.5], [0.5, 2.5], [0.67, 2.33]]],
];

/**
 * The names in the table have to differ, since a later entry of a Map replaces an earlier one with
 * the same key.
 */
export const PUZZLE_ICONS: ReadonlyMap<string, string> = new Map([
  ...faces.map(([name, corners, chords]) => {
    // More chords need thinner lines: none gives 1.75, one gives 1.5 and the four of 'fto5' give
    // 0.75. Seven would bring the width to 0, so a row has to stay below that.
    const width = 1.75 - 0.25 * chords.length;
    // Each chord is repeated from every corner: [0, 2.5] on the pentagon of 'bigchop' draws five
    // lines, from a corner to the middle of the opposite edge. Without chords only the outline
    // remains. The const assertion keeps the pair a tuple, as the Map constructor's type needs.
    return [`puzzle-${name}`, picture(cutFace(corners, ...chords), { width })] as const;
  }),
  ['puzzle-custom', picture(`${face}M12 8v8M8 12h8`)],
]);
