/** The report of a smart cube's solve, and how a person gets to it. */
import { encodeReplayPayload } from '@tavrinel/client/recon/links/replay-payload.ts';
import { sampleScramble, sampleSolve } from '@tavrinel/client/recon/recon-fixtures.ts';
import { computeStageSegments } from '@tavrinel/client/recon/stages/stage-segments.ts';
import type { SolveRecord } from '@tavrinel/client/records/timer-records.ts';
import type { Page } from 'playwright';
import { withSmartCube } from './device-screens.ts';
import { storeSolves } from './stored-solves.ts';

/**
 * Seeds 1 to 6 move `ts` on by 1 to 6 ms, so solves that share a base time still differ in it. The
 * `!` relies on the sample solve having stages that can be computed.
 */
export function recordedSolve(seed: number): SolveRecord {
  const { solve } = sampleSolve(sampleScramble(seed), { gyro: true });
  return { ...solve, ts: solve.ts + seed, inspectionMs: 6420, stageSegments: computeStageSegments(solve)! };
}

/**
 * The order matters: before the report is there, it has no status line either, and the second wait
 * alone would pass at once.
 */
export async function seeReportComplete(page: Page): Promise<void> {
  await page.locator('.step-move-list').waitFor();
  await page.locator('.recon-report > [role="status"]').waitFor({ state: 'detached' });
}

/**
 * Needs at least one stored solve; the top row is the one opened.
 */
export async function openLatestReport(page: Page): Promise<void> {
  await page.locator('.shell-stat-rail').click();
  await page.locator('.history-row').first().click();
  await seeReportComplete(page);
}

export async function openReplayLoader(page: Page): Promise<void> {
  await page.getByRole('button', { name: /^(More|更多)/ }).click();
  await page.getByRole('menuitem', { name: /replay/ }).click();
}

/**
 * Waits for no outcome, since it serves both a good replay and a text that is refused.
 */
export async function pasteReplay(page: Page, text: string): Promise<void> {
  await page.locator('.paste-replay input').fill(text);
  await page.locator('.paste-replay [type="submit"]').click();
}

async function openSampleReport(page: Page): Promise<void> {
  await storeSolves(page, [1, 2, 3, 4, 5, 6].map(recordedSolve));
  await openLatestReport(page);
}

export const reconScreens: Record<string, (page: Page) => Promise<void>> = {
  report: async (page) => {
    await openSampleReport(page);
    // Playwright clicks the middle of an element, so this lands halfway along the timeline.
    await page.locator('.step-timeline').click();
    await page.locator('.recon-playback-cube canvas').waitFor();
  },
  'report-steps': async (page) => {
    await openSampleReport(page);
    await page.getByRole('button', { name: 'F2', exact: true }).click();
    await page.getByRole('button', { name: /^(Reference lines|参考解法)/ }).click();
    // Brings the table's top to the top of the view even if part of it shows already, which
    // `scrollIntoViewIfNeeded` would not do.
    await page.locator('.step-analysis').evaluate((table) => table.scrollIntoView());
  },
  // Plays a whole solve on a simulated cube: the shown scramble is turned first, which makes the
  // timer ready, and then the moves of a sample solution for that same scramble.
  recap: async (page) => {
    const cube = await withSmartCube(page);
    await page.keyboard.press('Escape');
    // The text may be broken over lines. Runs of white space become single spaces, because the
    // same string goes to the cube and to `sampleSolve`.
    const scramble = (await page.locator('.scramble-text').innerText()).trim().replace(/\s+/g, ' ');
    cube.turn(scramble);
    await page.locator('.timer-display.ready').waitFor();
    let beforeMs = 0;
    for (const { m, ts } of sampleSolve(scramble).solve.moves) {
      // Waits a quarter of each gap between moves: for moves at 400 and 1000 ms it waits 100 ms
      // and then 150 ms. `beforeMs` holds the solve's own time, not the shortened one.
      await page.waitForTimeout((ts - beforeMs) / 4);
      cube.turn(m);
      beforeMs = ts;
    }
    await seeReportComplete(page);
  },
  'replay-paste': async (page) => {
    await openReplayLoader(page);
    await pasteReplay(page, 'no replay');
  },
  replay: async (page) => {
    await openReplayLoader(page);
    // The text carries the solve itself, so nothing needs to be stored first.
    await pasteReplay(page, encodeReplayPayload(recordedSolve(1)));
    await seeReportComplete(page);
    await page.locator('.recon-playback-cube canvas').waitFor();
  },
};
