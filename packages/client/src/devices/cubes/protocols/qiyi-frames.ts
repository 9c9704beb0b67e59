/** The decrypted frames of QiYi cubes. Each move comes with the whole state and up to eleven of its neighbours in time. */
import type { FaceletString } from '../../../puzzles/cube/facelet-cube.ts';
import { normalizeQuat, type Quaternion } from '../../../puzzles/cube/quaternions.ts';
import { AES_BLOCK } from '../../bluetooth/aes.ts';
import { crc16Modbus } from '../../bluetooth/checksums.ts';
import type { TimedMove } from '../smart-cube-driver.ts';
import { batteryLevel, faceletsOfColors, listOf, padded, quarterTurn, viewOf } from './frame-fields.ts';

export const qiyiOpcodes = Object.freeze({ state: 2, move: 3, reset: 4 });

const FACES = 'LRDUFB';
const TICKS_PER_MS = 1.6;
const SHORTEST_FRAME = 38;
const MOST_HISTORY = 11;

export interface QiYiReport {
  moves: TimedMove[];
  /** Made after the state of this frame. */
  futureMoves: TimedMove[];
  opcode?: number;
  /** In the cube's ticks, as is the latest. */
  timestamp?: number;
  latestTimestamp?: number;
  state?: FaceletString | undefined;
  battery?: number | undefined;
  gyro?: Quaternion | undefined;
}

export const decodeQiYiFacelets = (stateBytes: Uint8Array): FaceletString | undefined =>
  faceletsOfColors(
    FACES,
    listOf(54, (facelet) => ((stateBytes[facelet >> 1] ?? 0xff) >> (4 * (facelet & 1))) & 15),
  );

export function decodeQiYiGyroFrame(frame: Uint8Array): Quaternion | undefined {
  if (frame.length < AES_BLOCK || crc16Modbus(frame.subarray(0, AES_BLOCK)) !== 0) return undefined;
  const at = (byte: number) => viewOf(frame).getInt16(byte) / 1000;
  const [x, y, z, w] = [at(6), at(8), at(10), at(12)];
  return Math.hypot(x, y, z, w) < 1e-6 ? undefined : normalizeQuat({ w, x, y, z });
}

/** Those after `since`, oldest first, none twice. */
function movesOf(frame: Uint8Array, since: number): { ticks: number; mv: string }[] {
  const view = viewOf(frame);
  const historyLength = Math.min(MOST_HISTORY, Math.floor((frame[1]! - SHORTEST_FRAME) / 5));
  const history = listOf(historyLength, (entry) => [view.getUint32(36 + 5 * entry), frame[40 + 5 * entry]!] as const);
  const moves: { ticks: number; mv: string }[] = [];
  for (const [ticks, code] of [[view.getUint32(3), frame[34]!] as const, ...history]) {
    const mv = quarterTurn(FACES[(code - 1) >> 1], code & 1);
    if (mv && ticks > since && !moves.some((move) => move.ticks === ticks && move.mv === mv)) moves.push({ ticks, mv });
  }
  return moves.sort((a, b) => a.ticks - b.ticks);
}

/** What is new in a frame to somebody who has heard everything up to the timestamp `since`. */
export function decodeQiYiCubeFrame(frame: Uint8Array, since: number): QiYiReport {
  const report: QiYiReport = { moves: [], futureMoves: [] };
  if (frame.length === 0 || frame.length % AES_BLOCK !== 0) return report;
  if (frame[0] === 0xcc && frame[1] === 0x10) return { ...report, gyro: decodeQiYiGyroFrame(frame) };
  const length = frame[1]!;
  const isFramed = frame[0] === 0xfe && length >= SHORTEST_FRAME && length <= frame.length;
  if (!isFramed || crc16Modbus(frame.subarray(0, length)) !== 0) return report;

  const opcode = frame[2]!;
  const timestamp = viewOf(frame).getUint32(3);
  Object.assign(report, { opcode, timestamp, battery: batteryLevel(frame[35]) });
  if (opcode < qiyiOpcodes.state || opcode > qiyiOpcodes.reset) return report;
  report.latestTimestamp = Math.max(since, timestamp);
  if (timestamp >= since) report.state = decodeQiYiFacelets(frame.subarray(7));
  else if (opcode !== qiyiOpcodes.move) report.battery = undefined;
  for (const { ticks, mv } of opcode === qiyiOpcodes.move ? movesOf(frame, since) : []) {
    (ticks > timestamp ? report.futureMoves : report.moves).push({ mv, ts: Math.trunc(ticks / TICKS_PER_MS) });
    report.latestTimestamp = Math.max(report.latestTimestamp, ticks);
  }
  return report;
}

/** Head, payload and checksum in whole blocks, ready for the cipher. */
export function buildQiYiCubeFrame(payload: readonly number[]): Uint8Array {
  const body = Uint8Array.of(0xfe, payload.length + 4, ...payload);
  const checksum = crc16Modbus(body);
  return padded(Math.ceil((body.length + 2) / AES_BLOCK) * AES_BLOCK, [...body, checksum & 0xff, checksum >> 8]);
}

export function qiyiCubeHello(mac: Uint8Array): number[] {
  if (mac.length !== 6) throw new RangeError('QiYi MAC must contain 6 bytes');
  return [0x00, 0x6b, 0x01, 0x00, 0x00, 0x22, 0x06, 0x00, 0x02, 0x08, 0x00, ...mac.toReversed()];
}

export const qiyiCubeAck = (opcode: number, timestamp: number): number[] => [
  opcode,
  ...listOf(4, (byte) => (timestamp >>> (24 - 8 * byte)) & 0xff),
];

// biome-ignore format: the solved cube, two faces a row, between its head and tail
export const qiyiCubeReset: readonly number[] = [
  0x04, 0x17, 0x88, 0x8b, 0x31,
  0x33, 0x33, 0x33, 0x33, 0x13, 0x11, 0x11, 0x11, 0x11,
  0x44, 0x44, 0x44, 0x44, 0x24, 0x22, 0x22, 0x22, 0x22,
  0x00, 0x00, 0x00, 0x00, 0x50, 0x55, 0x55, 0x55, 0x55,
  0x00, 0x00,
];

/** The name ends in the last two bytes of the address; the others are the maker's. */
export function qiyiCubeMacFromName(name: string): string | undefined {
  const digits = /^(?:QY-QYSC|XMD-TornadoV4-i)-.-([\da-f]{2})([\da-f]{2})$/i.exec(name.trim());
  return digits ? `CC:A3:00:00:${digits[1]}:${digits[2]}`.toUpperCase() : undefined;
}
