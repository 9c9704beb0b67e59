/** Bluetooth timers for tests and measurements: the packets that each sends of a solve. */
import { expandAes128Key } from '../bluetooth/aes.ts';
import { crc16Ccitt } from '../bluetooth/checksums.ts';
import { ganTimerStates } from './gan-timer.ts';
import { encryptQiYiTimerPackets, QIYI_EVENT, qiyiTimerStates } from './qiyi-timer-frames.ts';

/**
 * The time goes into the body only for a stop, so in any other state `ms` has no effect.
 */
export function ganFrame(state: (typeof ganTimerStates)[number], ms = 0): Uint8Array {
  // Milliseconds take the last two places, low byte first: 62,345 gives 1, 2, 345 and 1, and
  // `Uint8Array.of` cuts 345 to 0x59.
  const time = [Math.floor(ms / 60_000), Math.floor(ms / 1000) % 60, ms % 1000, (ms % 1000) >> 8];
  const body = Uint8Array.of(1, ganTimerStates.indexOf(state), ...(state === 'STOPPED' ? time : []));
  const crc = crc16Ccitt(body);
  // The length byte counts the body and two checksum bytes, 8 for a stop.
  return Uint8Array.of(0xfe, body.length + 2, ...body, crc, crc >> 8);
}

/** No device has this key. */
export const madeUpKey = new Uint8Array(16).fill(0x2b);
export const madeUpSchedule = expandAes128Key(madeUpKey);

const bigEndian = (value: number) => [24, 16, 8, 0].map((shift) => (value >>> shift) & 0xff);

export class SimulatedQiYiTimer {
  sendSN = 0;
  ackSN = 1;

  state(state: (typeof qiyiTimerStates)[number], ms = 0): Uint8Array[] {
    return this.packets([4, 4, 0, 5, qiyiTimerStates.indexOf(state), ...bigEndian(ms)]);
  }

  stop(ms: number, inspectionMs = 0): Uint8Array[] {
    return this.packets([1, 1, 0, 12, 0, 0, 0, 0, ...bigEndian(ms), ...bigEndian(inspectionMs)]);
  }

  /**
   * The number goes up before it is used, so the first message has 1; `ackSN` stays as the test
   * sets it.
   */
  packets(data: number[], cmd = QIYI_EVENT): Uint8Array[] {
    return encryptQiYiTimerPackets(++this.sendSN, this.ackSN, cmd, data, madeUpSchedule);
  }
}
