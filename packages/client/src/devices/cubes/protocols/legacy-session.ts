/** Talks to a Giiker cube, a GoCube or one of the first MoYu cubes: no address, no calibration, and no limit to bad frames. */
import type { FaceletString } from '../../../puzzles/cube/facelet-cube.ts';
import { faceletsToPackedCubie } from '../../../puzzles/training/packed-cubie.ts';
import { type DeviceKeys, MISSING_DEVICE_KEY } from '../../bluetooth/device-keys.ts';
import { cubeServices, type LegacyModel, shortUuid } from '../cube-models.ts';
import type { SmartCubeStatus } from '../smart-cube-driver.ts';
import { type CubeLink, type CubeSession, ignoreFailure } from './cube-link.ts';
import { batteryLevel } from './frame-fields.ts';
import {
  decodeGiikerFrame,
  decodeGoCubeFrame,
  decodeMoYuMoves,
  type GiikerReport,
  isMaskedGiikerFrame,
} from './legacy-frames.ts';

/**
 * Runs a session with one of three older cube families, each wrapped in a protocol of the same
 * shape that turns notifications into moves, states and battery levels. The protocols call a
 * shared set of reports, which pass the events on and fold them into a single status. Starting
 * comes first, then a first status, and only then the battery request, which nobody waits for.
 * Each protocol keeps its own memory between frames, so it must be created anew for every
 * connection.
 */
export const legacyCharacteristics = Object.freeze({
  giikerState: shortUuid('aadc'),
  giikerBatteryNotify: shortUuid('aaab'),
  giikerBatteryWrite: shortUuid('aaac'),
  goCubeWrite: '6e400002-b5a3-f393-e0a9-e50e24dcca9e',
  goCubeNotify: '6e400003-b5a3-f393-e0a9-e50e24dcca9e',
  moyuTurns: shortUuid('1003'),
});

const BATTERY_WAIT_MS = 1500;
/** A GoCube has no counter, so a lost move shows only in its state. */
const GOCUBE_MOVES_BETWEEN_STATES = 20;

interface LegacyReports {
  onMove(move: string): void;
  onState(facelets: FaceletString): void;
  onBattery(level: number | undefined): void;
}

interface LegacyProtocol extends CubeSession {
  start(): Promise<void>;
  requestBattery?(): Promise<void>;
}

/**
 * `last` is what the next frame is compared with to find the new moves, so it changes only when a
 * frame was decoded.
 */
function giikerProtocol(link: CubeLink, reports: LegacyReports, { giikerMask }: DeviceKeys): LegacyProtocol {
  const { giikerState, giikerBatteryNotify, giikerBatteryWrite } = legacyCharacteristics;
  let last: GiikerReport | undefined;

  function hear(bytes: Uint8Array): void {
    // Without a mask such a frame decodes to nothing, so `last` stays empty and no state would
    // ever arrive; the missing key is reported instead.
    if (!last && !giikerMask && isMaskedGiikerFrame(bytes)) link.fail(new Error(MISSING_DEVICE_KEY));
    const report = decodeGiikerFrame(bytes, last, giikerMask);
    if (!report) return;
    // The history alone cannot tell: it also stands still while one face is turned again and again.
    const isRepeat = report.facelets === last?.facelets && String(report.history) === String(last?.history);
    last = report;
    // The decoder takes the history as moved on by at least one entry even when the frame is
    // unchanged, so reading the state again would otherwise count an old move twice.
    if (!isRepeat) report.moves.forEach(reports.onMove);
    if (report.facelets) reports.onState(report.facelets);
  }

  const requestState = async () => hear(await link.read(cubeServices.giiker, giikerState));
  return {
    requestState,
    async start() {
      await link.subscribe(cubeServices.giiker, giikerState, hear);
      await requestState().catch(ignoreFailure); // the first turn brings the state as well
    },
    async requestBattery() {
      // The promise puts its `resolve` here at once, before the subscription starts. Resolving
      // twice does no harm, so the answer, the timer, the end of the link and a failed write can
      // all share it.
      let endWait = () => {};
      const answered = new Promise<void>((resolve) => (endWait = resolve));
      const stop = await link.subscribe(cubeServices.giikerBattery, giikerBatteryNotify, (bytes) => {
        // The level is the second byte; a shorter packet is ignored and the wait goes on.
        if (bytes.length < 2) return;
        reports.onBattery(batteryLevel(bytes[1]));
        endWait();
      });
      const timer = setTimeout(endWait, BATTERY_WAIT_MS);
      link.onEnd(endWait);
      link.write(cubeServices.giikerBattery, giikerBatteryWrite, Uint8Array.of(0xb5)).catch(endWait);
      await answered;
      clearTimeout(timer);
      // However the wait ended, the subscription is given up here.
      await stop();
    },
  };
}

function goCubeProtocol(link: CubeLink, reports: LegacyReports): LegacyProtocol {
  const send = (command: number) =>
    link.write(cubeServices.gocube, legacyCharacteristics.goCubeWrite, Uint8Array.of(command));
  const requestState = () => send(0x33);
  let uncheckedMoves = 0;

  function hear(bytes: Uint8Array): void {
    const report = decodeGoCubeFrame(bytes);
    // Stickers that do not convert to a packed cube are dropped, so a damaged state never reaches
    // the callbacks.
    if (report?.type === 'state' && faceletsToPackedCubie(report.facelets)) reports.onState(report.facelets);
    if (report?.type === 'orientation') link.callbacks.onGyro?.(report.quaternion);
    if (report?.type === 'battery') reports.onBattery(report.level);
    if (report?.type !== 'moves') return;
    report.moves.forEach(reports.onMove);
    uncheckedMoves += report.moves.length;
    // Exactly 20 moves still pass. A frame of two moves arriving at 20 makes 22, which sets the
    // count back to 0 and asks for the state.
    if (uncheckedMoves <= GOCUBE_MOVES_BETWEEN_STATES) return;
    uncheckedMoves = 0;
    requestState().catch(ignoreFailure);
  }

  return {
    requestState,
    requestBattery: () => send(0x32),
    async start() {
      await link.subscribe(cubeServices.gocube, legacyCharacteristics.goCubeNotify, hear);
      await requestState();
    },
  };
}

function moyuProtocol(link: CubeLink, reports: LegacyReports): LegacyProtocol {
  // One angle per face, in ninths of a turn, updated in place by the decoder. It must outlive the
  // single packet, because a turn may be spread over several.
  const angles = [0, 0, 0, 0, 0, 0];
  return {
    // This protocol never reports a state, so `stateReady` stays false for these cubes.
    requestState: async () => {},
    async start() {
      await link.subscribe(cubeServices.moyu, legacyCharacteristics.moyuTurns, (bytes) =>
        decodeMoYuMoves(bytes, angles).forEach(reports.onMove),
      );
      for (const unread of ['1002', '1004']) {
        await link.subscribe(cubeServices.moyu, shortUuid(unread), () => {}).catch(ignoreFailure);
      }
    },
  };
}

const protocols = { giiker: giikerProtocol, gocube: goCubeProtocol, moyu: moyuProtocol };

/**
 * Only the Giiker protocol makes use of the keys.
 */
export const createLegacyCubeProtocol = (
  model: LegacyModel,
  link: CubeLink,
  reports: LegacyReports,
  keys: DeviceKeys,
) => protocols[model](link, reports, keys);

export async function startLegacySession(link: CubeLink, model: LegacyModel, keys: DeviceKeys): Promise<CubeSession> {
  const { callbacks } = link;
  let status: SmartCubeStatus = {
    protocol: model,
    battery: undefined,
    moveCounter: 0,
    pendingMoves: 0,
    badFrames: 0,
    stateReady: false,
  };
  // Builds a new object each time, so a status handed out earlier does not change afterwards.
  const report = (change: Partial<SmartCubeStatus>) => {
    status = { ...status, ...change };
    callbacks.onStatus(status);
  };
  const reports: LegacyReports = {
    onMove(move) {
      callbacks.onMove(move);
      // Counted here rather than read from the cube, so it starts at 0 with each session and does
      // not wrap.
      report({ moveCounter: status.moveCounter + 1 });
    },
    onState(facelets) {
      callbacks.onState(facelets);
      report({ stateReady: true });
    },
    // An unreadable level keeps the last known one.
    onBattery: (level) => report({ battery: level ?? status.battery }),
  };
  const protocol = createLegacyCubeProtocol(model, link, reports, keys);
  await protocol.start();
  link.ensureAlive();
  // Changes nothing, but makes sure a status goes out even if no event has come yet.
  report({});
  protocol.requestBattery?.().catch(ignoreFailure);
  return protocol;
}
