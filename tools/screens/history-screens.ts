/** The screens of the history, and how a person gets to each. */
import type { Page } from 'playwright';
import { chooseHistoryMode, openSampleHistory } from './sample-history.ts';

const row = (page: Page, place: number) => page.locator('.history-row').nth(place);

const inHistory = (act: (page: Page) => Promise<void>) => async (page: Page) => {
  await openSampleHistory(page);
  await act(page);
};

async function pickTwo(page: Page, mode: RegExp): Promise<void> {
  await chooseHistoryMode(page, mode);
  await row(page, 1).click();
  await row(page, 0).click();
}

export const historyScreens: Record<string, (page: Page) => Promise<void>> = {
  history: (page) => openSampleHistory(page),
  'history-filters': inHistory(async (page) => {
    await page.locator('.history-filter-toggle').click();
    await page.locator('input[type="date"]').first().fill('2026-03-13');
    await page.locator('.history-status').waitFor();
  }),
  'history-menu': inHistory((page) => row(page, 2).click({ button: 'right' })),
  'history-select': inHistory((page) => pickTwo(page, /^(Select|选择)$/)),
  'history-compare': inHistory(async (page) => {
    await pickTwo(page, /^(Compare|对比)$/);
    await page.locator('.history-action-bar .btn--primary').click();
  }),
  'solve-detail': inHistory(async (page) => {
    await row(page, 0).click();
    await page.getByRole('dialog').locator('svg:not(.icon)').first().waitFor();
  }),
  stats: inHistory(async (page) => {
    await page.getByRole('button', { name: /Results view|成绩视图/ }).click();
    await page.getByRole('option', { name: /Stats|统计/ }).click();
    await page.locator('.stats-expand-toggle').click();
  }),
};

/** Apart, because `npm test` visits those above and has no time for more. */
export const lesserHistoryScreens: Record<string, (page: Page) => Promise<void>> = {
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
    await page.locator('.info-toast').waitFor();
  }),
  'history-columns': inHistory((page) => page.getByRole('button', { name: /ao12/ }).first().click()),
  sessions: inHistory(async (page) => {
    await page.locator('.session-switcher > button').click();
    await page.locator('.session-new').click();
  }),
};
