/*
 * Checks how the phone's Bluetooth is lent to a page: which requests are taken, in what order they
 * are answered, and how a hand-over or a scan ends. `radio` builds a `BluetoothProxy` over a fake
 * transport that logs its steps. Its `open` plays the page, with a fake port that collects
 * whatever is posted to it. Timers are faked, so that `settle` can run the waiting promises and
 * the 55 s wait passes at once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { BleTransport } from '../../../base/ble-transport.ts';
import { BluetoothProxy } from './bluetooth-proxy.ts';
import { type BlePickerState, pickDeviceByScan } from './pick-device.ts';
import { parseBleProxyRequest } from './proxy-requests.ts';

const uuid = '0000fff0-0000-1000-8000-00805f9b34fb';
const at = { service: uuid, characteristic: uuid };
const pickerLabels = { availableDevices: '', cancel: '', noDeviceFound: '', scanning: '' };
const options = { namePrefix: 'C', captureManufacturerData: true, pickerLabels };
const pick = { op: 'pick', options };
const cube = { id: 'a', name: 'Cube', manufacturerData: new Map([[1, Uint8Array.of(2, 3)]]) };

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());
const settle = () => vi.advanceTimersByTimeAsync(0);

function radio(more: Partial<BleTransport> = {}) {
  const log: string[] = [];
  const noting = (step: string) => async () => void log.push(step);
  const connect = vi.fn<BleTransport['connect']>(noting('connect'));
  // Resolves with a stop function, so 'unsubscribe' is logged when that is called, not on
  // subscribing.
  const subscribe = vi.fn<BleTransport['subscribe']>(async () => noting('unsubscribe'));
  const transport = {
    ...{ initialize: async () => {}, requestDevice: async () => cube, read: async () => Uint8Array.of(9) },
    ...{ connect, subscribe, disconnect: noting('disconnect'), ...more },
  } as BleTransport;
  // Read again at each call, so a test can hide the tools halfway. `picker` holds what `show` was
  // last given.
  const screen = { showsTools: true, picker: undefined as BlePickerState | undefined };
  const proxy = new BluetoothProxy({
    createTransport: async () => transport,
    isToolsShown: () => screen.showsTools,
    disconnectAllDevices: noting('own devices off'),
    pickDevice: (...choice) => pickDeviceByScan(...choice, (picker) => Object.assign(screen, { picker })),
  });
  function open() {
    const heard: unknown[] = [];
    const port = { postMessage: (message: unknown) => heard.push(message), close: vi.fn(), onmessage(_: object) {} };
    let id = 0;
    void proxy.open(port as unknown as MessagePort);
    function ask(...requests: object[]) {
      // The request is spread after the counter, so it may bring an `id` of its own. The counter
      // goes up all the same.
      for (const request of requests) port.onmessage({ data: { id: ++id, ...request } });
      return settle();
    }
    return { heard, ask };
  }
  return { proxy, open, log, screen, connect, subscribe };
}

// Each case breaks one rule and is otherwise well formed, such as 513 bytes where 512 may pass, or
// a list of two holes.
test.each([
  { id: 0, op: 'connect' },
  { op: 'erase', ...at },
  { op: 'read', ...at, service: '2a19' },
  { op: 'write', ...at, bytes: Array(513).fill(0) },
  { op: 'write', ...at, bytes: [256] },
  { op: 'write', ...at, bytes: Array(2) },
  { op: 'pick', options: { ...options, captureManufacturerData: false } },
  { op: 'pick', options: { ...options, services: ['x'] } },
])('request %# is not taken', (request) => {
  expect(parseBleProxyRequest({ id: 1, ...request })).toBeUndefined();
});

test('requests are answered in order, and only the present connection is heard of', async () => {
  const { open, connect, subscribe } = radio();
  const { heard, ask } = open();
  const [read, listen] = [
    { op: 'read', ...at },
    { op: 'subscribe', ...at },
  ];
  // These count as 1 to 8, but the fourth is sent as 3 again, which is not above the last id, and
  // gets no answer. The second `listen`, 7, is answered yet subscribes nothing, as the first still
  // holds.
  await ask(read, pick, pick, { ...read, id: 3 }, { op: 'connect' }, listen, listen, read);
  subscribe.mock.calls[0]![3](Uint8Array.of(5));
  await ask({ op: 'connect' });
  // Both connections, of requests 5 and 9, report their end here. The first is out of date by
  // then, so one event is heard.
  for (const [, onDisconnect] of connect.mock.calls) onDisconnect();
  expect(subscribe).toHaveBeenCalledOnce();
  // `toEqual` passes over undefined properties, so the empty `macAddress` that `pick` adds is not
  // listed.
  expect(heard).toEqual([
    { id: 1, ok: false, error: 'No selected Bluetooth device' },
    { id: 2, ok: true, value: { ...cube, manufacturerData: [[1, [2, 3]]] } },
    { id: 3, ok: false, error: 'Device already selected' },
    ...[5, 6, 7].map((id) => ({ id, ok: true })),
    { id: 8, ok: true, value: [9] },
    { event: 'value', ...at, bytes: [5] },
    { id: 9, ok: true },
    { event: 'disconnected' },
  ]);
});

test('a second hand-over waits for the end of the first, and keeps 32 requests meanwhile', async () => {
  const { open, log } = radio();
  const first = open();
  await first.ask(pick, { op: 'connect' }, { op: 'subscribe', ...at });
  const second = open();
  // All 40 are posted before the hand-over can go on, so 32 are kept and 8 dropped. Each kept one
  // is answered, though with an error, since no device is picked.
  await second.ask(...Array(40).fill({ op: 'services' }));
  expect(log).toEqual(['own devices off', 'connect', 'unsubscribe', 'disconnect', 'own devices off']);
  expect([first.heard.at(-1), second.heard.length]).toEqual([{ event: 'closed' }, 32]);
});

test('a hand-over that is withdrawn, overtaken or out of sight is refused, and costs the app no device', async () => {
  const { proxy, open, log, screen } = radio();
  const withdrawn = open();
  await withdrawn.ask({ dispose: true });
  const overtaken = open();
  await proxy.releaseBluetoothProxy();
  screen.showsTools = false;
  const unseen = open();
  await settle();
  for (const { heard } of [withdrawn, overtaken, unseen]) expect(heard).toEqual([{ event: 'closed' }]);
  expect(log).toEqual([]);
});

test('a scan is given up after 55 s, ends with a choice or with the session, and is always stopped', async () => {
  const stop = vi.fn(async () => {});
  const { proxy, open, screen } = radio({
    async scanDevices(_request, onDevices) {
      onDevices([cube]);
      return stop;
    },
  });
  const { heard, ask } = open();
  await ask(pick);
  screen.picker!.select('unlisted');
  await vi.advanceTimersByTimeAsync(55_000);
  await ask(pick);
  screen.picker!.select('a');
  await settle();
  expect(heard).toMatchObject([{ error: 'Bluetooth selection canceled' }, { value: { name: 'Cube' } }]);

  const later = open();
  await later.ask(pick);
  await proxy.releaseBluetoothProxy();
  // Three picks make three stops: after the timeout, the choice and the release. The last pick's
  // own failure is not heard, as its session has closed.
  expect([later.heard, screen.picker, stop.mock.calls.length]).toEqual([[{ event: 'closed' }], undefined, 3]);
});
