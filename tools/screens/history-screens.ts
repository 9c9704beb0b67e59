/** The screens of the history, and how a person gets to each. */
import type { Page } from 'playwright';
import { chooseHistoryMode, openSampleHistory } from './sample-history.ts';

type Act = (page: Page) => Promise<void>;

/**
 * `place` counts from 0 at the top of the list.
 */
const row = (page: Page, place: number) => page.locator('.history-row').nth(place);

/**
 * Turns an act that expects an open history into one that can start from any page, by storing the
 * sample solves and opening the history first.
 */
const inHistory =
  (act: Act): Act =>
  async (page) => {
    await openSampleHistory(page);
    await act(page);
  };

/**
 * The mode has to be on before the rows are clicked: without it a click on a row opens that solve,
 * as `solve-detail` relies on.
 */
async function pickTwo(page: Page, mode: RegExp): Promise<void> {
  await chooseHistoryMode(page, mode);
  await row(page, 1).click();
  await row(page, 0).click();
}

/**
 * What leads from the open history to each that `npm test` visits; it has no time for more.
 * The results view that was chosen last stays chosen.
 */
export const fromHistory: Record<string, Act> = {
  // The open history is itself the screen, so nothing is left to do.
  history: async () => {},
  'history-filters': async (page) => {
    await page.locator('.history-filter-toggle').click();
    // With the default 128 sample solves, ages 0 to 49 fall on 14 March 2026, 50 to 99 on the 13th
    // and 100 to 127 on the 12th, so this date is the middle one of three.
    await page.locator('input[type="date"]').first().fill('2026-03-13');
    await page.locator('.history-status').waitFor();
  },
  'history-menu': (page) => row(page, 2).click({ button: 'right' }),
  'history-select': (page) => pickTwo(page, /^(Select|选择)$/),
  'history-compare': async (page) => {
    await pickTwo(page, /^(Compare|对比)$/);
    await page.locator('.history-action-bar .btn--primary').click();
  },
  'solve-detail': async (page) => {
    await row(page, 0).click();
    // Row 0 has age 0, so it is one of the two solves stored with stages. Icons are drawings too,
    // hence `:not(.icon)`: the wait is for a picture in the dialog's content.
    await page.getByRole('dialog').locator('svg:not(.icon)').first().waitFor();
  },
  stats: async (page) => {
    await page.getByRole('button', { name: /Results view|成绩视图/ }).click();
    await page.getByRole('option', { name: /Stats|统计/ }).click();
    await page.locator('.stats-expand-toggle').click();
  },
};

/**
 * Each act of `fromHistory` gets its sample history here. `history-empty` is left unwrapped, so it
 * stores no solves, and it waits for the session switcher because no row may ever come.
 */
export const historyScreens: Record<string, Act> = {
  ...Object.fromEntries(Object.entries(fromHistory).map(([name, act]) => [name, inHistory(act)])),
  'history-empty': async (page) => {
    await page.locator('.shell-stat-rail').click();
    await page.locator('.session-switcher').waitFor();
  },
  'history-calendar': inHistory(async (page) => {
    await page.locator('.history-filter-toggle').click();
    await page.locator('input[type="date"]').first().click();
    await page.locator('.date-input__calendar').waitFor();
  }),
  'history-undo': inHistory(async (page) => {
    await row(page, 2).click({ button: 'right' });
    await page.locator('[data-history-action-id="history.quick.delete"]').click();
    // The toast follows the deletion, so waiting for it also shows that the menu's action went
    // through.
    await page.locator('.info-toast').waitFor();
  }),
  'history-columns': inHistory((page) => page.getByRole('button', { name: /ao12/ }).first().click()),
  sessions: inHistory(async (page) => {
    await page.locator('.session-switcher > button').click();
    await page.locator('.session-new').click();
  }),
};
