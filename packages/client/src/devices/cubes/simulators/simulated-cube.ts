/** What all simulated cubes share: a true cube, a clock, and a radio's two directions. For tests and benches only. */

import { type CubieState, SOLVED_FACELETS } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import type { BleService } from '../../../base/ble-transport.ts';
import { faceletsToCubie } from '../../../puzzles/cube/facelet-cubies.ts';
import { applyFaceletMove } from '../../../puzzles/steps/facelet-moves.ts';
import type { DeviceKeys } from '../../bluetooth/device-keys.ts';

const madeUp = (seed: number, length = 16) => Uint8Array.from({ length }, (_, at) => seed * 53 + at * at * 29 + at);

/** No real cube knows these. */
export const madeUpKeys = {
  gan: { key: madeUp(1), iv: madeUp(2) },
  aiCube: { key: madeUp(3), iv: madeUp(4) },
  moyu32: { key: madeUp(5), iv: madeUp(6) },
  qiyiCube: madeUp(7),
  giikerMask: madeUp(8, 36),
} satisfies DeviceKeys;

export const SIMULATED_MAC = 'CC:A3:00:00:F1:9B';
export const SIMULATED_BATTERY = 87;

/** A device as a radio sees it. */
export interface SimulatedPeripheral {
  readonly name: string;
  readonly services: readonly BleService[];
  /** Set by the radio. */
  notify: (characteristic: string, packet: Uint8Array) => void;
  receive(characteristic: string, packet: Uint8Array): void;
  read?(characteristic: string): Uint8Array;
}

export interface MadeMove {
  face: string;
  counterClockwise: boolean;
  /** By the cube's clock. */
  ms: number;
}

/** Takes what each characteristic allows as letters: notify, read, write. */
export const serviceOf = (uuid: string, characteristics: Record<string, string>): BleService => ({
  uuid,
  characteristics: Object.entries(characteristics).map(([uuid, allowed]) => ({
    uuid,
    properties: {
      notify: allowed.includes('n'),
      read: allowed.includes('r'),
      write: allowed.includes('w'),
      indicate: false,
      writeWithoutResponse: false,
    },
  })),
});

/** Writes fields of one size, one after the other, most significant bit first. */
export function writeBits(frame: Uint8Array, offset: number, size: number, values: readonly number[]): void {
  values.forEach((value, index) => {
    for (let bit = 0; bit < size; bit++) {
      const at = offset + index * size + bit;
      frame[at >> 3]! |= ((value >> (size - 1 - bit)) & 1) << (7 - (at & 7));
    }
  });
}

export const codeOf = (faces: string, move?: MadeMove): number =>
  move ? 2 * faces.indexOf(move.face) + Number(move.counterClockwise) : 0;

export abstract class SimulatedCube implements SimulatedPeripheral {
  abstract readonly services: readonly BleService[];
  notify: SimulatedPeripheral['notify'] = () => {};
  facelets = SOLVED_FACELETS;
  clockRate = 1;
  /** Quarter turns, newest first. */
  protected readonly made: MadeMove[] = [];
  private readonly switchedOn = performance.now();

  constructor(readonly name: string) {}

  abstract receive(characteristic: string, packet: Uint8Array): void;
  protected abstract reportMove(move: MadeMove): void;

  /** Turns faces as the text says; a half turn is two quarter turns, as on a real cube. */
  turn(moves: string): void {
    for (const [token, face = ''] of moves.matchAll(/([URFDLB])[2']?/g)) {
      const counterClockwise = token.endsWith("'");
      for (let left = token.endsWith('2') ? 2 : 1; left > 0; left--) {
        this.facelets = applyFaceletMove(this.facelets, counterClockwise ? token : face);
        const move = { face, counterClockwise, ms: Math.max(this.clock, (this.made[0]?.ms ?? 0) + 1) };
        this.made.unshift(move);
        this.reportMove(move);
      }
    }
  }

  /** Starts close to its wrap. */
  protected get counter(): number {
    return 240 + this.made.length;
  }

  protected get clock(): number {
    return Math.max(1000 + Math.floor((performance.now() - this.switchedOn) * this.clockRate), this.made[0]?.ms ?? 0);
  }

  protected get cubies(): CubieState {
    return faceletsToCubie(this.facelets);
  }
}
