/** Talks to a MoYu cube named "WCU_MY3…". */
import { cubeServices, findByUuid } from '../cube-models.ts';
import { createHoldingCalibration } from './cube-calibration.ts';
import type { CubeCipher } from './cube-ciphers.ts';
import { type CubeLink, type CubeSession, ignoreFailure, type WriteGuard } from './cube-link.ts';
import { padded } from './frame-fields.ts';
import {
  decodeMoYu32Facelets,
  decodeMoYu32Frame,
  MOYU32_FRAME,
  type MoYu32DecoderState,
  moyu32MoveCounter,
  moyu32Opcodes,
  moyu32StateCounter,
} from './moyu32-frames.ts';

export const MOYU32_NOTIFY = '0783b03e-7735-b5a0-1760-a305d2795cb1';
export const MOYU32_WRITE = '0783b03e-7735-b5a0-1760-a305d2795cb2';

const BAD_FRAME_LIMIT = 6;
// biome-ignore format: three bytes a face
const SOLVED_FACES = [0x00, 0x00, 0x00,  0x24, 0x92, 0x49,  0x49, 0x24, 0x92,  0x6d, 0xb6, 0xdb,  0x92, 0x49, 0x24,  0xb6, 0xdb, 0x6d];

export async function startMoYu32Session(link: CubeLink, cipher: CubeCipher): Promise<CubeSession> {
  const { callbacks } = link;
  const services = await link.services();
  const offered = findByUuid(services, cubeServices.moyu32)?.characteristics;
  // The check is skipped when the link gives no service list, and the subscription below is then
  // tried without it. With a list, both characteristics must be in it.
  if (services && !(findByUuid(offered, MOYU32_NOTIFY) && findByUuid(offered, MOYU32_WRITE))) {
    throw new Error('MoYu32 service or characteristic unavailable');
  }
  const send = (command: readonly number[], guard?: WriteGuard) =>
    link.write(cubeServices.moyu32, MOYU32_WRITE, cipher.encrypt(padded(MOYU32_FRAME, command)), guard);
  // One object for the whole session, changed in place: the calibration and requestState write to
  // it as well as the decoder.
  const decoder: MoYu32DecoderState = { prevMoveCount: -1, battery: undefined, deviceTime: 0, badFrames: 0 };
  let stateReady = false;

  function handle(frame: Uint8Array): void {
    const { state, moves, gyro, stateWanted } = decodeMoYu32Frame(frame, decoder);
    if (state) {
      stateReady = true;
      callbacks.onState(state);
    }
    for (const { mv, ts } of moves) callbacks.onMove(mv, ts);
    if (gyro) callbacks.onGyro?.(gyro);
    // Not awaited, so a request that fails does not keep this frame's status from being reported.
    if (stateWanted) send([moyu32Opcodes.state]).catch(ignoreFailure);
    // Read after the decoding above, which updates these fields in place, so the status belongs to
    // this very frame.
    const { battery, prevMoveCount: moveCounter, badFrames } = decoder;
    callbacks.onStatus({ protocol: 'moyu32', battery, moveCounter, pendingMoves: 0, badFrames, stateReady });
    if (badFrames >= BAD_FRAME_LIMIT) link.fail();
  }

  const calibration = createHoldingCalibration(link, {
    sendReset: (guard) => send([moyu32Opcodes.reset, ...SOLVED_FACES], guard),
    tooManyHeld: 'Too many moves during calibration',
    restartAt: (prevMoveCount) => Object.assign(decoder, { prevMoveCount, deviceTime: 0 }),
    replay(frame) {
      // The distance on a one-byte counter, so that it survives the wrap: from 254 to 2 is (2 -
      // 254) & 0xff = 4, and the frame is replayed. A frame at 250 gives 252 and one at 254 gives
      // 0; neither is ahead of the calibrated state, so both are dropped.
      const ahead = (moyu32MoveCounter(frame) - decoder.prevMoveCount) & 0xff;
      if (ahead >= 1 && ahead <= 127) handle(frame);
    },
  });

  await link.subscribe(cubeServices.moyu32, MOYU32_NOTIFY, (packet) => {
    const frame = cipher.decrypt(packet);
    if (!frame) return;
    // Stays undefined outside a calibration and for a frame too short to be whole; both go to
    // handle as usual. During one, move frames are held back and state frames go to the
    // calibration instead of the callbacks.
    const duringCalibration = calibration.running && frame.length >= MOYU32_FRAME ? frame[0] : undefined;
    if (duringCalibration === moyu32Opcodes.moves) calibration.hold(frame);
    else if (duringCalibration !== moyu32Opcodes.state) handle(frame);
    else calibration.hearState(decodeMoYu32Facelets(frame), moyu32StateCounter(frame));
  });

  async function requestState(): Promise<void> {
    decoder.prevMoveCount = -1;
    await send([moyu32Opcodes.state]);
    await send([moyu32Opcodes.battery]);
  }
  // Sent after the subscription, so that an early answer finds its listener.
  await send([moyu32Opcodes.hello]);
  await requestState();
  const session = { requestState, resetDeviceState: calibration.run };
  // Without a gyro listener the gyro is neither switched on here nor off before disconnecting.
  if (!callbacks.onGyro) return session;
  await send([moyu32Opcodes.gyroSwitch, 0x00, 0x01]);
  return { ...session, beforeDisconnect: () => send([moyu32Opcodes.gyroSwitch, 0x00, 0x00]) };
}
