/** A QiYi cube. */
import { crc16Modbus } from '../../bluetooth/checksums.ts';
import { macToBytes } from '../../bluetooth/mac-address.ts';
import { cubeServices } from '../cube-models.ts';
import { createQiYiCubeCipher } from '../protocols/cube-ciphers.ts';
import { listOf } from '../protocols/frame-fields.ts';
import { buildQiYiCubeFrame } from '../protocols/qiyi-frames.ts';
import { QIYI_NOTIFY } from '../protocols/qiyi-session.ts';
import {
  type MadeMove,
  madeUpKeys,
  SIMULATED_BATTERY,
  SIMULATED_MAC,
  SimulatedCube,
  serviceOf,
} from './simulated-cube.ts';

const FACES = 'LRDUFB';
/**
 * Time goes out in ticks of 1/1.6 ms, high byte first: 1000 ms is 1600 ticks, or 0, 0, 6, 64. As a
 * millisecond is more than one tick, rounding up keeps different whole milliseconds apart.
 */
const ticksOf = (ms: number) => listOf(4, (byte) => (Math.ceil(ms * 1.6) >>> (24 - 8 * byte)) & 0xff);
/**
 * L' is 1, L is 2, R' is 3. Zero is left free for a frame that tells of no move.
 */
const moveCode = ({ face, counterClockwise }: MadeMove) => 2 * FACES.indexOf(face) + (counterClockwise ? 1 : 2);

export class SimulatedQiYiCube extends SimulatedCube {
  readonly services = [serviceOf(cubeServices.qiyi, { [QIYI_NOTIFY]: 'nw' })];
  /** How many of its frames were acknowledged. */
  acknowledged = 0;
  /**
   * Turns go unreported until a greeting with the right address has come.
   */
  private greeted = false;
  private lastToldMs = 0;
  private readonly cipher = createQiYiCubeCipher(madeUpKeys.qiyiCube);

  constructor(name = 'QY-QYSC-S-F19B') {
    super(name);
  }

  receive(_characteristic: string, packet: Uint8Array): void {
    const frame = this.cipher.decrypt(packet)!;
    // The checksum is taken over the frame with its own two bytes included, which gives zero when
    // it is intact. Other packets are dropped without an answer.
    if (frame[0] !== 0xfe || crc16Modbus(frame.subarray(0, frame[1])) !== 0) return;
    const command = frame.subarray(2, frame[1]! - 2);
    // The length is tested before the opcode, so a five-byte command counts as an acknowledgement
    // whatever it begins with.
    if (command.length === 5) this.acknowledged++;
    else if (command[0] === 4) {
      // Two colours per byte, the even facelet in the low half, just as `send` packs them.
      this.facelets = listOf(54, (facelet) => FACES[(command[5 + (facelet >> 1)]! >> (4 * (facelet & 1))) & 15]).join(
        '',
      );
      this.send(4, this.clock);
    } else if (String(command.slice(11).reverse()) === String(macToBytes(SIMULATED_MAC))) {
      // Reached when the bytes from 11 on are the address in reverse order.
      this.greeted = true;
      this.send(2, this.clock);
    }
  }

  protected override get clock(): number {
    // A move is always later than the last state that was told.
    return Math.max(super.clock, this.lastToldMs + 1);
  }

  /**
   * Up to eleven earlier moves follow the current one, each as four bytes of time and a code, so a
   * later frame can fill a gap.
   */
  protected reportMove(move: MadeMove): void {
    const history = this.made.slice(1, 12).flatMap((earlier) => [...ticksOf(earlier.ms), moveCode(earlier)]);
    if (this.greeted) this.send(3, move.ms, moveCode(move), history);
  }

  private send(opcode: number, ms: number, code = 0, history: number[] = []): void {
    this.lastToldMs = ms;
    const color = (facelet: number) => FACES.indexOf(this.facelets[facelet]!);
    const state = listOf(27, (pair) => color(2 * pair) | (color(2 * pair + 1) << 4));
    const frame = buildQiYiCubeFrame([opcode, ...ticksOf(ms), ...state, code, SIMULATED_BATTERY, ...history]);
    this.notify(QIYI_NOTIFY, this.cipher.encrypt(frame));
  }
}
