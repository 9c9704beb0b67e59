/** The ways to the hints, the method steps and the general solver, for tests and pictures. */
import type { Page } from 'playwright';

/**
 * `event` is tested against the names in the event menu, and the first match is taken. It resolves
 * once the move rows are there, so a caller can read or picture them straight away.
 */
export async function openHints(page: Page, event: RegExp): Promise<void> {
  await page.locator('.event-picker-trigger').click();
  await page.getByRole('menuitem', { name: event }).first().click();
  await page.locator('.hint-trigger').click();
  await page.locator('.hint-body .move-rows').waitFor();
}

export async function openGeneralSolver(page: Page): Promise<void> {
  await page.getByRole('button', { name: /^(More|更多)/ }).click();
  await page.getByRole('menuitem', { name: /^(Solver|通用求解器)/ }).click();
}

/**
 * Needs the solver open already, and returns right after the click. Whoever wants the answer waits
 * for it, as `general-solver` does with `[data-solver-solution]`.
 */
export async function solveTyped(page: Page, scramble: string): Promise<void> {
  await page.locator('.general-solver textarea').fill(scramble);
  await page.locator('.general-solver .btn--primary').click();
}

export const hintScreens: Record<string, (page: Page) => Promise<void>> = {
  // Anchored at both ends and given in both languages, so that only the whole name matches.
  hints: (page) => openHints(page, /^(2×2|二阶)$/),
  'square1-hints': (page) => openHints(page, /^(Square-1|SQ1)$/),
  'megaminx-hints': (page) => openHints(page, /^(Mega|五魔)/),
  async 'general-solver'(page) {
    await openGeneralSolver(page);
    await solveTyped(page, "D2 F' U2 B L2 F2 R2 B' D2 F' L' U B2 R D' F U' R2 B' L");
    await page.locator('[data-solver-solution]').waitFor();
  },
};
