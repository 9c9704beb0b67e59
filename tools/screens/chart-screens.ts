/** The charts and the full statistics, and how a person gets to each. */
import type { Page } from 'playwright';
import { openSampleHistory } from './sample-history.ts';

/** By what each is called on the screen, so that a new one shifts no other. */
const chartNames = {
  histogram: /^(Histogram|分布)$/,
  trend: /^(Trend|趋势)$/,
  scatter: /^(Scatter|散点)$/,
  hour: /^(Hour|时段)$/,
  heatmap: /^(Heatmap|日历)$/,
};
const tabNames = {
  overview: /^(Overview|概览)$/,
  daily: /^(By day|按天)$/,
  charts: /^(Charts|图表)$/,
  cases: /^(Cases|案例)$/,
};
type Chart = keyof typeof chartNames;
export const CHARTS = Object.keys(chartNames) as Chart[];

export async function showResultsView(page: Page, name: RegExp): Promise<void> {
  await page.getByRole('button', { name: /Results view|成绩视图/ }).click();
  await page.getByRole('option', { name }).click();
}

/** Opens the list of charts; the option is left to be pressed. */
export async function chartOption(page: Page, chart: Chart) {
  await page.getByRole('button', { name: /^(Chart|图表) / }).click();
  return page.getByRole('option', { name: chartNames[chart] });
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
  ...Object.entries(tabNames).map(([tab, name]) => [
    `full-stats-${tab}`,
    inView(/Stats|统计/, async (page) => {
      await page.getByRole('button', { name: /Full stats|完整统计/ }).click();
      await page.getByRole('tab', { name }).click();
    }),
  ]),
]);
