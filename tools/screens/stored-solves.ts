/** The solves that the built app has stored. */
import { readFileSync } from 'node:fs';
import { createDefaultTimerData } from '@tavrinel/client/records/timer-document.ts';
import type { SolveRecord, TimerData } from '@tavrinel/client/records/timer-records.ts';
import { systemLanguage } from '@tavrinel/client/shell/core/system-state.ts';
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

/** Puts values into the app's database behind its back, also before its first start. */
export async function storeValues(page: Page, values: Record<string, unknown>): Promise<void> {
  await page.evaluate(async (entries) => {
    const opening = indexedDB.open('tavrinel-mobile');
    opening.onupgradeneeded = () => opening.result.createObjectStore('app-state');
    await new Promise((resolve) => opening.addEventListener('success', resolve));
    const transaction = opening.result.transaction('app-state', 'readwrite');
    for (const [key, value] of entries) transaction.objectStore('app-state').put(value, key);
    await new Promise((resolve) => transaction.addEventListener('complete', resolve));
    opening.result.close();
  }, Object.entries(values));
}

/** The document with which the app itself begins. */
async function storeFirstDocument(page: Page): Promise<void> {
  const language = await page.evaluate(systemLanguage);
  await storeValues(page, { timer: createDefaultTimerData(Date.now(), 'first-session', language) });
}

/** Makes these the 3x3x3 solves of the built app's active session, and starts it: again, or from its empty page. */
export async function storeSolves(page: Page, solves: SolveRecord[] | JSHandle<SolveRecord[]>): Promise<void> {
  if (await page.locator('body:empty').count()) await storeFirstDocument(page);
  else await page.locator('.shell-stat-rail').waitFor();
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
