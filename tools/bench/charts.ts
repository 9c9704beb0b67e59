/** The charts and the full statistics of 100,000 solves in the built app, each shown for the first time. */
import type { Locator } from 'playwright';
import { CHARTS, chartOption, showResultsView } from '../screens/chart-screens.ts';
import { type Figure, median } from './bench.ts';
import { timeToShow } from './history.ts';
import { withLongHistory } from './long-history.ts';

export const chartsBench = (): Promise<Figure[]> =>
  withLongHistory(async (page) => {
    // Keyed by what is shown. A `Map` keeps the order of first insertion, so the figures come out
    // in the order of the presses below.
    const runs = new Map<string, { atMost: number; times: number[] }>();
    // Times one click until `answer` is shown and adds the time to those of earlier runs under the
    // same name. The limit is 100 ms unless the caller gives another.
    const press = async (what: string, target: Locator, answer: string, atMost = 100) => {
      const time = await timeToShow(page, 'click', () => target.click(), answer);
      runs.set(what, { atMost, times: [...(runs.get(what)?.times ?? []), time] });
    };
    const button = (name: string) => page.getByRole('button', { name });
    const tab = (name: string) => page.getByRole('tab', { name });

    for (let run = 0; run < 3; run++) {
      // The reload drops what the page holds in memory, so each run shows every view for the first
      // time again.
      await page.reload();
      await page.locator('.shell-stat-rail').click();
      await button('Results view').click();
      await press('histogram, with the code of the charts', page.getByRole('option', { name: 'Charts' }), '.chart svg');
      // The first chart is left out because choosing Charts has already shown it. `chartOption` is
      // awaited before `press` begins, so the way to the option is not part of the time.
      for (const chart of CHARTS.slice(1)) await press(`${chart} chart`, await chartOption(page, chart), '.chart');
      await showResultsView(page, /Stats/);
      await press('table across sessions', button('Cross-session'), '.figure-table');
      // Gets 300 ms instead of 100, as this click has to fetch code and work out the whole
      // summary. The two tabs after it are opened in the same panel, so they come after this step.
      await press('full statistics, a whole summary with its code', button('Full stats'), '.full-stats-panel', 300);
      await press('their days', tab('By day'), '.full-stats-panel');
      await press('their four charts', tab('Charts'), '.full-stats-panel');
    }
    // Each name has three times by now, one from each run, and the middle one is reported.
    return [...runs].map(([what, { atMost, times }]) => ({
      what: `100,000 solves: ${what}`,
      measured: median(times),
      atMost,
    }));
  });
