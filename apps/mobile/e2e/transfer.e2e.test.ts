/*
 * Carries solves out of the app and back in by every road: files, local backups, the cloud and
 * paper. The export is the yardstick, since comparing it before and after shows whether anything
 * was lost or altered. Confirmation dialogs are answered by a listener that has to be in place
 * before the action that asks, and the questions it notes are checked as well.
 */
import { readFileSync } from 'node:fs';
import { quarnelFile, sqliteFile } from '@tavrinel/client/transfer/formats/file-fixtures.ts';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { chooseFile, download, openDataSettings } from '../../../tools/screens/data-settings.ts';
import { handsOn, rail } from '../../../tools/screens/hands.ts';
import { chooseCompetition, chooseOfficialSource } from '../../../tools/screens/official-screens.ts';
import { signIn } from '../../../tools/screens/phone-bridge.ts';
import { storeSampleHistory } from '../../../tools/screens/sample-history.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const see = (page: Page, text: string) => page.getByText(text, { exact: true }).waitFor();
/**
 * Each file has the same name and no type, so the app has to tell the format by its content.
 */
const fileOf = (content: string | Uint8Array) => ({ name: 'file.txt', mimeType: '', buffer: Buffer.from(content) });
const exported = async (page: Page, name = 'Tavrinel JSON') =>
  readFileSync(await (await download(page, name)).path(), 'utf8');

/** Agrees to every question but the `declined`, and notes them all. */
function answerQuestions(page: Page, declined?: RegExp): string[] {
  const questions: string[] = [];
  // Once a listener is set, Playwright no longer dismisses dialogs itself, and one left unanswered
  // would block the page. The returned list keeps filling, so callers can read it after the fact.
  page.on('dialog', (dialog) => {
    questions.push(dialog.message());
    void (declined?.test(dialog.message()) ? dialog.dismiss() : dialog.accept());
  });
  return questions;
}

/**
 * The listener is added before the history is stored, so every later question on this page is
 * agreed to.
 */
async function openWith(solveCount: number): Promise<Page> {
  const page = await app.openEmpty();
  answerQuestions(page);
  await storeSampleHistory(page, solveCount);
  return page;
}

test('an export brings everything to an empty browser, and the import can be undone', async () => {
  const old = await openWith(1200);
  await openDataSettings(old);
  const backup = await exported(old);
  expect((await download(old, 'CSV')).suggestedFilename()).toMatch(/^tavrinel-csv-\d{4}-\d\d-\d\d\.csv$/);
  // A byte order mark, a header line and then exactly 1200 lines, one for each solve.
  expect(await exported(old, 'CSV')).toMatch(/^\uFEFFid,.+\n(solve-.+\n){1200}$/);

  const page = await app.open();
  const questions = answerQuestions(page);
  await openDataSettings(page);
  await button(page, 'Speedstacks').click();
  await see(page, 'No solves to export.');
  await chooseFile(page, fileOf(backup));
  await see(page, 'Import complete');
  // Equal as text, not just in its solves: what goes out, in and out again must not change by a
  // character.
  expect(await exported(page)).toBe(backup);

  await page.reload();
  const hands = await handsOn(page, 'keyboard');
  // One solve is added after the import, so the undo has something to lose. Its question must name
  // that 1 solve, and the result is the 0 from before the import.
  await hands.start();
  await hands.stop();
  await openDataSettings(page);
  await button(page, 'Undo last import').click();
  await see(page, '0 solves stored on this device');
  // The undo works once, so its button has to go.
  await button(page, 'Undo last import').waitFor({ state: 'detached' });
  expect(questions).toEqual([
    'Import 1200 solves and replace the current 0? You can undo this once from Settings.',
    'Restore the data from before the last import?\n1 solve added since then will be lost.',
  ]);
});

test('other timers’ groups arrive as sessions, bad files change nothing, and a local backup brings the past back', async () => {
  const page = await openWith(3);
  await openDataSettings(page);
  const before = await exported(page);
  await button(page, 'Back up now').click();
  await see(page, 'Local backup created');

  // Well-formed JSON, but 50,000 levels deep, which can exhaust the stack of a reader that calls
  // itself for each level.
  const nested = '['.repeat(50_000) + ']'.repeat(50_000);
  // Nothing at all, an export cut short, plain bytes, JSON of an unknown shape, the deep nesting
  // and a working database with a foreign table: each must be refused with the same message.
  const bad = [
    '',
    before.slice(0, -20),
    new Uint8Array([0, 255, 9]),
    '{"a":1}',
    nested,
    await sqliteFile('CREATE TABLE a (b)'),
  ];
  for (const content of bad) {
    await chooseFile(page, fileOf(content));
    await see(page, 'Import failed. Check the file and try again.');
  }
  // The 4321 comes out as milliseconds, while the date is in seconds and has to arrive as 1.7e12.
  const entries = [[[0, 4321], 'R', '', 1.7e9]];
  await chooseFile(page, fileOf(quarnelFile({ 1: { name: 'Odd', entries }, 2: { name: 'Pyra', entries } })));
  // The event of "Pyra" is found without help, but "Odd" needs a choice. Until that is made the
  // import cannot be finished, and the export proves that nothing has been written yet.
  expect(await button(page, 'Finish import').isDisabled()).toBe(true);
  expect(await exported(page)).toBe(before);
  await button(page, 'Choose event').click();
  await page.getByRole('menu').getByText('Skewb', { exact: true }).first().click();
  await button(page, 'Finish import').click();
  await see(page, 'Imported 2 groups and 2 solves.');

  const database =
    await sqliteFile(`CREATE TABLE sessiontb (id, type, name); INSERT INTO sessiontb VALUES (0, 64, 'Big');
    CREATE TABLE resulttb (rest); INSERT INTO resulttb VALUES (50000), (60000);`);
  await chooseFile(page, fileOf(database));
  await see(page, 'Imported 1 groups and 2 solves.');
  const { sessions, dataBySession } = JSON.parse(await exported(page)).database;
  // The first session is the one that was there before, so the three imported ones are looked for
  // behind it.
  expect(sessions.slice(1)).toMatchObject([
    { name: 'Odd', event: 'skewb' },
    { name: 'Pyra', event: 'pyra' },
    { name: 'Big', event: '444' },
  ]);
  expect(dataBySession[sessions[1].id]).toMatchObject({ skewb: [{ timeMs: 4321, event: 'skewb', ts: 1.7e12 }] });

  await button(page, 'View backups').click();
  await button(page, 'Restore').click();
  await see(page, 'Local backup restored');
  // The backup was made before the imports, so restoring it removes all three sessions and gives
  // the first export back to the letter.
  expect(await exported(page)).toBe(before);
});

test('the cloud brings the solves to another phone, and neither way loses any unasked', async () => {
  const old = await openWith(1200);
  await openDataSettings(old);
  const uploaded = JSON.parse(await exported(old)).database;
  await button(old, 'Sign in to back up').waitFor();
  await signIn(old);
  await openDataSettings(old);
  await button(old, 'Restore from cloud').click();
  await see(old, 'No cloud backup yet');
  await button(old, 'Upload to cloud').click();
  await see(old, 'Uploaded to cloud');

  const page = await app.openEmpty();
  // Agrees to everything except replacing a larger cloud backup, so the first upload from this
  // page is turned down.
  const questions = answerQuestions(page, /^The cloud backup has more/);
  await signIn(page);
  const hands = await handsOn(page, 'keyboard');
  await hands.start();
  await hands.stop();
  await openDataSettings(page);
  await see(page, '1 solves stored on this device');
  await see(page, 'Cloud: 1200 solves');
  // The wait for the dialog is set up before the click, or the dialog could come and go unseen.
  // The 1200 solves restored later show that the refused upload left the cloud as it was.
  await Promise.all([page.waitForEvent('dialog'), button(page, 'Upload to cloud').click()]);

  // Two broken answers: a backup that is a number, and one whose text lacks its last 9 characters.
  // Each route serves one request, after which the real backup is reached again.
  for (const json of [
    { exists: true, blob: 7 },
    { exists: true, blob: JSON.stringify(uploaded).slice(0, -9) },
  ]) {
    await page.route('**/v1/timer/backup', (route) => route.fulfill({ json }), { times: 1 });
    await button(page, 'Restore from cloud').click();
    await see(page, 'Backup operation failed. Your current data has been kept.');
  }
  await see(page, '1 solves stored on this device');
  await button(page, 'Restore from cloud').click();
  await see(page, 'Restored from cloud');
  // The local solve is not in the cloud, so the restore has to ask before dropping it. The undo
  // then brings that 1 solve back.
  expect(questions.at(-1)).toMatch(/^The cloud backup lacks 1 of the solves on this device/);
  await button(page, 'Undo last import').click();
  await see(page, '1 solves stored on this device');
  await button(page, 'Restore from cloud').click();
  await see(page, '1200 solves stored on this device');

  // With the cloud emptied, whatever is found there afterwards must come from this upload. It has
  // to equal the first phone's data after the whole journey.
  app.standIn.backups.clear();
  await button(page, 'Upload to cloud').click();
  await see(page, 'Uploaded to cloud');
  expect(JSON.parse(app.standIn.backups.get(1)!.blob)).toEqual(uploaded);
});

test('a session is printed on whole pages, and the timer comes back', async () => {
  const page = await openWith(45);
  await chooseOfficialSource(page);
  await chooseCompetition(page, 'lake open');
  await page.locator('.scramble-source-name', { hasText: 'Lake Open' }).waitFor();
  // Printing is replaced by a mark on the body, so no dialog opens and the test can wait for the
  // moment the app calls it.
  await page.evaluate('window.print = () => { document.body.dataset.printed = "" }');
  await page.getByRole('button', { name: /^More/ }).click();
  await page.getByRole('menuitem', { name: 'Print' }).click();
  await page.locator('body[data-printed]').waitFor();
  expect(await rail(page).isVisible()).toBe(false);
  expect(await page.locator('.timer-print-portal').innerText()).toMatch(/WCA real · .*Lake Open.* · \w+,A,1/);
  // The newest solve stands first, so the rows run from 45 down to 1 and none is missing.
  const numbers = Array.from({ length: 45 }, (_, place) => `${45 - place}`);
  expect(await page.locator('td:first-child').allTextContents()).toEqual(numbers);
  // Making the PDF ends with the same event as the browser's dialog.
  const pdf = await page.pdf({ format: 'A4' });
  // Latin-1 keeps one character for each byte, so the PDF can be searched as text. The word
  // boundary leaves out the "/Pages" node and counts the three sheets.
  expect(pdf.toString('latin1').match(/\/Type \/Page\b/g)).toHaveLength(3);
  await rail(page).waitFor();
  expect(await page.locator('.timer-print-portal').count()).toBe(0);
});
