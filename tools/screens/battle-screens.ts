/** The ways to the screens of a local battle. */
import type { Page } from 'playwright';
import { withSmartCube } from './device-screens.ts';
import { LONG_EVENTS, pickEvent } from './timer-screens.ts';

export async function choosePlayers(page: Page, count: number): Promise<void> {
  await page.locator('.shell-players-select button').click();
  // Matches the beginning of the option only, so the words behind the number may be in either
  // language.
  await page.getByRole('option', { name: new RegExp(`^${count}`) }).click();
  await page.locator('.local-battle .scramble-text').first().waitFor();
}

/** Answers the keys that stop them. */
export async function startTimers(page: Page, count: number): Promise<string[]> {
  await choosePlayers(page, count);
  // One key for each player, in the order of the players. There are four, so a higher `count`
  // would wait below for a display that never gets ready.
  const keys = ['Space', 'Enter', 'q', 'p'].slice(0, count);
  for (const key of keys) await page.keyboard.down(key);
  // The last of `count` ready displays exists only when all of them are ready at once. The keys
  // stay down until then, because letting go is what starts the timers.
  await page
    .locator('.timer-display.ready')
    .nth(count - 1)
    .waitFor();
  for (const key of keys) await page.keyboard.up(key);
  // Only the first display is read. A missing or unreadable one gives NaN, which is not above 0.2,
  // so the wait simply goes on.
  await page.waitForFunction(() => Number(document.querySelector('.timer-display')?.textContent) > 0.2);
  return keys;
}

async function race(page: Page, count: number): Promise<void> {
  // `startTimers` runs once, before the loop; the players then stop one after another in the order
  // of their keys.
  for (const key of await startTimers(page, count)) await page.keyboard.press(key);
  await page.locator('.battle-preview svg').first().waitFor();
}

/**
 * Plays a whole race of four first, so the dialog opens over a finished round and the history has
 * one to show.
 */
const openDialog = (name: RegExp) => async (page: Page) => {
  await race(page, 4);
  await page.getByRole('button', { name }).click();
};
const openHistory = openDialog(/^(Local battle history|本地对战历史)$/);

/**
 * The players are chosen first, as `choosePlayers` waits for the battle's scramble; the event is
 * then picked within the battle.
 */
const raceIn = (event: RegExp, count: number) => async (page: Page) => {
  await choosePlayers(page, count);
  await pickEvent(page, event);
};

export const battleScreens = {
  'battle-2': (page: Page) => race(page, 2),
  'battle-3': (page: Page) => race(page, 3),
  'battle-4': (page: Page) => race(page, 4),
  async 'battle-cube'(page: Page) {
    // Connecting the cube reloads the page, so it has to come before the players are chosen.
    const cube = await withSmartCube(page);
    await page.keyboard.press('Escape');
    await choosePlayers(page, 3);
    // The cube performs the first player's scramble, and that alone makes a display ready: no key
    // is held here.
    cube.turn((await page.locator('.local-battle .scramble-text').first().innerText()).trim());
    await page.locator('.timer-display.ready').waitFor();
  },
  async 'battle-round'(page: Page) {
    await openHistory(page);
    await page.locator('.battle-round-row').click();
  },
  'battle-7x7': raceIn(LONG_EVENTS['7x7'], 2),
  'battle-7x7-4': raceIn(LONG_EVENTS['7x7'], 4),
  'battle-megaminx': raceIn(LONG_EVENTS.megaminx, 2),
  'battle-megaminx-4': raceIn(LONG_EVENTS.megaminx, 4),
  'battle-settings': openDialog(/^(Settings|设置)$/),
  'battle-history': openHistory,
};
