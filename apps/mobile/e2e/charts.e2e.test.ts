/*
 * Walks a sample history of 128 solves through its charts, its stats and the full statistics
 * dialog. Each test opens an empty page and fills it with the sample history before it touches any
 * results view. The first test carries one page through all the views, so each step starts from
 * the view and the chosen day that the steps before it left. The second checks that closing the
 * dialog does not also close what lies beneath it.
 */
import { expect, test } from 'vitest';
import { chartOption, showResultsView } from '../../../tools/screens/chart-screens.ts';
import { seeNotice } from '../../../tools/screens/passing.ts';
import { openSampleHistory } from '../../../tools/screens/sample-history.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

test('from the charts to the full statistics, through their tabs and onto the clipboard', async () => {
  const page = await app.openEmpty({ viewport: { width: 1280, height: 800 } });
  // Granted before the copy, because the read of the clipboard at the end needs this permission.
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const tab = (name: string) => page.getByRole('tab', { name }).click();
  const see = (text: string) => page.getByText(text, { exact: true }).waitFor();
  await openSampleHistory(page);

  await showResultsView(page, /Charts/);
  await page.getByRole('img', { name: 'Solve time histogram' }).waitFor();
  await (await chartOption(page, 'trend')).click();
  // Leaving for the stats and coming back without choosing again shows that the trend stays
  // chosen.
  await showResultsView(page, /Stats/);
  await showResultsView(page, /Charts/);
  await page.getByRole('img', { name: 'Solve time trend' }).waitFor();

  await showResultsView(page, /Stats/);
  await button('Cross-session').click();
  await page.getByRole('row', { name: /^All 128 / }).waitFor();
  await button('Full stats').click();
  await tab('By day');
  await button('Previous day with solves').click();
  await tab('Charts');
  await see('Per-solve scatter (last 128)');
  await tab('Cases');
  await page.getByRole('row', { name: /^OLL skip 2 / }).waitFor();
  await tab('By day');
  // The day chosen before the visits to Charts and Cases must still be the one shown.
  await page.getByRole('dialog').getByText('2026-03-13').waitFor();

  await seeNotice(page, 'Copied', () => button('Copy text').click());
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/ — Stats \(n=128\)\nEvent: /);
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  expect(await button('Full stats').isVisible()).toBe(true);
});

test('a double tap that closes the full statistics leaves the history beneath them open', async () => {
  const page = await app.openEmpty();
  await openSampleHistory(page);
  await showResultsView(page, /Stats/);
  await page.getByRole('button', { name: 'Full stats', exact: true }).click();
  // The first click may already have closed the dialog, so the second can land on whatever is
  // under the button.
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).first().dblclick();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  expect(await page.locator('.history-view').count()).toBe(1);
});
