/** A smart cube's sensor reports in axes of its own. Its basis is the turn from those to the cube's. */
import { conjugateQuat, IDENTITY_QUAT, multiplyQuat, normalizeQuat, type Quaternion } from './quaternions.ts';

const c = Math.SQRT1_2;

export const SENSOR_BASES = Object.freeze({
  identity: IDENTITY_QUAT,
  swapXY: { w: 0, x: c, y: c, z: 0 },
  swapXZ: { w: 0, x: c, y: 0, z: c },
  swapYZ: { w: 0, x: 0, y: c, z: c },
  negX: { w: 0, x: 1, y: 0, z: 0 },
  negY: { w: 0, x: 0, y: 1, z: 0 },
  negZ: { w: 0, x: 0, y: 0, z: 1 },
  rotX90: { w: c, x: c, y: 0, z: 0 },
  rotY90: { w: c, x: 0, y: c, z: 0 },
  rotZ90: { w: c, x: 0, y: 0, z: c },
  rotX270: { w: c, x: -c, y: 0, z: 0 },
  rotY270: { w: c, x: 0, y: -c, z: 0 },
  rotZ270: { w: c, x: 0, y: 0, z: -c },
}) satisfies Record<string, Quaternion>;

export type SensorBasisName = keyof typeof SENSOR_BASES;

export interface SensorMounting {
  readonly basis?: SensorBasisName;
  /** It reports every turn the other way round. */
  readonly mirror?: boolean;
}

/** All other models, known or not, have theirs turned about x. */
export const sensorBasisForBrand = (model?: string): SensorBasisName =>
  model === 'qiyi' || model === 'moyu32' ? 'identity' : 'rotX270';

/** A reading in the cube's axes, and measured from the reference if there is one. */
export function applySensorBasis(
  reading: Quaternion,
  reference?: Quaternion,
  { basis = 'identity', mirror }: SensorMounting = {},
): Quaternion {
  const relative = multiplyQuat(conjugateQuat(normalizeQuat(reference ?? IDENTITY_QUAT)), normalizeQuat(reading));
  const turned = multiplyQuat(SENSOR_BASES[basis], mirror ? conjugateQuat(relative) : relative);
  return normalizeQuat(multiplyQuat(turned, conjugateQuat(SENSOR_BASES[basis])));
}
