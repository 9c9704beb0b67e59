/** What the QiYi timer and adapter say and hear: numbered frames, enciphered and sent a block to a packet. */
import { AES_BLOCK, aesEcbDecrypt, aesEncryptBlock } from '../bluetooth/aes.ts';
import { crc16Modbus } from '../bluetooth/checksums.ts';
import { macToBytes, normalizeMac } from '../bluetooth/mac-address.ts';
import type { TimerDeviceEvent } from '../timer-devices.ts';

/**
 * Two 32-bit numbers, the command and the data length: 4 + 4 + 2 + 2 bytes. The checksum adds two
 * more at the end.
 */
const HEADER = 12;
const LEAST_FRAME = HEADER + 2;

export const QIYI_HELLO = 0x0001;
/** Events of the timer, and their acknowledgements. */
export const QIYI_EVENT = 0x1003;

/**
 * The index is the state byte of an event, so the order is fixed.
 */
export const qiyiTimerStates = [
  'IDLE',
  'INSPECTION',
  'GET_SET',
  'RUNNING',
  'FINISHED',
  'STOPPED',
  'DISCONNECT',
] as const;

export interface QiYiTimerFrame {
  readonly sendSN: number;
  readonly ackSN: number;
  readonly cmd: number;
  readonly data: Uint8Array;
}

/**
 * The offset matters: a subarray shares its buffer, and without it the view would read from the
 * start of that buffer.
 */
const viewOf = (bytes: Uint8Array) => new DataView(bytes.buffer, bytes.byteOffset, bytes.length);

export function buildQiYiTimerFrame(sendSN: number, ackSN: number, cmd: number, data: ArrayLike<number>): Uint8Array {
  const frame = new Uint8Array(LEAST_FRAME + data.length);
  const view = viewOf(frame);
  view.setUint32(0, sendSN);
  view.setUint32(4, ackSN);
  view.setUint16(8, cmd);
  view.setUint16(10, data.length);
  frame.set(data, HEADER);
  view.setUint16(HEADER + data.length, crc16Modbus(frame.subarray(0, -2)));
  return frame;
}

export function parseQiYiTimerFrame(frame: Uint8Array): QiYiTimerFrame | undefined {
  if (frame.length < LEAST_FRAME) return undefined;
  const view = viewOf(frame);
  const end = HEADER + view.getUint16(10);
  // The length is tested first, because getUint16 throws past the end. Bytes after the checksum
  // are ignored.
  if (frame.length < end + 2 || crc16Modbus(frame.subarray(0, end)) !== view.getUint16(end)) return undefined;
  return {
    sendSN: view.getUint32(0),
    ackSN: view.getUint32(4),
    cmd: view.getUint16(8),
    data: frame.slice(HEADER, end),
  };
}

export function encryptQiYiTimerPackets(
  sendSN: number,
  ackSN: number,
  cmd: number,
  data: ArrayLike<number>,
  keySchedule: Uint8Array,
): Uint8Array[] {
  const frame = buildQiYiTimerFrame(sendSN, ackSN, cmd, data);
  // A greeting has 17 data bytes, so its frame has 31 and goes out as two packets, of 20 and 17
  // bytes.
  return Array.from({ length: Math.ceil(frame.length / AES_BLOCK) }, (_, index) => {
    // The last block is filled up with ones, which the length in the first packet lets the
    // receiver cut off.
    const block = new Uint8Array(AES_BLOCK).fill(1);
    block.set(frame.subarray(index * AES_BLOCK, (index + 1) * AES_BLOCK));
    const head = index === 0 ? [0, frame.length + 2, 0x40, 0] : [index];
    return Uint8Array.of(...head, ...aesEncryptBlock(block, keySchedule));
  });
}

/** Joins packets to frames. One that is out of turn or misshapen drops the frame in progress. */
export function createQiYiTimerReassembler(keySchedule: Uint8Array) {
  let expected = 0;
  let frameLength = 0;
  let collected: number[] = [];

  // Returns undefined so that push can drop a frame and answer in one step. With expected back at
  // 0, later packets are refused until a new first one comes.
  function reset(): undefined {
    expected = 0;
    collected = [];
  }

  function push(packet: Uint8Array): Uint8Array | undefined {
    const index = packet[0];
    if (index === undefined) return undefined;
    if (index === 0) {
      reset();
      frameLength = (packet[1] ?? 0) - 2;
    }
    const payload = packet.subarray(index === 0 ? 4 : 1);
    const isWhole = payload.length > 0 && payload.length % AES_BLOCK === 0;
    // Also refuses a repeated packet, and a first one whose length leaves no room for header and
    // checksum.
    if (index !== expected || frameLength < LEAST_FRAME || !isWhole) return reset();
    collected.push(...aesEcbDecrypt(payload, keySchedule));
    expected++;
    if (collected.length < frameLength) return undefined;
    // For a frame of 31 bytes, two blocks give 32, and the padding byte is cut off here.
    const frame = Uint8Array.from(collected).subarray(0, frameLength);
    reset();
    return frame;
  }

  return { push, reset };
}

/**
 * Only a result (1, 1) needs an acknowledgement; a state report (4, 4) has its state in byte 4 and
 * its time in bytes 5 to 8. Data too short for its kind gives undefined.
 */
export function decodeQiYiTimerEvent(data: Uint8Array): { event: TimerDeviceEvent; needsAck: boolean } | undefined {
  const view = viewOf(data);
  if (data[0] === 1 && data[1] === 1 && data.length >= 16)
    return {
      event: { state: 'STOPPED', solveTime: view.getUint32(8), inspectTime: view.getUint32(12) },
      needsAck: true,
    };
  const state = data[0] === 4 && data[1] === 4 && data.length >= 9 && qiyiTimerStates[data[4]!];
  return state ? { event: { state, solveTime: view.getUint32(5) }, needsAck: false } : undefined;
}

/**
 * The address goes last byte first. Without a valid one there is no greeting.
 */
export const buildQiYiTimerHello = (mac: string | undefined): Uint8Array | undefined =>
  normalizeMac(mac)
    ? Uint8Array.of(0, 0, 0, 0, 0, 0x21, 0x08, 0, 0x01, 0x05, 0x5a, ...macToBytes(mac).reverse())
    : undefined;
