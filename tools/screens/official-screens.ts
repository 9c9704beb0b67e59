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
  const found = page.locator('.competition-results [role="option"]').first();
  // The stand-in makes these scrambles when first asked for them. On a busy machine that takes longer than the app waits.
  const [id] = /\bMadeup\w+/.exec(await found.innerText())!;
  await page.request.get(new URL(`/v1/wca/scrambles?compId=${id}`, page.url()).href, { timeout: 0 });
  await found.click();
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
