/*
 * Walks through the scrambles the app makes and checks their form, their order in the history,
 * their sources and whether they fit the screen. The patterns in the table say what a scramble of
 * each event has to look like, and the polling helper waits for one, as scrambles are made in
 * workers and come late. Choosing an event finishes only when the picker names it, so that a later
 * reading does not meet the event before.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { handsOn, scramble } from '../../../tools/screens/hands.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

/**
 * Builds a pattern for a whole scramble: each move may carry a 2 or a prime, and ends at a space
 * or the end of the text. With '[URF]' and '{1,11}', "R U' F2" counts as three moves and fits,
 * while "R L" does not.
 */
const moves = (move: string, count: string) => new RegExp(`^(?:${move}[2']?(?:\\s|$))${count}$`);
const cube3 = moves('[URFDLB]', '{12,22}');

/** The events of competitions by their names in the picker, and what their scrambles look like. */
const events: [string, RegExp][] = [
  ['2×2', moves('[URF]', '{1,11}')],
  ['4×4', moves('[URFDLB]w?', '{30,55}')],
  ['5×5', moves('[URFDLB]w?', '{60}')],
  ['6×6', moves('3?[URFDLB]w?', '{80}')],
  ['7×7', moves('3?[URFDLB]w?', '{100}')],
  ['3BLD', moves('[URFDLB]w?', '{12,25}')],
  ['FMC', /^R' U' F .+ R' U' F$/],
  ['OH', cube3],
  ['Clock', /^UR\d[+-] .* y2 /],
  ['Mega', /^R(\+\+|--) D(\+\+|--) /],
  ['Pyra', moves('[URLBurlb]', '{6,15}')],
  ['Skewb', moves('[URLB]', '{7,11}')],
  ['SQ1', /^\/?\s*\(-?\d, ?-?\d\)/],
  ['4BLD', moves('(?:[URFDLB]w?|[xyz])', '{30,57}')],
  ['5BLD', moves('3?[URFDLB]w?', '{59,62}')],
  ['MBLD', /^Solve 1 of 3: .+\nSolve 2 of 3: .+\nSolve 3 of 3: .+$/],
  ['3×3', cube3],
];

/**
 * Hands back the poll itself, so the caller adds the matcher and awaits that; the text is read
 * anew at each try.
 */
const shown = (page: Page) => expect.poll(() => scramble(page).textContent(), { timeout: 30_000 });

/**
 * Dispatched clicks skip Playwright's checks that an element is visible, still and uncovered,
 * which lets events be changed in quick succession.
 */
async function chooseEvent(page: Page, name: string): Promise<void> {
  await page.locator('.event-picker-trigger').dispatchEvent('click');
  await page.getByRole('menuitem', { name, exact: true }).dispatchEvent('click');
  await page.locator(`.event-picker-trigger[aria-label="${name}"]:enabled`).waitFor();
}

async function choose(page: Page, select: string, ...options: string[]): Promise<void> {
  await page.getByRole('button', { name: select }).click();
  for (const name of options) await page.getByRole('option', { name, exact: true }).click();
}

/** What the strip says before the page does anything else: a scramble only if one was ready. */
const atOnceAfter = (page: Page, code: string) =>
  page.evaluate(async (code) => {
    // Key press and reading share one call inside the page, with only a microtask between them. A
    // message from a worker needs a task of its own, so it cannot slip in and make a late scramble
    // look ready.
    document.body.dispatchEvent(new KeyboardEvent('keydown', { code, key: code, bubbles: true }));
    await Promise.resolve();
    return document.querySelector('.scramble-strip')?.textContent;
  }, code);

test('every event of competitions has its scrambles, the next one ready, the earlier ones kept', async () => {
  const page = await app.open();
  for (const [name, form] of events) {
    await chooseEvent(page, name);
    await shown(page).toMatch(form);
    const first = await scramble(page).textContent();
    // A busy machine may need more than one try to get ahead of us.
    let steps = 0;
    // Each try moves on by one more scramble, so the tries are counted: after three of them, three
    // steps back must lead to the first scramble and three forward to the last.
    const next = () => {
      steps++;
      return atOnceAfter(page, 'ArrowRight');
    };
    await expect.poll(next, { interval: 300, timeout: 30_000, message: name }).toMatch(form);
    const last = await scramble(page).textContent();
    for (let step = 0; step < steps; step++) await page.keyboard.press('ArrowLeft');
    await shown(page).toBe(first);
    for (let step = 0; step < steps; step++) await page.keyboard.press('ArrowRight');
    await shown(page).toBe(last);
  }
}, 120_000);

test('flicking through the events ends on the right scramble, with one worker of each kind', async () => {
  const page = await app.open();
  // Six rounds of five events, none waiting for its scramble, leave requests under way that must
  // not overwrite the one for the last event.
  for (let i = 0; i < 30; i++) await chooseEvent(page, ['4×4', '2×2', 'SQ1', '4BLD', '3×3'][i % 5]!);
  await chooseEvent(page, 'FMC');
  await shown(page).toMatch(/^R' U' F /);
  const kinds = page.workers().map((worker) => worker.url());
  // Comparing the list with its own set fails as soon as two workers run the same script.
  expect(kinds).toEqual([...new Set(kinds)]);
  expect(kinds.filter((url) => /search|random-scramble/.test(url))).toHaveLength(2);
}, 60_000);

test('the source controls: a training type, the manual list, the kinds of 2x2 scrambles', async () => {
  const page = await app.open();
  const source = page.getByRole('button', { name: 'Scramble source' });
  await choose(page, 'Scramble source', 'CFOP');
  await page.keyboard.press('Escape');
  // Choosing CFOP leaves the choice open. Escape must leave exactly one list, from which the arrow
  // and Enter then pick by keyboard.
  await expect.poll(() => page.getByRole('listbox').count()).toBe(1);
  for (const key of ['ArrowRight', 'Enter']) await page.keyboard.press(key);
  await expect.poll(() => source.innerText()).toBe('Cross only');
  await choose(page, 'Scramble source', 'Random state');
  await expect.poll(() => source.innerText()).toBe('Random');

  await choose(page, 'Scramble source', 'Manual input');
  const list = page.getByRole('textbox', { name: 'Manual scrambles' });
  // The curly apostrophe and the space at the end of the line must stay in the field as typed;
  // only the scramble shown afterwards has a straight prime and no trailing space.
  await list.pressSequentially('R U’ \nF2 D');
  expect(await list.inputValue()).toBe('R U’ \nF2 D');
  await list.blur();
  await shown(page).toBe("R U'");
  const hands = await handsOn(page, 'mouse');
  await hands.start();
  await hands.stop();
  // One solve uses up the first line of the list, and the second takes its place.
  await shown(page).toBe('F2 D');

  await choose(page, 'Scramble source', 'Random state');
  await chooseEvent(page, '2×2');
  await choose(page, '2x2 scramble style', 'WCA 11-move');
  await shown(page).toMatch(moves('[URF]', '{11}'));
  await choose(page, '2x2 scramble type', '3-gen');
  await shown(page).toMatch(moves('[URF]', '{25}'));
  expect(await page.getByRole('button', { name: '2x2 scramble style' }).count()).toBe(0);
}, 60_000);

test('all of a long scramble shows on a small phone, upright and on its side; a monstrous one does not hold up the page', async () => {
  const page = await app.open();
  // Text that is cut off or runs over makes the scroll size larger than the visible size, in
  // height or in width.
  const isWhole = (text: HTMLElement) => text.scrollHeight <= text.clientHeight && text.scrollWidth <= text.clientWidth;
  for (const viewport of [
    { width: 320, height: 568 },
    { width: 844, height: 390 },
  ]) {
    await page.setViewportSize(viewport);
    // The second value is a piece of text expected in that event's scramble. Waiting for it keeps
    // the measurement from being taken on the scramble of the event before.
    for (const [name, move] of Object.entries({ '7×7': 'w2', Mega: 'D--' })) {
      await page.locator('.event-picker-trigger').click();
      await page.getByRole('menuitem', { name, exact: true }).click();
      await scramble(page).filter({ hasText: move }).waitFor();
      const message = `${name} at ${viewport.width} px`;
      await expect.poll(() => scramble(page).evaluate(isWhole), { message }).toBe(true);
    }
    await page.locator('.scramble-source-select button').click();
    await page.getByRole('option', { name: 'Manual input' }).click();
    // One word of 200,000 letters gives the layout nowhere to break. The wait below finds 'R U'
    // only where that word ends, so the text must have arrived to its end.
    await page.getByRole('textbox').fill(`${'R'.repeat(200_000)} U`);
    await scramble(page).filter({ hasText: 'R U' }).waitFor();
    // Goes back to generated scrambles, since the next screen size starts by waiting for those of
    // the 7×7.
    await page.locator('.scramble-source-select button').click();
    await page.getByRole('option', { name: 'Random state' }).click();
  }
});
