/** What the end of a solve costs when 100,000 others are stored, in the browser's own database. */
import { chromium } from 'playwright';
import { chromium as installed } from '../chromium.ts';
import { serveScript } from '../script-page.ts';
import { type Figure, median } from './bench.ts';
import { stopInAppFigures } from './store-app.ts';
import type { StopCost } from './store-page.ts';

/**
 * Runs the page script in a browser with a profile on disk and reduces its nine stops to medians,
 * one for each part of the cost. The limit for the document is relative, since writing so large a
 * value depends on the machine: a plain write of 200 ms allows 300 ms. The other two limits are
 * fixed.
 */
async function storeFigures(): Promise<Figure[]> {
  const page = await serveScript('tools/bench/store-page.ts');
  const executablePath = installed();
  const browser = await chromium.launchPersistentContext(page.profile, executablePath ? { executablePath } : {});
  try {
    const tab = await browser.newPage();
    await tab.goto(page.address);
    await tab.waitForFunction('window.measureStops');
    // The seeding and all nine stops happen in this one call; only the plain cost objects travel
    // back.
    const costs = await tab.evaluate<StopCost[]>('measureStops(100_000, 9)');
    const medianCost = (part: keyof StopCost) => median(costs.map((cost) => cost[part]));
    const plainWrite = medianCost('plainWrite');
    return [
      { what: 'a solve beside 100,000: safe on its own', measured: medianCost('alone'), atMost: 20 },
      {
        what: 'a solve beside 100,000: in the document',
        measured: medianCost('inDocument'),
        atMost: 1.5 * plainWrite,
        yardstick: `one plain write of it: ${plainWrite.toFixed(0)} ms`,
      },
      { what: 'a solve beside 100,000: UI thread held', measured: medianCost('held'), atMost: 16 },
    ];
  } finally {
    await browser.close();
    await page.close();
  }
}

/**
 * The spreads are awaited in order, so the first browser is closed before the built app is
 * measured.
 */
export const storeBench = async (): Promise<Figure[]> => [...(await storeFigures()), ...(await stopInAppFigures())];
