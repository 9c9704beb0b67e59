/** Talks to a GAN cube of any generation. */
import type { FaceletString } from '../../../puzzles/cube/facelet-cube.ts';
import { cubeServices, type GanModel, shortUuid } from '../cube-models.ts';
import type { SmartCubeStatus, TimedMove } from '../smart-cube-driver.ts';
import { createCubeCalibration } from './cube-calibration.ts';
import type { CubeCipher } from './cube-ciphers.ts';
import type { CubeLink, CubeSession, WriteGuard } from './cube-link.ts';
import { padded } from './frame-fields.ts';
import {
  decodeGanV2Frame,
  decodeGanV3Frame,
  decodeGanV4Frame,
  type GanCounterDecoderState,
  type GanV2DecoderState,
} from './gan-frames.ts';
import { MoveCounterSync } from './move-counter-sync.ts';

/**
 * Runs a session with a GAN cube: commands go out padded and encrypted, while notified packets are
 * decrypted, decoded into moves and states, and handed to the link's callbacks, followed by a
 * fresh status. A table row per model supplies the characteristics, command bytes and limits, and
 * decides which of two decoders follows the cube. A decoder whose counter has been dropped waits
 * for the next state, so dropping it goes together with a request for the facelets. The
 * subscription has to stand before the first command is sent, or an early answer could be missed.
 */
type Command = readonly number[];

interface Generation {
  notify: string;
  write: string;
  /**
   * The session fails the link once the decoder's count of bad frames reaches this number.
   */
  badFrameLimit: number;
  commandLength: number;
  /**
   * `history` is optional, and its presence selects the decoder that can ask for lost moves again.
   */
  commands: Record<'hello' | 'facelets' | 'battery' | 'reset', Command> & { history?: Command };
}

// biome-ignore format: a row for the radio, a row for the commands
export const ganGenerations: Readonly<Record<GanModel, Generation>> = {
  'gan-v2': {
    notify: '28be4cb6-cd67-11e9-a32f-2a2ae2dbcce4', write: '28be4a4a-cd67-11e9-a32f-2a2ae2dbcce4',
    badFrameLimit: 3, commandLength: 20,
    commands: { hello: [0x05], facelets: [0x04], battery: [0x09], reset: [0x0a] },
  },
  'gan-v3': {
    notify: '8653000b-43e6-47b7-9cb0-5fc21d4ae340', write: '8653000c-43e6-47b7-9cb0-5fc21d4ae340',
    badFrameLimit: 6, commandLength: 16,
    commands: { hello: [0x68, 0x04], facelets: [0x68, 0x01], battery: [0x68, 0x07], reset: [0x68, 0x05], history: [0x68, 0x03] },
  },
  'gan-v4': {
    notify: shortUuid('fff6'), write: shortUuid('fff5'),
    badFrameLimit: 6, commandLength: 20,
    commands: { hello: [0xdf, 0x03], facelets: [0xdd, 0x04, 0x00, 0xed], battery: [0xdd, 0x04, 0x00, 0xef], reset: [0xd2, 0x0d], history: [0xd1, 0x04] },
  },
};

const PACKED_SOLVED_CUBE = [0x05, 0x39, 0x77, 0x00, 0x00, 0x01, 0x23, 0x45, 0x67, 0x89, 0xab];
const IDLE_CHECKS_MS = [650, 1600, 3200];

/** A lost last move has no successor that would show the gap, so the cube is asked for its counter when it rests. */
export function createIdleStateChecks(requestState: () => void) {
  let timers: ReturnType<typeof setTimeout>[] = [];
  let disposed = false;
  const cancel = () => timers.forEach(clearTimeout);
  return {
    // Each call replaces the checks still outstanding, so they run only after the last move. With
    // moves at 0 and 500 ms, the first set is cancelled and the requests come at 1150, 2100 and
    // 3700 ms.
    afterMoves(): void {
      cancel();
      if (!disposed) timers = IDLE_CHECKS_MS.map((delay) => setTimeout(requestState, delay));
    },
    dispose(): void {
      disposed = true;
      cancel();
    },
  };
}

interface Decoder {
  decode(frame: Uint8Array): TimedMove[];
  /** Makes it take the next state. */
  unseed(): void;
  status(): Omit<SmartCubeStatus, 'protocol' | 'stateReady'>;
}

interface DecoderNeeds {
  link: CubeLink;
  onState(facelets: FaceletString): void;
  askForState(): void;
}

function windowDecoder({ link, onState, askForState }: DecoderNeeds): Decoder {
  const state: GanV2DecoderState = {
    prevMoveCnt: -1,
    battery: undefined,
    badFrames: 0,
    onState,
    onStateWanted: askForState,
  };
  return {
    decode: (frame) => decodeGanV2Frame(frame, state, link.callbacks.onGyro).map((mv) => ({ mv })),
    unseed: () => (state.prevMoveCnt = -1),
    status: () => ({
      battery: state.battery,
      moveCounter: state.prevMoveCnt,
      pendingMoves: 0,
      badFrames: state.badFrames,
    }),
  };
}

function counterDecoder(
  { link, onState, askForState }: DecoderNeeds,
  decodeFrame: typeof decodeGanV4Frame,
  sync: MoveCounterSync,
): Decoder {
  const state: GanCounterDecoderState = {
    sync,
    battery: undefined,
    badFrames: 0,
    onState,
    now: () => performance.now(),
  };
  const idleChecks = createIdleStateChecks(askForState);
  link.onEnd(idleChecks.dispose);
  return {
    decode(frame) {
      // Decoding changes `state` in place, so the old time has to be read before the call to be
      // compared after it.
      const { prevMoveLocTime } = state;
      const moves = decodeFrame(frame, state, link.callbacks.onGyro);
      // Also after a move that could not be passed on: the answer that would release it may get lost too.
      if (moves.length > 0 || state.prevMoveLocTime !== prevMoveLocTime) idleChecks.afterMoves();
      return moves;
    },
    // Besides the counter this drops the moves waiting behind a gap, since the next state already
    // contains them.
    unseed: () => sync.reset(),
    status: () => ({
      battery: state.battery,
      moveCounter: sync.counter,
      pendingMoves: sync.pending,
      badFrames: state.badFrames,
    }),
  };
}

export async function startGanSession(
  link: CubeLink,
  protocol: GanModel,
  cipher: CubeCipher,
  onUnawaitedFailure: () => void,
): Promise<CubeSession> {
  const { callbacks } = link;
  const { notify, write, badFrameLimit, commandLength, commands } = ganGenerations[protocol];
  const send = (command: Command, guard?: WriteGuard) =>
    link.write(cubeServices[protocol], write, cipher.encrypt(padded(commandLength, command)), guard);
  // For callers that cannot wait: a rejected write goes to `onUnawaitedFailure` instead of
  // becoming an unhandled rejection.
  const askForState = () => void send(commands.facelets).catch(onUnawaitedFailure);
  let stateReady = false;

  const calibration = createCubeCalibration({
    automaticReply: false,
    // The opcode is followed by the 11 bytes of the packed cube, so gan-v4 fills 2 + 11 = 13 bytes
    // before padding to 20.
    sendReset: (guard) => send([...commands.reset, ...PACKED_SOLVED_CUBE], guard),
    // `decoder` is declared further down, so this may run only later; reading it while the
    // calibration is being created would throw.
    prepareSnapshot: () => decoder.unseed(),
    requestSnapshot: () => send(commands.facelets),
  });
  link.onEnd(calibration.dispose);

  function onState(facelets: FaceletString): void {
    stateReady = true;
    calibration.observe(facelets);
    callbacks.onState(facelets);
  }

  const syncOver = (history: Command) =>
    new MoveCounterSync({
      now: () => performance.now(),
      // With start 41 and count 4, gan-v3 sends 0x68, 0x03, 41, 0, 4 ahead of the padding.
      requestHistory: (start, count) => void send([...history, start, 0, count]).catch(onUnawaitedFailure),
      // Reached when more than 16 moves wait behind a gap. The decoder is unseeded before the
      // request, so that it takes the answer as its new starting point.
      onWedged() {
        decoder.unseed();
        if (protocol === 'gan-v4') stateReady = false;
        askForState();
      },
    });
  const needs = { link, onState, askForState };
  const decoder: Decoder = commands.history
    ? counterDecoder(needs, protocol === 'gan-v3' ? decodeGanV3Frame : decodeGanV4Frame, syncOver(commands.history))
    : windowDecoder(needs);
  const report = () => callbacks.onStatus({ protocol, stateReady, ...decoder.status() });

  await link.subscribe(cubeServices[protocol], notify, (packet) => {
    const frame = cipher.decrypt(packet);
    if (!frame) return;
    for (const { mv, ts } of decoder.decode(frame)) callbacks.onMove(mv, ts);
    report();
    // Checked after the report, so the status with the final count still goes out before the link
    // fails.
    if (decoder.status().badFrames >= badFrameLimit) link.fail();
  });

  async function requestState(): Promise<void> {
    await send(commands.facelets);
    await send(commands.battery);
  }
  await send(commands.hello);
  await requestState();
  return { requestState, resetDeviceState: calibration.run };
}
