/** The solves that the built app has stored. */
import { readFileSync } from 'node:fs';
import type { SolveRecord, TimerData } from '@tavrinel/client/records/timer-records.ts';
import type { JSHandle, Page } from 'playwright';
import { download, openDataSettings } from './data-settings.ts';
import { scramble } from './hands.ts';

/** As a solve would hold it. */
export const shownScramble = async (page: Page) => (await scramble(page).innerText()).trim().replace(/\s+/g, ' ');

/** Of the active session, in all events, as the app's own export tells them. Leaves the settings open. */
export async function storedSolves(page: Page): Promise<SolveRecord[]> {
  await openDataSettings(page);
  const file = await (await download(page, 'Tavrinel JSON')).path();
  const { database }: TimerData = JSON.parse(readFileSync(file, 'utf8'));
  return Object.values(database.dataBySession[database.activeSessionId] ?? {}).flat();
}

/** Makes these the 3x3x3 solves of the built app's active session, and starts it again. */
export async function storeSolves(page: Page, solves: SolveRecord[] | JSHandle<SolveRecord[]>): Promise<void> {
  await page.locator('.shell-stat-rail').waitFor();
  await page.evaluate(async (solves) => {
    const done = <Result>(request: IDBRequest<Result>) =>
      new Promise<Result>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error);
      });
    const database = await done(indexedDB.open('tavrinel-mobile'));
    const store = database.transaction('app-state', 'readwrite').objectStore('app-state');
    const data = await done(store.get('timer'));
    data.database.dataBySession[data.database.activeSessionId] = { '333': solves };
    store.put(data, 'timer');
    await new Promise((resolve) => store.transaction.addEventListener('complete', resolve));
    database.close();
  }, solves);
  await page.reload();
  await page.locator('.shell-stat-rail').waitFor();
}
