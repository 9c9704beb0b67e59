/**
 * How the cube lay in the hands during a solve, small enough to be stored with it.
 *
 * The text is base64 of: 71, the frame (1 the sensor's, 2 the scramble's), the count in two bytes; then for each sample
 * the ms since the one before in two bytes, and w, x, y, z as signed bytes. High bytes come first.
 */
import { clamp } from '../../base/value-checks.ts';
import { IDENTITY_QUAT, normalizeQuat, type Quaternion, quatAngle, slerpQuat } from '../../puzzles/cube/quaternions.ts';
import { base64OfBytes, bytesOfBase64 } from '../base64.ts';

export interface GyroSample {
  /** From the start of timing. */
  readonly tMs: number;
  readonly q: Quaternion;
  /** Measured from the solving position, in the cube's axes; otherwise as the sensor gave it. */
  readonly frame?: 'scramble';
}

export type GyroTrack = string;

const MAGIC = 71;
const SENSOR_FRAME = 1;
const SCRAMBLE_FRAME = 2;
const HEADER_BYTES = 4;
const SAMPLE_BYTES = 6;
const MAX_SAMPLES = 4000;
const MAX_DELTA_MS = 65_535;
const SMALLEST_TURN_RAD = (4 * Math.PI) / 180;

/** Keeps the samples that tell something new. */
export class GyroSampleBuffer {
  private samples: GyroSample[] = [];

  push(q: Quaternion, tMs: number): boolean {
    const last = this.samples.at(-1);
    if (!Number.isFinite(tMs) || tMs < (last?.tMs ?? 0) || this.samples.length >= MAX_SAMPLES) return false;
    if (last && quatAngle(last.q, q) < SMALLEST_TURN_RAD && tMs - last.tMs < MAX_DELTA_MS) return false;
    this.samples.push({ tMs, q: normalizeQuat(q) });
    return true;
  }

  take(): GyroSample[] {
    const { samples } = this;
    this.reset();
    return samples;
  }

  reset(): void {
    this.samples = [];
  }
}

export function encodeGyroTrack(samples: readonly GyroSample[], frame?: 'scramble'): GyroTrack | undefined {
  const kept = samples.slice(0, MAX_SAMPLES);
  if (kept.length === 0) return undefined;
  const view = new DataView(new ArrayBuffer(HEADER_BYTES + SAMPLE_BYTES * kept.length));
  view.setUint8(0, MAGIC);
  view.setUint8(1, (frame ?? kept[0]!.frame) ? SCRAMBLE_FRAME : SENSOR_FRAME);
  view.setUint16(2, kept.length);
  let writtenMs = 0;
  kept.forEach(({ tMs, q }, index) => {
    const at = HEADER_BYTES + SAMPLE_BYTES * index;
    const delta = clamp(Math.round(tMs - writtenMs), 0, MAX_DELTA_MS);
    writtenMs += delta;
    view.setUint16(at, delta);
    for (const [place, part] of [q.w, q.x, q.y, q.z].entries())
      view.setInt8(at + 2 + place, clamp(Math.round(part * 127), -127, 127));
  });
  return base64OfBytes(new Uint8Array(view.buffer));
}

/** No samples for a text with any fault. */
export function decodeGyroTrack(track: GyroTrack | undefined): GyroSample[] {
  const bytes = bytesOfBase64(track ?? '');
  if (!bytes || bytes.length < HEADER_BYTES || bytes[0] !== MAGIC) return [];
  const view = new DataView(bytes.buffer);
  const [frame, count] = [view.getUint8(1), view.getUint16(2)];
  if (frame !== SENSOR_FRAME && frame !== SCRAMBLE_FRAME) return [];
  if (bytes.length < HEADER_BYTES + SAMPLE_BYTES * count) return [];
  let tMs = 0;
  return Array.from({ length: count }, (_, index) => {
    const at = HEADER_BYTES + SAMPLE_BYTES * index;
    const part = (place: number) => view.getInt8(at + 2 + place) / 127;
    tMs += view.getUint16(at);
    const q = normalizeQuat({ w: part(0), x: part(1), y: part(2), z: part(3) });
    return frame === SCRAMBLE_FRAME ? { tMs, q, frame: 'scramble' } : { tMs, q };
  });
}

/** The orientation at any time, between the samples too. */
export function sampleQuaternionTrack(samples: readonly GyroSample[], tMs: number): Quaternion {
  let [low, high] = [0, samples.length - 1];
  if (high < 0) return IDENTITY_QUAT;
  if (tMs <= samples[low]!.tMs) return samples[low]!.q;
  if (tMs >= samples[high]!.tMs) return samples[high]!.q;
  while (high - low > 1) {
    const middle = (low + high) >> 1;
    if (samples[middle]!.tMs <= tMs) low = middle;
    else high = middle;
  }
  const [before, after] = [samples[low]!, samples[high]!];
  return slerpQuat(before.q, after.q, (tMs - before.tMs) / (after.tMs - before.tMs));
}
