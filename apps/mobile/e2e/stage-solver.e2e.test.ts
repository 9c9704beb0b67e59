/*
 * Drives the step-by-step solver through a browser page, finding controls by role and name as a
 * user would. The first test is one long walk on a touch page: solutions are checked on the cube
 * as shown, then the scramble on the sheet is read once and serves as the measure for the keys,
 * swipes and near-swipes that follow, so its steps depend on their order. The other two cover
 * unreadable scrambles and the panel of a wide window, whose state has to outlive a reopening of
 * the app.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { handsOn, scramble } from '../../../tools/screens/hands.ts';
import {
  chooseInSolver,
  cubeAfter,
  openStageSolver,
  seeSolution,
  sheetScramble,
  showAllColors,
  solvedAsShown,
} from '../../../tools/screens/stage-solver-screens.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const sheet = (page: Page) => page.getByRole('dialog', { name: 'Solve', exact: true });

test('on a phone: crosses, xcrosses, one played in 3D, the methods compared, and on to the next scramble', async () => {
  // The clipboard permissions are needed because the copied solution is read back from the page
  // further down.
  const page = await app.open({
    hasTouch: true,
    permissions: ['clipboard-read', 'clipboard-write'],
  });
  await scramble(page).waitFor();
  await openStageSolver(page);
  // Exactly two entries are demanded, each a single digit from 0 to 8, since a cross never needs
  // more than eight face turns.
  expect(await page.locator('.stage-view b').allInnerTexts()).toEqual(Array(2).fill(expect.stringMatching(/^[0-8]$/)));
  // The check comes before the click, so the grip shown at first is covered too, and the cross
  // must come out solved in four grips.
  for (let grips = 0; grips < 4; grips++) {
    expect((await solvedAsShown(page)).hasSolved('DF DR DB DL')).toBe(true);
    await button(page, /^Toggle y pre-rotation/).click();
  }

  await showAllColors(page);
  await chooseInSolver(page, /^Stage/, 'XCross');
  await seeSolution(page);
  await button(page, /^Solution/).click();
  await page.getByRole('option').last().click();
  // The cube is worth reading once the scrubber stands at its end; earlier it would show a
  // half-played solution. Both values are strings, so this compares text.
  await page.waitForFunction(() => {
    const scrubber = document.querySelector<HTMLInputElement>('.stage-solver [type="range"]');
    return scrubber !== null && scrubber.value === scrubber.max;
  });
  const cube = await solvedAsShown(page);
  // Which slot the solver filled is not known beforehand, so one of the four is enough. For FR the
  // pieces asked for are the four cross edges, the edge FR and the corner DFR.
  expect(['FR', 'FL', 'BL', 'BR'].some((slot) => cube.hasSolved(`DF DR DB DL ${slot} D${slot}`))).toBe(true);
  const copied = await page.evaluate(() => navigator.clipboard.readText());
  // Replaying the copied text must lead to the same cube as the one on show, so the two cannot
  // drift apart.
  expect(await cubeAfter(page, copied)).toEqual(cube);

  await button(page, 'Step-by-step').click();
  await button(page, 'Compare all').click();
  await page
    .getByRole('dialog', { name: 'Method comparison' })
    .getByText(/\d+ moves/)
    .first()
    .waitFor();
  await page.keyboard.press('Escape');
  await button(page, 'Step-by-step').click();

  // Keys and swipes step through the scrambles, except while the settings are open; Escape closes one thing at a time.
  const first = await sheetScramble(page);
  await button(page, 'Solver settings').click();
  await button(page, 'Solver info').click();
  await page.getByText('pt_cross_C4E0').waitFor();
  // This closes the info and leaves the settings open, so the arrow key after it must be ignored.
  // The second Escape closes the settings, and from then on the arrow counts.
  await page.keyboard.press('Escape');
  await page.keyboard.press('ArrowRight');
  await page.keyboard.press('Escape');
  expect(await sheetScramble(page)).toBe(first);
  await page.keyboard.press('ArrowRight');
  await expect.poll(() => sheetScramble(page)).not.toBe(first);
  // The drag goes 90 pixels sideways and 20 upwards, and must still count as a swipe that brings
  // back the scramble the arrow key left.
  await page.mouse.move(300, 830);
  await page.mouse.down();
  await page.mouse.move(210, 810);
  await page.mouse.up();
  await expect.poll(() => sheetScramble(page)).toBe(first);

  // A hand laid on the sheet is no swipe, though its fingers lie far apart.
  const touch = await page.context().newCDPSession(page);
  // Two fingers 150 pixels apart, both moved by the same slip: 250 and 100 become 270 and 120.
  // Measured from one finger to the other, that slip of 20 would look like a long swipe.
  const hand = (slip: number) => [250, 100].map((x, id) => ({ id, x: x + slip, y: 70 }));
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: hand(0) });
  await touch.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: hand(20) });
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  // Nor is a press that slips off a select.
  await button(page, /^Method/).hover();
  await page.mouse.down();
  await page.mouse.move(380, 70);
  await page.mouse.up();
  // Back, like a click without a press, closes an open list and leaves the sheet.
  await button(page, /^Method/).click();
  await button(page, 'Close').dispatchEvent('click');
  await page.getByRole('listbox').waitFor({ state: 'detached' });
  // One look covers the laid hand, the slipped press and the bare click. It also shows that the
  // sheet is still there, so the next Escape has something to close.
  expect(await sheetScramble(page)).toBe(first);
  await page.keyboard.press('Escape');
  await sheet(page).waitFor({ state: 'detached' });
});

test('a text that is no scramble is said to be none, until one follows that is', async () => {
  const page = await app.open();
  await page.getByRole('button', { name: 'Scramble source' }).click();
  await page.getByRole('option', { name: 'Manual input' }).click();
  // Two lines make two scrambles. The second mixes a rotation, a wide turn and a slice with plain
  // turns, and must be readable.
  await page.getByRole('textbox', { name: 'Manual scrambles' }).fill("hello world\nx r U' M2 F");
  await scramble(page).getByText('hello').waitFor();
  await button(page, 'Solve').click();
  await button(page, 'Step-by-step').click();
  const refusals = page.getByText('Unable to read this scramble');
  await expect.poll(() => refusals.count()).toBe(2);
  await button(page, 'Next scramble').click();
  await seeSolution(page);
  await page.locator('.step-solve-stages').waitFor();
  // A count does not wait, so the solution and the stages are awaited first; otherwise zero could
  // be read before the new scramble was worked on.
  expect(await refusals.count()).toBe(0);
});

test('on a wide screen the rail leaves the timer free, and is found as it was left', async () => {
  let page = await app.open({ viewport: { width: 1280, height: 800 } });
  await openStageSolver(page);
  // Focus goes to the timer so that the key presses reach it while the solver stands open beside
  // it.
  await page.locator('.timing-surface').focus();
  const hands = await handsOn(page, 'keyboard');
  await hands.start();
  await hands.stop();

  await button(page, 'View solutions fullscreen').click();
  await sheet(page).waitFor();
  // Reopening hands back a new page, and the old handle must not be used after it. The next button
  // exists for a fullscreen sheet, so finding it proves that this state was kept.
  page = await app.reopen(page);
  await button(page, 'Restore to side panel').click();
  await button(page, 'Collapse solutions panel').click();
  page = await app.reopen(page);
  expect(await button(page, 'Solve').getAttribute('aria-expanded')).toBe('false');
  expect(await sheet(page).count()).toBe(0);
});
