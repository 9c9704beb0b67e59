import type { Page } from 'playwright';
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import { chooseCompetition, chooseOfficialSource, competitionSearch } from '../../../tools/official-screens.ts';
import { chooseEvent } from '../../../tools/seed-screens.ts';
import { type BuiltApp, startBuiltApp } from './built-app.ts';
import { scramble } from './hands.ts';

let app: BuiltApp;
beforeAll(async () => {
  app = await startBuiltApp();
});
afterEach(() => {
  app.switches.reset();
  expect(app.errors).toEqual([]);
});
afterAll(() => app.close());

const open = (locale = 'en-GB') => app.open({ viewport: { width: 1280, height: 800 }, locale });
const seeSlot = (page: Page, label: string) => page.locator('.scramble-source-slot', { hasText: label }).waitFor();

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
    const page = await open(locale);
    await chooseOfficialSource(page);
    await chooseCompetition(page, typed);
    await page.locator('.scramble-source-name', { hasText: name }).waitFor();
    await seeSlot(page, ',A,1');
    await next(page);
    await seeSlot(page, ',A,2');

    await page.waitForFunction(() => {
      const { comp = {} } = JSON.parse(localStorage.getItem('tavrinel.mobile.wca-pool.v1') ?? '{}');
      return Object.values<[string, { n: number }][]>(comp)[0]?.[0]?.[1].n === 3;
    });
    for (const path of ['/v1', '/api', '/stats']) app.switches.stall(path);
    await page.reload();
    await chooseOfficialSource(page);
    await seeSlot(page, ',A,3');
  },
);

test('a 404 is no verdict for ever, and a 500 is outlasted', async () => {
  const page = await open();
  app.switches.fail('/v1/wca/scrambles/random', 404, 1);
  app.switches.fail('/v1/wca/scrambles/random', 500, 1);
  await chooseOfficialSource(page);
  await page.getByText('No WCA scrambles in this date range').waitFor();
  await page.getByRole('button', { name: 'Try again' }).click();
  await page.locator('.scramble-source-row').waitFor();
  await competitionSearch(page).pressSequentially('no such ');
  await page.getByText('No matching competitions.').waitFor();
  expect(await competitionSearch(page).inputValue()).toBe('no such ');
});

test('a small pool counts what was practiced', async () => {
  const page = await open();
  await chooseEvent(page, 'Clock');
  await chooseOfficialSource(page);
  await page.getByText(/^1\/\d+ practiced$/).waitFor();
  await next(page);
  await page.getByText(/^2\/\d+ practiced$/).waitFor();
});

test('a difficulty reaches the server, and a competition outside the index says so', async () => {
  const page = await open();
  await chooseOfficialSource(page);
  await page.locator('.scramble-source-row').waitFor();
  await page.getByRole('button', { name: 'Difficulty' }).click();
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
