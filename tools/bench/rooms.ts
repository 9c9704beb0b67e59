/** Three phones in one room: how closely they start, and what a room in which nothing happens costs. */
import type { Page } from 'playwright';
import { startBuiltApp } from '../screens/built-app.ts';
import { createRoom, goOnline, startOfRun } from '../screens/room-screens.ts';
import { type Figure, medianOf } from './bench.ts';

/**
 * Puts three pages of the built app into one room and takes two measurements from them. First the
 * host's page is watched while polls come in and nobody does anything. Then three rounds are
 * played, and the earliest start is compared with the latest. The quiet measurement has to come
 * first, since the rounds change the page.
 */
const POLLS = 3;

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

async function changesWhilePolling(page: Page): Promise<number> {
  // The handle keeps the array inside the page, where the observer goes on filling it while the
  // test waits outside.
  const changes = await page.evaluateHandle(() => {
    const seen: MutationRecord[] = [];
    const everything = { subtree: true, childList: true, attributes: true, characterData: true };
    new MutationObserver((records) => seen.push(...records)).observe(
      document.querySelector('.room-layout')!,
      everything,
    );
    return seen;
  });
  // Each wait begins after the previous response, so three separate polls have to arrive.
  for (let poll = 0; poll < POLLS; poll++) await page.waitForResponse(/\?pid=/);
  return changes.evaluate((seen) => seen.length);
}

export async function roomsBench(): Promise<Figure[]> {
  const app = await startBuiltApp();
  const pages = await Promise.all([1, 2, 3].map(() => app.open()));
  // Acts on all the pages at the same time and resolves when the slowest is done, with results in
  // page order.
  const each = <Value>(act: (page: Page) => Promise<Value>) => Promise.all(pages.map(act));
  const host = pages[0]!;
  await each(goOnline);
  const code = await createRoom(host);
  for (const page of pages.slice(1)) await page.getByLabel('Room code').fill(code);
  // `nth` counts from zero: this waits for the third player to be listed on the host's page.
  await host.locator('.room-players li').nth(2).waitFor();
  await host.locator('.timing-surface-cube svg').waitFor();
  const changes = await changesWhilePolling(host);

  await press(host, 'Room settings');
  await host.getByRole('switch').click();
  await press(host, 'Close');
  const spread = await medianOf(3, async () => {
    await each((page) => press(page, "I'm ready"));
    const starts = await each(startOfRun);
    await each((page) => page.keyboard.press('Space'));
    await each((page) => press(page, 'Next round'));
    // Starts at 1000, 1040 and 1090 ms give a spread of 90 ms.
    return Math.max(...starts) - Math.min(...starts);
  });
  await app.close();
  return [
    { what: 'between the first and the last start of three phones', measured: spread, atMost: 150 },
    { what: 'what unchanged polls change on the page', measured: changes, atMost: 0, unit: 'nodes' },
  ];
}
