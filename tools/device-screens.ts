/** The ways to the timing devices, for tests and pictures. */
import { repeated, stackmatSound } from '@tavrinel/client/devices/stackmat/simulated-stackmat.ts';
import type { Page } from 'playwright';

const openDevices = (page: Page) => page.locator('.device-center > button').click();

/**
 * The menu item is found by its accessible name, so the pattern must match the label in whichever
 * language the page shows.
 */
export async function chooseDevice(page: Page, name: RegExp): Promise<void> {
  await openDevices(page);
  await page.getByRole('menuitem', { name }).click();
}

/** Pictures are taken in a plain browser, so the page itself plays the devices. */
const microphonePlaying = (sound: Float32Array) => `navigator.mediaDevices.getUserMedia = async () => {
  const context = new AudioContext({ sampleRate: 44100 });
  const buffer = context.createBuffer(1, ${sound.length}, 44100);
  buffer.getChannelData(0).set([${sound}]);
  const player = new AudioBufferSourceNode(context, { buffer, loop: true });
  player.start();
  return player.connect(context.createMediaStreamDestination()).stream;
}; 0`;

async function withBluetoothTimer(page: Page): Promise<void> {
  // Stands in for the browser's Bluetooth with just enough of a device to connect: the calls
  // return plain values, which await accepts as well as promises, and the characteristic never
  // sends anything.
  await page.addInitScript(`{
    const characteristic = Object.assign(new EventTarget(), { startNotifications() {} });
    const service = { getCharacteristic: () => characteristic };
    const gatt = { connect() {}, getPrimaryServices: () => [], getPrimaryService: () => service };
    const timer = Object.assign(new EventTarget(), { id: '00:00:00:00:00:01', name: 'GAN-1234', gatt });
    Object.defineProperty(navigator, 'bluetooth', { value: { getAvailability: () => true, requestDevice: () => timer } });
  }`);
  await page.reload();
  await chooseDevice(page, /Smart timer|智能计时器/);
  await page.locator('.device-badge').waitFor();
}

export const deviceScreens: Record<string, (page: Page) => Promise<void>> = {
  async devices(page) {
    await withBluetoothTimer(page);
    // Escape closes what the choice left open, so that the menu can be opened again with the timer
    // connected.
    await page.keyboard.press('Escape');
    await openDevices(page);
  },
  'smart-timer': withBluetoothTimer,
  async stackmat(page) {
    // The microphone is replaced in the running page, before the choice that asks for it; a reload
    // here would bring the real one back. The sound loops, so the signal lasts until the health
    // mark turns "ok".
    await page.evaluate(microphonePlaying(stackmatSound(repeated(2, [' ', 12_345]))));
    await chooseDevice(page, /Stackmat/);
    await page.locator('.stackmat-health[data-health="ok"]').waitFor();
  },
};
