/** The ways to the seed's settings and to the bulk scrambles, for tests, pictures and measurements. */
import type { Locator, Page } from 'playwright';

/**
 * `within` narrows only the search for the trigger, for pages with several pickers. The menu item
 * is looked for on the whole page.
 */
export async function chooseEvent(page: Page, name: string, within: Page | Locator = page): Promise<void> {
  await within.locator('.event-picker-trigger').click();
  await page.getByRole('menuitem', { name, exact: true }).first().click();
}

export async function openSeedSettings(page: Page): Promise<void> {
  await page.getByRole('button', { name: /^(Settings|设置)$/ }).click();
  // `force` skips Playwright's checks, among them that the select is visible.
  await page.locator('.settings-category select').selectOption('advanced', { force: true });
}

export async function applySeed(page: Page, seed: string): Promise<void> {
  await openSeedSettings(page);
  await page.locator('.sync-seed input').fill(seed);
  await page.keyboard.press('Enter');
  // The `$` lets #1 through but not #12: the wait is for the seed's first scramble. Escape comes
  // after it, so the settings stay open until the seed has taken effect.
  await page.locator('.sync-seed output', { hasText: /#1$|第 1 个/ }).waitFor();
  await page.keyboard.press('Escape');
}

export async function openBulk(page: Page): Promise<void> {
  await page.getByRole('button', { name: /^(More|更多)/ }).click();
  await page.getByRole('menuitem', { name: /^(Bulk scrambles|批量打乱)/ }).click();
  await page.locator('.bulk-controls').waitFor();
}

export const seedScreens: Record<string, (page: Page) => Promise<void>> = {
  // `applySeed` ends by pressing Escape, so the settings are opened again to show the seed in
  // place.
  async seed(page) {
    await applySeed(page, 'club night');
    await openSeedSettings(page);
  },
  async bulk(page) {
    await openBulk(page);
    // The list is asked for with whatever the controls hold at first.
    await page.locator('.bulk-controls .btn--primary').click();
    await page.locator('.bulk-list').waitFor();
  },
};
