/** The frames of three older families, none of which tells the time of a move: Giiker, GoCube and the first MoYu cubes. */
import type { FaceletString } from '../../../puzzles/cube/facelet-cube.ts';
import type { Quaternion } from '../../../puzzles/cube/quaternions.ts';
import { applyFaceletMove } from '../../../puzzles/steps/facelet-moves.ts';
import {
  isValidPackedCubie,
  type PieceFacelets,
  packedCubieToFacelets,
} from '../../../puzzles/training/packed-cubie.ts';
import { batteryLevel, faceletsOfColors, listOf, moveOfCode, quarterTurn, viewOf } from './frame-fields.ts';

// biome-ignore format: a table
export const GIIKER_LAYOUT: PieceFacelets = {
  corners: [[26, 15, 29], [20, 8, 9], [18, 38, 6], [24, 27, 44], [51, 35, 17], [45, 11, 2], [47, 0, 36], [53, 42, 33]],
  edges: [[25, 28], [23, 12], [19, 7], [21, 41], [32, 16], [5, 10], [3, 37], [30, 43], [52, 34], [48, 14], [46, 1], [50, 39]],
};
const GIIKER_TWIST_SIGNS = [-1, 1, -1, 1, 1, -1, 1, -1];

export interface GiikerReport {
  /** Nothing for a cube that no turns lead to, as after a twisted corner. */
  facelets: FaceletString | undefined;
  /** A byte a move, newest first. */
  history: number[];
  moves: string[];
}

export const isMaskedGiikerFrame = (bytes: Uint8Array): boolean => bytes.length >= 20 && bytes[18] === 0xa7;

function unmasked(bytes: Uint8Array, mask: Uint8Array): Uint8Array {
  const [high, low] = [bytes[19]! >> 4, bytes[19]! & 15];
  return bytes.subarray(0, 18).map((byte, at) => byte + mask[at + high]! + mask[at + low]!);
}

export function decodeGiikerState(nibbles: readonly number[]): FaceletString | undefined {
  const state = {
    ca: GIIKER_TWIST_SIGNS.map((sign, slot) => nibbles[slot]! - 1 + 8 * ((15 + sign * nibbles[8 + slot]!) % 3)),
    ea: listOf(12, (slot) => (nibbles[16 + slot]! - 1) * 2 + ((nibbles[28 + (slot >> 2)]! >> (3 - (slot & 3))) & 1)),
  };
  return isValidPackedCubie(state) ? packedCubieToFacelets(state, GIIKER_LAYOUT) : undefined;
}

function giikerMove(byte: number): string[] {
  const face = 'BDLURF'[(byte >> 4) - 1];
  const amount = byte & 15;
  return face && amount ? [face + (['', '2', "'"][(amount - 1) % 7] ?? '')] : [];
}

const namesEachPiece = (pieces: readonly number[]) => pieces.every((_, piece) => pieces.includes(piece + 1));

type GiikerMoment = Omit<GiikerReport, 'moves'>;

/** Each run of moves by which the history can have moved on, shortest first. */
function movesBetween(earlier: GiikerMoment | undefined, { history }: GiikerMoment): string[][] {
  const fits = (shift: number) => history.slice(shift).every((move, age) => move === (earlier?.history[age] ?? move));
  const shifts = listOf(history.length, (age) => age + 1).filter(fits);
  return shifts.map((shift) => history.slice(0, shift).reverse().flatMap(giikerMove));
}

/** The run that the two states bear out. */
const provenMoves = (earlier: GiikerMoment, later: GiikerMoment): string[] | undefined =>
  movesBetween(earlier, later).find(
    (moves) => earlier.facelets && moves.reduce(applyFaceletMove, earlier.facelets) === later.facelets,
  );

/**
 * Nothing for noise, and for a frame that a later one has overtaken. The new moves are those by which the history has
 * moved on, at least one; the states decide where it can be read in several ways, as while one face is turned on and on.
 */
export function decodeGiikerFrame(
  bytes: Uint8Array,
  previous?: GiikerMoment,
  mask?: Uint8Array,
): GiikerReport | undefined {
  const plain = isMaskedGiikerFrame(bytes) ? mask && unmasked(bytes, mask) : bytes.subarray(0, 20);
  if (!plain || plain.length < 18) return undefined;
  const nibbles = [...plain].flatMap((byte) => [byte >> 4, byte & 15]);
  if (!namesEachPiece(nibbles.slice(0, 8)) || !namesEachPiece(nibbles.slice(16, 28))) return undefined;
  const now = { facelets: decodeGiikerState(nibbles), history: [...plain.subarray(16)] };
  const forwards = previous && provenMoves(previous, now);
  const backwards = previous && provenMoves(now, previous);
  if (backwards && backwards.length < (forwards?.length ?? Number.POSITIVE_INFINITY)) return undefined;
  return { ...now, moves: forwards ?? movesBetween(previous, now)[0]! };
}

export type GoCubeReport =
  | { type: 'moves'; moves: string[] }
  | { type: 'state'; facelets: FaceletString }
  | { type: 'orientation'; quaternion: Quaternion }
  | { type: 'battery'; level: number };

const GOCUBE_FACES = 'BFUDRL';
const GOCUBE_RING = [0, 1, 2, 5, 8, 7, 6, 3];
const GOCUBE_RING_SHIFTS = [0, 0, 6, 2, 0, 0];

export function decodeGoCubeFacelets(payload: Uint8Array): FaceletString | undefined {
  if (payload.length < 54) return undefined;
  const colors = new Array<number>(54);
  GOCUBE_RING_SHIFTS.forEach((shift, face) => {
    const first = 9 * 'URFDLB'.indexOf(GOCUBE_FACES[face]!);
    colors[first + 4] = payload[9 * face]!;
    for (let outer = 0; outer < 8; outer++)
      colors[first + GOCUBE_RING[(outer + shift) & 7]!] = payload[9 * face + 1 + outer]!;
  });
  return faceletsOfColors(GOCUBE_FACES, colors);
}

export function decodeGoCubeOrientation(payload: Uint8Array): Quaternion | undefined {
  const numbers = /^(-?\d+)#(-?\d+)#(-?\d+)#(-?\d+)$/.exec(String.fromCharCode(...payload));
  if (!numbers) return undefined;
  const at = (place: number) => Number(numbers[place]) / 16_384;
  return { x: at(1), y: at(2), z: at(3), w: at(4) };
}

export function decodeGoCubeFrame(bytes: Uint8Array): GoCubeReport | undefined {
  const { length } = bytes;
  const isFramed = length >= 6 && bytes[0] === 0x2a && bytes[1] === length - 2;
  if (!isFramed || viewOf(bytes).getUint16(length - 2) !== 0x0d0a) return undefined;
  const payload = bytes.subarray(3, -3);
  switch (bytes[2]) {
    case 1: {
      const moves = listOf(payload.length >> 1, (pair) => moveOfCode(GOCUBE_FACES, payload[2 * pair]! & 15) ?? []);
      return { type: 'moves', moves: moves.flat() };
    }
    case 2: {
      const facelets = decodeGoCubeFacelets(payload);
      return facelets ? { type: 'state', facelets } : undefined;
    }
    case 3: {
      const quaternion = decodeGoCubeOrientation(payload);
      return quaternion && { type: 'orientation', quaternion };
    }
    case 5: {
      const level = batteryLevel(payload[0]);
      return level === undefined ? undefined : { type: 'battery', level };
    }
    default:
      return undefined;
  }
}

/** A face reports its way in ninths of a turn, which `angles` sums up; the turn counts as it passes the middle. */
export function decodeMoYuMoves(bytes: Uint8Array, angles: number[]): string[] {
  const end = 1 + 6 * (bytes[0] ?? 0);
  const moves: string[] = [];
  for (let start = 1; end <= bytes.length && start < end; start += 6) {
    const face = bytes[start + 4]!;
    const previous = angles[face];
    if (previous === undefined) continue;
    const next = previous + Math.round(viewOf(bytes).getInt8(start + 5) / 36);
    angles[face] = (next + 9) % 9;
    if (previous <= 4 !== next <= 4) moves.push(quarterTurn('DLBRFU'[face], next < previous)!);
  }
  return moves;
}
