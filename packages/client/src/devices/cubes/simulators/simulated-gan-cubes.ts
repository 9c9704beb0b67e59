/** GAN cubes of the three generations. */
import { SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { macToBytes } from '../../bluetooth/mac-address.ts';
import { cubeServices, type GanModel } from '../cube-models.ts';
import { type CubeCipher, createGanCipher } from '../protocols/cube-ciphers.ts';
import { listOf, padded, viewOf } from '../protocols/frame-fields.ts';
import { ganGenerations } from '../protocols/gan-session.ts';
import {
  codeOf,
  type MadeMove,
  madeUpKeys,
  SIMULATED_BATTERY,
  SIMULATED_MAC,
  SimulatedCube,
  serviceOf,
  writeBits,
} from './simulated-cube.ts';

/**
 * The commands that reset a cube must carry these digits in full after their opcode. A prefix
 * match ignores the padding behind them.
 */
const SOLVED_PAYLOAD = '05397700000123456789ab';

abstract class SimulatedGanCube extends SimulatedCube {
  readonly services;
  private readonly cipher: CubeCipher;

  constructor(
    name: string,
    private readonly model: GanModel,
  ) {
    super(name);
    const { notify, write } = ganGenerations[model];
    this.services = [serviceOf(cubeServices[model], { [notify]: 'n', [write]: 'w' })];
    this.cipher = createGanCipher(madeUpKeys, model, macToBytes(SIMULATED_MAC), name);
  }

  /**
   * `is` tests whether the decrypted command begins with the given hex digits, and `command` holds
   * the same bytes for requests with arguments.
   */
  protected abstract obey(is: (hex: string) => boolean, command: Uint8Array): void;

  /**
   * Two digits per byte keep the prefixes aligned: byte 4 becomes "04", so `is('04')` matches it.
   */
  receive(_characteristic: string, packet: Uint8Array): void {
    const command = this.cipher.decrypt(packet)!;
    const digits = [...command].map((byte) => byte.toString(16).padStart(2, '0')).join('');
    this.obey((hex) => digits.startsWith(hex), command);
  }

  protected send(frame: Iterable<number>): void {
    this.notify(ganGenerations[this.model].notify, this.cipher.encrypt(padded(20, frame)));
  }

  /**
   * The four numbers are bit offsets, which differ between generations. Seven corners take 3 bits
   * each for the piece and 2 for the twist, eleven edges 4 and 1. The last corner and the last
   * edge are left out, because on a real cube they follow from the others.
   */
  protected sendState(head: Iterable<number>, corners: number, twists: number, edges: number, flips: number): void {
    const frame = padded(20, head);
    const { cp, co, ep, eo } = this.cubies;
    writeBits(frame, corners, 3, cp.slice(0, 7));
    writeBits(frame, twists, 2, co.slice(0, 7));
    writeBits(frame, edges, 4, ep.slice(0, 11));
    writeBits(frame, flips, 1, eo.slice(0, 11));
    this.send(frame);
  }

  /**
   * Low byte first: a counter of 300 gives 44 and 1.
   */
  protected get counterBytes(): number[] {
    return [this.counter & 0xff, this.counter >> 8];
  }

  /**
   * Seven bytes: the time in four, low byte first, the counter in two, then one bit for the face
   * with bit 6 set for a counterclockwise turn. R' gives 64 + 32 = 96.
   */
  protected moveRecord({ face, counterClockwise, ms }: MadeMove): number[] {
    const time = new Uint8Array(4);
    viewOf(time).setUint32(0, ms, true);
    return [...time, ...this.counterBytes, (Number(counterClockwise) << 6) | (1 << 'DUBFLR'.indexOf(face))];
  }

  /** Length, first counter and entries, for a request that holds them in its bytes 2 and 4. */
  protected history(request: Uint8Array, room: number): number[] {
    // `made` runs from the newest move back, so later steps reach older moves. With counter 258
    // and start 255 the mask gives 3, and entries begin at `made[3]`. A move that is not there
    // becomes 15.
    const start = request[2]!;
    const entry = (step: number) => {
      const move = this.made[(this.counter - start + step) & 0xff];
      return move ? codeOf('DUBFLR', move) : 15;
    };
    // Two entries share a byte, the newer in the high half. `room` is what the 20-byte frame has
    // left after its head: 16 bytes with four before them, or 17 with three.
    const pairs = listOf(Math.min(room, request[4]! >> 1), (pair) => (entry(2 * pair) << 4) | entry(2 * pair + 1));
    return [pairs.length + 1, start, ...pairs];
  }
}

export class SimulatedGanV2Cube extends SimulatedGanCube {
  constructor(name = 'GAN-A0B1') {
    super(name, 'gan-v2');
  }

  protected obey(is: (hex: string) => boolean): void {
    if (is('04')) this.sendState(this.head(4), 12, 33, 47, 91);
    if (is('09')) this.send([0x90, SIMULATED_BATTERY]);
    if (is(`0a${SOLVED_PAYLOAD}`)) this.facelets = SOLVED_FACELETS;
  }

  /**
   * Each frame repeats the last seven moves, newest first, in 5 bits each from bit 12, so the next
   * frame can make up for a lost one.
   */
  protected reportMove(): void {
    const frame = this.head(2);
    writeBits(
      frame,
      12,
      5,
      listOf(7, (age) => codeOf('URFDLB', this.made[age])),
    );
    this.send(frame);
  }

  /**
   * Twelve bits: the type, then the low 8 bits of the counter across the byte border. Type 2 with
   * counter 0xab gives 0x2a, 0xb0.
   */
  private head(type: number): Uint8Array {
    return padded(20, [(type << 4) | ((this.counter >> 4) & 15), (this.counter & 15) << 4]);
  }
}

export class SimulatedGanV3Cube extends SimulatedGanCube {
  constructor(name = 'GAN356 i3') {
    super(name, 'gan-v3');
  }

  protected obey(is: (hex: string) => boolean, command: Uint8Array): void {
    // The head is five bytes long, so the corners start at bit 40.
    if (is('6801')) this.sendState([0x55, 0x02, 14, ...this.counterBytes], 40, 61, 77, 121);
    if (is('6807')) this.send([0x55, 0x10, 1, SIMULATED_BATTERY]);
    if (is('6803')) this.send([0x55, 0x06, ...this.history(command, 16)]);
    if (is(`6805${SOLVED_PAYLOAD}`)) this.facelets = SOLVED_FACELETS;
  }

  protected reportMove(move: MadeMove): void {
    this.send([0x55, 0x01, 7, ...this.moveRecord(move)]);
  }
}

export class SimulatedGanV4Cube extends SimulatedGanCube {
  constructor(name = 'GAN14 ui') {
    super(name, 'gan-v4');
  }

  protected obey(is: (hex: string) => boolean, command: Uint8Array): void {
    // This head is one byte shorter than that of gan-v3, so each offset is 8 bits lower.
    if (is('dd0400ed')) this.sendState([0xed, 14, ...this.counterBytes], 32, 53, 69, 113);
    if (is('dd0400ef')) this.send([0xef, 1, SIMULATED_BATTERY]);
    if (is('d104')) this.send([0xd1, ...this.history(command, 17)]);
    if (is(`d20d${SOLVED_PAYLOAD}`)) this.facelets = SOLVED_FACELETS;
  }

  protected reportMove(move: MadeMove): void {
    this.send([0x01, 7, ...this.moveRecord(move)]);
  }
}
