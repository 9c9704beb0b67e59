/** The timer through a solve, its sources and its longest scrambles, and what shows when it can't start. */
import type { Page } from 'playwright';
import { openSettings } from './data-settings.ts';
import { handsOn, scramble, seePhase } from './hands.ts';
import { storeValues } from './stored-solves.ts';
import { chooseFromMore, openTrainingSettings } from './trainer-screens.ts';

/**
 * The names in the event menu, in both languages. The second pattern is open at its end, so longer
 * labels that begin this way match too.
 */
export const LONG_EVENTS = { '7x7': /^(7×7|七阶)$/, megaminx: /^(Mega|五魔)/ };

export async function pickEvent(page: Page, name: RegExp): Promise<void> {
  // Read before the menu is touched, as the last wait ends only at a scramble without this text.
  // The event picked must therefore bring a new scramble; callers can then rely on the one they
  // see.
  const before = await scramble(page).first().textContent();
  await page.locator('.event-picker-trigger').first().click();
  await page.getByRole('menuitem', { name }).first().click();
  await scramble(page)
    .first()
    .filter({ hasNotText: before ?? '' })
    .waitFor();
}

/**
 * Needs the settings open at the right section and the setting still off, because the click only
 * flips the switch. The dialog must be gone before the hands are given back, or it would lie over
 * the timer they touch.
 */
async function turnOn(page: Page, setting: string) {
  await page.locator(`[data-setting-id="settings.${setting}"]`).getByRole('switch').click();
  await page.keyboard.press('Escape');
  await page.locator('.settings-dialog').waitFor({ state: 'detached' });
  return handsOn(page, 'touch');
}

/**
 * One whole solve by touch, left at its end. 'timer-stopped' is just this, and 'timer-wheel' goes
 * on from here.
 */
async function solve(page: Page): Promise<void> {
  const hands = await handsOn(page, 'touch');
  await hands.start();
  await hands.stop();
}

/**
 * Gives back a screen instead of opening one, so that the table below can hold one variant for
 * each event. The event comes first, and `pickEvent` has seen its scramble before the dialog
 * opens.
 */
const openManualEntry = (event?: RegExp) => async (page: Page) => {
  if (event) await pickEvent(page, event);
  await chooseFromMore(page, /^(Manual entry|手动录入)/);
  await page.getByRole('dialog').waitFor();
};

/**
 * Waits for the flat picture only; the 3D cube is a canvas, for which 'timer-3d' waits itself.
 */
export const seePicture = (page: Page) => page.locator('.timing-surface-cube svg').waitFor();
/** A menu is fetched when it is first opened. */
const openMenu = (opener: string) => async (page: Page) => {
  // The click returns before the menu is there. The wait takes either role, since some openers
  // lead to a menu and others to a list box.
  await page.locator(opener).click();
  await page.locator('[role=menu], [role=listbox]').first().waitFor();
};
/**
 * Doesn't wait for the dialog: 'difficulty' does so itself, and the other screens click inside it
 * next, which waits for the element.
 */
const openDifficulty = (page: Page) => page.locator('.difficulty-trigger').click();

export const timerScreens: Record<string, (page: Page) => Promise<void>> = {
  timer: seePicture,
  async 'timer-ready'(page) {
    await scramble(page).waitFor();
    // The touch goes down and is not lifted, so the timer stays in this phase for the picture.
    await (await handsOn(page, 'touch')).down();
    await seePhase(page, 'ready');
  },
  async 'timer-inspecting'(page) {
    await openSettings(page, 'timer', /^(Timing|计时)$/);
    const hands = await turnOn(page, 'timer.inspection');
    await scramble(page).waitFor();
    // With inspection turned on, a press and its release lead to the inspection and not to a
    // running solve.
    await hands.down();
    await hands.up();
    await seePhase(page, 'inspecting');
  },
  async 'timer-splits'(page) {
    await openTrainingSettings(page);
    // Started and not stopped, so the screen shows a solve under way.
    await (await turnOn(page, 'training.stage-splits')).start();
  },
  'timer-stopped': solve,
  async 'timer-wheel'(page) {
    await solve(page);
    // The size is null for a page without a fixed viewport, so this screen needs one.
    const { width, height } = page.viewportSize()!;
    // In a viewport of 400 by 800, the press is at (200, 520) and the drag ends 60 pixels to the
    // right, at (260, 520). The button stays down, which keeps the wheel open.
    await page.mouse.move(width / 2, height * 0.65);
    // The move is on its way with the press, so the hold can't end between them.
    await Promise.all([page.mouse.down(), page.mouse.move(width / 2 + 60, height * 0.65)]);
    await page.locator('.gesture-wheel-centre').waitFor();
  },
  'timer-7x7': (page) => pickEvent(page, LONG_EVENTS['7x7']).then(() => seePicture(page)),
  'timer-megaminx': (page) => pickEvent(page, LONG_EVENTS.megaminx).then(() => seePicture(page)),
  async 'timer-3d'(page) {
    await openSettings(page, 'appearance', /^(Appearance|外观)$/);
    await turnOn(page, 'appearance.cube-3d');
    await page.locator('.timing-surface-cube canvas').waitFor();
  },
  puzzles: openMenu('.event-picker-trigger'),
  sources: openMenu('.scramble-source-select button'),
  // CFOP is not the last choice: `chooseScrambleType` picks 'PLL' after it. This screen stops at
  // that next list.
  async 'sources-training'(page) {
    await page.locator('.scramble-source-select button').click();
    await page.getByRole('option', { name: 'CFOP', exact: true }).click();
  },
  async 'manual-scrambles'(page) {
    await page.locator('.scramble-source-select button').click();
    await page.getByRole('option', { name: /^(Manual input|手动输入)$/ }).click();
    // Two lines, two scrambles. The wait below looks for the beginning of the first, which shows
    // that the input has been taken over.
    await page.locator('.manual-scramble-row textarea').fill("R U R' U'\nF2 D L");
    await scramble(page).getByText("R U R'").waitFor();
  },
  players: openMenu('.shell-players-select button'),
  difficulty: (page) => openDifficulty(page).then(() => page.locator('.difficulty-dialog').waitFor()),
  async 'difficulty-colors'(page) {
    await openDifficulty(page);
    // The solver has a trigger of the same class, so this one is limited to the dialog.
    await page.locator('.subset-picker-trigger:is(.difficulty-dialog *)').click();
  },
  async 'difficulty-case'(page) {
    await openDifficulty(page);
    await page.locator('.difficulty-actions .btn--primary').click();
    await page.locator('.trainer-case-card button').click();
    await page.locator('.trainer-case-card code').waitFor();
  },
  async 'by-steps'(page) {
    await pickEvent(page, /^(2×2|二阶)$/);
    await page.locator('.by-steps-config').getByRole('switch').click();
    await page.getByRole('button', { name: /^(Metric|度量)/ }).click();
    await page.getByRole('option', { name: 'QTM' }).click();
    await scramble(page).waitFor();
  },
  more: openMenu('button:is([aria-label^=More], [aria-label^=更多])'),
  'manual-entry': openManualEntry(),
  'manual-entry-fmc': openManualEntry(/^(FMC|最少步)/),
  'manual-entry-mbld': openManualEntry(/^(MBLD|多盲)/),
  async recovery(page) {
    // The app must have started before its document is replaced, or it could still write its own
    // first one over this. The reload then makes it read a document that holds nothing but a
    // version.
    await scramble(page).waitFor();
    await storeValues(page, { timer: { schemaVersion: 2 } });
    await page.reload();
    await page.locator('.recovery-actions').waitFor();
  },
};
