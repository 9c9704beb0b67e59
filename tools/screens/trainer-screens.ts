/** The screens of the trainers, and how a person gets to each. */
import type { Page } from 'playwright';

export async function chooseFromMore(page: Page, row: RegExp): Promise<void> {
  await page.getByRole('button', { name: /^(More|更多)/ }).click();
  await page.getByRole('menuitem', { name: row }).click();
}

/**
 * The names are clicked in order, each in the list that the one before has opened: 'CFOP', then
 * 'PLL'. The last choice must bring a new scramble, because the final wait is for a text without
 * the old one.
 */
export async function chooseScrambleType(page: Page, ...names: (string | RegExp)[]): Promise<void> {
  const source = page.locator('.scramble-source-select button');
  const before = await page.locator('.scramble-text').textContent();
  await source.click();
  for (const name of names) await page.getByRole('option', { name, exact: true }).click();
  await page
    .locator('.scramble-text')
    .filter({ hasNotText: before ?? '' })
    .waitFor();
}

export async function openTrainingSettings(page: Page): Promise<void> {
  await page.getByRole('button', { name: /^(Settings|设置)$/ }).click();
  await page.locator('.settings-dialog').waitFor();
  // The categories are either a select or a row of buttons. `isVisible` answers at once without
  // waiting, so the dialog has to be there first, or the wrong branch could be taken.
  const list = page.locator('.settings-category select');
  if (await list.isVisible()) await list.selectOption('training');
  else await page.getByRole('button', { name: /^(Training|训练)$/ }).click();
}

/**
 * `id` is the part after "settings.training.". Filling replaces the old text, and Enter confirms
 * the new one.
 */
export async function typeSetting(page: Page, id: string, text: string): Promise<void> {
  const field = page.locator(`[data-setting-id="settings.training.${id}"] input`);
  await field.fill(text);
  await field.press('Enter');
}

export async function enterTime(page: Page, time: string): Promise<void> {
  await chooseFromMore(page, /^(Manual entry|手动录入)/);
  await page.getByRole('dialog').getByRole('textbox').first().fill(time);
  await page.keyboard.press('Enter');
  // Without this wait, the next call could reach for the menu while the dialog is still closing.
  await page.getByRole('dialog').waitFor({ state: 'detached' });
}

/** A target of 10 s, a goal of three solves, and a round with a cutoff of 15 s. */
export async function setUpPractice(page: Page): Promise<void> {
  await openTrainingSettings(page);
  await typeSetting(page, 'target-time', '10');
  await typeSetting(page, 'daily-goal', '3');
  // A click flips the switch, so the round must be off beforehand. The settings stay open at the
  // end; 'practice' closes them itself.
  await page.locator('[data-setting-id="settings.training.round-enabled"]').getByRole('switch').click();
  await typeSetting(page, 'round-cutoff', '15');
}

export async function openBldHelper(page: Page): Promise<void> {
  // Kept to tell the new scramble from the old: the helper is opened only after the one for 3BLD
  // has come.
  const before = await page.locator('.scramble-text').textContent();
  await page.locator('.event-picker-trigger').click();
  await page.getByRole('menuitem', { name: /^(3BLD|三盲)$/ }).click();
  await page
    .locator('.scramble-text')
    .filter({ hasNotText: before ?? '' })
    .waitFor();
  await chooseFromMore(page, /^(BLD helper|盲拧助手)/);
  await page.locator('.bld-settings').waitFor();
}

export const trainerScreens: Record<string, (page: Page) => Promise<void>> = {
  drill: async (page) => {
    await chooseFromMore(page, /^(Drill mode|专项练习)/);
    await page.locator('.case-tile').first().waitFor();
  },
  subset: async (page) => {
    await chooseScrambleType(page, 'CFOP', 'PLL');
    await openTrainingSettings(page);
    await page.locator('.hint-btn').click();
    // Counted from zero, so this is the second case.
    await page.locator('.case-tile').nth(1).click();
  },
  'training-settings': setUpPractice,
  practice: async (page) => {
    await setUpPractice(page);
    await page.keyboard.press('Escape');
    // Against the target of 10 s and the cutoff of 15 s, 9.50 beats both, 16.20 misses both and
    // 10.10 lies between. Together they make up the goal of three solves.
    for (const time of ['9.50', '16.20', '10.10']) await enterTime(page, time);
  },
  'bld-helper': async (page) => {
    await openBldHelper(page);
    await page.locator('.bld-settings [aria-expanded]').click();
  },
};
