/** Which face is where after a cube was turned in the hands. */
import type { CubeFace } from '../../base/cube-colors.ts';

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
