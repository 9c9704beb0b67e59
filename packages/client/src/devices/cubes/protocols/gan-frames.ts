/** The decrypted frames of GAN's three generations. None has a checksum: a frame is judged by whether it makes sense. */
import type { FaceletString } from '../../../puzzles/cube/facelet-cube.ts';
import { completePackedCubieToFacelets } from '../../../puzzles/training/packed-cubie.ts';
import { readBits, readPackedGyro } from '../../bluetooth/bit-fields.ts';
import type { GyroListener } from '../smart-cube-driver.ts';
import { batteryLevel, counterStep, listOf, moveOfCode, quarterTurn, viewOf } from './frame-fields.ts';
import type { CounterMove, MoveCounterSync, SyncedMove } from './move-counter-sync.ts';

/**
 * Kept by the caller between frames; the decoders change it in place.
 */
interface GanDecoderState {
  battery: number | undefined;
  /**
   * Grows with frames that make no sense, and returns to 0 when judged accepts a value.
   */
  badFrames: number;
  onState(facelets: FaceletString): void;
}

export interface GanV2DecoderState extends GanDecoderState {
  /** -1 while a state is awaited. */
  prevMoveCnt: number;
  /** The cube moves, and its moves cannot be followed from the last known state. */
  onStateWanted(): void;
}

export interface GanCounterDecoderState extends GanDecoderState {
  sync: MoveCounterSync;
  /** When the last move frame arrived. */
  prevMoveLocTime?: number;
  now(): number;
}

const SHORTEST_FRAME = 16;
/**
 * Each move frame repeats the last seven moves, so up to six lost frames of one move each can be
 * made good.
 */
const V2_WINDOW = 7;
/**
 * An opcode, a skipped byte, four bytes of time, the counter, another skipped byte, then direction
 * and face.
 */
const V4_RECORD = 9;
/** Sooner than this after a move, a counter that is ahead may belong to a packet still on its way. */
const SETTLED_MS = 500;

/**
 * One bit per face: a value with no bit or several bits set finds nothing, and the move is
 * refused.
 */
const GAN_FACE_MASKS: Readonly<Record<number, string>> = { 2: 'U', 32: 'R', 8: 'F', 1: 'D', 16: 'L', 4: 'B' };
/**
 * Opcodes that count as sensible even where nothing is read from them.
 */
const GAN_V4_OPCODES = new Set([0x01, 0xed, 0xef, 0xd1, 0xec, 0xf5, 0xf6, 0xfa, 0xfc, 0xfd, 0xfe, 0xff]);

/** Takes the first bit of each of the four lists. */
const faceletsDecoder = (corners: number, twists: number, edges: number, flips: number) => (frame: Uint8Array) =>
  completePackedCubieToFacelets(
    listOf(7, (i) => (readBits(frame, twists + 2 * i, 2) << 3) | readBits(frame, corners + 3 * i, 3)),
    listOf(11, (i) => (readBits(frame, edges + 4 * i, 4) << 1) | readBits(frame, flips + i, 1)),
  );

/**
 * The lists hold 7 corners of 3 bits, 7 twists of 2, 11 edges of 4 and 11 flips of 1. Here they
 * touch: 12 + 21 = 33, 33 + 14 = 47, 47 + 44 = 91. The two later generations leave two bits
 * between twists and edges.
 */
export const decodeGanV2Facelets = faceletsDecoder(12, 33, 47, 91);
export const decodeGanV3Facelets = faceletsDecoder(40, 61, 77, 121);
export const decodeGanV4Facelets = faceletsDecoder(32, 53, 69, 113);

/** Counts the frame as good or bad by what was read from it. */
function judged<Value>(state: GanDecoderState, value: Value): Value {
  // Only undefined and false are bad; an empty list or a battery level of 0 is a good reading.
  state.badFrames = value === undefined || value === false ? state.badFrames + 1 : 0;
  return value;
}

function hearGyro(frame: Uint8Array, firstBit: number, onGyro?: GyroListener): void {
  if (!onGyro) return;
  const { quaternion, velocity } = readPackedGyro(frame, firstBit, firstBit + 64);
  onGyro(quaternion, velocity);
}

function readV2Moves(frame: Uint8Array, state: GanV2DecoderState): string[] {
  const counter = readBits(frame, 4, 8);
  // Five bits a move, newest first: code 5 is F', since 5 >> 1 picks F and the odd bit reverses
  // it. Codes from 12 up name no face.
  const moves = listOf(V2_WINDOW, (i) => moveOfCode('URFDLB', readBits(frame, 12 + 5 * i, 5)));
  if (state.prevMoveCnt === -1) {
    // A sensible move frame during the wait asks for the state again; its moves are dropped, as
    // there is no counter to measure them from.
    if (moves.every(Boolean)) state.onStateWanted();
    return [];
  }
  const step = counterStep(state.prevMoveCnt, counter);
  // A repeated frame leaves before it is judged, so it does not change badFrames. A late one is
  // judged but yields nothing.
  if (step === 0 || !judged(state, moves.every(Boolean)) || step < 0) return [];
  // From 254 to 1 is a step of 3, across the overflow. From 250 to 2 is 8, one more than the frame
  // holds, so following stops until a new state arrives.
  state.prevMoveCnt = step > V2_WINDOW ? -1 : counter;
  if (step > V2_WINDOW) state.onStateWanted();
  // Cuts off the moves already known, then turns the rest from newest first to oldest first.
  return (moves as string[]).slice(0, step).reverse();
}

/** The new moves, oldest first. */
export function decodeGanV2Frame(frame: Uint8Array, state: GanV2DecoderState, onGyro?: GyroListener): string[] {
  if (frame.length < SHORTEST_FRAME) return [];
  const type = readBits(frame, 0, 4);
  if (type === 2) return readV2Moves(frame, state);
  if (type === 1) hearGyro(frame, 4, onGyro);
  if (type === 9) state.battery = batteryLevel(frame[1]) ?? state.battery;
  // States are read only while one is awaited. An impossible one leaves the wait in place.
  if (type === 4 && state.prevMoveCnt === -1) {
    const facelets = judged(state, decodeGanV2Facelets(frame));
    if (!facelets) return [];
    state.prevMoveCnt = readBits(frame, 4, 8);
    state.onState(facelets);
  }
  return [];
}

/** Time, counter, and a byte of direction and face. */
function readMove(frame: Uint8Array, start: number): CounterMove | undefined {
  // The top two bits are the direction, and 2 or 3 is refused. The byte 0x60 gives direction 1 and
  // mask 32, which is R'.
  const direction = frame[start + 6]! >> 6;
  const mv = direction < 2 && quarterTurn(GAN_FACE_MASKS[frame[start + 6]! & 0x3f], direction);
  return mv ? { mv, ts: viewOf(frame).getUint32(start, true), cnt: frame[start + 4]! } : undefined;
}

function hearMoves(state: GanCounterDecoderState, moves: CounterMove[]): SyncedMove[] {
  // A batch without moves does not count as a move, so it does not put off the resync in
  // hearState.
  if (moves.length > 0) state.prevMoveLocTime = state.now();
  return state.sync.pushBatch(moves);
}

/** The counter of a frame that shows no possible cube is not believed either. */
function hearState(state: GanCounterDecoderState, counter: number, facelets: FaceletString | undefined): void {
  if (!judged(state, facelets)) return;
  // Before any move has arrived the difference is minus infinity, so no resync is requested.
  const { sync, prevMoveLocTime = Number.POSITIVE_INFINITY } = state;
  if (sync.seeded) {
    sync.observe(counter);
    if (state.now() - prevMoveLocTime > SETTLED_MS) sync.requestResync(counter);
  } else {
    // Only the first believed state is passed on as a state; later ones serve to compare counters.
    sync.seed(counter);
    state.onState(facelets!);
  }
}

/** A length, the newest counter, and half a byte a move. */
function hearHistory(state: GanCounterDecoderState, frame: Uint8Array, start: number): SyncedMove[] {
  // The length includes the counter byte: 5 means four bytes of moves, so eight moves.
  const count = Math.max(0, frame[start]! - 1) * 2;
  // A length that reaches past the end of the frame is refused before any bit is read.
  if (!judged(state, count <= (frame.length - start - 2) * 2)) return [];
  const entries = listOf(count, (age) => {
    // Age 0 is the newest move. With a counter of 3, the move of age 5 has the number 254. An
    // unreadable entry is left out without shifting the numbers of the others.
    const mv = moveOfCode('DUBFLR', readBits(frame, (start + 2) * 8 + 4 * age, 4));
    return mv ? [{ mv, cnt: (frame[start + 1]! - age) & 0xff }] : [];
  });
  return state.sync.injectHistory(entries.flat());
}

export function decodeGanV3Frame(frame: Uint8Array, state: GanCounterDecoderState): SyncedMove[] {
  if (frame.length < SHORTEST_FRAME) return [];
  const [head, type, length] = frame;
  if (head !== 0x55) state.badFrames++;
  // A zero length is passed over without counting as a bad frame; a wrong first byte does count.
  if (head !== 0x55 || length === 0) return [];
  if (type === 0x06) return hearHistory(state, frame, 2);
  if (type === 0x02) hearState(state, frame[3]!, decodeGanV3Facelets(frame));
  if (type === 0x10) state.battery = batteryLevel(frame[3]) ?? state.battery;
  const move = type === 0x01 && readMove(frame, 3);
  return move ? hearMoves(state, [judged(state, move)]) : [];
}

function readV4Moves(frame: Uint8Array, state: GanCounterDecoderState): CounterMove[] {
  const moves: CounterMove[] = [];
  // Several moves may share a frame. Reading stops at the first record that does not begin with
  // the move opcode, or that would not fit.
  for (let start = 0; start + V4_RECORD <= frame.length && frame[start] === 0x01; start += V4_RECORD) {
    const move = readMove(frame, start + 2);
    if (!move) {
      state.badFrames++;
      // The moves read before the bad record are still handed on.
      return moves;
    }
    moves.push(move);
  }
  return judged(state, moves);
}

export function decodeGanV4Frame(
  frame: Uint8Array,
  state: GanCounterDecoderState,
  onGyro?: GyroListener,
): SyncedMove[] {
  // A frame that is too short becomes opcode -1, which is in no list and so counts as bad; the
  // older decoders pass over such frames.
  const opcode = frame.length < SHORTEST_FRAME ? -1 : frame[0]!;
  if (opcode === 0x01) return hearMoves(state, readV4Moves(frame, state));
  if (opcode === 0xd1) return hearHistory(state, frame, 1);
  if (opcode === 0xed) hearState(state, frame[2]!, decodeGanV4Facelets(frame));
  else if (opcode === 0xef) state.battery = judged(state, batteryLevel(frame[1 + frame[1]!])) ?? state.battery;
  else if (judged(state, GAN_V4_OPCODES.has(opcode)) && opcode === 0xec) hearGyro(frame, 16, onGyro);
  return [];
}
