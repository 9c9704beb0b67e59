/** The charts and the full statistics, and how a person gets to each. */
import type { Page } from 'playwright';
import { openSampleHistory } from './sample-history.ts';

export const CHARTS = ['histogram', 'trend', 'scatter', 'hour', 'heatmap'];
const TABS = ['overview', 'daily', 'charts', 'cases'];

export async function showResultsView(page: Page, name: RegExp): Promise<void> {
  await page.getByRole('button', { name: /Results view|成绩视图/ }).click();
  await page.getByRole('option', { name }).click();
}

/** Opens the list of charts; the option is left to be pressed. */
export async function chartOption(page: Page, chart: string) {
  await page.locator('.chart-view .compact-select button').click();
  return page.getByRole('option').nth(CHARTS.indexOf(chart));
}

const inView = (view: RegExp, act: (page: Page) => Promise<void>) => async (page: Page) => {
  await openSampleHistory(page, 500);
  await showResultsView(page, view);
  await act(page);
};

export const chartScreens: Record<string, (page: Page) => Promise<void>> = Object.fromEntries([
  ...CHARTS.map((chart) => [
    `chart-${chart}`,
    inView(/Charts|图表/, async (page) => (await chartOption(page, chart)).click()),
  ]),
  [
    'stats-sessions',
    inView(/Stats|统计/, (page) => page.getByRole('button', { name: /^(Cross-session|跨分组统计)$/ }).click()),
  ],
  ...TABS.map((tab, place) => [
    `full-stats-${tab}`,
    inView(/Stats|统计/, async (page) => {
      await page.getByRole('button', { name: /Full stats|完整统计/ }).click();
      await page.getByRole('tab').nth(place).click();
    }),
  ]),
]);
