/** How a cube lies in space, as unit quaternions; q and -q are the same orientation. x points to R, y to U and z to F. */

export interface Quaternion {
  readonly w: number;
  readonly x: number;
  readonly y: number;
  readonly z: number;
}

export const IDENTITY_QUAT: Quaternion = Object.freeze({ w: 1, x: 0, y: 0, z: 0 });

export const multiplyQuat = (a: Quaternion, b: Quaternion): Quaternion => ({
  w: a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z,
  x: a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y,
  y: a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
  z: a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w,
});

export const conjugateQuat = ({ w, x, y, z }: Quaternion): Quaternion => ({ w, x: -x, y: -y, z: -z });

/** The identity for what has no direction. */
export function normalizeQuat({ w, x, y, z }: Quaternion): Quaternion {
  const length = Math.hypot(w, x, y, z);
  if (!Number.isFinite(length) || length < 1e-9) return IDENTITY_QUAT;
  return { w: w / length, x: x / length, y: y / length, z: z / length };
}

const turnBetween = (a: Quaternion, b: Quaternion) => multiplyQuat(conjugateQuat(normalizeQuat(a)), normalizeQuat(b));

/** From 0 to π. */
export function quatAngle(a: Quaternion, b: Quaternion): number {
  const { w, x, y, z } = turnBetween(a, b);
  return 2 * Math.atan2(Math.hypot(x, y, z), Math.abs(w));
}

/** Along the shorter arc. */
export function slerpQuat(a: Quaternion, b: Quaternion, part: number): Quaternion {
  const { w, x, y, z } = turnBetween(a, b);
  const sine = Math.hypot(x, y, z);
  const half = part * Math.atan2(sine, Math.abs(w));
  const along = sine === 0 ? 0 : (w < 0 ? -1 : 1) * (Math.sin(half) / sine);
  return multiplyQuat(normalizeQuat(a), { w: Math.cos(half), x: x * along, y: y * along, z: z * along });
}

/** Comes 63 % of the way in each `tauMs`, however the time is cut into frames. */
export function smoothQuat(previous: Quaternion, target: Quaternion, dtMs: number, tauMs = 40): Quaternion {
  if (!(dtMs > 0)) return normalizeQuat(previous);
  return tauMs > 0 ? slerpQuat(previous, target, 1 - Math.exp(-dtMs / tauMs)) : normalizeQuat(target);
}

/** Nothing for a word that is no rotation. */
export function rotationTokenQuat(token: string): Quaternion | undefined {
  const [, axis, double, prime] = /^([xyz])(2)?(')?$/.exec(token) ?? [];
  if (!axis) return undefined;
  const half = ((double ? 2 : 1) * (prime ? -1 : 1) * Math.PI) / 4;
  return { w: Math.cos(half), x: 0, y: 0, z: 0, [axis]: Math.sin(half) };
}

/** What takes back all the rotations of a text; its other words don't count. */
export function inverseRotationQuat(text: string): Quaternion {
  const rotations = text.split(/\s+/).flatMap((word) => rotationTokenQuat(word) ?? []);
  return rotations.reduce((inverse, rotation) => multiplyQuat(conjugateQuat(rotation), inverse), IDENTITY_QUAT);
}
