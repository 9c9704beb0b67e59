/*
 * Practises on official scrambles while the app's switches stall server paths or make them fail.
 * The tests choose the official source and then read the page: the slot label, the practiced
 * count, a filtered scramble or a message. Where a choice must cause a request, an answer or a
 * worker, the wait for it is created before the click, because one that came sooner would be
 * missed.
 */
import { count222Steps } from '@tavrinel/client/difficulty/cube222/cube222-metrics.ts';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { scramble, seePhase, seeRestOver, seeStoppable } from '../../../tools/screens/hands.ts';
import { chooseCompetition, chooseOfficialSource, competitionSearch } from '../../../tools/screens/official-screens.ts';
import { chooseEvent } from '../../../tools/screens/seed-screens.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

const seeSlot = (page: Page, label: string) => page.locator('.scramble-source-slot', { hasText: label }).waitFor();

/**
 * The focus is dropped first, since a focused field or control could take the arrow key for
 * itself.
 */
async function next(page: Page): Promise<void> {
  await page.evaluate(() => (document.activeElement as HTMLElement).blur());
  await page.keyboard.press('ArrowRight');
}

test.each([
  ['en-GB', 'lake open', 'Lake Open'],
  ['zh-CN', '湖畔', '湖畔'],
])(
  '%s: a competition is found by name and served in order, also once the server is gone',
  async (locale, typed, name) => {
    const page = await app.open({ locale });
    await chooseOfficialSource(page);
    await chooseCompetition(page, typed);
    await page.locator('.scramble-source-name', { hasText: name }).waitFor();
    await seeSlot(page, ',A,1');
    await page.keyboard.down('Space');
    await seePhase(page, 'ready');
    await page.keyboard.up('Space');
    await seeStoppable(page);
    await page.keyboard.press('Space');
    await seeRestOver(page);
    await seeSlot(page, ',A,2');

    // While slot 2 is on screen, the first entry left in the stored pool has to be number 3.
    // Stalling the server before that entry is stored could leave the reloaded page with nothing
    // to serve.
    await page.waitForFunction(() => {
      const { comp = {} } = JSON.parse(localStorage.getItem('tavrinel.mobile.wca-pool.v1') ?? '{}');
      return Object.values<[string, { n: number }][]>(comp)[0]?.[0]?.[1].n === 3;
    });
    // The paths are stalled before the reload, so slot 3 has to come from what the page has kept.
    for (const path of ['/v1', '/api', '/stats']) app.switches.stall(path);
    await page.reload();
    await chooseOfficialSource(page);
    await seeSlot(page, ',A,3');
  },
);

test('a 404 is no verdict for ever, and a 500 is outlasted', async () => {
  const page = await app.open();
  // Each failure is meant for one request. The 404 is met first and reads as an empty date range;
  // the request after "Try again" meets the 500, which has to be overcome without a further click.
  app.switches.fail('/v1/wca/scrambles/random', 404, 1);
  app.switches.fail('/v1/wca/scrambles/random', 500, 1);
  await chooseOfficialSource(page);
  await page.getByText('No WCA scrambles in this date range').waitFor();
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.locator('.scramble-source-row').waitFor();
  // Typed key by key and ending in a space: the field must still hold that space after the search
  // has answered, or a second word could not be typed.
  await competitionSearch(page).pressSequentially('no such ');
  await page.getByText('No matching competitions.').waitFor();
  expect(await competitionSearch(page).inputValue()).toBe('no such ');
});

test('a small pool counts what was practiced', async () => {
  const page = await app.open();
  await chooseEvent(page, 'Clock');
  await chooseOfficialSource(page);
  // The size of the pool is left open; only the number before the slash counts, which one step
  // onwards takes from 1 to 2.
  await page.getByText(/^1\/\d+ practiced$/).waitFor();
  await next(page);
  await page.getByText(/^2\/\d+ practiced$/).waitFor();
});

test('2x2x2 scrambles are filtered by move count and by case type', async () => {
  const page = await app.open();
  await chooseEvent(page, '2×2');
  await chooseOfficialSource(page);
  await page.locator('.scramble-source-row').waitFor();
  const asked = page.waitForResponse(/puzzle_examples/);
  await page.locator('.by-steps-config').getByRole('switch').click();
  await asked;
  await page.locator('.scramble-source-row').waitFor();
  // The text of a scramble may carry this label, which is no move and must not reach the counter.
  const moves = (await scramble(page).textContent())?.replace('non-optimal', '') ?? '';
  expect([3, 4]).toContain(count222Steps(moves, 'face'));

  await page.getByText('Full state').click();
  // A row is on screen before the option is chosen, so waiting for a row alone could be satisfied
  // by the old one. The worker's start shows that the filter was put to work.
  const filter = page.waitForEvent('worker', (worker) => worker.url().includes('type-filter'));
  await page.getByRole('option', { name: 'No Bar' }).click();
  await filter;
  await page.locator('.scramble-source-row').waitFor();
});

test('a difficulty reaches the server, and a competition outside the index says so', async () => {
  const page = await app.open();
  await chooseOfficialSource(page);
  await page.locator('.scramble-source-row').waitFor();
  await page.getByRole('button', { name: 'Difficulty' }).click();
  // Nothing is changed in the dialog before "Apply", so the choice it opens with must already send
  // a stage and a number of steps.
  const asked = page.waitForRequest(/random\?.*stage=cross.*steps=\d/);
  await page.getByRole('button', { name: 'Apply' }).click();
  await asked;
  await scramble(page).waitFor();

  await chooseCompetition(page, 'championship');
  await seeSlot(page, ',A,1');
  await page.getByRole('button', { name: 'Difficulty' }).click();
  await page.getByText('not in the stage-difficulty index yet').waitFor();
  expect(await page.getByRole('button', { name: 'Apply' }).isDisabled()).toBe(true);
});

test('a difficulty is over once an event has none', async () => {
  const page = await app.open();
  await chooseOfficialSource(page);
  await page.getByRole('button', { name: 'Difficulty' }).click();
  await page.getByRole('button', { name: 'Apply' }).click();
  const active = page.locator('.difficulty-trigger[data-active]');
  await active.waitFor();
  await chooseEvent(page, 'Clock');
  // Any label with a comma will do, as only the arrival of an official Clock scramble matters
  // before the way back to 3×3.
  await seeSlot(page, ',');
  await chooseEvent(page, '3×3');
  await page.getByRole('button', { name: 'Difficulty' }).waitFor();
  // A count is taken at once, without waiting. The button is therefore awaited first, or zero
  // might be read before it has been drawn.
  expect(await active.count()).toBe(0);
});
