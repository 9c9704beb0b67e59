/*
 * Switches one page through two puzzles and checks the form of each scramble. The loop ends on the
 * Kilominx, so the stickers counted afterwards belong to it.
 */
import { expect, test } from 'vitest';
import { scramble } from '../../../tools/screens/hands.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

test('the Master Pyraminx and the kilominx have scrambles, and the kilominx is pictured after its own', async () => {
  const page = await app.open();
  // Each form sets a least length, 8 moves and 15, and the first also wants a wide turn.
  for (const [name, form] of [
    ['Master Pyraminx', /^(?=.*w)([ULRBlrbu]w?'?( |$)){8,}$/],
    ['Kilominx', /^([A-Z]{1,3}2?'?( |$)){15,}$/],
  ] as const) {
    await page.locator('.event-picker-trigger').dispatchEvent('click');
    await page.getByRole('menuitem', { name, exact: true }).dispatchEvent('click');
    await page.locator(`.event-picker-trigger[aria-label="${name}"]:enabled`).waitFor();
    await expect.poll(() => scramble(page).textContent(), { timeout: 30_000 }).toMatch(form);
  }
  const stickers = page.locator('[aria-label="Cube state after this scramble"] svg [style*="fill"]');
  // Twelve faces with five stickers each.
  await expect.poll(() => stickers.count(), { timeout: 10_000 }).toBe(60);
});
