/** The ways to the timing devices, for tests and pictures. */
import { SimulatedGoCube } from '@tavrinel/client/devices/cubes/simulators/simulated-legacy-cubes.ts';
import { repeated, stackmatSound } from '@tavrinel/client/devices/stackmat/simulated-stackmat.ts';
import type { Page } from 'playwright';
import { openSettings } from './data-settings.ts';

const openDevices = (page: Page) => page.locator('.device-center > button').click();

export async function chooseDevice(page: Page, name: RegExp): Promise<void> {
  await openDevices(page);
  await page.getByRole('menuitem', { name }).click();
}

const openCubeSettings = (page: Page) => openSettings(page, 'smart-cube', /^(Smart cube|智能魔方)$/);

/**
 * Needs a connected cube, as it ends by waiting for the live cube. The net is drawn as SVG and the
 * other rendering on a canvas, so the `svg` shows that the choice has taken effect.
 */
export async function showCubeAsNet(page: Page): Promise<void> {
  await openCubeSettings(page);
  await page.getByRole('combobox', { name: /Live cube rendering|实况魔方渲染方式/ }).selectOption('net');
  await page.keyboard.press('Escape');
  await page.locator('.timer-live-cube svg').waitFor();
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

/**
 * Init scripts run before the page's own scripts, but only from the next load on, hence the
 * reload. The app then finds a `navigator.bluetooth` whose `requestDevice` hands over the timer
 * without a browser dialog.
 */
async function withBluetoothTimer(page: Page): Promise<void> {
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

/** A cube that needs no key. The page hears it through `hear`, and writes to it through `tell`. */
export async function withSmartCube(page: Page): Promise<SimulatedGoCube> {
  const cube = new SimulatedGoCube();
  // The bytes are joined by commas into the script: a packet of 1, 2 and 3 is sent as
  // `hear([1,2,3])`. Nobody waits for the call to finish.
  cube.notify = (_, packet) => void page.evaluate(`hear([${packet}])`);
  // An exposed function outlives the reload below. Its name can be given only once on a page, so a
  // second call of `withSmartCube` on the same page would throw. Only the first byte of what the
  // app writes comes through, as the cube's command.
  await page.exposeFunction('tell', (command: number) => cube.receive('', Uint8Array.of(command)));
  // Service and characteristic point at each other, so they are joined after both exist. Their ids
  // and the device's name come from the simulated cube, so the app meets the same ones on both
  // sides.
  await page.addInitScript(`{
    const write = (view) => tell(view.getUint8(0));
    const characteristic = Object.assign(new EventTarget(), { startNotifications() {}, writeValueWithResponse: write });
    const service = { uuid: '${cube.services[0]!.uuid}', getCharacteristic: () => characteristic };
    const gatt = { connect() {}, getPrimaryServices: () => [], getPrimaryService: () => service };
    const device = Object.assign(new EventTarget(), { id: '00:00:00:00:00:02', name: '${cube.name}', gatt });
    Object.assign(characteristic, { uuid: '${cube.services[0]!.characteristics[0]!.uuid}', service });
    service.device = device;
    window.hear = (bytes) => {
      characteristic.value = new DataView(Uint8Array.from(bytes).buffer);
      characteristic.dispatchEvent(new Event('characteristicvaluechanged'));
    };
    Object.defineProperty(navigator, 'bluetooth', { value: { getAvailability: () => true, requestDevice: () => device } });
  }`);
  await page.reload();
  await chooseDevice(page, /Smart cube|智能魔方/);
  await page.getByText('87%').waitFor();
  // The caller keeps the cube to turn it; each packet it sends goes on to the page through `hear`.
  return cube;
}

export const deviceScreens: Record<string, (page: Page) => Promise<void>> = {
  async devices(page) {
    await withBluetoothTimer(page);
    // `withBluetoothTimer` ends with the timer connected; the menu is then opened afresh to show
    // it in that state.
    await page.keyboard.press('Escape');
    await openDevices(page);
  },
  'smart-timer': withBluetoothTimer,
  async 'smart-cube'(page) {
    await withSmartCube(page);
  },
  async 'smart-cube-failed'(page) {
    // Bluetooth is there but reports itself unavailable, which leads to the failure message. As
    // above, the script counts only from the reload on.
    await page.addInitScript(
      `Object.defineProperty(navigator, 'bluetooth', { value: { getAvailability: () => false } })`,
    );
    await page.reload();
    await chooseDevice(page, /Smart cube|智能魔方/);
    // An alert without text doesn't match `/./`, so this waits for the message itself and not just
    // for its place.
    await page.getByRole('dialog').getByRole('alert').filter({ hasText: /./ }).waitFor();
  },
  async 'cube-guidance'(page) {
    const cube = await withSmartCube(page);
    await page.keyboard.press('Escape');
    // Turns that leave the scramble, so that the app offers a correction. The tokens are read only
    // after that has appeared, because they are what the cube has to follow next.
    cube.turn('U R F L D B');
    await page.locator('[data-word="scrambleCorrection"]').waitFor();
    // Follows five tokens and then waits for the fifth done one, `nth(4)`, so the picture shows
    // guidance that is partly followed.
    cube.turn((await page.locator('.scramble-token').allInnerTexts()).slice(0, 5).join(' '));
    await page.locator('.scramble-token[data-state="done"]').nth(4).waitFor();
    await page.locator('.timer-live-cube canvas').waitFor();
  },
  'cube-settings': openCubeSettings,
  async 'cube-net'(page) {
    const cube = await withSmartCube(page);
    await page.keyboard.press('Escape');
    await showCubeAsNet(page);
    // Turned only once the net is on the screen, so the moves are seen in that rendering.
    cube.turn('R U');
  },
  async stackmat(page) {
    // No reload is needed, as the microphone is asked for only when the device is chosen, and a
    // reload would undo the replacement. The script ends in `0` because Playwright calls a
    // function that a script evaluates to, and the assignment alone would yield one.
    await page.evaluate(microphonePlaying(stackmatSound(repeated(2, [' ', 12_345]))));
    await chooseDevice(page, /Stackmat/);
    await page.locator('.stackmat-health[data-health="ok"]').waitFor();
  },
};
