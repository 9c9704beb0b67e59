/** How a person gets to the rank badges and their settings. */
import type { Page } from 'playwright';
import { openSettings } from './data-settings.ts';
import { signIn } from './phone-bridge.ts';

/**
 * Enter hands the time in. The wait for the dialog to leave the page keeps the next step from
 * meeting it half closed.
 */
export async function typeResult(page: Page, time: string): Promise<void> {
  await page.getByRole('button', { name: /^(More|更多)/ }).click();
  await page.getByRole('menuitem', { name: /^(Manual entry|手动录入)/ }).click();
  const field = page.getByRole('dialog').getByRole('textbox').first();
  await field.fill(time);
  await field.press('Enter');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
}

export async function openRankingSettings(page: Page): Promise<void> {
  await openSettings(page, 'appearance', /^(Appearance|外观)$/);
  await page.locator('.ranking-settings').waitFor();
}

export const rankScreens: Record<string, (page: Page) => Promise<void>> = {
  // Signing in comes first because it starts the page anew, as the installed app.
  ranks: async (page) => {
    await signIn(page);
    await typeResult(page, '10.52');
    // One element must hold PR and, after it, AsR, and WR must be visible within it, so the screen
    // counts as reached only with all three.
    await page
      .locator('.rank-badges', { hasText: /PR.*AsR/ })
      .getByText('WR')
      .waitFor();
  },
  'ranking-region': async (page) => {
    await openRankingSettings(page);
    const field = page.locator('.country-input input');
    // The field is left with "ch" in it and then entered again, so the options waited for are
    // those that show after the return.
    await field.fill('ch');
    await field.blur();
    await field.click();
    await page.locator('.country-option').first().waitFor();
  },
};
