/** Lets the person choose a device: from a live list where the transport can scan, else in the system's picker. */
import type { BleDevice, BleDeviceRequest, BleStop, BleTransport } from '../../../base/ble-transport.ts';

const GIVE_UP_MS = 55_000;

export interface BlePickerState {
  /** In the order in which they were found. */
  readonly devices: readonly BleDevice[];
  cancel(): void;
  /** Starts over with an empty list. */
  scan(): void;
  select(deviceId: string): void;
}

const canceled = () => new Error('Bluetooth selection canceled');

/** `show` gets the list after every change, and nothing at the end. */
export async function pickDeviceByScan(
  transport: BleTransport,
  options: BleDeviceRequest,
  signal: AbortSignal,
  show: (picker: BlePickerState | undefined) => void,
): Promise<BleDevice> {
  if (signal.aborted) throw canceled();
  const scanDevices = transport.scanDevices?.bind(transport);
  if (!scanDevices) return transport.requestDevice(options);

  const found = new Map<string, BleDevice>();
  let isOver = false;
  let scans = Promise.resolve();
  let stopScan: BleStop | undefined;
  let choose: (device: BleDevice) => void;
  let fail: (error: unknown) => void;
  const choice = new Promise<BleDevice>((resolve, reject) => {
    [choose, fail] = [resolve, reject];
  });
  const cancel = () => fail(canceled());

  function select(id: string): void {
    const device = found.get(id);
    if (device) choose(device);
  }

  function publish(devices: readonly BleDevice[]): void {
    for (const device of devices) found.set(device.id, device);
    if (!isOver) show({ devices: [...found.values()], cancel, scan, select });
  }

  const scanAnew = async () => {
    await stopScan?.();
    if (isOver) return;
    found.clear();
    publish([]);
    stopScan = await scanDevices(options, publish);
  };

  function scan(): void {
    scans = scans.then(scanAnew).catch(fail);
  }

  const timer = setTimeout(cancel, GIVE_UP_MS);
  signal.addEventListener('abort', cancel);
  scan();
  try {
    return await choice;
  } finally {
    isOver = true;
    clearTimeout(timer);
    signal.removeEventListener('abort', cancel);
    show(undefined);
    await scans;
    await stopScan?.();
  }
}
