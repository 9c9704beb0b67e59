/*
 * Picks training steps one after another and checks that the scramble on the page belongs to the
 * stage. The text is turned into facelets, which are then tested with the app's own stage masks.
 */
import { scrambleToFacelets } from '@tavrinel/client/puzzles/training/packed-cubie.ts';
import { isStageSolved, type MaskedStage } from '@tavrinel/client/puzzles/training/stage-masks.ts';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { scramble } from '../../../tools/screens/hands.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

async function train(page: Page, method: string, step: string): Promise<void> {
  const source = page.getByRole('button', { name: 'Scramble source' });
  await source.click();
  for (const name of [method, step]) await page.getByRole('option', { name, exact: true }).click();
  // The button takes the name of the step, which shows that the choice has been made.
  await expect.poll(() => source.innerText()).toBe(step);
}

/** One step for each road that a training scramble takes, with what it must leave done and to do. */
const steps: [method: string, step: string, done: MaskedStage, open: MaskedStage][] = [
  ['CFOP', 'PLL', 'oll', 'solved'],
  ['CFOP', 'F2L', 'cross', 'f2l'],
  ['Roux', 'LSE', 'cmll', 'solved'],
  ['ZB', 'ZBLL', 'eoll', 'oll'],
];

test('training steps show scrambles of their stage; the ZBLL table is fetched for ZBLL alone', async () => {
  const page = await app.open();
  const fetched: string[] = [];
  page.on('request', (request) => fetched.push(request.url()));
  for (const [method, step, done, open] of steps) {
    await train(page, method, step);
    // Both answers come from one reading of the scramble, so they cannot belong to two different
    // ones.
    const stages = async () => {
      const facelets = scrambleToFacelets((await scramble(page).textContent()) ?? '') ?? '';
      return [isStageSolved(done, facelets), isStageSolved(open, facelets)];
    };
    await expect.poll(stages, { timeout: 30_000, message: step }).toEqual([true, false]);
    // The list of requests grows through the whole loop. ZBLL must therefore stay last in the
    // steps, or a later step would still find its table there.
    expect(fetched.some((url) => url.includes('zbll-cases'))).toBe(step === 'ZBLL');
  }
}, 60_000);
