/*
 * Starts the built app, fills its store, lends the page to the given measurement and closes the
 * app even when that fails.
 */
import type { Page } from 'playwright';
import { startBuiltApp } from '../screens/built-app.ts';
import { storeSampleHistory } from '../screens/sample-history.ts';
import type { Figure } from './bench.ts';

/** Measures in the built app with 100,000 solves stored. */
export async function withLongHistory(measure: (page: Page) => Promise<Figure[]>): Promise<Figure[]> {
  const app = await startBuiltApp();
  try {
    const page = await app.open();
    await storeSampleHistory(page, 100_000);
    // Without this await the app would be closed while the measurement still ran.
    return await measure(page);
  } finally {
    await app.close();
  }
}
