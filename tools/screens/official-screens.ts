/** The ways to the official scrambles, for tests and pictures. */
import type { Page } from 'playwright';

export const competitionSearch = (page: Page) =>
  page.getByRole('combobox', { name: /^(Search competition|搜索比赛)$/ });

export async function chooseOfficialSource(page: Page): Promise<void> {
  await page.locator('.scramble-source-select button').click();
  await page.getByText(/^WCA (real|真题)$/).click();
}

export async function chooseCompetition(page: Page, typed: string): Promise<void> {
  await competitionSearch(page).pressSequentially(typed);
  await page.locator('.competition-results [role="option"]').first().click();
  await page.getByRole('button', { name: /^(Round|轮次)/ }).waitFor();
}

export const officialScreens: Record<string, (page: Page) => Promise<void>> = {
  async official(page) {
    await chooseOfficialSource(page);
    await chooseCompetition(page, 'lake');
    await page.locator('.scramble-source-row').waitFor();
  },
  async 'competition-search'(page) {
    await chooseOfficialSource(page);
    await competitionSearch(page).fill('open');
    await page.locator('.competition-results').waitFor();
  },
  async 'official-difficulty'(page) {
    await chooseOfficialSource(page);
    await page.locator('.scramble-source-row').waitFor();
    await page.locator('.difficulty-trigger').click();
    await page.locator('.difficulty-fields').waitFor();
  },
};
