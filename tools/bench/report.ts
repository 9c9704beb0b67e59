/** From the press on a solve of the built app to its report with every reference, each time another solve. */
import { startBuiltApp } from '../screens/built-app.ts';
import { recordedSolve, seeReportComplete } from '../screens/recon-screens.ts';
import { storeSolves } from '../screens/stored-solves.ts';
import { type Figure, median } from './bench.ts';
import { timeToShow } from './history.ts';

/**
 * Stores ten different solves in the built app, then opens each from the history and times its
 * report. Every round closes the solve again before the next row is pressed. The first opening
 * also pays for loading code and tables, so it is given as the yardstick and left out of the
 * median of the other nine.
 */
const SOLVES = 10;
/**
 * Matches the move list only in a report that has no status element as a direct child, so a list
 * shown beside such an element does not stop the clock.
 */
const COMPLETE = '.recon-report:not(:has(> [role="status"])) .step-move-list';

export async function reportBench(): Promise<Figure[]> {
  const app = await startBuiltApp();
  try {
    const page = await app.open();
    await storeSolves(
      page,
      Array.from({ length: SOLVES }, (_, seed) => recordedSolve(seed)),
    );
    await page.locator('.shell-stat-rail').click();
    const times: number[] = [];
    for (let row = 0; row < SOLVES; row++) {
      times.push(await timeToShow(page, 'click', () => page.locator('.history-row').nth(row).click(), COMPLETE));
      await seeReportComplete(page);
      await page.locator('.recon-playback-cube canvas').waitFor();
      // The old page must be gone before the next round, or its finished report could match
      // `COMPLETE` at once.
      await page.keyboard.press('Escape');
      await page.locator('.solve-page').waitFor({ state: 'detached' });
    }
    const yardstick = `the first, with its code and tables, ${times[0]!.toFixed(0)} ms`;
    return [
      { what: 'a report on the screen, its worker warm', measured: median(times.slice(1)), atMost: 300, yardstick },
    ];
  } finally {
    await app.close();
  }
}
