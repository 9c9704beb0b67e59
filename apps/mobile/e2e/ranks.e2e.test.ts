/*
 * Follows the rank badges beside a result as results, region, penalties and server answers change.
 * Answers are held back, refused and let through in a set order, so the badges on screen show
 * whether they belong to the current result or to an earlier one. A second test does the same for
 * a signed-in account, whose country takes the place of a chosen region.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { handsOn } from '../../../tools/screens/hands.ts';
import { signIn } from '../../../tools/screens/phone-bridge.ts';
import { openRankingSettings, typeResult } from '../../../tools/screens/rank-screens.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

const badges = (page: Page) => page.locator('.rank-badges').allTextContents();
/**
 * Polls for up to ten seconds until the badges are exactly these, in this order; called without
 * texts, it waits until there are none.
 */
const seeBadges = (page: Page, ...texts: string[]) =>
  expect.poll(() => badges(page), { timeout: 10_000 }).toEqual(texts);

test('a result gets its ranks in the chosen region; a late or failing server puts none beside another', async () => {
  const page = await app.open();
  const hands = await handsOn(page, 'keyboard');
  await hands.start();
  await hands.stop();
  await page.locator('.rank-badges', { hasText: 'WR' }).waitFor();

  // A set counts each flag address once. Opening the list must load more than three, yet fewer
  // than 60 may have been fetched once a country is chosen, so flags cannot simply all be loaded.
  const flags = new Set<string>();
  page.on('request', (request) => request.url().endsWith('.svg') && flags.add(request.url()));
  await openRankingSettings(page);
  const region = page.getByRole('combobox', { name: 'Ranking region' });
  await region.click();
  await expect.poll(() => flags.size).toBeGreaterThan(3);
  await region.fill('germ');
  const regional = page.waitForResponse(/country=DE/);
  await page.getByRole('option', { name: 'Germany' }).click();
  await regional;
  expect(flags.size).toBeLessThan(60);
  await page.keyboard.press('Escape');

  // The answer for 20.00 is held while 12.00 is typed and ranked. When the answer for 2000
  // centiseconds arrives at last, the badges of 12.00 must stay as they are.
  const late = app.switches.hold('/v1/wca/rank-for');
  await typeResult(page, '20.00');
  await late.made;
  expect(await badges(page)).toEqual([]);
  await typeResult(page, '12.00');
  await seeBadges(page, 'NR205/ER2,050/WR10,247');
  const arrived = page.waitForEvent('requestfinished', (request) => request.url().includes('centis=2000'));
  late.release();
  await arrived;
  expect(await badges(page)).toEqual(['NR205/ER2,050/WR10,247']);

  await page.locator(':focus').blur();
  // The key 2 worsens the result, from WR10,247 to WR17,949, and the key d then takes every badge
  // away.
  await page.keyboard.press('2');
  await seeBadges(page, 'NR359/ER3,590/WR17,949');
  await page.keyboard.press('d');
  await seeBadges(page);

  app.switches.fail('/v1/wca/rank-for', 503);
  const refused = page.waitForResponse(/rank-for/);
  await typeResult(page, '15.00');
  await refused;
  expect(await badges(page)).toEqual([]);
  await page.locator(':focus').blur();
  await hands.start();
});

test('an account brings its own results and its country, even if that could not be looked up at first', async () => {
  const page = await app.openEmpty();
  // While the person cannot be looked up, 12.00 gets no national rank, only PR and WR. After the
  // reset the next result has to bring the national and continental ranks without a new sign-in.
  app.switches.fail('/api/v0/persons', 503);
  await signIn(page);
  await typeResult(page, '12.00');
  await seeBadges(page, 'PR3/WR10,247');
  app.switches.reset();
  await typeResult(page, '11.05');
  await page.locator('.rank-badges', { hasText: /^PR\/NR\d+\/AsR/ }).waitFor();
  await openRankingSettings(page);
  expect(await page.getByText('Ranking region').count()).toBe(0);
});
