import { chromium, type Page } from 'playwright';
import { preview } from 'vite';
import { chromium as installed } from '../chromium.ts';
import { storeSampleHistory } from '../screens/sample-history.ts';
import type { Figure } from './bench.ts';

/** Measures in the built app, at phone size, with 100,000 solves stored. */
export async function withLongHistory(measure: (page: Page) => Promise<Figure[]>): Promise<Figure[]> {
  const server = await preview({ root: 'apps/mobile', preview: { port: 0 } });
  const browser = await chromium.launch({ executablePath: installed() ?? 'chromium' });
  try {
    const page = await browser.newPage({ viewport: { width: 390, height: 844 }, locale: 'en-GB' });
    await page.goto(server.resolvedUrls?.local[0] ?? '');
    await storeSampleHistory(page, 100_000);
    return await measure(page);
  } finally {
    await browser.close();
    await server.close();
  }
}
