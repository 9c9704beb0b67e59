/** How a generated puzzle is held for the viewer. The display's y axis points up, the geometry's own points down. */
import type { DisplayDirection, PuzzleOrientation } from './geometry-options.ts';
import { Quat } from './quat.ts';
import { defaultOrientations } from './shape-defaults.ts';
import type { Solid } from './solid.ts';

export const toDisplay = ({ b, c, d }: Quat, scale = 1): [x: number, y: number, z: number] => [
  b / scale,
  -c / scale,
  d / scale,
];

export const fromDisplay = ([x, y, z]: DisplayDirection, scale = 1): Quat =>
  new Quat(0, x * scale, -y * scale, z * scale);

/** The faces in the name may stand in any order. */
export function featureDirection(solid: Solid, name: string): Quat | undefined {
  const grip = solid.swizzler.unswizzle(name);
  return solid.geometryNormals.find(([, featureName]) => featureName === grip)?.[0];
}

export function orientationRotation(solid: Solid, orientation: PuzzleOrientation): Quat {
  const [first, second] = orientation.map(([name]) => {
    const direction = featureDirection(solid, name);
    if (!direction) throw new Error(`Could not find feature ${name}`);
    return direction;
  });
  const up = fromDisplay(orientation[0][1]).normalize();
  const raise = first!.pointrotation(up);
  const from = second!.rotatepoint(raise).unproject(up).normalize();
  const to = fromDisplay(orientation[1][1]).normalize().unproject(up).normalize();
  // Between opposite directions any half turn would do, but only the one about `up` keeps the first feature in place.
  const spin = from.isNear(to.smul(-1)) ? up : from.pointrotation(to);
  return spin.mul(raise);
}

export function initialRotation(solid: Solid): Quat {
  const { options, baseFaceCount } = solid;
  const orientation =
    options.puzzleOrientation ?? options.puzzleOrientations?.[baseFaceCount] ?? defaultOrientations()[baseFaceCount];
  if (!orientation) throw new Error('No default orientation?');
  return orientationRotation(solid, orientation);
}
