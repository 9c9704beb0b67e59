/** What the app has kept, as its own export tells it, to the millisecond. */
import { readFileSync } from 'node:fs';
import type { SolveRecord, TimerData } from '@tavrinel/client/records/timer-records.ts';
import type { Page } from 'playwright';
import { download, openDataSettings } from '../../../tools/data-settings.ts';
import { scramble } from './hands.ts';

/** As a solve would hold it. */
export const shownScramble = async (page: Page) => (await scramble(page).innerText()).trim().replace(/\s+/g, ' ');

/** Of the active session, in all events. Leaves the settings open. */
export async function storedSolves(page: Page): Promise<SolveRecord[]> {
  await openDataSettings(page);
  const file = await (await download(page, 'Tavrinel JSON')).path();
  const { database }: TimerData = JSON.parse(readFileSync(file, 'utf8'));
  return Object.values(database.dataBySession[database.activeSessionId] ?? {}).flat();
}
