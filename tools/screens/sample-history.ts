/** Gives the built app a past, for pictures, measurements and tests of its history. */
import type { SolveRecord } from '@tavrinel/client/records/timer-records.ts';
import type { Page } from 'playwright';
import { storeSolves } from './stored-solves.ts';

/** The same count always gives the same solves. Runs in the page: to send 100,000 there takes seconds. */
function sampleHistory(count: number): SolveRecord[] {
  let seed = 7;
  const below = (limit: number) => {
    seed = (Math.imul(seed, 1_664_525) + 1_013_904_223) >>> 0;
    return Math.floor((seed / 2 ** 32) * limit);
  };
  const move = (_: unknown, place: number) => ['UD', 'RL', 'FB'][place % 3]![below(2)]! + ['', "'", '2'][below(3)];
  const stagesOf = (timeMs: number, pllCase: string) => {
    const [cross, f2l, oll] = [1500 + below(500), 6000 + below(500), 8000 + below(500)];
    const stageSegments = {
      ...{ crossDoneMs: cross, f2lDoneMs: f2l, ollDoneMs: oll, solvedMs: timeMs },
      ...{ crossMs: cross, f2lMs: f2l - cross, ollMs: oll - f2l, pllMs: timeMs - oll },
      ...{ crossHtm: 6, f2lHtm: 26 + below(8), ollHtm: 9, pllHtm: 12 + below(5) },
      ...{ crossSide: 'D', ollCase: 'OLL skip', pllCase },
    };
    return { stages: { cross, f2l, oll, pll: timeMs }, stageSegments };
  };
  return Array.from({ length: count }, (_, index) => {
    const [number, age, timeMs] = [index + 1, count - 1 - index, 9000 + below(3000) + below(3000)];
    return {
      id: `solve-${number}`,
      timeMs,
      penalty: number % 29 === 0 ? 'DNF' : number % 17 === 0 ? '+2' : 'ok',
      scramble: Array.from({ length: 20 }, move).join(' '),
      event: '333',
      ts: new Date(2026, 2, 14 - Math.floor(age / 50), 18, -(age % 50)).getTime(),
      ...(number % 13 === 0 && { comment: 'Lockup in the last pair' }),
      ...(age < 2 && stagesOf(timeMs, age === 0 ? 'Aa' : 'T')),
    };
  });
}

/**
 * Stores the solves, 50 a day, and starts the app again: every 13th has a comment, every 17th is +2, every 29th a DNF,
 * and the last two come from a smart cube.
 */
export async function storeSampleHistory(page: Page, count = 128): Promise<void> {
  await storeSolves(page, await page.evaluateHandle(sampleHistory, count));
}

export async function openHistory(page: Page): Promise<void> {
  await page.locator('.shell-stat-rail').click();
  await page.locator('.history-row').first().waitFor();
}

export async function openSampleHistory(page: Page, count?: number): Promise<void> {
  await storeSampleHistory(page, count);
  await openHistory(page);
}

/** Turns on comparing or selecting, which a narrow screen keeps in a menu. */
export async function chooseHistoryMode(page: Page, name: RegExp): Promise<void> {
  const isNarrow = await page.locator('.history-more').isVisible();
  if (isNarrow) await page.locator('.history-more').click();
  await page.getByRole(isNarrow ? 'menuitem' : 'button', { name }).click();
}
