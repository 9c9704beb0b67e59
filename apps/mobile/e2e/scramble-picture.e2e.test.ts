/*
 * Opens the built app in a browser and checks the picture of the cube beside the scramble: what it
 * costs to load, that it follows settings, and how its 3D form shares touches with the timer. Each
 * test gets its own page from the shared app. The last one sends raw touch events through the
 * DevTools protocol, because it has to control when a finger lands, moves and lifts.
 */
import { gzipSync } from 'node:zlib';
import { expect, test } from 'vitest';
import { openSettings } from '../../../tools/screens/data-settings.ts';
import { readout, seePhase, seeStoppable } from '../../../tools/screens/hands.ts';
import { limits } from '../first-load.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

// The build weighs what is imported; which subjects a start asks for, only a start can tell.
test('on a phone, all the scripts up to the first picture stay within the limit of the first load', async () => {
  const page = await app.open();
  const scripts = new Set<string>();
  // Listens on the context, which outlives the first page, and only from here on: the set holds
  // what the reopened page asks for, each address once.
  page.context().on('request', (request) => request.resourceType() === 'script' && scripts.add(request.url()));
  await (await app.reopen(page)).locator('[aria-label="Cube state after this scramble"] svg').waitFor();
  // Each script is fetched again from Node and compressed here, so the weight in units of 1,024
  // bytes does not depend on how the server sends it.
  const weigh = async (address: string) => gzipSync(await (await fetch(address)).arrayBuffer()).length / 1024;
  // Without a starting value, reduce throws on an empty list, so a start that recorded no scripts
  // fails here and cannot pass as weighing nothing.
  const kilobytes = (await Promise.all([...scripts].map(weigh))).reduce((sum, size) => sum + size);
  expect([...scripts].join()).toMatch(/two-phase-search/); // what workers import is seen
  expect(kilobytes, [...scripts].join('\n')).toBeLessThanOrEqual(limits.withFirstScramble);
  await page.context().close();
});

test('the picture of the scramble follows the orientation, and goes when it is switched off', async () => {
  const page = await app.open();
  const picture = page.locator('[aria-label="Cube state after this scramble"] svg');
  const whiteOnTop = await picture.innerHTML();

  await openSettings(page, 'scramble', /^Scrambles/);
  await page.getByRole('button', { name: /^Pre-scramble/ }).click();
  await page.getByText('(DF) z2').click();
  await expect.poll(() => picture.innerHTML(), { timeout: 10_000 }).not.toBe(whiteOnTop);

  await page.getByRole('combobox', { name: 'Category' }).selectOption('appearance');
  await page.getByRole('switch', { name: 'Scramble image' }).click();
  await picture.waitFor({ state: 'detached' });
  expect(await page.getByRole('switch', { name: '3D cube' }).isDisabled()).toBe(true);
});

test('a finger turns the 3D cube round without starting the timer; resting on it, it starts and stops a run', async () => {
  // Too narrow for the solver's rail, which has a cube of its own.
  const page = await app.open({ viewport: { width: 1000, height: 800 }, hasTouch: true });
  // three.js sets this global as it loads, which tells whether the 3D code has been fetched: not
  // before the switch, but by the end.
  const has3DCode = () => page.evaluate(() => '__THREE__' in window);
  await page.locator('[aria-label="Cube state after this scramble"] svg').waitFor();
  expect(await has3DCode()).toBe(false);
  await page.getByRole('button', { name: 'Settings', exact: true }).click();
  await page.getByRole('button', { name: 'Appearance' }).click();
  await page.getByRole('switch', { name: '3D cube' }).click();
  await page.keyboard.press('Escape');

  const canvas = page.locator('[aria-label="Cube state after this scramble"] canvas');
  const drawn = () => canvas.evaluate((element: HTMLCanvasElement) => element.toDataURL());
  // An empty canvas gives a short data URL, so a long one shows that the cube has been drawn and
  // can be compared.
  await expect.poll(async () => (await drawn()).length, { timeout: 20_000 }).toBeGreaterThan(5000);
  const [before, idle, box] = [await drawn(), await readout(page).getAttribute('class'), (await canvas.boundingBox())!];
  const session = await page.context().newCDPSession(page);
  // The protocol wants seconds, and agoMs moves the event into the past: 1000 stands for a finger
  // that landed a second ago. dx counts from the middle of the canvas.
  const touch = (type: 'touchStart' | 'touchMove', dx: number, agoMs = 0) =>
    session.send('Input.dispatchTouchEvent', {
      type,
      timestamp: (Date.now() - agoMs) / 1000,
      touchPoints: [{ x: box.x + box.width / 2 + dx, y: box.y + box.height / 2 }],
    });
  const lift = () => session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  // Sent together, the move does not wait for the answer to the start, so the finger does not rest
  // long enough to ready the timer.
  await Promise.all([touch('touchStart', 0), touch('touchMove', 60)]);
  await expect.poll(drawn, { timeout: 10_000 }).not.toBe(before);
  expect(await readout(page).getAttribute('class')).toBe(idle);
  await lift();

  // Here the finger rests until the timer is ready and only then moves: lifting it must lead back
  // to idle, not to a run.
  await touch('touchStart', 0);
  await seePhase(page, 'ready');
  await touch('touchMove', 30);
  await lift();
  expect(await readout(page).getAttribute('class')).toBe(idle);

  // A hold of which a busy page hears only as it ends.
  await Promise.all([touch('touchStart', 0, 1000), lift()]);
  await seeStoppable(page);
  await touch('touchStart', 0);
  await lift();
  await seePhase(page, 'stopped');
  expect([await has3DCode(), app.errors]).toEqual([true, []]);
});
