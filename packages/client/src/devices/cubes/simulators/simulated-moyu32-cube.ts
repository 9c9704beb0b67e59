/** A MoYu cube named "WCU_MY3…". */
import { readBits } from '../../bluetooth/bit-fields.ts';
import { macToBytes } from '../../bluetooth/mac-address.ts';
import { cubeServices } from '../cube-models.ts';
import { createMoYu32Cipher } from '../protocols/cube-ciphers.ts';
import { listOf, padded, viewOf } from '../protocols/frame-fields.ts';
import { MOYU32_NOTIFY, MOYU32_WRITE } from '../protocols/moyu32-session.ts';
import {
  codeOf,
  madeUpKeys,
  SIMULATED_BATTERY,
  SIMULATED_MAC,
  SimulatedCube,
  serviceOf,
  writeBits,
} from './simulated-cube.ts';

/**
 * A colour's index here is its 3-bit code, and `places` walks the faces in the same order.
 */
const FACES = 'FBUDLR';
/** The facelet of each of the 48 colours in a frame. */
const places = [...FACES].flatMap((face) => [0, 1, 2, 3, 5, 6, 7, 8].map((at) => 9 * 'URFDLB'.indexOf(face) + at));

export class SimulatedMoYu32Cube extends SimulatedCube {
  readonly services = [serviceOf(cubeServices.moyu32, { [MOYU32_NOTIFY]: 'n', [MOYU32_WRITE]: 'w' })];
  /**
   * Only records the last 0xac command; no frame here depends on it.
   */
  gyroOn = false;
  private readonly cipher = createMoYu32Cipher(madeUpKeys.moyu32, macToBytes(SIMULATED_MAC));

  constructor(name = 'WCU_MY32_F19B') {
    super(name);
  }

  receive(_characteristic: string, packet: Uint8Array): void {
    const command = this.cipher.decrypt(packet)!;
    const [opcode] = command;
    if (opcode === 0xa2) {
      // The inverse of `sendState`: facelet 18 is first in `places`, so its colour is in bits 8 to
      // 10. Centres are not in the frame and keep their colour.
      const told = (facelet: number) => FACES[readBits(command, 8 + 3 * places.indexOf(facelet), 3)];
      this.facelets = [...this.facelets].map((color, facelet) => (facelet % 9 === 4 ? color : told(facelet))).join('');
    }
    if (opcode === 0xac) this.gyroOn = command[2] === 1;
    if (opcode === 0xa1 || opcode === 0xac) this.send([opcode]);
    // Runs after the facelets were replaced, so a 0xa2 command is answered with the new state.
    if (opcode === 0xa2 || opcode === 0xa3) this.sendState();
    if (opcode === 0xa4) this.send([0xa4, SIMULATED_BATTERY]);
  }

  protected reportMove(): void {
    const frame = padded(20, [0xa5]);
    // Each of the last five moves gets the time since the move before it, capped to fit 16 bits.
    // Moves at 100 and 250 ms give 150, then 100, since the first move counts from 0.
    for (let age = 0; age < 5 && this.made[age]; age++) {
      viewOf(frame).setUint16(1 + 2 * age, Math.min(0xffff, this.made[age]!.ms - (this.made[age + 1]?.ms ?? 0)));
    }
    // A byte array keeps only the low 8 bits, so the counter wraps from 255 to 0.
    frame[11] = this.counter;
    writeBits(
      frame,
      96,
      5,
      listOf(5, (age) => codeOf(FACES, this.made[age])),
    );
    this.send(frame);
  }

  /**
   * The 48 colours fill bits 8 to 151, exactly up to the counter in byte 19.
   */
  private sendState(): void {
    const frame = padded(20, [0xa3]);
    writeBits(
      frame,
      8,
      3,
      places.map((facelet) => FACES.indexOf(this.facelets[facelet]!)),
    );
    frame[19] = this.counter;
    this.send(frame);
  }

  private send(frame: Iterable<number>): void {
    this.notify(MOYU32_NOTIFY, this.cipher.encrypt(padded(20, frame)));
  }
}
