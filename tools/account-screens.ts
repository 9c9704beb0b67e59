/** How a person gets to the account's screens and the embedded pages. */
import type { Page } from 'playwright';
import { openAccountSettings, SimulatedPhone, signIn } from '../apps/mobile/e2e/phone-bridge.ts';

/**
 * Counts from 0 in the order of the buttons. It does not depend on the language of their labels,
 * but a new or moved button shifts the numbers used below.
 */
const openPage = (page: Page, place: number) => page.locator('.primary-nav button').nth(place).click();

export const accountScreens: Record<string, (page: Page) => Promise<void>> = {
  'sign-in': openAccountSettings,
  account: async (page) => {
    await signIn(page);
    await openAccountSettings(page);
  },
  me: async (page) => {
    await signIn(page);
    await openPage(page, 2);
    // The wait is for an element inside the embedded page, as the frame itself is there before its
    // content.
    await page.frameLocator('iframe').locator('#out').waitFor();
  },
  'me-failed': async (page) => {
    // Set before signing in, so that no request for a ticket can get through first.
    await page.route('**/web-session/ticket', (route) => route.abort());
    await signIn(page);
    await openPage(page, 2);
    await page.locator('.web-surface-actions').waitFor();
  },
  'tools-offline': async (page) => {
    const phone = await SimulatedPhone.under(page);
    await openPage(page, 1);
    // The embedded page has to be there before the connection goes; otherwise the picture would
    // show a page that never loaded.
    await page.frameLocator('iframe').locator('h1').waitFor();
    await phone.setOnline(page, false);
    await page.locator('.web-surface-state').waitFor();
  },
};
