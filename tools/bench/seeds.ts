/** In the built app, by the page's own clock: the first seeded 4x4x4, and a hundred bulk scrambles. */
import type { Page } from 'playwright';
import { startBuiltApp } from '../screens/built-app.ts';
import { applySeed, openBulk } from '../screens/seed-screens.ts';
import { type Figure, medianOf } from './bench.ts';

/** From a press on the button until the element holds such a text. */
const pressUntil = (page: Page, button: string, selector: string, text: RegExp): Promise<number> =>
  page
    .locator(button)
    .first()
    .evaluate(
      (pressed: HTMLElement, [wanted, form]) =>
        new Promise<number>((resolve) => {
          const start = performance.now();
          // Observing starts before the click, so a text that appears at once is not missed. The
          // callback runs once the document has changed, without waiting for the frame to be
          // painted.
          new MutationObserver(() => {
            // A missing element counts as empty text, which matches neither pattern used here.
            // Later matches have no effect, because a promise settles once.
            if (form.test(document.querySelector(wanted)?.textContent ?? '')) resolve(performance.now() - start);
          }).observe(document.body, { subtree: true, childList: true, characterData: true });
          pressed.click();
        }),
      [selector, text] as const,
    );

async function firstSeeded444(page: Page): Promise<number> {
  await applySeed(page, 'bench');
  // The seeded scramble of the current event should be showing before the event is switched, so
  // that its work stays out of the figure.
  await page.locator('.scramble-text').waitFor();
  await page.locator('.event-picker-trigger').click();
  // Wide turns such as Rw are written with a w, which 3x3x3 scrambles lack, so the old text can't
  // end the wait.
  return pressUntil(page, '[role="menuitem"]:has-text("4×4")', '.scramble-text', /w/);
}

async function hundredInBulk(page: Page): Promise<number> {
  await openBulk(page);
  await page.locator('.bulk-controls input').fill('100');
  // The list is numbered, so "100)" appears only when the hundredth scramble is there.
  return pressUntil(page, '.bulk-controls .btn--primary', '.bulk-list', /100\)/);
}

export async function seedsBench(): Promise<Figure[]> {
  const app = await startBuiltApp();
  const inFreshPages = (measure: (page: Page) => Promise<number>) =>
    medianOf(3, async () => {
      // A new page for each run makes the tables and code start cold again; reusing one would
      // measure a warm page from the second run on.
      const page = await app.open();
      await page.locator('.scramble-text').waitFor();
      // The page is closed even when the measurement fails, and before the next run opens its own.
      return measure(page).finally(() => page.close());
    });
  try {
    return [
      { what: 'first seeded 4x4x4, tables included', measured: await inFreshPages(firstSeeded444), atMost: 2000 },
      { what: '100 bulk 3x3x3 scrambles', measured: await inFreshPages(hundredInBulk), atMost: 1000 },
    ];
  } finally {
    await app.close();
  }
}
