/*
 * Plays through whole solves by touch and keyboard, from the first visit to a restart, and follows
 * each result from the readout to the figures in the rail. Starting, stopping and sliding go
 * through one set of hands, so that the same steps serve both ways of input. Most checks poll, as
 * figures and scrambles change a moment after the action; the phases of the timer are awaited
 * before the next step that depends on them.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { handsOn, rail, readout, scramble, seePhase, seeRestOver, seeStoppable } from '../../../tools/screens/hands.ts';
import { stopClock } from '../../../tools/screens/passing.ts';
import { appForTests, holdBack } from './app-for-tests.ts';

const app = appForTests();

/**
 * Hands back a poll for the caller's matcher, which reads the rail anew until it fits.
 */
const figures = (page: Page) => expect.poll(() => rail(page).innerText());

async function chooseEvent(page: Page, name: string): Promise<void> {
  await page.locator('.event-picker-trigger').click();
  await page.getByRole('menuitem', { name, exact: true }).click();
}

test.each([
  ['touch', 'en-GB', 'Undo'],
  ['touch', 'zh-CN', '撤销'],
  ['keyboard', 'en-GB', 'Undo'],
  ['keyboard', 'zh-CN', '撤销'],
] as const)(
  'a first visit by %s in %s: solve, +2, delete, take it back, and find it again',
  async (kind, locale, undo) => {
    const page = await app.open({ hasTouch: kind === 'touch', locale });
    const hands = await handsOn(page, kind);
    const first = await scramble(page).innerText();
    expect(first.split(/\s+/).length).toBeGreaterThan(10);
    expect(await page.locator('html').getAttribute('lang')).toBe(locale === 'zh-CN' ? 'zh-Hans' : 'en');

    await hands.start();
    await hands.stop();
    await figures(page).toContain('1/1');
    await expect.poll(() => scramble(page).innerText()).not.toBe(first);

    await chooseEvent(page, locale === 'zh-CN' ? '二阶' : '2×2');
    // Each event counts its own solves, so the 1/1 of the first event must go before the next
    // solve can bring one that means something.
    await figures(page).not.toContain('1/1');
    await hands.start();
    await hands.stop();
    // A slide upwards and the key 2 both add the penalty; further down, a slide downwards and Z
    // both delete.
    await (kind === 'touch' ? hands.slide(0, -120) : page.keyboard.press('Digit2'));
    await expect.poll(() => readout(page).innerText()).toMatch(/^\d+\.\d{3}\+$/);
    // Drops the plus sign and the last digit: "3.456+" becomes "3.45", which is then looked for in
    // the rail.
    const penalised = (await readout(page).innerText()).slice(0, -2);
    await figures(page).toContain(penalised);

    // The clock stands until the solve is back, so the time the test needs to find the button does
    // not pass for the page.
    await stopClock(page);
    await (kind === 'touch' ? hands.slide(0, 120) : page.keyboard.press('KeyZ'));
    await figures(page).not.toContain('1/1');
    await page.getByRole('button', { name: undo }).click();
    await figures(page).toContain(penalised);
    await page.clock.resume();

    const again = await app.reopen(page);
    // The restart comes back to the event last used, with its penalised solve; the first event
    // still has its own one.
    await figures(again).toContain(penalised);
    await chooseEvent(again, locale === 'zh-CN' ? '三阶' : '3×3');
    await figures(again).not.toContain(penalised);
    await figures(again).toContain('1/1');
  },
);

test('stages are marked by a tap or a key while the clock runs on; with timing switched off, a tap brings the next scramble', async () => {
  const page = await app.open({ hasTouch: true });
  const hands = await handsOn(page, 'touch');
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('combobox', { name: 'Category' }).selectOption('training');
  await page.getByRole('switch', { name: 'CFOP stage splits' }).click();
  await page.getByRole('button', { name: 'Close' }).click();

  await hands.start();
  await page.getByRole('button', { name: 'Cross' }).tap();
  // During a run with stage splits, 2 marks the second stage; it neither stops the clock nor adds
  // a penalty.
  await page.keyboard.press('Digit2');
  // Two stages have their times, and OLL, which is still going on, has none yet.
  await expect.poll(() => page.locator('.stage-chips').innerText()).toMatch(/^Cross [\d.]+\s+F2L [\d.]+\s+OLL$/);
  await seePhase(page, 'running');
  await page.keyboard.press('KeyA');
  await figures(page).toContain('1/1');

  // The screen rests for a moment after a solve; the settings are opened only once that is over.
  await seeRestOver(page);
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('combobox', { name: 'Category' }).selectOption('timer');
  await page.getByRole('switch', { name: 'Timing mode' }).click();
  await page.getByRole('button', { name: 'Close' }).click();
  const last = await scramble(page).innerText();
  await page.touchscreen.tap(195, 650);
  await expect.poll(() => scramble(page).innerText()).not.toBe(last);
});

test('by keyboard: Escape forgets the last time, a fewest-moves attempt ends with its typed result, and Space starts the timer from the button of an event just chosen', async () => {
  const page = await app.open();
  const hands = await handsOn(page, 'keyboard');
  await hands.start();
  await hands.stop();
  await figures(page).toContain('1/1');
  await hands.start();
  await page.keyboard.press('Escape');
  await expect.poll(() => readout(page).innerText()).toBe('0.000');

  await page.locator('.event-picker-trigger').click();
  await page.getByRole('menuitem', { name: /FMC|Fewest/i }).click();
  await figures(page).not.toContain('1/1');
  await hands.start();
  await hands.stop();
  // Stopping this event asks for a number of moves, and the readout then shows that number in
  // place of a time.
  await page.getByLabel('Move count').fill('26');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect.poll(() => readout(page).innerText()).toBe('26');
  await figures(page).toContain('1/1');

  // The panel of the event just chosen arrives while the key is held.
  const arrive = await holdBack(page, '**/by-steps-panel-*.js');
  const trigger = page.locator('.event-picker-trigger');
  await trigger.press('Enter');
  await page.getByRole('menuitem', { name: 'Skewb', exact: true }).press('Enter');
  // The focus has to be back on the picker before Space goes down, as a focused button would take
  // the release of that key for a click.
  await page.locator('.event-picker-trigger[aria-label="Skewb"]:focus').waitFor();
  await scramble(page).waitFor();
  await hands.down();
  await seePhase(page, 'ready');
  // The panel arrives in the middle of the hold and must not break it: letting go still starts the
  // run.
  arrive();
  await page.locator('.by-steps-config').waitFor();
  await hands.up();
  await seeStoppable(page);
  // The release started the timer and did not also press the focused button, which would have
  // opened the menu.
  expect(await page.getByRole('menu').count()).toBe(0);
  await hands.stop();
});
