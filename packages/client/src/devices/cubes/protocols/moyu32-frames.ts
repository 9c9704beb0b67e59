/** The decrypted frames of MoYu cubes named "WCU_MY3…": twenty bytes, each move frame with the last five moves. */
import type { FaceletString } from '../../../puzzles/cube/facelet-cube.ts';
import type { Quaternion } from '../../../puzzles/cube/quaternions.ts';
import { faceletsToPackedCubie } from '../../../puzzles/training/packed-cubie.ts';
import { readBits } from '../../bluetooth/bit-fields.ts';
import type { TimedMove } from '../smart-cube-driver.ts';
import { batteryLevel, counterStep, faceletsOfColors, listOf, moveOfCode, viewOf } from './frame-fields.ts';

/**
 * Turns decrypted frames into moves, states, orientation and battery level, choosing the reader by
 * the first byte. The caller owns the decoder state, which is changed in place and must be passed
 * again with each frame. A valid state frame seeds the move counter; after that, move frames are
 * measured against it, and a jump beyond their window drops it and asks for a new state.
 */
export const MOYU32_FRAME = 20;
export const moyu32Opcodes = Object.freeze({
  hello: 0xa1,
  reset: 0xa2,
  state: 0xa3,
  battery: 0xa4,
  moves: 0xa5,
  gyro: 0xab,
  gyroSwitch: 0xac,
});

const FACES = 'FBUDLR';
const WINDOW = 5;

export interface MoYu32DecoderState {
  /** -1 while a state is awaited. */
  prevMoveCount: number;
  battery: number | undefined;
  /** The cube tells only the time between its moves; this is their sum. */
  deviceTime: number;
  badFrames: number;
}

export interface MoYu32Report {
  moves: TimedMove[];
  state?: FaceletString;
  gyro?: Quaternion;
  /** The cube cannot be followed until it has been asked for its state. */
  stateWanted?: boolean;
}

export const moyu32MoveCounter = (frame: Uint8Array): number => frame[11]!;
export const moyu32StateCounter = (frame: Uint8Array): number => frame[19]!;

/**
 * Each face takes 24 bits after the opcode, eight stickers of three bits without the centre. U is
 * slot 2, so its stickers start at bit 8 + 48 = 56, and the centre colour 2 is put in at index 4.
 */
export function decodeMoYu32Facelets(frame: Uint8Array): FaceletString | undefined {
  const colors = [...'URFDLB'].flatMap((face) => {
    const slot = FACES.indexOf(face);
    return listOf(8, (sticker) => readBits(frame, 8 + 24 * slot + 3 * sticker, 3)).toSpliced(4, 0, slot);
  });
  return faceletsOfColors(FACES, colors);
}

export function decodeMoYu32Gyro(frame: Uint8Array): Quaternion {
  const at = (byte: number) => viewOf(frame).getInt32(byte, true) / 2 ** 30;
  return { w: at(1), x: at(5), y: at(13), z: -at(9) };
}

function readState(frame: Uint8Array, state: MoYu32DecoderState): MoYu32Report | undefined {
  // While the counter is held, a state is ignored, though it still counts as a good frame.
  if (state.prevMoveCount !== -1) return { moves: [] };
  const facelets = decodeMoYu32Facelets(frame);
  if (!facelets || !faceletsToPackedCubie(facelets)) return undefined;
  state.prevMoveCount = moyu32StateCounter(frame);
  return { moves: [], state: facelets };
}

function readMoves(frame: Uint8Array, state: MoYu32DecoderState): MoYu32Report | undefined {
  const newestFirst = listOf(WINDOW, (age) => moveOfCode(FACES, readBits(frame, 96 + 5 * age, 5)));
  const isSound = newestFirst.every(Boolean);
  if (state.prevMoveCount === -1) return { moves: [], stateWanted: isSound };
  const step = counterStep(state.prevMoveCount, moyu32MoveCounter(frame));
  // A repeated frame brings no moves, so its codes do not matter.
  if (step !== 0 && !isSound) return undefined;
  const moves: TimedMove[] = [];
  // Runs from the oldest new move to the newest. With step 2, device time 1000 and gaps of 120 and
  // 80, the moves get the times 1120 and 1200.
  for (let age = Math.min(step, WINDOW) - 1; age >= 0; age--) {
    state.deviceTime += viewOf(frame).getUint16(1 + 2 * age);
    moves.push({ mv: newestFirst[age]!, ts: state.deviceTime });
  }
  // At step 7 the five known moves still go out, but two are lost, so the counter is dropped until
  // a state comes.
  if (step > 0) state.prevMoveCount = step > WINDOW ? -1 : moyu32MoveCounter(frame);
  return { moves, stateWanted: step > WINDOW };
}

/** Nothing for a bad frame. */
function readFrame(frame: Uint8Array, state: MoYu32DecoderState): MoYu32Report | undefined {
  switch (frame[0]) {
    case moyu32Opcodes.state:
      return readState(frame, state);
    case moyu32Opcodes.moves:
      return readMoves(frame, state);
    case moyu32Opcodes.gyro:
      return { moves: [], gyro: decodeMoYu32Gyro(frame) };
    case moyu32Opcodes.battery:
      state.battery = batteryLevel(frame[1]) ?? state.battery;
      return { moves: [] };
    case moyu32Opcodes.hello:
    case moyu32Opcodes.gyroSwitch:
      return { moves: [] };
    default:
      return undefined;
  }
}

export function decodeMoYu32Frame(frame: Uint8Array, state: MoYu32DecoderState): MoYu32Report {
  // A short frame is passed over without touching the count of bad frames.
  if (frame.length < MOYU32_FRAME) return { moves: [] };
  const report = readFrame(frame, state);
  // One good frame clears the count, so it measures bad frames in a row.
  state.badFrames = report ? 0 : state.badFrames + 1;
  // A state that failed its check is asked for again, since the decoder may still be waiting for
  // one.
  return report ?? { moves: [], stateWanted: frame[0] === moyu32Opcodes.state };
}
