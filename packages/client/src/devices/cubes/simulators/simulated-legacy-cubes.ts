/** Giiker, GoCube and the first MoYu cubes. Unless it is masked, none needs a key, so any build can follow them. */

import { SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import type { Quaternion } from '../../../puzzles/cube/quaternions.ts';
import { cubeServices } from '../cube-models.ts';
import { listOf } from '../protocols/frame-fields.ts';
import { GIIKER_LAYOUT } from '../protocols/legacy-frames.ts';
import { legacyCharacteristics } from '../protocols/legacy-session.ts';
import { codeOf, type MadeMove, SIMULATED_BATTERY, SimulatedCube, serviceOf, writeBits } from './simulated-cube.ts';

const { giikerState, giikerBatteryNotify, giikerBatteryWrite, goCubeNotify, goCubeWrite, moyuTurns } =
  legacyCharacteristics;

export class SimulatedGiikerCube extends SimulatedCube {
  readonly services = [
    serviceOf(cubeServices.giiker, { [giikerState]: 'nr' }),
    serviceOf(cubeServices.giikerBattery, { [giikerBatteryNotify]: 'n', [giikerBatteryWrite]: 'w' }),
  ];

  /**
   * With a mask, each state is sent masked; without one it goes out plain.
   */
  constructor(
    name = 'GiS-1234',
    private readonly mask?: Uint8Array,
  ) {
    super(name);
  }

  receive(_characteristic: string, [command]: Uint8Array): void {
    if (command === 0xb5) this.notify(giikerBatteryNotify, Uint8Array.of(0xb5, SIMULATED_BATTERY));
  }

  /**
   * Builds the whole state, both for a read and for the notification after each turn. Corners fill
   * bits 0 to 31, their twists 32 to 63, edges 64 to 111, flips 112 to 123, and the last moves
   * bytes 16 to 19. Pieces count from 1.
   */
  read(): Uint8Array {
    const [corners, edges] = [this.piecesIn(GIIKER_LAYOUT.corners), this.piecesIn(GIIKER_LAYOUT.edges)];
    const frame = new Uint8Array(20);
    writeBits(
      frame,
      0,
      4,
      corners.map(({ piece }) => piece + 1),
    );
    // Slots 0, 2, 5 and 7 count twists the other way round: 1 becomes 2, 2 becomes 1, and 0 stays
    // 0.
    writeBits(
      frame,
      32,
      4,
      corners.map(({ turn }, slot) => ([0, 2, 5, 7].includes(slot) ? (3 - turn) % 3 : turn)),
    );
    writeBits(
      frame,
      64,
      4,
      edges.map(({ piece }) => piece + 1),
    );
    writeBits(
      frame,
      112,
      1,
      edges.map(({ turn }) => turn),
    );
    // Newest first, the face from 1 in the high half and the direction in the low half: R' is 16 *
    // 5 + 3 = 83. With fewer than four moves the rest stays zero.
    const history = this.made.slice(0, 4);
    frame.set(
      history.map((move) => 16 * ('BDLURF'.indexOf(move.face) + 1) + (move.counterClockwise ? 3 : 1)),
      16,
    );
    const { mask } = this;
    if (!mask) return frame;
    // The two halves of this byte pick two places in the mask. Counter 1 gives 37, or 0x25, so the
    // offsets are 2 and 5. The mask needs at least 33 bytes, as the highest index is 17 + 15.
    const shifts = (this.counter * 37) & 0xff;
    const masked = listOf(18, (at) => frame[at]! - mask[at + (shifts >> 4)]! - mask[at + (shifts & 15)]!);
    // Negative differences wrap to a byte here. The last two bytes replace the two older moves of
    // the plain frame, and `shifts` tells the receiver which offsets to undo.
    return Uint8Array.of(...masked, 0xa7, shifts);
  }

  protected reportMove(): void {
    this.notify(giikerState, this.read());
  }

  /** For each slot, which piece sits there and how it is turned. */
  private piecesIn(slots: readonly (readonly number[])[]): { piece: number; turn: number }[] {
    const homes = slots.map((slot) => slot.map((facelet) => SOLVED_FACELETS[facelet]).join(''));
    return slots.map((slot) => {
      // Doubling the colours lets a turned piece match its home: RFU becomes RFURFU, which holds
      // URF at index 2, so the turn is 2.
      const twiceRound = slot
        .map((facelet) => this.facelets[facelet])
        .join('')
        .repeat(2);
      const piece = homes.findIndex((home) => twiceRound.includes(home));
      return { piece, turn: twiceRound.indexOf(homes[piece]!) };
    });
  }
}

/**
 * The order serves twice: for the faces in a state frame and as the number of each colour.
 */
const GOCUBE_FACES = 'BFUDRL';
/** Each face's centre and its ring, as facelets. */
const goCubePlaces = [...GOCUBE_FACES].flatMap((face) => {
  // The ring starts at a different corner on U and D than on the other four faces.
  const ring = { U: [6, 3, 0, 1, 2, 5, 8, 7], D: [2, 5, 8, 7, 6, 3, 0, 1] }[face] ?? [0, 1, 2, 5, 8, 7, 6, 3];
  return [4, ...ring].map((at) => 9 * 'URFDLB'.indexOf(face) + at);
});

export class SimulatedGoCube extends SimulatedCube {
  readonly services = [serviceOf(cubeServices.gocube, { [goCubeNotify]: 'n', [goCubeWrite]: 'w' })];

  constructor(name = 'GoCube_F19B') {
    super(name);
  }

  receive(_characteristic: string, [command]: Uint8Array): void {
    if (command === 0x33)
      this.send(
        2,
        goCubePlaces.map((facelet) => GOCUBE_FACES.indexOf(this.facelets[facelet]!)),
      );
    if (command === 0x32) this.send(5, [SIMULATED_BATTERY]);
  }

  /**
   * The four parts are scaled by 16384 and sent as text, so the unrotated position reads
   * "0#0#0#16384".
   */
  tilt({ x, y, z, w }: Quaternion): void {
    this.send(3, [...new TextEncoder().encode([x, y, z, w].map((part) => Math.round(part * 16_384)).join('#'))]);
  }

  protected reportMove(move: MadeMove): void {
    this.send(1, [codeOf(GOCUBE_FACES, move), 0]);
  }

  /**
   * The length counts the bytes after itself: type, payload and the three closing bytes.
   */
  private send(type: number, payload: number[]): void {
    this.notify(goCubeNotify, Uint8Array.of(0x2a, payload.length + 4, type, ...payload, 0, 0x0d, 0x0a));
  }
}

export class SimulatedMoYuCube extends SimulatedCube {
  readonly services = [serviceOf(cubeServices.moyu, { [moyuTurns]: 'n' })];

  constructor(name = 'MHC-F19B') {
    super(name);
  }

  receive(): void {}

  /** In three strokes of three ninths. */
  protected reportMove({ face, counterClockwise }: MadeMove): void {
    // The sign survives as a wrapped byte: -108 is sent as 148.
    const stroke = [0, 0, 0, 0, 'DLBRFU'.indexOf(face), counterClockwise ? -108 : 108];
    this.notify(moyuTurns, Uint8Array.of(3, ...stroke, ...stroke, ...stroke));
  }
}
