/** How a person gets to the account's screens and the embedded pages. */
import type { Page } from 'playwright';
import { openDataSettings } from './data-settings.ts';
import { handsOn } from './hands.ts';
import { chooseOfficialSource } from './official-screens.ts';
import { openAccountSettings, SimulatedPhone, signIn } from './phone-bridge.ts';

/**
 * Places count from 0: 1 opens the page that `tools-offline` shows, 2 the one that `me` shows.
 */
const openPage = (page: Page, place: number) => page.locator('.primary-nav button').nth(place).click();

export const accountScreens: Record<string, (page: Page) => Promise<void>> = {
  'sign-in': openAccountSettings,
  account: async (page) => {
    await signIn(page);
    await openAccountSettings(page);
  },
  cloud: async (page) => {
    await signIn(page);
    await openDataSettings(page);
    await page.locator('[data-setting-id="settings.data.cloud-upload"]').click();
    // The status is in the page before it says anything, so `:not(:empty)` makes this wait until
    // the upload has reported something.
    await page.locator('.transfer-status:not(:empty)').scrollIntoViewIfNeeded();
  },
  marks: async (page) => {
    await signIn(page);
    await chooseOfficialSource(page);
    await page.locator('.scramble-source-row').waitFor();
    const hands = await handsOn(page, 'keyboard');
    // Takes the focus off whatever control holds it, so that the key presses that follow don't go
    // to that control.
    await page.evaluate('document.activeElement.blur()');
    await hands.start();
    await hands.stop();
    await page.keyboard.press('ArrowLeft');
    await page.locator('.scramble-marks-chip[data-marked]').click();
  },
  'optimal-slow': async (page) => {
    // The handler neither answers nor aborts, so the request stays pending for good. It has to be
    // in place before signing in, or a request could get past it.
    await page.route('**/optimal-solve', () => {});
    await signIn(page);
    await page.locator('.scramble-mark').waitFor();
  },
  me: async (page) => {
    await signIn(page);
    await openPage(page, 2);
    // Waits for an element inside the embedded page, since the frame itself exists before its
    // content has loaded.
    await page.frameLocator('iframe').locator('#out').waitFor();
  },
  'me-failed': async (page) => {
    await page.route('**/web-session/ticket', (route) => route.abort());
    await signIn(page);
    await openPage(page, 2);
    await page.locator('.web-surface-actions').waitFor();
  },
  'tools-offline': async (page) => {
    // The simulated phone comes first, and the connection is cut only after the embedded page has
    // shown its heading, so the picture is of a page that loses its connection and not of one that
    // never loaded.
    const phone = await SimulatedPhone.under(page);
    await openPage(page, 1);
    await page.frameLocator('iframe').locator('h1').waitFor();
    await phone.setOnline(page, false);
    await page.locator('.web-surface-state').waitFor();
  },
};
