/** Which Bluetooth timer the person means: from the host's own picker, or from a list that grows while it scans. */
import type { BleDevice, BleDeviceRequest, BlePickerLabels, BleTransport } from '../../base/ble-transport.ts';
import { decodeGanTimerFrame, ganTimerIds } from './gan-timer.ts';
import { qiyiTimerIds } from './qiyi-timer.ts';
import { type PlainTimer, stopQuietly } from './timer-link.ts';

const EMPTY_SCAN_MS = 8500;

export type ShowDevices = (devices: readonly BleDevice[], select: (id: string) => void) => void;

export const plainTimers = [
  {
    kind: 'gan-timer',
    names: /^GAN/i,
    namePrefixes: ['GAN', 'Gan', 'gan'],
    ids: ganTimerIds,
    decode: decodeGanTimerFrame,
  },
] as const satisfies readonly PlainTimer[];

export type BluetoothTimerKind = (typeof plainTimers)[number]['kind'] | 'qiyi-timer';

export const plainTimerOf = (name: string) => plainTimers.find(({ names }) => names.test(name));

export const timerKindOf = (name: string): BluetoothTimerKind | 'unknown' =>
  /^QY-(Timer|Adapter)/i.test(name) ? 'qiyi-timer' : (plainTimerOf(name)?.kind ?? 'unknown');

export const timerRequest = (pickerLabels: BlePickerLabels): BleDeviceRequest => ({
  namePrefix: 'GAN',
  namePrefixes: [...plainTimers.flatMap(({ namePrefixes }) => namePrefixes), 'QY-Timer', 'QY-Adapter'],
  optionalServices: [...plainTimers.map(({ ids }) => ids.service), qiyiTimerIds.service],
  captureManufacturerData: true,
  pickerLabels,
});

/** Nothing when the person closes the picker, which platforms report as a failure that says so. */
export const pickTimer = (transport: BleTransport, request: BleDeviceRequest): Promise<BleDevice | undefined> =>
  transport.requestDevice(request).catch((error) => {
    if (/cancel/i.test(error?.message)) return undefined;
    throw error;
  });

/** Ends with nothing when it is given up, and fails when no timer shows itself. The scan is over by then. */
export async function scanForTimer(
  scanDevices: NonNullable<BleTransport['scanDevices']>,
  request: BleDeviceRequest,
  show: ShowDevices,
  givenUp: AbortSignal,
): Promise<BleDevice | undefined> {
  let choose: (device?: BleDevice) => void;
  const choice = new Promise<BleDevice | undefined>((resolve) => {
    choose = resolve;
  });
  let hasSeen = false;
  let isOver = false;
  givenUp.addEventListener('abort', () => choose());
  const stop = await scanDevices(request, (devices) => {
    hasSeen ||= devices.length > 0;
    if (isOver || givenUp.aborted) return;
    show(devices, (id) => {
      const device = devices.find((listed) => listed.id === id);
      if (device) choose(device);
    });
  });
  const patience = setTimeout(() => hasSeen || choose(), EMPTY_SCAN_MS);
  const device = await choice;
  isOver = true;
  clearTimeout(patience);
  await stopQuietly(stop);
  show([], () => {});
  if (!device && !givenUp.aborted) throw new Error(request.pickerLabels.noDeviceFound);
  return device;
}
