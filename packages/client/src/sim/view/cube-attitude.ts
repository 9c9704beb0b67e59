/** How a smart cube lies in the hand, from its sensor's readings, smoothed from frame to frame. */
import {
  conjugateQuat,
  inverseRotationQuat,
  multiplyQuat,
  type Quaternion,
  quatAngle,
  smoothQuat,
} from '../../puzzles/cube/quaternions.ts';
import { applySensorBasis, type SensorMounting } from '../../puzzles/cube/sensor-basis.ts';

const QUAT_APPLY_EPSILON = 1e-4;
/** A slice move swings the centres, and the sensor with them, faster than the usual smoothing follows. */
const FAST_SMOOTHING = { tauMs: 20, forMs: 180 };

export function isUsableQuat(quat: Quaternion | null | undefined): quat is Quaternion {
  const length = quat ? Math.hypot(quat.w, quat.x, quat.y, quat.z) : 0;
  return Number.isFinite(length) && length > 1e-6;
}

export class CubeAttitude {
  private takesNextAsReference = false;
  private smoothed: Quaternion | undefined;
  private applied: Quaternion | undefined;
  private fastUntilMs = 0;

  constructor(private reference: Quaternion | undefined) {}

  /** Without a reference, the next reading is it. */
  calibrate(reference: Quaternion | undefined): void {
    this.reference = reference;
    this.takesNextAsReference = !reference;
    this.smoothed = undefined;
    this.calm();
  }

  hurry(): void {
    this.fastUntilMs = performance.now() + FAST_SMOOTHING.forMs;
  }

  calm(): void {
    this.fastUntilMs = 0;
  }

  /** A new cube is on show, which has no attitude yet. */
  forgetApplied(): void {
    this.applied = undefined;
  }

  /** Nothing while the cube may stay as it is drawn. `grip`: the rotations by which it is held against the sensor's frame. */
  next(reading: Quaternion, elapsedMs: number, mounting: SensorMounting, grip: string): Quaternion | undefined {
    if (this.takesNextAsReference) this.reference = reading;
    this.takesNextAsReference = false;
    const held = inverseRotationQuat(grip);
    const target = multiplyQuat(
      multiplyQuat(held, applySensorBasis(reading, this.reference, mounting)),
      conjugateQuat(held),
    );
    const tauMs = performance.now() < this.fastUntilMs ? FAST_SMOOTHING.tauMs : undefined;
    this.smoothed = this.smoothed ? smoothQuat(this.smoothed, target, elapsedMs, tauMs) : target;
    if (this.applied && quatAngle(this.applied, this.smoothed) <= QUAT_APPLY_EPSILON) return undefined;
    this.applied = this.smoothed;
    return this.applied;
  }
}
