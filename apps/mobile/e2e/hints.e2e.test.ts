/*
 * Checks solutions by playing them rather than by comparing them with stored text. The scramble
 * and the moves offered for it are joined into one sequence, run on the client's own puzzle
 * models, and the puzzle must end up solved. This is done for hints beside the timer and for a
 * scramble typed into the general solver.
 */
import { faceletCubeFromScramble } from '@tavrinel/client/puzzles/cube/facelet-cube.ts';
import { isSq1Solved, sq1StateFromAlg } from '@tavrinel/client/puzzles/others/square1-state.ts';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { scramble } from '../../../tools/screens/hands.ts';
import { openGeneralSolver, openHints, solveTyped } from '../../../tools/screens/hint-screens.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

const patiently = { timeout: 20_000 };

/**
 * Each face needs only a single colour, so a cube that ends up turned as a whole still counts as
 * solved. "R R'" passes, while "R" alone leaves mixed faces.
 */
const isCubeSolved = (order: number, moves: string) =>
  Object.values(faceletCubeFromScramble(order, moves)).every((stickers) => new Set(stickers).size === 1);

async function scrambleAndHint(page: Page): Promise<string> {
  const hint = await page.locator('.hint-body .move-row-moves').first().innerText();
  return `${await scramble(page).innerText()} ${hint}`;
}

test('the hints solve the scramble that is shown, and follow it', async () => {
  const page = await app.open();
  await openHints(page, /^2×2$/);
  const first = await scrambleAndHint(page);
  expect(isCubeSolved(2, first), first).toBe(true);
  const hints = (await page.locator('.hint-body').boundingBox())!;
  const picture = (await page.locator('.timing-surface-cube-frame').boundingBox())!;
  expect(picture.x, 'the picture stands beside the hints').toBeGreaterThan(hints.x + hints.width);
  // Takes the focus off the trigger, so that the arrow key reaches the page and asks for the next
  // scramble.
  await page.locator('.hint-trigger').blur();
  await page.keyboard.press('ArrowRight');
  // Waits for a change first, because the old pair is solved too and would satisfy the next check
  // at once.
  await expect.poll(() => scrambleAndHint(page), patiently).not.toBe(first);
  await expect.poll(async () => isCubeSolved(2, await scrambleAndHint(page)), patiently).toBe(true);

  await openHints(page, /^SQ1$/);
  expect(isSq1Solved(sq1StateFromAlg(await scrambleAndHint(page)))).toBe(true);
});

test('a typed scramble is solved and copied, and one with a wide turn is refused', async () => {
  const page = await app.open({ permissions: ['clipboard-read', 'clipboard-write'] });
  const typed = "D2 F' U2 B L2 F2 R2 B' D2 F' L' U B2 R D' F U' R2 B' L";
  await openGeneralSolver(page);
  await solveTyped(page, typed);
  const solution = await page.locator('[data-solver-solution]').innerText();
  expect(isCubeSolved(3, `${typed} ${solution}`)).toBe(true);
  await page.getByRole('button', { name: 'Copy', exact: true }).click();
  await page.getByRole('button', { name: 'Copied' }).waitFor();
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe(solution);

  await solveTyped(page, 'Rw U');
  await page.getByText('Solve failed. Check the scramble and try again.').waitFor();
  // The solution of the earlier scramble must not stay beside the failure.
  expect(await page.locator('[data-solver-solution]').count()).toBe(0);
  // These turns cancel out, so nothing is left to solve; it also shows that the solver works again
  // after a refusal.
  await solveTyped(page, "R R'");
  await page.getByText('Solution (0 moves)').waitFor();
  await page.keyboard.press('Escape');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
});
