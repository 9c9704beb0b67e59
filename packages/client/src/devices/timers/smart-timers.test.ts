/*
 * Drives the timer connection through a make-believe Bluetooth transport under a fake clock, and
 * compares what listeners hear with what went over the air. Most tests build their timer,
 * transport and callbacks with one helper, push packets in through the listener that the
 * connection subscribed, and decrypt what it wrote with the same made-up key. Waits of seconds
 * pass at once, but only when a test moves the clock, so the order of sending, dropping and
 * waiting decides each outcome.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { BleDevice, BleTransport } from '../../base/ble-transport.ts';
import { type DeviceKeys, MISSING_DEVICE_KEY } from '../bluetooth/device-keys.ts';
import { normalizeMac } from '../bluetooth/mac-address.ts';
import { DeviceSwitch } from '../center/device-switch.ts';
import { decodeGanTimerFrame } from './gan-timer.ts';
import { qiyiTimerMacFromName } from './qiyi-timer.ts';
import { createQiYiTimerReassembler, parseQiYiTimerFrame } from './qiyi-timer-frames.ts';
import { ganFrame, madeUpKey, madeUpSchedule, SimulatedQiYiTimer } from './simulated-timers.ts';
import { type SmartTimerCallbacks, SmartTimerConnection } from './smart-timer-connection.ts';
import { TimerInputDevices } from './timer-input-devices.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());
/**
 * Promises settle along the way too, so `wait()` without a time still lets work that is ready
 * finish.
 */
const wait = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

const gan = { id: 'g', name: 'GAN-1' };
const qiyi = { id: 'aa:bb:cc:dd:ee:ff', name: 'QY-Timer-AB12' };
const labels = { availableDevices: '', cancel: '', noDeviceFound: 'No timer found', scanning: '' };

/** A timer in the air, and the connection to it. */
function near(device: BleDevice, more: Partial<BleTransport> = {}, keys: DeviceKeys = { qiyiTimer: madeUpKey }) {
  // `links` rises with a connect and falls with a disconnect, so 0 at the end means that each link
  // made was also released. `notify` and `drop` do nothing until the connection hands over its own
  // listeners.
  const air = { notify: (_: Uint8Array) => {}, drop: () => {}, written: [] as Uint8Array[], links: 0 };
  const transport = {
    initialize: async () => {},
    requestDevice: async () => device,
    async connect(_, onDisconnect) {
      air.links++;
      air.drop = onDisconnect;
    },
    disconnect: async () => void air.links--,
    write: async (...call) => void air.written.push(call[3]),
    async subscribe(...call) {
      air.notify = call[3];
      return async () => {};
    },
    ...more,
  } as BleTransport;
  const callbacks = {
    onNeedMac: vi.fn<SmartTimerCallbacks['onNeedMac']>(async (_, suggested) => suggested),
    onConnectionLost: vi.fn(),
    onDevices: vi.fn(),
  };
  const timer = new SmartTimerConnection(transport, labels, callbacks, keys);
  const heard: string[] = [];
  timer.subscribe((event) => heard.push(Object.values(event).join(' ')));
  const reassembler = createQiYiTimerReassembler(madeUpSchedule);
  // Empties `written`, so the next call answers only with what was sent since. A packet that does
  // not complete a message adds nothing yet; the reassembler keeps it for the one that follows.
  const frames = () =>
    air.written.splice(0).flatMap((packet) => parseQiYiTimerFrame(reassembler.push(packet) ?? new Uint8Array()) ?? []);
  const send = (...packets: Uint8Array[]) => {
    for (const packet of packets) air.notify(packet);
  };
  return { air, transport, timer, heard, frames, send, ...callbacks };
}

test('addresses from texts and from names', () => {
  const texts = [' aa-bb-cc-dd-ee-ff ', 'aa:bb-cc:dd-ee:ff', 'aa:bb:cc:dd:ee', 'aabbccddeeff'];
  expect(texts.map(normalizeMac)).toEqual(['AA:BB:CC:DD:EE:FF', 'AA:BB:CC:DD:EE:FF', undefined, undefined]);
  // Only four capital hex digits after a hyphen at the end give an address, and an adapter gets A8
  // where a timer gets A1.
  const names = ['QY-Adapter-0F3C', 'QY-Timer-V2-AB12', 'QY-Timer-ab12', 'QY-TimerAB12'];
  expect(names.map(qiyiTimerMacFromName)).toEqual(['CC:A8:00:00:0F:3C', 'CC:A1:00:00:AB:12', undefined, undefined]);
});

test('a GAN frame counts only whole: no bit of what its checksum covers may differ', () => {
  const frame = ganFrame('STOPPED', 62_345);
  expect([...frame.subarray(3, 8)]).toEqual([4, 1, 2, 0x59, 0x01]);
  expect(decodeGanTimerFrame(frame)).toEqual({ state: 'STOPPED', solveTime: 62_345 });
  expect(decodeGanTimerFrame(frame.subarray(0, 9))).toBeUndefined();
  // Byte 1, the length, is left out. `with` copies the frame, so each of the 72 tries differs from
  // the good one in a single bit.
  for (const at of [0, 2, 3, 4, 5, 6, 7, 8, 9])
    for (let bit = 0; bit < 8; bit++)
      expect(decodeGanTimerFrame(frame.with(at, frame[at]! ^ (1 << bit)))).toBeUndefined();
});

test.each([gan, qiyi])('random bytes from $name are no event', async (device) => {
  const { timer, heard, send } = near(device);
  await timer.connect();
  let seed = 7;
  const byte = () => {
    // A fixed seed gives the same bytes in each run, so a failure can be repeated. The product
    // stays far below 2^53 and is therefore exact.
    seed = (seed * 48_271) % 2_147_483_647;
    return seed & 0xff;
  };
  for (let i = 0; i < 6000; i++) {
    // Plausible first bytes take the noise past the first look at a packet. Every third packet is
    // also 20 or 17 bytes long, the sizes a QiYi message really has: `i` = 6 starts with 0, 20 and
    // has 20 bytes, `i` = 3 starts with 1 and has 17.
    const head = [[], [0xfe], [0, 14 + (i % 24)], [1]][i % 4]!;
    send(Uint8Array.from({ length: i % 3 ? byte() % 24 : 20 - (i % 2) * 3 }, (_, at) => head[at] ?? byte()));
  }
  expect(heard).toEqual(['IDLE']);
});

// The address travels last byte first, so AA:BB:CC:DD:EE:FF goes out from 0xff to 0xaa. In the
// last case five bytes of advertisement are too few, and the person is asked; the mock agrees to
// the address suggested by the name, CC:A1:00:00:AB:12.
test.each<[string, BleDevice, number[], number]>([
  ['its id', qiyi, [0xff, 0xee, 0xdd, 0xcc, 0xbb, 0xaa], 0],
  [
    'its advertisement',
    { ...qiyi, id: 'x', manufacturerData: new Map([[1284, Uint8Array.of(1, 2, 3, 4, 5, 6, 7)]]) },
    [1, 2, 3, 4, 5, 6],
    0,
  ],
  [
    'the person',
    { ...qiyi, id: 'x', manufacturerData: new Map([[1284, new Uint8Array(5)]]) },
    [0x12, 0xab, 0, 0, 0xa1, 0xcc],
    1,
  ],
])('a QiYi timer is greeted with the address from %s', async (_, device, address, questions) => {
  const { timer, air, frames, onNeedMac } = near(device);
  await timer.connect();
  expect(air.written.map((packet) => packet.length)).toEqual([20, 17]);
  expect([...air.written[0]!.subarray(0, 4), air.written[1]![0]]).toEqual([0, 0x21, 0x40, 0, 1]);
  const data = Uint8Array.of(0, 0, 0, 0, 0, 0x21, 8, 0, 1, 5, 0x5a, ...address);
  expect(frames()).toEqual([{ sendSN: 1, ackSN: 0, cmd: 1, data }]);
  expect(onNeedMac).toHaveBeenCalledTimes(questions);
});

test('a QiYi timer is followed through lost, doubled and late packets, and each result is acknowledged', async () => {
  const { timer, heard, send, frames } = near(qiyi);
  await timer.connect();
  frames();
  const device = new SimulatedQiYiTimer();
  // Two messages stay incomplete: number 1 loses its second packet, and of number 2 only the
  // second arrives, renumbered from 1 to 2. Neither may spoil number 3, which comes whole.
  send(device.state('GET_SET')[0]!, device.state('IDLE')[1]!.with(0, 2), ...device.state('RUNNING', 40));
  // Numbers 4 and 5 are whole but tell nothing: one has a state that gives no event, the other a
  // command that is not an event.
  send(...device.packets([4, 4, 0, 5, 7, 0, 0, 0, 0]), ...device.packets([4, 4, 0, 5, 0, 0, 0, 0, 0], 0x1002));
  // The answer carries this number plus one, which must wrap round to 0 in 32 bits.
  device.ackSN = 0xffffffff;
  const first = device.stop(3_000_000_000, 8000);
  // Each packet comes twice, yet the result is heard and acknowledged once. When the whole message
  // returns after the next run has begun, it is acknowledged again, so the device can stop
  // repeating it, but does not end that run.
  send(first[0]!, ...first, first[1]!);
  send(...device.state('RUNNING', 10), ...first);
  device.ackSN = 3;
  send(...device.stop(9876));
  await wait();
  expect(heard).toEqual(['IDLE', 'RUNNING 40', 'STOPPED 3000000000 8000', 'RUNNING 10', 'STOPPED 9876 0']);
  const acks = frames().map(({ sendSN, ackSN, cmd, data }) => [sendSN, ackSN, cmd, ...data].join());
  expect(acks).toEqual(['0,6,4099,0', '0,6,4099,0', '4,8,4099,0']);
});

test.each([
  ['by itself', 2500],
  ['by the person', 0],
])(
  'a QiYi result sent again after a reconnect %s ends no run; a new one with its time and number does',
  async (_, ms) => {
    const { timer, heard, send, air } = near(qiyi);
    await timer.connect();
    const device = new SimulatedQiYiTimer();
    const solve = () => send(...device.state('RUNNING'), ...device.stop(9876));
    // With a time, the link drops and the connection returns by itself after 2500 ms; with 0, the
    // person disconnects and connects. Clearing `heard` leaves out the events of the reconnect
    // itself.
    const reconnect = async () => {
      if (ms) air.drop();
      else await timer.disconnect().then(() => timer.connect());
      await wait(ms);
      heard.length = 0;
    };
    solve();
    const { sendSN } = device;
    await reconnect();
    send(...device.state('RUNNING'));
    // The stop had number 2 and the new run has 3. Setting the counter to 1 gives this stop number
    // 2 again, with the same time, so it is the old result.
    device.sendSN = sendSN - 1;
    send(...device.stop(9876));
    expect(heard).toEqual(['RUNNING 0']);
    await reconnect();
    // Counting afresh makes the run 1 and the stop 2. Time and number equal the old result once
    // more, but now the stop follows its run, so it counts.
    device.sendSN = 0;
    solve();
    expect(heard).toEqual(['RUNNING 0', 'STOPPED 9876 0']);
  },
);

const failing = (message: string) => () => Promise.reject(new Error(message));

// The last column holds the events of one try. A try that ends before a device is chosen for good,
// as without an address or a key, emits nothing; one that fails later says "DISCONNECT".
test.each<[string, () => ReturnType<typeof near>, string | undefined, string[]]>([
  ['a closed picker', () => near(gan, { requestDevice: failing('requestDevice cancelled.') }), undefined, []],
  ['no address', () => near({ id: 'x', name: 'QY-Timer' }), undefined, []],
  ['another device', () => near({ id: 'x', name: 'Kettle' }), 'No timer found', []],
  ['a build without the key', () => near(qiyi, {}, {}), MISSING_DEVICE_KEY, []],
  ['a refused subscription', () => near(gan, { subscribe: failing('no service') }), 'no service', ['DISCONNECT']],
  ['a hello that fails', () => near(qiyi, { write: failing('busy') }), 'busy', ['DISCONNECT']],
])('%s leaves nothing connected, and the next try is made', async (_, make, message, events) => {
  const { timer, heard, air } = make();
  const outcome = () => timer.connect().catch((error) => error.message);
  // The second try would return at once with no message if the first had left the connection
  // marked as busy.
  expect([await outcome(), await outcome()]).toEqual([message, message]);
  expect([timer.connected, air.links, heard]).toEqual([false, 0, [...events, ...events]]);
});

test('a lost link is tried once more, unless the person has let go', async () => {
  const { timer, heard, air, send, transport, onConnectionLost } = near(gan);
  await timer.connect();
  // The device's own "DISCONNECT" frame already counts as the loss. The stop after it and the
  // transport's report below belong to an ended attempt, so neither is heard and the loss is
  // reported once.
  send(ganFrame('RUNNING'), ganFrame('DISCONNECT'), ganFrame('STOPPED', 5));
  air.drop();
  await wait(2499);
  expect([heard.splice(0), air.links]).toEqual([['IDLE', 'RUNNING', 'DISCONNECT'], 0]);
  await wait(1);
  expect([heard.splice(0), air.links, onConnectionLost.mock.calls.length]).toEqual([['IDLE'], 1, 1]);

  // The one retry fails on this refusal, which gives the second "DISCONNECT"; the rest of the
  // minute shows that no other try follows. The device stays known, hence its kind.
  vi.spyOn(transport, 'subscribe').mockRejectedValueOnce(new Error('asleep'));
  air.drop();
  await wait(60_000);
  expect([heard.splice(0), timer.kind]).toEqual([['DISCONNECT', 'DISCONNECT'], 'gan-timer']);

  await timer.connect();
  air.drop();
  // Letting go within the 2500 ms cancels the waiting retry and forgets the device, so its kind is
  // unknown again.
  await timer.disconnect();
  await wait(60_000);
  expect([heard, air.links, timer.kind]).toEqual([['IDLE', 'DISCONNECT', 'DISCONNECT'], 0, 'unknown']);
});

test('a connection that comes about after it was given up is released before the next begins', async () => {
  const steps: string[] = [];
  const { timer } = near(gan, {
    // Connecting takes a second and cannot be called off. The release asked for at 10 ms has to
    // wait for it, and the second connect waits for the release, so it is done at about 2000 ms.
    connect: () => new Promise((done) => setTimeout(done, 1000)).then(() => void steps.push('connected')),
    disconnect: async () => void steps.push('released'),
  });
  const first = timer.connect().catch((error) => error.message);
  await wait(10);
  void timer.disconnect();
  void timer.connect();
  await wait(2000);
  expect([await first, timer.connected]).toEqual(['Connection cancelled', true]);
  expect(steps).toEqual(['connected', 'released', 'connected']);
});

test('a scan ends with a choice, with giving up, or with finding nothing', async () => {
  const stop = vi.fn(async () => {});
  let found: BleDevice[] = [];
  const { timer, onDevices } = near(gan, {
    async scanDevices(_, report) {
      report(found);
      return stop;
    },
  });
  const outcome = async (then: () => unknown) => {
    const ended = timer.connect().catch((error) => error.message);
    // Longer than the 8500 ms after which a scan that has seen nothing gives up. A scan that has
    // found devices is still open by then and ends only through `then`.
    await wait(9000);
    then();
    return [await ended, timer.deviceName, onDevices.mock.lastCall?.[0]];
  };
  expect(await outcome(() => {})).toEqual(['No timer found', '', []]);
  found = [qiyi, gan];
  expect(await outcome(() => timer.disconnect())).toEqual([undefined, '', []]);
  // The second argument of the latest report is the way to choose from that list. The list reads
  // empty afterwards because the end of a scan clears it.
  expect(await outcome(() => onDevices.mock.lastCall?.[1]('g'))).toEqual([undefined, 'GAN-1', []]);
  expect(stop).toHaveBeenCalledTimes(3);
});

test('a timer that is given up while its code is on the way never connects', async () => {
  const { transport, air } = near(gan);
  const listener = { language: () => 'en' as const, onDeviceEvent() {}, onConnectionLost() {} };
  const timers = new TimerInputDevices({ createBleTransport: async () => transport }, listener);
  // The connect notes the release count and waits for the code; the disconnect raises the count
  // meanwhile, so the first finds it changed and stops there.
  await Promise.all([timers.connectTimer(), timers.disconnectTimer()]);
  expect(air.links).toBe(0);
  await timers.connectTimer();
  expect(timers.store.getState().timer).toMatchObject({ connected: true, deviceName: 'GAN-1', state: 'IDLE' });
});

test('a wish that was overtaken neither connects nor stops the device chosen after it', async () => {
  const steps: string[] = [];
  const devices = new DeviceSwitch();
  // The cube's first release takes 100 ms, so the wish for the mat arrives while the one for the
  // timer is still waiting.
  devices.join('cube', vi.fn().mockReturnValueOnce(new Promise((done) => setTimeout(done, 100))));
  for (const id of ['timer', 'mat']) devices.join(id, () => steps.push(`release ${id}`));
  for (const id of ['timer', 'mat']) void devices.switchTo(id, async () => steps.push(`connect ${id}`));
  await wait(100);
  expect(steps).toEqual(['release timer', 'connect mat']);
});
