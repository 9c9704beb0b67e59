/*
 * Starts the app on damaged data, a failing database or files that do not arrive, and checks that
 * there is a way back to the timer. The tests put values into storage, reload so that the app
 * meets them at its start, and then take the way out on offer: a backup file, a local backup,
 * another try or the phone's Back. Success is mostly read from the solve count in the rail, where
 * 3/3 stands for the three stored solves.
 */
import { createDefaultTimerData, MAX_IMPORT_BYTES } from '@tavrinel/client/records/timer-document.ts';
import type { Page } from 'playwright';
import { expect, test, vi } from 'vitest';
import { handsOn, rail } from '../../../tools/screens/hands.ts';
import { seeNotice } from '../../../tools/screens/passing.ts';
import { SimulatedPhone } from '../../../tools/screens/phone-bridge.ts';
import { storeValues } from '../../../tools/screens/stored-solves.ts';
import { appForTests, holdBack } from './app-for-tests.ts';

const app = appForTests();

const solves = [1, 2, 3].map((ts) => ({ id: `${ts}`, timeMs: 9000, penalty: 'ok', scramble: 'R', event: '333', ts }));
/**
 * The settings are split off so that a test can build a whole document from both parts, or hand
 * over the database alone, as the local backup does.
 */
const { settings, ...empty } = createDefaultTimerData(1, 'home', 'zh');
const database = { ...empty.database, dataBySession: { home: { '333': solves } } };
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const figures = (page: Page) => expect.poll(() => rail(page).innerText());

/** The app as it finds these values stored. `script` runs before it. */
async function openWith(values: Record<string, unknown>, script?: string): Promise<Page> {
  const page = await app.openEmpty();
  // The open page only serves to fill the storage; the app reads the values at the reload. An init
  // script likewise takes effect from the next load on, so it has to be added before it.
  await storeValues(page, values);
  if (script) await page.addInitScript(script);
  await page.reload();
  return page;
}

test('damaged data gives way to a file only when that is a backup, small enough, and agreed to', async () => {
  const page = await openWith({ timer: { schemaVersion: 2 } });
  const choose = (text: string) =>
    page.getByLabel('Import backup').setInputFiles({ name: 'a.json', mimeType: '', buffer: Buffer.from(text) });
  const backup = JSON.stringify({ schemaVersion: 2, database, settings });
  /** Made in the page, of one part many times over: the megabytes need neither travel there nor be copied. */
  const chooseLarge = (megabytes: number) =>
    page.getByLabel('Import backup').evaluate(
      (input: HTMLInputElement, [text, megabytes]) => {
        // Spaces after the end of a JSON text leave it valid, so the padding changes the size of
        // the file but not what it says.
        const spaces = new Blob([' '.repeat(2 ** 20)]);
        const chosen = new DataTransfer();
        chosen.items.add(new File([text, ...Array<Blob>(megabytes).fill(spaces)], 'a.json'));
        input.files = chosen.files;
        // Setting the files from a script fires no event, so the change has to be announced by
        // hand.
        input.dispatchEvent(new Event('change', { bubbles: true }));
      },
      [backup, megabytes] as const,
    );
  // The padding alone fills the limit, and the backup text in front of it takes the file just
  // beyond.
  const chooseHuge = () => chooseLarge(MAX_IMPORT_BYTES / 2 ** 20);
  await seeNotice(page, 'This backup is larger than 200 MB and was not opened.', chooseHuge);
  // Without its last nine characters the text is no longer complete JSON.
  await seeNotice(page, 'That did not work. Your existing data was kept.', () => choose(backup.slice(0, -9)));

  // The wait and the choice start together so that a listener is there when the question appears;
  // without one Playwright dismisses dialogs by itself.
  const [question] = await Promise.all([page.waitForEvent('dialog'), choose(backup)]);
  expect(question.message()).toMatch(/^Import 3 solves and replace the current 0\?/);
  await question.dismiss();
  // After the refusal a reload must find the damaged data still in place.
  await page.reload();
  await page.getByText('Tavrinel will not replace invalid data.').waitFor();

  page.once('dialog', (dialog) => dialog.accept());
  // Eleven megabytes of padding must still be accepted. The notice is in Chinese because the
  // backup's settings were created with 'zh' and are in force by then.
  await seeNotice(page, '备份已导入。', () => chooseLarge(11));
  await figures(page).toContain('3/3');
});

test("the phone's Back leaves the app where damaged data keeps the timer away", async () => {
  const page = await openWith({ timer: { schemaVersion: 2 } });
  const exitApp = vi.fn();
  const phone = await SimulatedPhone.under(page, { App: { getInfo: () => ({}), getLaunchUrl: () => {}, exitApp } });
  // Back is pressed anew at each poll, as the page may not be listening yet at the first press.
  await expect.poll(() => phone.pressBack(page).then(() => exitApp.mock.calls.length)).toBeGreaterThan(0);
});

test('damaged data gives way to a local backup, and solving goes on', async () => {
  // The size shown comes from this entry, 2048 bytes as 2.0 KB, whatever the length of the JSON.
  // Its three solves and the one made after the restore give 4/4.
  const backups = [{ key: 'k', ts: 1.7e12, size: 2048, json: JSON.stringify(database) }];
  const page = await openWith({ timer: 'damaged', 'timer-backups': backups });
  await page.getByText('· 2.0 KB').waitFor();
  page.once('dialog', (dialog) => dialog.accept());
  await button(page, 'Restore').click();
  const hands = await handsOn(page, 'keyboard');
  await hands.start();
  await hands.stop();
  await figures(page).toContain('4/4');
  await figures(await app.reopen(page)).toContain('4/4');
});

test('after a passing failure of the database, trying again finds everything', async () => {
  // Without workers the page opens the database itself, where it can be made to fail.
  const failing = `
    delete window.Worker;
    indexedDB.open = () => { throw new DOMException('busy', 'UnknownError'); };`;
  const page = await openWith({ timer: { schemaVersion: 2, database, settings } }, failing);
  await page.getByText('That did not work.').waitFor();
  // The failing function is a property of the object itself; deleting it uncovers the built-in one
  // on the prototype.
  await page.evaluate('delete indexedDB.open');
  await button(page, 'Try again').click();
  await figures(page).toContain('3/3');
});

test('a database that fails once at the start keeps nobody from the timer', async () => {
  // The replacement deletes itself before it throws, so the second call reaches the real database.
  // No button is pressed in this test: the app has to make that second call on its own.
  const failingOnce = `
    delete window.Worker;
    indexedDB.open = () => {
      delete indexedDB.open;
      throw new DOMException('busy', 'UnknownError');
    };`;
  await figures(await openWith({ timer: { schemaVersion: 2, database, settings } }, failingOnce)).toContain('3/3');
});

test('a window whose screens arrive late shows what another one has stored meanwhile', async () => {
  const page = await app.open();
  const hands = await handsOn(page, 'keyboard');
  // A page of the same context shares its storage, as a second window of the same browser would.
  const late = await page.context().newPage();
  const arrive = await holdBack(late, '**/assets/app-*.js');
  // The load cannot complete while the script is held back, so only the start of the navigation is
  // awaited.
  await late.goto(page.url(), { waitUntil: 'commit' });
  await late.locator('.loading-screen').waitFor();
  await page.bringToFront();
  await hands.start();
  await hands.stop();
  await figures(page).toContain('1/1');
  arrive();
  await figures(late).toContain('1/1');
});

test.each(['index', 'app'])('when the file "%s" does not arrive, trying again is offered', async (file) => {
  const page = await app.open();
  const files = `**/assets/${file}-*.js`;
  await page.route(files, (route) => route.abort());
  await page.reload();
  await button(page, 'Try again').waitFor();
  // The files must be let through again before the click, or the new try would fail like the
  // first.
  await page.unroute(files);
  await button(page, 'Try again').click();
  await page.locator('.timing-surface').waitFor();
  app.errors.length = 0; // the one that was meant
});
