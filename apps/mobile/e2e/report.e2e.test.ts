/*
 * Takes stored solves through their report: playback, the marks for the split, sharing and opening
 * in another browser. The report's text is collected on both sides and must be equal, whether the
 * link was made without an account or a signed-in share was stored on the server. What the storage
 * holds afterwards shows which actions change a solve and that viewing a foreign one adds none.
 */
import { sampleScramble, sampleSolve } from '@tavrinel/client/recon/recon-fixtures.ts';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { seeNotice } from '../../../tools/screens/passing.ts';
import { signIn } from '../../../tools/screens/phone-bridge.ts';
import {
  openLatestReport,
  openReplayLoader,
  pasteReplay,
  seeReportComplete,
} from '../../../tools/screens/recon-screens.ts';
import { shownScramble, storedSolves, storeSolves } from '../../../tools/screens/stored-solves.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * Gathers the parts of the report that must survive sharing, in page order, so that two reports
 * can be compared as lists.
 */
const reportText = (page: Page) =>
  page.locator('.step-move-list, .step-analysis, .step-timeline, .recon-report > small').allInnerTexts();

test("a cube's solve opens its report, plays, and comes back equal from its link in another browser", async () => {
  const sample = sampleSolve(sampleScramble(1), { gyro: true }).solve;
  // Started by hand, a moment before the first move.
  const solve = { ...sample, moves: sample.moves.map(({ m, ts }) => ({ m, ts: ts + 40 })) };
  // The test reads the copied link back from the clipboard, which needs these permissions.
  const page = await app.openEmpty({ permissions: ['clipboard-read', 'clipboard-write'] });
  await storeSolves(page, [solve]);
  await openLatestReport(page);
  const shown = await reportText(page);

  // A press at the left end of the last line plays the rest of the solve.
  await page.locator('.recon-playback-cube canvas').waitFor();
  await button(page, '2x').click();
  await page
    .locator('.step-move-line button')
    .last()
    .click({ position: { x: 1, y: 12 } });
  await button(page, 'Replay').waitFor();
  // The time is cut to hundredths, not rounded: 12,345 ms gives 1234 and is shown as 12.34.
  const lastMove = (Math.floor(solve.moves.at(-1)!.ts / 10) / 100).toFixed(2);
  expect(await page.locator('.recon-playback-counter').innerText()).toMatch(`${lastMove} / `);

  const mark = (name: string, pressed: boolean) => page.getByRole('button', { name, pressed });
  // The mark is a toggle: set, withdrawn, then replaced by its opposite. Each locator names the
  // pressed state it expects, so a step waits until the one before has taken effect.
  await mark('The split is right', false).click();
  await mark('The split is right', true).click();
  await mark('The split is right', false).waitFor();
  await mark('The split is wrong', false).click();
  await mark('The split is wrong', true).waitFor();
  await seeNotice(page, 'Link copied', () => button(page, 'Copy share link').click());
  const link = await page.evaluate(() => navigator.clipboard.readText());
  await page.reload();
  // Only the last mark remains, and nothing else about the stored solve may have changed.
  expect(await storedSolves(page)).toEqual([{ ...solve, reconOk: false }]);

  const other = await app.open();
  await openReplayLoader(other);
  // Bare moves, a link cut short and a share value that leads to no replay must all end in the
  // same message.
  for (const garbage of ['R U R', link.slice(0, -40), 'https://site.test/timer?share=abcdefgh']) {
    await pasteReplay(other, garbage);
    await other.getByText('Unable to read this replay. Check the link or token and try again.').waitFor();
  }
  await pasteReplay(other, link);
  await seeReportComplete(other);
  expect(await reportText(other)).toEqual(shown);
  await button(other, 'The split is right').click();
  await button(other, 'Use this scramble').click();
  await other.getByRole('dialog').waitFor({ state: 'detached' });
  expect(await shownScramble(other)).toBe(solve.scramble);
  // Marking the split and using the scramble must not put the other person's solve into this
  // history.
  expect(await storedSolves(other)).toEqual([]);
});

test('further presses on Close close no more than the report', async () => {
  const page = await app.openEmpty();
  await storeSolves(page, [sampleSolve(sampleScramble(1)).solve]);
  await openLatestReport(page);
  // The second press meets the report as it fades, the third what lay beneath: the history's own Close.
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).dblclick();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  // The press is sent with a click count of 3 so that the page receives it as the third of one
  // series, at the same spot, after the report has gone.
  await page.mouse.down({ clickCount: 3 });
  await page.mouse.up({ clickCount: 3 });
  expect(await page.locator('.history-view').isVisible()).toBe(true);
});

test('signed in, a share that fails says so, and a double tap then stores one, which opens from its short link', async () => {
  const page = await app.openEmpty();
  await storeSolves(page, [sampleSolve(sampleScramble(1)).solve]);
  await signIn(page);
  await openLatestReport(page);
  const failure = page.getByRole('alert').getByText('Copy failed. Please try again.');
  await page.route('**/replay-shares', (route) => route.abort('internetdisconnected'));
  await button(page, 'Copy share link').click();
  await failure.waitFor();
  // The block is lifted before the next attempt, which is the one that has to succeed.
  await page.unroute('**/replay-shares');

  // Counting starts after the failed attempt. The total is read only at the very end, so a second
  // post that came late would be counted too.
  let posts = 0;
  page.on('request', (request) => request.url().endsWith('/replay-shares') && posts++);
  const answer = page.waitForResponse('**/replay-shares');
  // Both clicks happen within one script call, which leaves the page no time to receive an answer
  // in between.
  await seeNotice(page, 'Link copied', () =>
    button(page, 'Copy share link').evaluate((share: HTMLElement) => [share.click(), share.click()]),
  );
  expect(await failure.count()).toBe(0);
  const { id } = await (await answer).json();

  const other = await app.open();
  await openReplayLoader(other);
  // The link is built from the id in the server's answer, so opening it proves that the short form
  // is enough.
  await pasteReplay(other, `https://site.test/timer?share=${id}`);
  await seeReportComplete(other);
  expect(await reportText(other)).toEqual(await reportText(page));
  expect(posts).toBe(1);
});
