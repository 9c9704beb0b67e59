import { defaultColors } from '@tavrinel/vortal/geometry/shape-defaults.ts';

/** Of a solid with so many faces, as the flat pictures have them. */
export const faceColors = (faceCount: number, names: readonly string[]): string[] =>
  names.map((name) => defaultColors()[faceCount]![name]!);
