/**
 * Finds the turns of the whole cube in a track of orientations.
 *
 * A track measured from the solving position is believed at once. A sensor's own readings have no known square, so
 * there an orientation counts only when it was held for a while.
 */
import {
  conjugateQuat,
  IDENTITY_QUAT,
  multiplyQuat,
  normalizeQuat,
  type Quaternion,
  quatAngle,
} from '../../puzzles/cube/quaternions.ts';
import { applySensorBasis, sensorBasisForBrand } from '../../puzzles/cube/sensor-basis.ts';
import type { GyroSample } from '../recording/gyro-track.ts';
import { isSameOrientation, nearestOrientation, ROTATION_TOKENS, rotationTokenForQuat } from './cube-orientations.ts';
import type { RotationEvent } from './rotation-events.ts';

export interface RotationDetection {
  /** The cube's model, when the samples are still in the axes of its sensor. */
  readonly brand?: string | undefined;
  /**
   * Believes each sample at once, as for a track measured from the solving position, so `holdMs`
   * has no effect.
   */
  readonly mode?: 'angular';
  /** How near an orientation the cube must come. */
  readonly enterRad?: number;
  /**
   * How long an orientation must last to count. Setting this or `enterRad` also rules out the
   * second, askew pass.
   */
  readonly holdMs?: number;
}

const ENTER_RAD = (35 * Math.PI) / 180;
const HOLD_MS = 120;
/** For a solver who holds the cube so askew that the usual pass finds nothing. */
const ASKEW = { enterRad: Math.PI / 4, holdMs: 500, isFallback: true };

/**
 * The turn since `base`, in the cube's own axes. As `q` is `base` times that turn, a found turn
 * must be multiplied onto `base` from the right.
 */
const seenFrom = (base: Quaternion, q: Quaternion) => normalizeQuat(multiplyQuat(conjugateQuat(base), q));

/**
 * One token when the turn is about one axis, otherwise the first pair in token order whose product
 * is `snapped`. The slice drops the other pairs that would give the same orientation.
 */
function tokensFor(snapped: Quaternion, measured: Quaternion): string[] {
  const single = rotationTokenForQuat(snapped, measured);
  if (single) return [single];
  return ROTATION_TOKENS.flatMap((first) => {
    const second = ROTATION_TOKENS.find(({ quat }) => isSameOrientation(multiplyQuat(first.quat, quat), snapped));
    return second ? [first.token, second.token] : [];
  }).slice(0, 2);
}

/**
 * Needs at least one sample, since the first one sets the base.
 */
function detectAngularRotations(samples: readonly GyroSample[], enterRad: number): RotationEvent[] {
  const events: RotationEvent[] = [];
  let base = normalizeQuat(samples[0]!.q);
  for (const { tMs, q } of samples) {
    const measured = seenFrom(base, q);
    const { quat, angleRad } = nearestOrientation(measured);
    // Comparing by identity works because the table's first entry is `IDENTITY_QUAT` itself.
    if (angleRad > enterRad || quat === IDENTITY_QUAT) continue;
    for (const token of tokensFor(quat, measured)) {
      events.push({ startMs: tMs, tMs, token, angleRad: token.includes('2') ? Math.PI : Math.PI / 2 });
    }
    // The base moves by the exact orientation and not by the measurement, so errors do not add up:
    // after a `y` read at 80° the base stands at 90°, and the same reading is then seen as -10°.
    base = normalizeQuat(multiplyQuat(base, quat));
  }
  return events;
}

/**
 * Follows one candidate orientation at a time and turns it into an event once it has lasted
 * `holdMs`. `base` is the last accepted orientation, and `leftAtMs` the first sample that was away
 * from it.
 */
function detectHeldRotations(samples: readonly GyroSample[], { enterRad, holdMs, isFallback }: typeof ASKEW) {
  const events: RotationEvent[] = [];
  let base = normalizeQuat(samples[0]!.q);
  let candidate: { sinceMs: number; snapped: Quaternion; measured: Quaternion } | undefined;
  let leftAtMs: number | undefined;

  /** `snapped` is nothing between two orientations. */
  function classify({ tMs, q }: GyroSample) {
    const measured = seenFrom(base, q);
    const { quat, angleRad } = nearestOrientation(measured);
    // The askew pass runs only after the usual one found nothing, so whatever came within 35° was
    // already turned down as too brief. Only the band from 35° to 45° is new; the base itself
    // still counts as home.
    const wasJudgedBefore = isFallback && quat !== IDENTITY_QUAT && angleRad <= ENTER_RAD;
    const snapped = angleRad > enterRad || wasJudgedBefore ? undefined : quat;
    leftAtMs = snapped === IDENTITY_QUAT ? undefined : (leftAtMs ?? tMs);
    return { snapped, measured };
  }

  function commit(atMs: number): boolean {
    if (!candidate || atMs - candidate.sinceMs < holdMs) return false;
    const { sinceMs, snapped, measured } = candidate;
    const token = rotationTokenForQuat(snapped, measured) ?? '?';
    // `leftAtMs` is empty when the sample that ends the hold lies back at the old base, because
    // `classify` has just cleared it; the arrival then serves as the start. A turn about no single
    // axis becomes "?" but still moves the base.
    events.push({ startMs: leftAtMs ?? sinceMs, tMs: sinceMs, token, angleRad: quatAngle(IDENTITY_QUAT, snapped) });
    base = normalizeQuat(multiplyQuat(base, snapped));
    leftAtMs = undefined;
    return true;
  }

  for (const sample of samples) {
    const seen = classify(sample);
    if (seen.snapped === candidate?.snapped) continue;
    // A commit moves `base`, so the sample must be read again. With 170° at 100 and -10° at 400,
    // the second looks like home from the old base, but like another half turn once `y2` is
    // accepted.
    const { snapped, measured } = commit(sample.tMs) ? classify(sample) : seen;
    candidate = snapped && snapped !== IDENTITY_QUAT ? { sinceMs: sample.tMs, snapped, measured } : undefined;
  }
  // No later sample can end the last hold. The usual pass accepts it however short it was, while
  // the askew pass still asks for 500 ms up to the last sample.
  commit(isFallback ? samples.at(-1)!.tMs : Infinity);
  return events;
}

export function detectGyroRotations(
  readings: readonly GyroSample[],
  { brand, mode, enterRad, holdMs }: RotationDetection = {},
): RotationEvent[] {
  if (readings.length === 0) return [];
  const basis = brand === undefined ? 'identity' : sensorBasisForBrand(brand);
  const samples = readings.map(({ tMs, q }) => ({ tMs, q: applySensorBasis(q, undefined, { basis }) }));
  if (readings[0]!.frame === 'scramble' || mode === 'angular') {
    // A caller can narrow the 35° limit here but not widen it.
    return detectAngularRotations(samples, Math.min(enterRad ?? ENTER_RAD, ENTER_RAD));
  }
  const usual = { enterRad: enterRad ?? ENTER_RAD, holdMs: holdMs ?? HOLD_MS, isFallback: false };
  const events = detectHeldRotations(samples, usual);
  return events.length > 0 || (enterRad ?? holdMs) !== undefined ? events : detectHeldRotations(samples, ASKEW);
}
