/** The ways to the stage solver, for tests and pictures. */
import { StickerCube } from '@tavrinel/cross-engine/sticker-cube-fixtures.ts';
import type { Page } from 'playwright';

export async function openStageSolver(page: Page): Promise<void> {
  const opener = page.getByRole('button', { name: /^(Solve|解法)$/ }).first();
  // Clicked only while it reports itself collapsed, so a call with the solver already open leaves
  // it open.
  if ((await opener.getAttribute('aria-expanded')) === 'false') await opener.click();
  await seeSolution(page);
}

/**
 * A solution counts as seen once a solver with no `.stage-progress` inside it shows its grip, and
 * then its canvas. The `:not(:has(…))` lets a single wait cover both the end of the progress and
 * the grip.
 */
export async function seeSolution(page: Page): Promise<void> {
  await page.locator('.stage-solver:not(:has(.stage-progress)) .stage-grip').waitFor();
  await page.locator('.stage-solver canvas').waitFor();
}

export async function chooseInSolver(page: Page, select: RegExp, option: string | RegExp): Promise<void> {
  await page.locator('.stage-solver').getByRole('button', { name: select }).click();
  // Looked up on the whole page, because the list need not be inside `.stage-solver`. `exact`
  // matters only for a string; a RegExp is matched as written.
  await page.getByRole('option', { name: option, exact: true }).click();
}

export async function showAllColors(page: Page): Promise<void> {
  await page.locator('.stage-solver .subset-picker-trigger').click();
  await page.getByRole('button', { name: /^(Color-neutral|色中性)/ }).click();
}

export const sheetScramble = (page: Page) => page.locator('.timer-solver-scramble').innerText();

/**
 * Starts from a fresh cube, does the scramble on the sheet and then `moves`, so both must be in
 * the same notation.
 */
export const cubeAfter = async (page: Page, moves: string) =>
  new StickerCube().after(`${await sheetScramble(page)} ${moves}`);

/** The cube after the scramble and the solution, both read from the screen. */
export async function solvedAsShown(page: Page): Promise<StickerCube> {
  // One selector list gives the matches in page order, each once, whatever the order of its parts.
  // A lead "x2", a pressed choice "R U" and moves "F" are joined to "x2 R U F". Reading all texts
  // doesn't wait, so the solution must already be on view.
  const parts = page.locator('.stage-solution').locator('.stage-lead, [aria-pressed="true"], .stage-moves');
  return cubeAfter(page, (await parts.allInnerTexts()).join(' '));
}

export const stageSolverScreens: Record<string, (page: Page) => Promise<void>> = {
  async 'stage-solver'(page) {
    await openStageSolver(page);
    await showAllColors(page);
    await chooseInSolver(page, /^(Stage|阶段)/, 'XCross');
    // Waits again, since the wait in `openStageSolver` was for the solution before the colors and
    // the stage were changed.
    await seeSolution(page);
  },
  async 'stage-settings'(page) {
    await openStageSolver(page);
    await page.getByRole('button', { name: /^(Solver settings|求解设置)$/ }).click();
  },
  async 'stage-info'(page) {
    await openStageSolver(page);
    await page.getByRole('button', { name: /^(Solver settings|求解设置)$/ }).click();
    await page.getByRole('button', { name: /^(Solver info|求解器信息)$/ }).click();
  },
  async 'method-steps'(page) {
    await openStageSolver(page);
    await page.getByRole('button', { name: /^(Step-by-step|分步解法)$/ }).click();
    await page.locator('.step-solve-stages button').last().scrollIntoViewIfNeeded();
  },
  async 'method-comparison'(page) {
    await openStageSolver(page);
    await page.getByRole('button', { name: /^(Step-by-step|分步解法)$/ }).click();
    await page.getByRole('button', { name: /^(Compare all|对比全部)/ }).click();
    const comparison = page.getByRole('dialog').last();
    // A first result has to show before the wait for the computing text to go: waiting for
    // "detached" succeeds at once if that text has not appeared yet.
    await comparison
      .getByText(/\d+ (moves|步)/)
      .first()
      .waitFor();
    await comparison.getByText(/^(Computing|计算中)/).waitFor({ state: 'detached' });
  },
};
