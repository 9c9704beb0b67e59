/** The GAN smart timer. */
import { crc16Ccitt } from '../bluetooth/checksums.ts';
import type { TimerDeviceEvent } from '../timer-devices.ts';

export const ganTimerIds = {
  service: '0000fff0-0000-1000-8000-00805f9b34fb',
  notify: '0000fff5-0000-1000-8000-00805f9b34fb',
} as const;

/**
 * The position is the state byte of a frame, so the order must not change: 4 is STOPPED.
 */
export const ganTimerStates = [
  'DISCONNECT',
  'GET_SET',
  'HANDS_OFF',
  'RUNNING',
  'STOPPED',
  'GAN_RESET',
  'HANDS_ON',
  'FINISHED',
] as const;

const littleEndian16 = (bytes: Uint8Array, at: number) => bytes[at]! | (bytes[at + 1]! << 8);

export function decodeGanTimerFrame(frame: Uint8Array): TimerDeviceEvent | undefined {
  if (frame.length < 6 || frame[0] !== 0xfe) return undefined;
  // The checksum leaves out the first two bytes and itself, and is stored low byte first.
  if (crc16Ccitt(frame.subarray(2, -2)) !== littleEndian16(frame, frame.length - 2)) return undefined;
  // A byte above 7 finds no state, and the frame is dropped.
  const state = ganTimerStates[frame[3]!];
  if (state !== 'STOPPED') return state && { state };
  if (frame.length < 10) return undefined;
  // Minutes, seconds, then milliseconds: 1, 23, 0xc8, 0x01 give 60,000 + 23,000 + 456 = 83,456.
  return { state, solveTime: 60_000 * frame[4]! + 1000 * frame[5]! + littleEndian16(frame, 6) };
}
