/** What the end of a solve costs when 100,000 others are stored, in the browser's own database. */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { chromium } from 'playwright';
import { build, preview } from 'vite';
import { chromium as installed } from '../chromium.ts';
import { type Figure, median } from './bench.ts';
import type { StopCost } from './store-page.ts';

const root = 'node_modules/.cache/store-bench';

export async function storeBench(): Promise<Figure[]> {
  mkdirSync(root, { recursive: true });
  const script = resolve('tools/bench/store-page.ts');
  writeFileSync(`${root}/index.html`, `<!doctype html><script type="module" src="/@fs${script}"></script>`);
  const page = { name: 'store-page', resolveId: (id: string) => (id === `/@fs${script}` ? script : null) };
  await build({ root, configFile: false, logLevel: 'error', plugins: [page], worker: { format: 'es' } });
  const server = await preview({ root, configFile: false, logLevel: 'error' });
  const executablePath = installed();
  // Without a profile on the disk, the browser would keep its databases in memory.
  const profile = mkdtempSync(`${root}/profile-`);
  const browser = await chromium.launchPersistentContext(profile, executablePath ? { executablePath } : {});
  try {
    const tab = await browser.newPage();
    await tab.goto(server.resolvedUrls?.local[0] ?? '');
    await tab.waitForFunction('window.measureStops');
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
    await server.close();
    rmSync(profile, { recursive: true, force: true });
  }
}
