/** What the frames of several makers have in common. */
import type { FaceletString } from '../../../puzzles/cube/facelet-cube.ts';

export const viewOf = (frame: Uint8Array): DataView => new DataView(frame.buffer, frame.byteOffset, frame.byteLength);

/** These bytes, then zeros. */
export function padded(length: number, bytes: Iterable<number>): Uint8Array {
  const frame = new Uint8Array(length);
  frame.set([...bytes]);
  return frame;
}

export const listOf = <Item>(length: number, itemAt: (index: number) => Item): Item[] =>
  Array.from({ length }, (_, index) => itemAt(index));

export function quarterTurn(face: string | undefined, counterClockwise: number | boolean): string | undefined {
  return face && (counterClockwise ? `${face}'` : face);
}

/** Twice the place of the face among the maker's letters, plus one when it is counter-clockwise. */
export const moveOfCode = (faces: string, code: number): string | undefined => quarterTurn(faces[code >> 1], code & 1);

/** Nothing unless there are nine of each colour. */
export function faceletsOfColors(letters: string, colors: readonly number[]): FaceletString | undefined {
  const counts = new Uint8Array(6);
  for (const color of colors) if (color < 6) counts[color]!++;
  return counts.every((count) => count === 9) ? colors.map((color) => letters[color]).join('') : undefined;
}

export const batteryLevel = (byte: number | undefined): number | undefined =>
  byte !== undefined && byte <= 100 ? byte : undefined;

/** A counter this little behind is a packet that was overtaken, not some 250 moves that were lost. */
const LATEST_PACKET = 32;

/** How far an 8-bit move counter has gone on; 0 or less for a doubled or a late packet. */
export const counterStep = (from: number, to: number): number => ((to - from + LATEST_PACKET) & 0xff) - LATEST_PACKET;
