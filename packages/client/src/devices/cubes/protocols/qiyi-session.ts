/** Talks to a QiYi cube, which keeps silent until it is greeted with its own address and wants its frames acknowledged. */
import type { BleService } from '../../../base/ble-transport.ts';
import { macToBytes, normalizeMac } from '../../bluetooth/mac-address.ts';
import { cubeServices, findByUuid, shortUuid } from '../cube-models.ts';
import { createHoldingCalibration } from './cube-calibration.ts';
import type { CubeCipher } from './cube-ciphers.ts';
import { type CubeLink, type CubeSession, ignoreFailure, type WriteGuard } from './cube-link.ts';
import {
  buildQiYiCubeFrame,
  decodeQiYiCubeFrame,
  type QiYiReport,
  qiyiCubeAck,
  qiyiCubeHello,
  qiyiCubeMacFromName,
  qiyiCubeReset,
  qiyiOpcodes,
} from './qiyi-frames.ts';

export const QIYI_NOTIFY = shortUuid('fff6');
const QIYI_OTHER_WRITE = shortUuid('fff5');

const BAD_FRAME_LIMIT = 6;
const OTHER_ADDRESS_MS = 1500;
const SAME_ADDRESS_MS = 3000;

/**
 * Picks where to write from what the cube offers, so unlike a session with fixed characteristics
 * it cannot do without the service list.
 */
function writeCharacteristicOf(services: BleService[] | undefined): string {
  if (!services) throw new Error('QiYi service discovery unavailable');
  const offered = findByUuid(services, cubeServices.qiyi)?.characteristics;
  const allows = (uuid: string) => findByUuid(offered, uuid)?.properties;
  if (!allows(QIYI_NOTIFY)?.notify && !allows(QIYI_NOTIFY)?.indicate) {
    throw new Error('QiYi notify characteristic unavailable');
  }
  // The order is the preference: the notify characteristic is used for writing too if it allows
  // that, and the other one if not.
  const writable = [QIYI_NOTIFY, QIYI_OTHER_WRITE].find(
    (uuid) => allows(uuid)?.write || allows(uuid)?.writeWithoutResponse,
  );
  if (!writable) throw new Error('QiYi write characteristic unavailable');
  return writable;
}

/** Opens the link itself, once it has an address. */
export async function startQiYiSession(link: CubeLink, cipher: CubeCipher): Promise<CubeSession> {
  const { callbacks, device } = link;
  const namedMac = qiyiCubeMacFromName(device.name);
  // The device id wins when it is an address itself. Otherwise the address is worked out from the
  // name, and without either the link is not even opened.
  const firstMac = normalizeMac(device.id) ?? namedMac;
  if (!firstMac) throw new Error('QiYi MAC unavailable');
  await link.open();
  const write = writeCharacteristicOf(await link.services());
  const send = (payload: readonly number[], guard?: WriteGuard) =>
    link.write(cubeServices.qiyi, write, cipher.encrypt(buildQiYiCubeFrame(payload)), guard);

  let mac = firstMac;
  // Reads the address at each call, so a change of mac also holds for later calls of requestState.
  const sendHello = () => send(qiyiCubeHello(macToBytes(mac)));
  let secondHello: ReturnType<typeof setTimeout> | undefined;
  let answered = false;
  let latestTimestamp = 0;
  let battery: number | undefined;
  let badFrames = 0;
  let stateReady = false;

  // A state or a move proves that the cube accepted the greeting, so the second one is called off.
  // The acknowledgement repeats the opcode and timestamp of the frame it answers.
  function acknowledge({ opcode, timestamp = 0 }: QiYiReport): void {
    if (opcode !== qiyiOpcodes.state && opcode !== qiyiOpcodes.move) return;
    answered = true;
    clearTimeout(secondHello);
    send(qiyiCubeAck(opcode, timestamp)).catch(ignoreFailure);
  }

  /** Takes nothing for a packet that could not be decrypted. */
  function handle(report?: QiYiReport): void {
    // Counts bad frames in a row: after five of them a gyro reading or a known opcode brings it
    // back to 0, while a sixth fails the link below.
    badFrames = report?.gyro || report?.opcode !== undefined ? 0 : badFrames + 1;
    if (report) {
      // The order matters: these moves lead up to the state, and futureMoves were made after it,
      // so they follow it.
      for (const { mv, ts } of report.moves) callbacks.onMove(mv, ts);
      if (report.state) {
        stateReady = true;
        callbacks.onState(report.state);
      }
      for (const { mv, ts } of report.futureMoves) callbacks.onMove(mv, ts, { futureHistory: true });
      if (report.gyro) callbacks.onGyro?.(report.gyro);
      // A report without a battery level or timestamp, such as a gyro reading, leaves the last
      // known value in place.
      battery = report.battery ?? battery;
      latestTimestamp = report.latestTimestamp ?? latestTimestamp;
    }
    callbacks.onStatus({
      protocol: 'qiyi',
      battery,
      moveCounter: latestTimestamp,
      pendingMoves: 0,
      badFrames,
      stateReady,
    });
    if (badFrames >= BAD_FRAME_LIMIT) link.fail();
  }

  const calibration = createHoldingCalibration(link, {
    sendReset: (guard) => send(qiyiCubeReset, guard),
    tooManyHeld: 'Too many states during calibration',
    restartAt: (timestamp) => (latestTimestamp = timestamp),
    replay: (frame) => handle(decodeQiYiCubeFrame(frame, latestTimestamp)),
  });

  await link.subscribe(cubeServices.qiyi, QIYI_NOTIFY, (packet) => {
    const frame = cipher.decrypt(packet);
    if (!frame) return handle();
    const report = decodeQiYiCubeFrame(frame, latestTimestamp);
    // The answer to a reset goes to the calibration alone; it is neither acknowledged nor handled
    // as a normal state.
    if (report.opcode === qiyiOpcodes.reset) return calibration.hearState(report.state, report.timestamp!);
    // Comes before the holding, so the cube gets its answer even for a frame that waits for the
    // calibration to end.
    acknowledge(report);
    // The raw frame is held, not the report: on replay it is decoded again, against the timestamp
    // that restartAt has set by then.
    if (calibration.running && !report.gyro) calibration.hold(frame);
    else handle(report);
  });

  await sendHello();
  // The answer can arrive while the greeting is still being awaited, and then no timer is needed.
  if (!answered) {
    // The address from the name may differ from the device id, so it gets the second try, after
    // 1500 ms. If there is no other address, the same one is greeted again after 3000 ms.
    const secondMac = namedMac ?? firstMac;
    const greetAgain = () => {
      mac = secondMac;
      sendHello().catch(ignoreFailure);
    };
    secondHello = setTimeout(greetAgain, secondMac === firstMac ? SAME_ADDRESS_MS : OTHER_ADDRESS_MS);
    link.onEnd(() => clearTimeout(secondHello));
  }
  return { requestState: sendHello, resetDeviceState: calibration.run };
}
