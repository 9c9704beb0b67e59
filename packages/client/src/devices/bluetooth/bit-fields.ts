/** Fields that ignore byte boundaries. Bit 0 is the most significant bit of the first byte. */
import type { Quaternion } from '../../puzzles/cube/quaternions.ts';

export interface AngularVelocity {
  x: number;
  y: number;
  z: number;
}

/** Unsigned, up to 32 bits; 0 for a field that is not wholly inside. */
export function readBits(bytes: Uint8Array, offset: number, count: number): number {
  if (offset < 0 || offset + count > bytes.length * 8) return 0;
  let value = 0;
  for (let bit = offset; bit < offset + count; bit++) value = value * 2 + ((bytes[bit >> 3]! >> (7 - (bit & 7))) & 1);
  return value;
}

export const bitReader = (bytes: Uint8Array) => (start: number, end: number) => readBits(bytes, start, end - start);

/** Sign and magnitude, as read: the quaternion is not normalised. */
export function readPackedGyro(
  bytes: Uint8Array,
  quaternionOffset: number,
  velocityOffset: number,
): { quaternion: Quaternion; velocity: AngularVelocity } {
  const bits = bitReader(bytes);
  const signed = (start: number, size: number) => (1 - 2 * bits(start, start + 1)) * bits(start + 1, start + size);
  const component = (place: number) => signed(quaternionOffset + 16 * place, 16) / 0x7fff;
  const speed = (place: number) => signed(velocityOffset + 4 * place, 4);
  return {
    quaternion: { w: component(0), x: component(1), y: component(2), z: component(3) },
    velocity: { x: speed(0), y: speed(1), z: speed(2) },
  };
}
