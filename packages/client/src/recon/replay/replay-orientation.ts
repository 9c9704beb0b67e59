/** How the cube of a replay lies at each moment. */
import { conjugateQuat, type Quaternion } from '../../puzzles/cube/quaternions.ts';
import { type SensorBasisName, sensorBasisForBrand } from '../../puzzles/cube/sensor-basis.ts';
import type { MoveRecord } from '../../records/timer-records.ts';
import type { EmittedRotation } from '../analysis/analysis-results.ts';
import { displayRotationEvents, orientationAtTime } from '../gyro/display-rotations.ts';
import { composeRotationsUntil } from '../gyro/rotation-events.ts';
import { type GyroSample, sampleQuaternionTrack } from '../recording/gyro-track.ts';

export interface OrientationInputs {
  readonly samples: readonly GyroSample[];
  /** The sensor's readings are wanted as they came. */
  readonly followsGyro: boolean;
  readonly moves: readonly MoveRecord[];
  readonly rotations: readonly EmittedRotation[] | undefined;
  readonly viewRotation: string;
  readonly deviceModel: string | undefined;
}

export interface ReplayOrientation {
  at(ms: number): Quaternion;
  /** Rotations that are no part of `at`. */
  readonly pose: string;
  readonly sensorBasis: SensorBasisName;
}

export function replayOrientation(inputs: OrientationInputs): ReplayOrientation {
  const { samples, moves, rotations = [], viewRotation, deviceModel } = inputs;
  const inScrambleFrame = samples[0]?.frame === 'scramble';
  if (inputs.followsGyro && samples.length > 0) {
    const sensorBasis = inScrambleFrame ? 'identity' : sensorBasisForBrand(deviceModel);
    return { at: (ms) => sampleQuaternionTrack(samples, ms), pose: '', sensorBasis };
  }
  if (inScrambleFrame) {
    const track = displayRotationEvents(samples, { brand: deviceModel, moves });
    return { at: (ms) => orientationAtTime(track, viewRotation, ms), pose: '', sensorBasis: 'identity' };
  }
  // The tokens' quaternions turn against the hands, and the cube is to turn as the reconstruction reads.
  const at = (ms: number) => conjugateQuat(composeRotationsUntil(rotations, ms));
  return { at, pose: viewRotation, sensorBasis: 'identity' };
}
