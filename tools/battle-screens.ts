/** The ways to the screens of a local battle. */
import type { Page } from 'playwright';

async function choosePlayers(page: Page, count: number): Promise<void> {
  await page.locator('.shell-players-select button').click();
  // The `^` ties the number to the start of the option's name, so a digit further on in another
  // option does not match.
  await page.getByRole('option', { name: new RegExp(`^${count}`) }).click();
  await page.locator('.local-battle .scramble-text').first().waitFor();
}

async function race(page: Page, count: number): Promise<void> {
  await choosePlayers(page, count);
  // One key for each player: a battle of two takes Space and Enter.
  const keys = ['Space', 'Enter', 'q', 'p'].slice(0, count);
  // All keys are held down together. With `count` displays ready, the one at `count - 1` exists,
  // so waiting for it means waiting for every player.
  for (const key of keys) await page.keyboard.down(key);
  await page
    .locator('.timer-display.ready')
    .nth(count - 1)
    .waitFor();
  for (const key of keys) await page.keyboard.up(key);
  // Lets the first timer pass 0.2 before the keys are pressed again. While the display is missing
  // or shows no plain number, the comparison with `NaN` is false and the wait goes on.
  await page.waitForFunction(() => Number(document.querySelector('.timer-display')?.textContent) > 0.2);
  for (const key of keys) await page.keyboard.press(key);
  await page.locator('.battle-preview svg').first().waitFor();
}

const openDialog = (name: RegExp) => async (page: Page) => {
  await race(page, 4);
  await page.getByRole('button', { name }).click();
};

export const battleScreens = {
  'battle-2': (page: Page) => race(page, 2),
  'battle-3': (page: Page) => race(page, 3),
  'battle-4': (page: Page) => race(page, 4),
  'battle-settings': openDialog(/^(Settings|设置)$/),
  'battle-history': openDialog(/^(Local battle history|本地对战历史)$/),
};
