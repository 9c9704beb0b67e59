/** A turn is a list of pivots, each with where it starts and where it ends. */
import { MathUtils, type Object3D, Quaternion, type Vector3 } from 'three';

export interface PivotAnim {
  readonly pivot: Object3D;
  readonly startQuat: Quaternion;
  readonly endQuat: Quaternion;
  readonly axis: Vector3;
  readonly angle: number;
  /** Only for a pivot that stands away from the middle. */
  readonly startPos?: Vector3;
  readonly endPos?: Vector3;
}

export const rotationAbout = (axis: Vector3, angle: number): Quaternion =>
  new Quaternion().setFromAxisAngle(axis, angle);

export function makePivotAnim(
  pivot: Object3D,
  rotation: Quaternion,
  axis: Vector3,
  angle: number,
  withPosition = false,
): PivotAnim {
  const startQuat = pivot.quaternion.clone();
  const anim = { pivot, startQuat, endQuat: rotation.clone().multiply(startQuat).normalize(), axis, angle };
  if (!withPosition) return anim;
  return { ...anim, startPos: pivot.position.clone(), endPos: pivot.position.clone().applyQuaternion(rotation) };
}

export function turnPivots(
  pivots: readonly Object3D[],
  axis: Vector3,
  angle: number,
  withPosition = false,
): PivotAnim[] {
  const rotation = rotationAbout(axis, angle);
  return pivots.map((pivot) => makePivotAnim(pivot, rotation, axis, angle, withPosition));
}

const partway = new Quaternion();

export function applyPivotAnims(anims: readonly PivotAnim[], progress: number): void {
  if (!Number.isFinite(progress)) return;
  for (const { pivot, startQuat, startPos, axis, angle } of anims) {
    partway.setFromAxisAngle(axis, angle * MathUtils.clamp(progress, 0, 1));
    pivot.quaternion.multiplyQuaternions(partway, startQuat);
    if (startPos) pivot.position.copy(startPos).applyQuaternion(partway);
  }
}

export function landPivotAnims(anims: readonly PivotAnim[]): void {
  for (const { pivot, endQuat, endPos } of anims) {
    pivot.quaternion.copy(endQuat);
    if (endPos) pivot.position.copy(endPos);
  }
}

/** For a turn of all pieces: they go back to where they started, and the model takes the turn over. */
export function foldPivotAnims(anims: readonly PivotAnim[], model: Object3D): void {
  for (const { pivot, startQuat } of anims) pivot.quaternion.copy(startQuat);
  const [first] = anims;
  if (first) model.quaternion.multiply(rotationAbout(first.axis, first.angle)).normalize();
}

/** The index of the direction nearest to the given one; the first of equals. */
export function nearestDirection(directions: readonly Vector3[], to: Vector3): number {
  const closeness = directions.map((direction) => direction.dot(to));
  return closeness.indexOf(Math.max(...closeness));
}
