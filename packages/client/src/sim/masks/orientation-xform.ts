/** A mask is written for one way of holding the cube. This reads it for another, given as rotations such as "x2 y". */
import { FACE_NORMALS, type Triple } from '../define.ts';

export interface OrientationXform {
  /** The cell at which the mask is read; `last` is the highest coordinate. */
  map(x: number, y: number, z: number, last: number): Triple;
  /** The face on which it is read. */
  readonly facePerm: readonly number[];
}

/** One quarter turn taken back. */
const TURNED_BACK: Readonly<Record<string, (vector: Triple) => Triple>> = {
  x: ([x, y, z]) => [x, -z, y],
  y: ([x, y, z]) => [z, y, -x],
  z: ([x, y, z]) => [-y, x, z],
};

export function orientationXform(orientation = ''): OrientationXform {
  const steps = orientation
    .split(/\s+/)
    .filter((word) => /^[xyz][2']?$/.test(word))
    .flatMap((word) =>
      Array.from({ length: word[1] === '2' ? 2 : word[1] ? 3 : 1 }, () => TURNED_BACK[word.charAt(0)]!),
    );
  const turnBack = (vector: Triple) => steps.reduceRight((turned, step) => step(turned), vector);
  return {
    map(x, y, z, last) {
      const middle = last / 2;
      const turned = turnBack([x - middle, y - middle, z - middle]);
      return [turned[0] + middle, turned[1] + middle, turned[2] + middle];
    },
    facePerm: FACE_NORMALS.map(turnBack).map((turned) =>
      FACE_NORMALS.findIndex((normal) => normal.every((part, axis) => part === turned[axis])),
    ),
  };
}
