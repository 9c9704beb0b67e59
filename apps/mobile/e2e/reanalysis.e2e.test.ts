/*
 * Stores two solves with move logs and follows them through the history and the statistics. They
 * are compared first, before any reanalysis has run, so the comparison has to work from the logs
 * themselves. Only then are they reanalysed, and after a reload the filter, the tags and the case
 * table must know the result.
 */
import { logOf, sampleScramble, sampleSolve } from '@tavrinel/client/recon/recon-fixtures.ts';
import { expect, test } from 'vitest';
import { showResultsView } from '../../../tools/screens/chart-screens.ts';
import { openDataSettings } from '../../../tools/screens/data-settings.ts';
import { chooseHistoryMode } from '../../../tools/screens/sample-history.ts';
import { storeSolves } from '../../../tools/screens/stored-solves.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

test('move logs are compared at once, and after a reanalysis show in the tags, the filters and the cases', async () => {
  const { solve, oll } = sampleSolve(sampleScramble(1));
  // These moves undo the scramble from its end: F2 takes back the last F2, and R U R' U R U2 R' is
  // the inverse of the seven moves before it. All other fields are those of the first solve, so
  // the id has to differ.
  const sune = { ...solve, id: 'sune', scramble: "R U2 R' U' R U' R' F2", moves: logOf("F2 R U R' U R U2 R'") };
  const page = await app.openEmpty();
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  const rows = page.locator('.history-row');
  await storeSolves(page, [solve, sune]);

  await page.locator('.shell-stat-rail').click();
  await rows.first().waitFor();
  await chooseHistoryMode(page, /^Compare/);
  for (const row of [0, 1]) await rows.nth(row).click();
  await button(/^Compare these/).click();
  await page.getByRole('dialog').getByText(`${oll} (`).waitFor();

  await page.keyboard.press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await page.locator('.app-titlebar-close').click();
  await openDataSettings(page);
  // The first pass updates both solves; the second scans both again and finds nothing left to
  // change.
  for (const updated of [2, 0]) {
    await button('Reanalyze').click();
    await page.getByText(`Scanned 2 solves; updated ${updated}.`).waitFor();
  }

  await page.reload();
  await page.locator('.shell-stat-rail').click();
  await button(/^Filters/).click();
  await page.getByLabel('OLL case').fill('OLL 27');
  // One of the two solves has this case, and its row must also carry the tag for the skipped PLL.
  await expect.poll(() => rows.count()).toBe(1);
  await rows.getByText(/PLL.skip/i).waitFor();
  await showResultsView(page, /Stats/);
  await button('Full stats').click();
  await page.getByRole('tab', { name: 'Cases' }).click();
  await page.getByText('OLL 27 (Sune)', { exact: true }).waitFor();
});
