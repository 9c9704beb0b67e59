/*
 * Plays through the practice tools as a user would: drills, subsets, rounds with a daily goal, a
 * target time and the BLD helper. Settings are made through dialogs, then solves are run or typed
 * in, and the scramble, the readout and the small chips around it are read back. Changes on the
 * page arrive with a delay, so texts are mostly polled. Where a setting has to last, the app is
 * reopened and the new page is used from there on.
 */
import { expect, test } from 'vitest';
import { handsOn, readout, scramble } from '../../../tools/screens/hands.ts';
import {
  chooseFromMore,
  chooseScrambleType,
  enterTime,
  openBldHelper,
  openTrainingSettings,
  setUpPractice,
  typeSetting,
} from '../../../tools/screens/trainer-screens.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

test('a drill sets up its case solve after solve, until it is left', async () => {
  const page = await app.open();
  const hands = await handsOn(page, 'keyboard');
  // The scramble of the case may have one turn of the upper layer in front, such as "U2 F U R U'
  // R' F'", and nothing else may differ.
  const drilled = /^(U[2']? )?F U R U' R' F'$/;
  await chooseFromMore(page, /^Drill mode/);
  await page.getByRole('searchbox').fill('45');
  await page.getByRole('button', { name: /^OLL 45/ }).click();
  await expect.poll(() => scramble(page).textContent()).toMatch(drilled);
  // The button clicked last would otherwise keep the focus and receive the key presses meant for
  // the timer.
  await page.evaluate(() => (document.activeElement as HTMLElement).blur());
  await hands.start();
  await hands.stop();
  await expect.poll(() => scramble(page).textContent()).toMatch(drilled);
  await chooseFromMore(page, /^Drill mode/);
  await page.getByRole('button', { name: 'Exit drill (OLL 45)' }).click();
  await expect.poll(() => scramble(page).textContent()).not.toMatch(drilled);
});

test('a subset narrows the scrambles, outlasts a restart and can be turned off', async () => {
  const page = await app.open();
  // With a single case left in the subset the scramble can be compared letter by letter, before
  // and after the restart.
  const tPerm = "D R2' D' F2' U F2' R2' U R2' U' R2'";
  await chooseScrambleType(page, 'CFOP', 'PLL');
  await openTrainingSettings(page);
  await page.getByRole('button', { name: 'Pick training subset' }).click();
  // All cases count as chosen until a subset is made, so they are cleared first and T is left
  // alone.
  await page.getByRole('button', { name: 'Clear', exact: true }).click();
  await page.getByRole('checkbox', { name: 'T', exact: true }).check();
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => scramble(page).textContent()).toBe(tPerm);

  const again = await app.reopen(page);
  await expect.poll(() => scramble(again).textContent()).toBe(tPerm);
  await openTrainingSettings(again);
  await again.getByRole('button', { name: 'Pick training subset' }).click();
  await again.getByRole('button', { name: 'Disable subset (random all)' }).click();
  // Opens the picker, counts the ticks and closes it again, so that every round of the poll starts
  // from the same state. With the subset turned off, all 21 PLL cases are ticked.
  const chosen = async () => {
    await again.getByRole('button', { name: 'Pick training subset' }).click();
    await again.locator('.case-dialog').waitFor();
    const count = await again.getByRole('checkbox', { checked: true }).count();
    await again.keyboard.press('Escape');
    return count;
  };
  await expect.poll(chosen, { timeout: 5000 }).toBe(21);
});

test('a round is cut, the next is finished, the daily goal is reached, and the readout stays in its place', async () => {
  const page = await app.open();
  const round = () => page.locator('.round-progress > .practice-chip').textContent();
  const goal = page.locator('.daily-goal .practice-chip');
  await setUpPractice(page);
  await page.keyboard.press('Escape');
  await expect.poll(round).toBe('0/5 ao5 ready -');
  // Measured before any time is entered and compared at the end, to show that the chips and notes
  // growing around the readout do not push it away.
  const top = (await readout(page).boundingBox())?.y;
  for (const time of ['15.00', '16.00']) await enterTime(page, time);
  await expect.poll(round).toBe('2/5 ao5 cut —');
  expect([await goal.textContent(), await goal.getAttribute('data-tone')]).toEqual(['today 2 / 3', 'info']);

  await page.getByRole('button', { name: 'new round' }).click();
  // Five times fill the round: 8.00 and 20.00 drop out, and 9.00, 10.00 and 9.50 average 9.500.
  // The sixth, 30.00, leaves that result alone. The daily goal counts the cut round too, so 2 and
  // 6 make 8.
  for (const time of ['9.00', '20.00', '10.00', '9.50', '8.00', '30.00']) await enterTime(page, time);
  await expect.poll(round).toBe('5/5 ao5 final 9.500');
  expect(await page.locator('.round-notes').textContent()).toContain('10.000 secured');
  expect([await goal.textContent(), await goal.getAttribute('data-tone')]).toEqual(['today 8 / 3', 'success']);
  expect((await readout(page).boundingBox())?.y).toBe(top);
}, 30_000);

test('on a small phone a round hides neither a line of the scramble nor the time still needed', async () => {
  const page = await app.open({ viewport: { width: 320, height: 640 } });
  await setUpPractice(page);
  await page.keyboard.press('Escape');
  await enterTime(page, '9.50');
  const notes = page.locator('.round-notes', { hasText: 'BPA' });
  // A scroll width equal to the client width means that the line is not cut off at the side.
  expect(await notes.evaluate((line) => line.scrollWidth - line.clientWidth)).toBe(0);
  // Four lines are written straight into the scramble, so the result does not hang on the length
  // of the one just drawn.
  const hiddenHeight = await scramble(page).evaluate((text) => {
    text.textContent = 'R\nU\nF\nD';
    return text.scrollHeight - text.clientHeight;
  });
  expect(hiddenHeight).toBe(0);
});

test('a target counts down in the run, and colours the stop for a moment by whether it was met', async () => {
  const page = await app.open();
  const hands = await handsOn(page, 'touch');
  const color = () => readout(page).evaluate((digits) => getComputedStyle(digits).color);
  // Taken before the first run, this is the colour that the readout must return to after each
  // pulse.
  const plain = await color();
  // Against a minute the run is stopped with more than 50 seconds left, so the target is met.
  // Against 0.01 the indicator has already gone below zero, so it is missed.
  for (const [target, text, pulse] of [
    ['1:00', /^target 1:00.00\+5\d\.\d\ds$/, 'target-pulse-good'],
    ['0.01', /^target 0:00.01-\d+\.\d\ds$/, 'target-pulse-bad'],
  ] as const) {
    await openTrainingSettings(page);
    await typeSetting(page, 'target-time', target);
    await page.keyboard.press('Escape');
    await hands.start();
    await expect.poll(() => page.locator('.timer-target-indicator').textContent(), { message: target }).toMatch(text);
    // The watch begins before the stop because the pulse is short. It returns the colour from the
    // same look that finds the class, as a separate read could come too late.
    const pulsed = page.waitForFunction(
      (name) => document.querySelector(`.${name}`) && getComputedStyle(document.querySelector('.timer-display')!).color,
      pulse,
    );
    await hands.stop();
    expect(await (await pulsed).jsonValue(), target).not.toBe(plain);
    await expect.poll(color, { timeout: 5000, message: target }).toBe(plain);
  }
});

test('the BLD helper shows a memo, none for a letter without a sticker, and opens again after that', async () => {
  const page = await app.open();
  await openBldHelper(page);
  expect(await page.locator('.bld-letters').first().textContent()).toMatch(/^[A-Z ]+$/);
  await page.getByRole('button', { name: 'Advanced' }).click();
  await page.getByRole('textbox', { name: 'Corner order' }).fill('u-a dxwro');
  expect(await page.locator('.bld-letters').allTextContents()).toEqual(['none', 'none']);

  const again = await app.reopen(page);
  await scramble(again).waitFor();
  await chooseFromMore(again, /^BLD helper/);
  await again.getByRole('button', { name: 'Advanced' }).click();
  // The order typed as "u-a dxwro" comes back in capitals without its dash and space. It was kept
  // although it gives no memo, and the helper still opens with it.
  expect(await again.getByRole('textbox', { name: 'Corner order' }).inputValue()).toBe('UADXWRO');
});
