/*
 * Uses the solve history as three kinds of user would: with a mouse beside the timer, by touch in
 * Chinese, and by keyboard alone on a low, wide screen. These three start from the same sample of
 * 128 solves, and since they filter, change and delete solves, the numbers expected late in a test
 * follow from its earlier steps. The last test stores a single solve of extreme length instead.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { stopClock } from '../../../tools/screens/passing.ts';
import { chooseHistoryMode, openSampleHistory } from '../../../tools/screens/sample-history.ts';
import { storeSolves } from '../../../tools/screens/stored-solves.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

const row = (page: Page, number: number) => page.locator(`[data-solve-id="solve-${number}"]`);
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
const see = (page: Page, text: string) => page.getByText(text, { exact: true }).waitFor();
const numbers = (page: Page) => page.locator('.history-row-number').allInnerTexts();

async function showView(page: Page, name: string) {
  await page.getByRole('button', { name: 'Results view' }).click();
  await page.getByRole('option', { name }).click();
}

test('by mouse beside the timer: filter, look at the figures, compare, delete what was found', async () => {
  const page = await app.openEmpty({ viewport: { width: 1280, height: 800 } });
  await openSampleHistory(page);
  expect(await page.locator('.timing-surface').isVisible()).toBe(true);

  await button(page, 'Filters').click();
  await page.locator('[data-history-tag-id="dnf"]').click();
  // The newest solve comes first, and the sample has a DNF at each multiple of 29.
  await expect.poll(() => numbers(page)).toEqual(['116', '87', '58', '29']);
  await page.getByLabel('Date from').click();
  await page.getByLabel('Year').selectOption('2026');
  await page.getByLabel('Month', { exact: true }).selectOption('3');
  await button(page, 'Mar 13, 2026').click();
  // One end of the range is picked in the calendar and the other is typed; both name the same day,
  // which leaves two of the four solves.
  await page.getByLabel('Date to').fill('2026-03-13');
  await expect.poll(() => numbers(page)).toEqual(['58', '29']);
  expect(await page.locator('.history-day').getAttribute('aria-label')).toBe('2026-03-13, 2');

  await showView(page, 'Stats');
  await page.getByRole('button', { name: 'Change stats column, currently ao5' }).click();
  // The fraction is dropped: 50.7 gives the row ao50.
  await page.getByLabel('Custom ao size').fill('50.7');
  await page.keyboard.press('Enter');
  await page.locator('[data-stat-row="ao50"]').waitFor();
  await showView(page, 'History');
  // The tag and the two dates count as one filter each.
  await see(page, '3 filters active');
  await row(page, 58).locator('[data-stat="ao50"]').waitFor();
  await button(page, 'Clear filters').click();

  await button(page, 'Compare').click();
  // Three rows are clicked, but a comparison holds two, as the next button's name shows.
  for (const number of [126, 127, 128]) await row(page, number).click();
  await button(page, 'Compare these 2').click();
  await see(page, '−2.64s');
  await page.keyboard.press('Escape');
  // Closing the comparison returns to the picking, with both picks kept.
  await see(page, 'Pick 2 solves to compare (2/2 selected)');

  await page.getByRole('searchbox').fill('LOCKUP');
  await button(page, 'Select').click();
  await button(page, 'Select all visible (9)').click();
  // Must be set before the click, because Playwright dismisses a dialog that nobody listens for.
  page.once('dialog', (question) => question.accept());
  await button(page, 'Delete 9 selected').click();
  await see(page, 'No solves match these filters');
  // Nine of the 128 solves are gone.
  await see(page, '119 solves');
});

test('by touch on a phone, in Chinese: a long press, a penalty, a deletion taken back, a selection', async () => {
  const page = await app.openEmpty({ hasTouch: true, locale: 'zh-CN' });
  await openSampleHistory(page);
  const session = await page.context().newCDPSession(page);
  // Sends raw touch events, since a tap would lift the finger at once. The finger stays down until
  // the menu is there, 20 pixels below the top of the row.
  const longPress = async (number: number) => {
    const touchPoints = [{ x: 200, y: (await row(page, number).boundingBox())!.y + 20 }];
    await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
    await page.getByRole('menu').waitFor();
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  };

  // The sheet rises under this finger: lifting it must choose nothing.
  await longPress(118);
  await page.getByRole('menuitem', { name: '+2' }).tap();
  await row(page, 118).getByText('(+2)').waitFor();

  await longPress(127);
  await page.locator('.scrim').tap({ position: { x: 200, y: 300 } });
  await page.getByRole('menu').waitFor({ state: 'detached' });
  await longPress(127);
  // With the page's clock stopped, an undo offer that runs on a timer cannot lapse before it is
  // tapped.
  await stopClock(page);
  await page.getByRole('menuitem', { name: '删除' }).tap();
  await see(page, '127 次');
  await button(page, '撤销').tap();
  await row(page, 127).waitFor();
  await page.clock.resume();

  await chooseHistoryMode(page, /^选择$/);
  await row(page, 128).tap();
  page.once('dialog', (question) => question.accept());
  await button(page, '删除选中 1').tap();
  await row(page, 128).waitFor({ state: 'detached' });
});

test('by keyboard on a phone on its side: the menu, the detail, a comment that lasts, and back to the timer', async () => {
  const page = await app.openEmpty({ viewport: { width: 844, height: 390 } });
  await openSampleHistory(page);
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  const focusIsOn = (selector: string) => page.locator(`${selector}:focus`).waitFor();

  await page.getByRole('button', { name: /currently ao12/ }).focus();
  // Tab goes from the column button into the list, the arrow moves on to solve 127, and Shift+F10
  // opens its menu.
  await press('Tab', 'ArrowDown', 'Shift+F10');
  await focusIsOn('[role="menuitem"]');
  // Counts from the end of the menu: two up from the last item is the one that opens the detail at
  // its comment.
  await press('End', 'ArrowUp', 'ArrowUp', 'Enter');
  await focusIsOn('textarea');
  await page.keyboard.type('Slow cross');
  // This Escape leaves only the text field; the detail stays open, as the select reached next
  // belongs to it.
  await press('Escape', 'Shift+Tab');
  await focusIsOn('select');
  // Changes the penalty through the select, which the heading then shows as (+2).
  await press('ArrowDown');
  await see(page, '#127 · 14.17 (+2)');
  // Each Escape closes one layer and hands the focus back to what opened it: first the row, then
  // the rail.
  await press('Escape');
  await focusIsOn('[data-solve-id="solve-127"]');
  await press('Escape');
  await focusIsOn('.shell-stat-rail');
  await press('Enter');
  await focusIsOn('#history-title');
  await press('Tab');
  // Enter is held down here and closes the history, which puts the focus on the rail.
  await page.keyboard.down('Enter');
  await focusIsOn('.shell-stat-rail');
  // A second down without an up is a key repeat. It must not open the history again from the rail
  // that now has the focus.
  await page.keyboard.down('Enter');
  await page.keyboard.up('Enter');
  // Gives the newest solve a +2, which is looked for in row 128 after the reload.
  await press('Digit2');
  await page.keyboard.down('Space');
  await page.locator('.timer-display.ready').waitFor();
  // Calls off the start while Space is still held, so that letting go begins no solve.
  await press('Escape');
  await page.keyboard.up('Space');

  await page.reload();
  await page.locator('.shell-stat-rail').click();
  await row(page, 128).getByText('+').waitFor();
  await row(page, 127).press('Enter');
  expect(await page.getByLabel('Comment', { exact: true }).inputValue()).toBe('Slow cross');
  await button(page, 'Delete').press('Enter');
  await see(page, '127 solves');
  expect(await page.getByRole('dialog').count()).toBe(0);
});

test('a solve whose imported scramble has a million letters can be read and deleted', async () => {
  const page = await app.openEmpty();
  // Ten characters, 100,000 times over, make a million.
  const scramble = "R U R' F2 ".repeat(100_000);
  const moves = [{ m: 'R', ts: 0 }];
  await storeSolves(page, [{ id: 'solve-1', timeMs: 9000, penalty: 'ok', scramble, event: '333', ts: 1.7e12, moves }]);
  await page.locator('.shell-stat-rail').click();
  await row(page, 1).click();
  // The detail shows only a part of such a scramble, which keeps the page usable.
  expect((await page.locator('.solve-detail-scramble').innerText()).length).toBeLessThan(30_000);
  await button(page, 'Delete').click();
  await row(page, 1).waitFor({ state: 'detached' });
});
