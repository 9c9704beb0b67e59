/**
 * A simulated device within reach of the built app, through Chromium's Bluetooth emulation and the app's own transport.
 *
 * The emulation cannot notify. But reading a characteristic fires the very event that a notification does, so for each
 * packet the page is made to read, and is answered with it. One device serves all pages of a browser: start an app
 * with `BLUETOOTH` for each person who needs their own.
 */
import { SIMULATED_MAC, type SimulatedPeripheral } from '@tavrinel/client/devices/cubes/simulators/simulated-cube.ts';
import { SimulatedGoCube } from '@tavrinel/client/devices/cubes/simulators/simulated-legacy-cubes.ts';
import type { Page } from 'playwright';
import { onTestFinished } from 'vitest';
import { chooseDevice } from '../../../tools/screens/device-screens.ts';

/** For `appForTests`. */
export const BLUETOOTH = ['--enable-features=WebBluetooth'];

const address = SIMULATED_MAC;
const NOTIFICATION_SWITCH = '00002902-0000-1000-8000-00805f9b34fb';

const keepSubscribed = `{
  const { prototype } = BluetoothRemoteGATTCharacteristic;
  const { startNotifications } = prototype;
  window.subscribed = {};
  prototype.startNotifications = function () {
    subscribed[this.uuid] = this;
    return startNotifications.call(this);
  };
} 0`;

/** The page's picker will choose it. */
export async function bringNear(page: Page, device: SimulatedPeripheral) {
  const radio = await page.context().browser()!.newBrowserCDPSession();
  onTestFinished(() => radio.detach()); // takes the device with it
  await radio.send('BluetoothEmulation.enable', { state: 'powered-on', leSupported: true });
  const uuids = new Map<string, string>();
  await radio.send('BluetoothEmulation.simulatePreconnectedPeripheral', {
    address,
    name: device.name,
    manufacturerData: [],
    knownServiceUuids: device.services.map(({ uuid }) => uuid),
  });
  for (const service of device.services) {
    const { serviceId } = await radio.send('BluetoothEmulation.addService', { address, serviceUuid: service.uuid });
    for (const { uuid, properties } of service.characteristics) {
      const { characteristicId } = await radio.send('BluetoothEmulation.addCharacteristic', {
        serviceId,
        characteristicUuid: uuid,
        properties: { ...properties, read: true },
      });
      await radio.send('BluetoothEmulation.addDescriptor', { characteristicId, descriptorUuid: NOTIFICATION_SWITCH });
      uuids.set(characteristicId, uuid);
    }
  }

  let linked = false;
  /** The app asks the device things when it likes. What is in the air as the link or the page goes is lost with it. */
  function lostInTheAir(error: Error): void {
    if (linked && !/has been closed/.test(error.message)) throw error;
  }

  let inTheAir: Uint8Array | undefined;
  let delivered: Promise<unknown> = Promise.resolve();
  device.notify = (uuid, packet) => {
    delivered = delivered.then(async () => {
      inTheAir = packet;
      await page.evaluate(`subscribed['${uuid}']?.readValue().then(() => {})`).catch(lostInTheAir);
      inTheAir = undefined;
    });
  };
  radio.on('BluetoothEmulation.gattOperationReceived', ({ type }) => {
    if (type === 'connection') linked = true;
    radio.send('BluetoothEmulation.simulateGATTOperationResponse', { address, type, code: 0 }).catch(lostInTheAir);
  });
  radio.on('BluetoothEmulation.characteristicOperationReceived', async ({ characteristicId, type, data = '' }) => {
    const uuid = uuids.get(characteristicId)!;
    const answer = type === 'read' && { data: Buffer.from(inTheAir ?? device.read!(uuid)).toString('base64') };
    const response = { characteristicId, type, code: 0, ...answer };
    await radio.send('BluetoothEmulation.simulateCharacteristicOperationResponse', response).catch(lostInTheAir);
    if (type === 'write') device.receive(uuid, new Uint8Array(Buffer.from(data, 'base64')));
  });

  const picker = await page.context().newCDPSession(page);
  const answered = new Set<string>();
  picker.on('DeviceAccess.deviceRequestPrompted', async ({ id, devices: [found] }) => {
    if (!found || answered.has(id)) return;
    answered.add(id);
    await picker.send('DeviceAccess.selectPrompt', { id, deviceId: found.id });
  });
  await picker.send('DeviceAccess.enable');
  await page.evaluate(keepSubscribed);

  return {
    /** The page has heard all that the device has sent so far. */
    heard: () => delivered,
    /**
     * From the page's end: a cut that the emulation makes while the two are talking is never reported.
     * The app hears of either in the same way.
     */
    async loseLink(): Promise<void> {
      linked = false;
      await page.evaluate('Object.values(subscribed)[0].service.device.gatt.disconnect()');
    },
  };
}

/** A solved cube of a kind that needs no key, connected through the menu; its dialog is closed again. */
export async function connectCube(page: Page) {
  const cube = new SimulatedGoCube();
  const { heard, loseLink } = await bringNear(page, cube);
  await chooseDevice(page, /Smart cube|智能魔方/);
  await page.locator('.device-badge').waitFor();
  await page.keyboard.press('Escape');
  async function turn(moves: string): Promise<void> {
    cube.turn(moves);
    await heard();
  }
  return { cube, turn, loseLink };
}
