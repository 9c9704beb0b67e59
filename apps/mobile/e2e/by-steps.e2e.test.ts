/*
 * Checks scrambles made with a chosen number of steps, set by keys and by touch on a slider with
 * two thumbs. The range is read from the slider and the result from the number of moves in the
 * scramble shown. The steps of the first test build on each other: each drag starts where the last
 * one left a thumb, and the final range must also hold after a reload.
 */
import { expect, test } from 'vitest';
import { scramble } from '../../../tools/screens/hands.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

test('scrambles take the steps that keys and a finger choose, also after a restart', async () => {
  const page = await app.open({ hasTouch: true });
  // Each move has one capital letter, so `R U2 F'` counts as 3. Without a scramble the result is
  // undefined, and the poll goes on.
  const moveCount = async () => (await scramble(page).allTextContents())[0]?.match(/[A-Z]/g)?.length;
  const seeMoves = (count: number) => expect.poll(moveCount, { timeout: 30_000 }).toBe(count);
  const thumb = (end: string) => page.getByRole('slider', { name: `Step range — ${end}` });
  const seeRange = (...range: string[]) =>
    expect.poll(() => Promise.all(['min', 'max'].map((end) => thumb(end).inputValue()))).toEqual(range);
  const chooseEvent = async (name: string) => {
    await page.locator('.event-picker-trigger').click();
    await page.getByRole('menuitem', { name, exact: true }).click();
  };

  await chooseEvent('2×2');
  await page.getByRole('switch', { name: 'Generate by steps' }).click();
  await page.getByRole('button', { name: 'Metric' }).click();
  await page.getByRole('option', { name: 'Cube', exact: true }).click();
  await seeRange('8', '10');
  // With both thumbs at the end the range is 11 to 11, so only a scramble of 11 moves fits.
  await thumb('max').press('End');
  await thumb('min').press('End');
  await seeMoves(11);

  for (const [width, height, rows] of [
    [844, 390, 1],
    [320, 640, 2],
    [390, 844, 2],
  ] as const) {
    await page.setViewportSize({ width, height });
    const panel = (await page.locator('.by-steps-config').boundingBox())!;
    const slider = (await page.locator('.range-slider').boundingBox())!;
    // The height is counted in rows of 52 pixels: a panel about 104 high is 2 rows. It must also
    // stay within the width of the screen.
    expect([Math.round(panel.height / 52), panel.x >= 0 && panel.x + panel.width <= width]).toEqual([rows, true]);
    expect(slider.y + slider.height).toBeLessThanOrEqual((await scramble(page).boundingBox())!.y);
  }

  const rail = (await page.locator('.range-slider-rail').boundingBox())!;
  // Turns steps into a point on the rail, which runs from 0 to 11: on a rail 330 pixels wide, 5
  // steps lie 150 from its left end.
  const at = (steps: number) => [{ x: rail.x + (rail.width * steps) / 11, y: rail.y }];
  const session = await page.context().newCDPSession(page);
  const drag = async (from: number, to: number) => {
    await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(from) });
    await session.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(to) });
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  };
  // Both thumbs lie on 11, and pulling left has to move the lower one.
  await drag(11, 5);
  await seeRange('5', '11');
  // The upper thumb is pulled past the lower one at 5, and the range is put in order again: 3 to
  // 5, not 5 to 3.
  await drag(11, 3);
  await seeRange('3', '5');
  await drag(5, 3);
  await seeMoves(3);

  await chooseEvent('Skewb');
  // The picker must be enabled and name Skewb before the reload, so that the change of event is
  // not cut short.
  await page.locator('.event-picker-trigger[aria-label="Skewb"]:enabled').waitFor();
  await page.reload();
  await seeRange('3', '3');
  await seeMoves(3);
});

test('official 2x2x2 scrambles can be had by steps while 3-gen is chosen for generated ones', async () => {
  const page = await app.open();
  const bySteps = page.getByRole('switch', { name: 'Generate by steps' });
  const choose = async (trigger: string, name: string) => {
    await page.locator(trigger).first().click();
    await page.getByRole('option', { name, exact: true }).click();
  };
  await page.locator('.event-picker-trigger').click();
  await page.getByRole('menuitem', { name: '2×2', exact: true }).click();
  await choose('.cube222-mode-row button', '3-gen');
  // Steps and 3-gen exclude each other for generated scrambles, so the switch goes away; with the
  // official source it must be back although 3-gen is still chosen.
  await bySteps.waitFor({ state: 'detached' });
  await choose('.scramble-source-select button', 'WCA real');
  await bySteps.click();
  await page.getByRole('slider', { name: 'Step range — min' }).waitFor();
});
