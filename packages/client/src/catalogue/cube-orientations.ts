/** The 24 ways to hold a cube, and which events can be trained in several of them. */
import type { CubeFace } from '../base/cube-colors.ts';
import { isTrainingEvent } from './timer-events.ts';

export interface CubeOrientation {
  /** The rotation that leads there from the usual one. */
  readonly value: string;
  /** The faces that are then on top and in front. */
  readonly faces: string;
  readonly label: string;
}

// biome-ignore format: one row a face on top
const rows = [
  ['', 'UF'], ['y', 'UR'], ['y2', 'UB'], ["y'", 'UL'],
  ['z2', 'DF'], ['z2 y', 'DL'], ['z2 y2', 'DB'], ["z2 y'", 'DR'],
  ["z'", 'RF'], ["z' y", 'RD'], ["z' y2", 'RB'], ["z' y'", 'RU'],
  ['z', 'LF'], ['z y', 'LU'], ['z y2', 'LB'], ["z y'", 'LD'],
  ["x'", 'BU'], ["x' y", 'BR'], ["x' y2", 'BD'], ["x' y'", 'BL'],
  ['x', 'FD'], ['x y', 'FR'], ['x y2', 'FU'], ["x y'", 'FL'],
] as const;

/** The first 4 keep the top colour, the first 8 its axis. */
export const COLOR_NEUTRAL_ORIENTATIONS: readonly CubeOrientation[] = Object.freeze(
  rows.map(([value, faces]) => ({ value, faces, label: `(${faces}) ${value}`.trim() })),
);

export const supportsColorNeutralTraining = (event: string): boolean =>
  isTrainingEvent(event) && event !== 'lse' && event !== 'l10p';

/** For each position, the face of the starting orientation that now sits there. */
export type FaceMap = Readonly<Record<CubeFace, CubeFace>>;

export const startingFaceMap: FaceMap = Object.freeze({ U: 'U', D: 'D', F: 'F', B: 'B', R: 'R', L: 'L' });

export type RotationAxis = 'x' | 'y' | 'z';

/** A quarter turn about the axis carries each of these faces to the place of the next. */
const AXIS_FACE_CYCLES: Readonly<Record<RotationAxis, readonly CubeFace[]>> = Object.freeze({
  x: ['F', 'U', 'B', 'D'],
  y: ['F', 'L', 'B', 'R'],
  z: ['U', 'R', 'D', 'L'],
});

/** The cube turned about an axis, by any number of quarters either way. */
export function rotateFaceMap(faces: FaceMap, axis: RotationAxis, quarters: number): FaceMap {
  const cycle = AXIS_FACE_CYCLES[axis];
  const turned = { ...faces };
  cycle.forEach((position, index) => {
    turned[cycle[(index + quarters) & 3]!] = faces[position];
  });
  return turned;
}

/** Words that are no rotations are skipped. */
export function faceMapAfterRotations(rotations: string): FaceMap {
  let faces = startingFaceMap;
  for (const word of rotations.split(/\s+/)) {
    const [, axis, suffix] = /^([xyz])([2']?)$/.exec(word) ?? [];
    if (axis) faces = rotateFaceMap(faces, axis as RotationAxis, suffix === '2' ? 2 : suffix ? 3 : 1);
  }
  return faces;
}
