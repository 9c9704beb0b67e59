/**
 * The 24 ways to hold a cube as quaternions, and the rotation texts that lead to them.
 *
 * A token's quaternion turns counter-clockwise about its axis, so it is the inverse of what hands do for that token.
 * `rotationTokenForQuat` speaks that language; `initialGripRotation` goes by faces, and speaks that of the hands.
 */
import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import type { CubeFace } from '../../base/cube-colors.ts';
import {
  conjugateQuat,
  IDENTITY_QUAT,
  multiplyQuat,
  normalizeQuat,
  type Quaternion,
  quatAngle,
  rotationTokenQuat,
} from '../../puzzles/cube/quaternions.ts';
import { type FaceDestinations, faceMapForRotation } from '../../puzzles/cube/remap-moves.ts';
import { applySensorBasis, SENSOR_BASES, sensorBasisForBrand } from '../../puzzles/cube/sensor-basis.ts';
import type { GyroSample } from '../recording/gyro-track.ts';

const dot = (a: Quaternion, b: Quaternion): number => a.w * b.w + a.x * b.x + a.y * b.y + a.z * b.z;

export const isSameOrientation = (a: Quaternion, b: Quaternion): boolean => quatAngle(a, b) < 0.001;

function allOrientations(): Quaternion[] {
  const found = [IDENTITY_QUAT];
  for (const known of found) {
    for (const generator of [SENSOR_BASES.rotX90, SENSOR_BASES.rotY90]) {
      const next = Object.freeze(normalizeQuat(multiplyQuat(generator, known)));
      if (!found.some((other) => isSameOrientation(other, next))) found.push(next);
    }
  }
  return found;
}

/** The identity comes first. */
export const ORIENTATIONS_24: readonly Quaternion[] = Object.freeze(allOrientations());

export const ROTATION_TOKENS = Object.freeze(
  ['x', "x'", 'x2', 'y', "y'", 'y2', 'z', "z'", 'z2'].map((token) => ({ token, quat: rotationTokenQuat(token)! })),
);

export function orientationIndex(q: Quaternion): number {
  const unit = normalizeQuat(q);
  const closeness = ORIENTATIONS_24.map((orientation) => Math.abs(dot(orientation, unit)));
  return closeness.indexOf(Math.max(...closeness));
}

/** `quat` is the table's own entry, so two can be compared by identity. */
export function nearestOrientation(q: Quaternion): { quat: Quaternion; angleRad: number } {
  const quat = ORIENTATIONS_24[orientationIndex(q)]!;
  return { quat, angleRad: quatAngle(quat, q) };
}

/** Nothing unless it is a turn about one axis. Which way a half turn went is read from the measurement. */
export function rotationTokenForQuat(q: Quaternion, measured = q): string | undefined {
  const found = ROTATION_TOKENS.find(({ quat }) => isSameOrientation(quat, q));
  if (!found?.token.endsWith('2')) return found?.token;
  const along = dot({ ...found.quat, w: 0 }, measured) * (measured.w < 0 ? -1 : 1);
  return along < 0 ? `${found.token}'` : found.token;
}

const FACE_AXES: readonly (readonly [CubeFace, Quaternion])[] = [
  ['U', { w: 0, x: 0, y: 1, z: 0 }],
  ['D', { w: 0, x: 0, y: -1, z: 0 }],
  ['F', { w: 0, x: 0, y: 0, z: 1 }],
  ['B', { w: 0, x: 0, y: 0, z: -1 }],
  ['L', { w: 0, x: -1, y: 0, z: 0 }],
  ['R', { w: 0, x: 1, y: 0, z: 0 }],
];

function faceMapOfQuat(q: Quaternion): FaceDestinations {
  const destinations = FACE_AXES.map(([face, axis]) => {
    const turned = multiplyQuat(multiplyQuat(q, axis), conjugateQuat(q));
    const closeness = FACE_AXES.map(([, other]) => dot(turned, other));
    return [face, FACE_AXES[closeness.indexOf(Math.max(...closeness))]![0]];
  });
  return Object.fromEntries(destinations);
}

const faceMapKey = (faces: FaceDestinations): string => FACE_AXES.map(([face]) => faces[face]).join('');

/** The shortest text for each way to hold the cube, and of those the first in the order of the tokens. */
const ROTATION_BY_FACE_MAP = lazy(() => {
  const tokens = ROTATION_TOKENS.map(({ token }) => token);
  const texts = ['', ...tokens, ...tokens.flatMap((first) => tokens.map((second) => `${first} ${second}`))];
  return new Map(texts.reverse().map((text) => [faceMapKey(faceMapForRotation(text)), text]));
});

/** The rotation that takes each face to where the map says. */
export const rotationForFaceMap = (faces: FaceDestinations): string | undefined =>
  ROTATION_BY_FACE_MAP().get(faceMapKey(faces));

/** How the cube was held when the solve began; nothing when it was held too askew to tell. */
export function initialGripRotation(samples: readonly GyroSample[], model?: string): string | undefined {
  const first = samples[0];
  if (!first) return undefined;
  const basis = first.frame === 'scramble' ? 'identity' : sensorBasisForBrand(model);
  const { quat, angleRad } = nearestOrientation(applySensorBasis(first.q, undefined, { basis }));
  return angleRad > Math.PI / 4 ? undefined : rotationForFaceMap(faceMapOfQuat(quat));
}
