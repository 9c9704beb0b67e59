/*
 * Checks that a seed fixes the scrambles whatever the speed of the machine, that its count
 * survives a reload, and that bulk lists can be made and taken away. The tests step through
 * scrambles by waiting for the text to differ from the last one seen, so each reading has to be
 * passed on to the next wait. Bulk scrambles are checked in the dialog, the clipboard and the
 * saved file against the same list.
 */
import { readFile } from 'node:fs/promises';
import { timerEventName } from '@tavrinel/client/catalogue/timer-events.ts';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { applySeed, chooseEvent, openBulk, openSeedSettings } from '../../../tools/screens/seed-screens.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

/** The page itself looks out for it: to be asked again and again would keep a slow one busy with answering. */
async function textAfter(page: Page, before: string | undefined): Promise<string> {
  // Any falsy result keeps the wait going, so a missing or empty text never counts as a scramble.
  // With undefined as the last text, the first one to appear is taken.
  const shown = await page.waitForFunction((last) => {
    const text = document.querySelector('.scramble-text')?.textContent;
    return text !== last && text;
  }, before);
  return (await shown.jsonValue()) as string;
}

test('one seed gives a quick and a slow browser the same scrambles, and a restart goes on', async () => {
  async function firstScrambles(slowdown: number) {
    const page = await app.open();
    const session = await page.context().newCDPSession(page);
    // A rate of 1 leaves the processor as it is; 4 makes it four times slower.
    await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
    const texts: string[] = [];
    let last = await textAfter(page, undefined);
    for (const event of ['333', '444', 'sq1', 'clock', 'mega']) {
      await chooseEvent(page, timerEventName(event, 'en'));
      // The page already shows a scramble of 333, so choosing that event brings no change to wait
      // for. For the others the unseeded scramble must be seen first, or it would be taken for the
      // first seeded one.
      if (event !== '333') last = await textAfter(page, last);
      await applySeed(page, 'club night');
      for (let count = 0; count < 5; count++) {
        // Applying the seed brings the first scramble by itself; the other four need a key press
        // each.
        if (count > 0) await page.keyboard.press('ArrowRight');
        last = await textAfter(page, last);
        texts.push(last);
      }
    }
    return { page, texts };
  }
  const [quick, slow] = await Promise.all([firstScrambles(1), firstScrambles(4)]);
  expect(slow.texts).toEqual(quick.texts);
  // Five events with five scrambles each make 25 different texts, so neither the event nor the
  // position may repeat a scramble under the same seed.
  expect(new Set(quick.texts).size).toBe(25);

  // Only the slow page steps on to the sixth. The quick one stopped at its fifth, and after its
  // reload must show the same sixth without a key press.
  await slow.page.keyboard.press('ArrowRight');
  const sixth = await textAfter(slow.page, slow.texts.at(-1));
  await quick.page.reload();
  expect(await textAfter(quick.page, undefined)).toBe(sixth);
  await openSeedSettings(quick.page);
  expect(await quick.page.locator('.sync-seed output').textContent()).toBe('seed=club night, scramble #6');
  await quick.page.getByRole('button', { name: 'Clear', exact: true }).click();
  await quick.page.getByText('off', { exact: true }).waitFor();
  expect(await quick.page.getByRole('textbox', { name: 'Seed' }).inputValue()).toBe('');
}, 120_000);

test('an impatient “next” never puts one seeded scramble into the history twice', async () => {
  const page = await app.open();
  await applySeed(page, 'club night');
  const first = await textAfter(page, undefined);
  // All three presses fall into one task, so the page cannot bring a new scramble between them.
  await page.evaluate(`for (let press = 0; press < 3; press++)
    document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight', code: 'ArrowRight', bubbles: true }))`);
  const second = await textAfter(page, first);
  await page.keyboard.press('ArrowLeft');
  // Had the second scramble been entered twice, one step back would show it again, and this wait
  // would run out.
  expect(await textAfter(page, second)).toBe(first);
});

test('bulk scrambles are listed, stopped, copied and saved', async () => {
  const page = await app.open({ permissions: ['clipboard-read', 'clipboard-write'] });
  await openBulk(page);
  const dialog = page.getByRole('dialog');
  const press = (name: string) => dialog.getByRole('button', { name, exact: true }).click();
  await chooseEvent(page, timerEventName('444', 'en'), dialog);
  await dialog.getByLabel('Count').fill('250');
  await press('Generate');
  // Though 250 were asked for, the progress counts towards 100. Seeing it also makes sure that
  // Stop is pressed while the work is under way.
  await dialog.getByText(/^\d+ \/ 100$/).waitFor();
  await press('Stop');

  await chooseEvent(page, timerEventName('222', 'en'), dialog);
  await dialog.getByLabel('Count').clear();
  await dialog.getByLabel('Count').pressSequentially('3');
  await press('Generate');
  await press('Copy all');
  await dialog.getByText('Copied').waitFor();
  const list = (await dialog.getByRole('listitem').allTextContents()).join('\n');
  expect(list).toMatch(/^1\) [URF2' ]+\n2\) .+\n3\) .+$/);
  expect(await page.evaluate('navigator.clipboard.readText()')).toBe(list);
  // The wait for the download starts before the click, as the event would be missed if it came
  // first.
  const [file] = await Promise.all([page.waitForEvent('download'), press('Download .txt')]);
  expect(file.suggestedFilename()).toBe('tavrinel-scrambles-222-3.txt');
  expect(await readFile(await file.path(), 'utf8')).toBe(list);

  await dialog.locator('.event-picker-trigger').click();
  await page.getByRole('menu').waitFor();
  // The first Escape may close only the menu inside the dialog, with the list kept; the second
  // closes the dialog.
  await page.keyboard.press('Escape');
  await page.getByRole('menu').waitFor({ state: 'detached' });
  expect(await dialog.getByRole('listitem').count()).toBe(3);
  await page.keyboard.press('Escape');
  await dialog.waitFor({ state: 'detached' });
});
