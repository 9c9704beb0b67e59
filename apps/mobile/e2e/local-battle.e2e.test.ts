/** Several players at one screen, by fingers and by keys. */
import { readFileSync } from 'node:fs';
import { invertAlgText } from '@tavrinel/client/puzzles/notation/invert-alg-text.ts';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { withSmartCube } from '../../../tools/screens/device-screens.ts';
import { handsOn } from '../../../tools/screens/hands.ts';
import { chooseCompetition, competitionSearch } from '../../../tools/screens/official-screens.ts';
import { SimulatedPhone } from '../../../tools/screens/phone-bridge.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

const phone = { hasTouch: true, isMobile: true };
/**
 * Players are numbered from 0, so "4P" has the ids 0 to 3.
 */
const cell = (page: Page, id: number) => page.locator(`[data-battle-player="${id}"]`);
const timeOf = (page: Page, id: number) => cell(page, id).locator('.timer-display').innerText();
/**
 * The count has to match exactly, so 0 can be used to wait until no player is in the phase.
 */
const seePhases = (page: Page, phase: string, count: number) =>
  expect.poll(() => page.locator(`.battle-cell .timer-display.${phase}`).count(), { timeout: 5000 }).toBe(count);

async function choosePlayers(page: Page, count: number): Promise<void> {
  await page.locator('.shell-players-select button').click();
  await page.getByRole('option', { name: `${count}P` }).click();
  // Waits for the pad of the last player. A single player has no battle cells, so there is nothing
  // to wait for.
  if (count > 1)
    await page
      .locator('.battle-cell [data-timer-pad]')
      .nth(count - 1)
      .waitFor();
}

/**
 * Reads the rounds back through the CSV export. Each player takes four columns: the time of player
 * id stands at 3 + 4 * id, followed by the penalty and the scramble, so the scrambles of the first
 * two are at 5 and 9. The history stays open afterwards, and a caller that goes on with the timer
 * has to close it.
 */
async function exportedRows(page: Page): Promise<string[][]> {
  await page.getByRole('button', { name: 'Local battle history' }).click();
  // The wait for the download begins together with the click, so a quick download is not missed.
  const [file] = await Promise.all([page.waitForEvent('download'), page.getByRole('button', { name: 'CSV' }).click()]);
  expect(file.suggestedFilename()).toMatch(/^local-battle_\d{4}-\d\d-\d\d\.csv$/);
  const lines = readFileSync(await file.path(), 'utf8')
    .trim()
    .split('\r\n');
  return lines.slice(1).map((line) => line.split(','));
}

test('four fingers are each timed by their own stamps, and only four texts change while they run', async () => {
  const page = await app.open(phone);
  await choosePlayers(page, 4);
  const session = await page.context().newCDPSession(page);
  const fingers = await Promise.all(
    [0, 1, 2, 3].map(async (id) => {
      const { x, y, width, height } = (await cell(page, id).boundingBox())!;
      return { id, x: x + width / 2, y: y + height / 2 };
    }),
  );
  // The protocol wants its timestamps in seconds.
  const touch = (type: 'touchStart' | 'touchEnd', touchPoints: typeof fingers, atMs: number) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp: atMs / 1000 });

  await touch('touchStart', fingers, Date.now());
  await seePhases(page, 'ready', 4);
  // Set 100 ms back, so that the stamps of the lifts differ from the moments at which the page
  // hears of them.
  const startMs = Date.now() - 100;
  // The fingers leave one by one, stamped 0, 20, 40 and 60 ms after the start.
  for (const finger of fingers) await touch('touchEnd', [finger], startMs + 20 * finger.id);
  await seePhases(page, 'running', 4);
  expect(await page.locator('.scramble-strip').count()).toBe(0);

  // Records every change under main for 30 frames while the four timers run.
  const changes = await page.evaluate(async () => {
    const seen: MutationRecord[] = [];
    const all = { subtree: true, childList: true, attributes: true, characterData: true };
    new MutationObserver((records) => seen.push(...records)).observe(document.querySelector('main')!, all);
    for (let frame = 0; frame < 30; frame++) await new Promise(requestAnimationFrame);
    return { kinds: [...new Set(seen.map(({ type }) => type))], nodes: new Set(seen.map(({ target }) => target)).size };
  });
  // Only the text of four nodes may change; a replaced element or a touched attribute would add
  // another kind.
  expect(changes).toEqual({ kinds: ['characterData'], nodes: 4 });

  // Each event lists the fingers already down as well as the new one. The stops are stamped 300,
  // 350, 400 and 450 ms, which less the staggered starts gives times of 300, 330, 360 and 390 ms.
  for (const { id } of fingers) await touch('touchStart', fingers.slice(0, id + 1), startMs + 300 + 50 * id);
  await touch('touchEnd', [], Date.now());
  await page.getByText('Round complete').waitFor();
  // The penalty buttons rest for a moment after the round, so the tap waits until that is over.
  await page.locator('[data-resting]').first().waitFor({ state: 'detached' });
  await cell(page, 0).getByRole('button', { name: '+2' }).tap();
  // With two seconds added, player 0 falls from 0.30 to 2.30, and the 0.33 of player 1 becomes the
  // best.
  await page.locator('[data-winner][data-battle-player="1"]').waitFor();

  const [row, ...others] = await exportedRows(page);
  expect([others, row![4]]).toEqual([[], '+2']);
  // The exported time leaves the penalty out, so player 0 still has about 300. Less than 3 ms of
  // difference is allowed, which times taken on arrival would miss.
  for (const { id } of fingers) expect(Math.abs(Number(row![3 + 4 * id]) - (300 + 30 * id))).toBeLessThan(3);
});

test('two players race by keys through a reload, and the single player gets none of it', async () => {
  let page = await app.open({ viewport: { width: 1280, height: 800 } });
  // Plays one whole solve: holding the key readies the player, letting go starts the timer and the
  // next press stops it. It reads the page variable afresh, so it also works on the reopened page.
  async function solve(key: string, id: number): Promise<void> {
    await page.keyboard.down(key);
    await seePhases(page, 'ready', 1);
    await page.keyboard.up(key);
    await expect.poll(async () => Number(await timeOf(page, id))).toBeGreaterThan(0.15);
    // The number of players cannot be changed under a running timer.
    expect(await page.locator('.shell-players-select button').isDisabled()).toBe(true);
    await page.keyboard.press(key);
    await cell(page, id).getByRole('group', { name: 'Penalty' }).waitFor();
  }
  await choosePlayers(page, 3);
  await choosePlayers(page, 2);
  await solve('Space', 0);
  const shown = () => Promise.all([timeOf(page, 0), page.locator('.scramble-text').innerText()]);
  // Taken with only player 0 finished, so the reload falls in the middle of a round.
  const before = await shown();

  page = await app.reopen(page);
  await choosePlayers(page, 2);
  expect(await shown()).toEqual(before);
  await page.getByRole('button', { name: 'Settings', exact: true }).click();
  // The button bears the name of the key that player 1 has now; clicking it and pressing m
  // replaces that key.
  await page.getByRole('button', { name: 'Enter' }).click();
  await page.keyboard.press('m');
  await page.keyboard.press('Escape');
  await solve('m', 1);

  // One row with the scramble from before the reload in both places: the two solves made one
  // round.
  expect((await exportedRows(page)).map((row) => [row[5], row[9]])).toEqual([[before[1], before[1]]]);
  await page.getByRole('button', { name: /^Round 1/ }).click();
  await page.getByRole('button', { name: 'Delete round' }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await page.getByText('No rounds yet').waitFor();
  await page.keyboard.press('Escape');
  await choosePlayers(page, 1);
  // The rail shows its bare title, so no battle solve has reached the single player's list.
  expect(await page.locator('.shell-stat-rail').innerText()).toBe('Times');
});

test('a press on a penalty starts no round, though the stop was heard late and the penalties still rest', async () => {
  const page = await app.open(phone);
  await choosePlayers(page, 2);
  const { down, up } = await handsOn(page, 'touch');
  await Promise.all([down(), page.keyboard.down('Enter')]);
  await seePhases(page, 'ready', 2);
  await Promise.all([up(), page.keyboard.up('Enter')]);
  // More than the 400 ms by which the stop is dated back, so that its stamp still falls after the
  // start.
  await expect.poll(async () => Number(await timeOf(page, 0))).toBeGreaterThan(0.6);
  await page.keyboard.press('Enter');
  // Stamped in the past, as when a busy page hears of a touch late.
  const stopMs = Date.now() - 400;
  await down(stopMs);
  await up(stopMs);
  const { x, y, width, height } = (await cell(page, 0).getByRole('button', { name: '+2' }).boundingBox())!;
  // Tapped by coordinates, because a locator would first wait until the button can be used, and
  // the tap is meant to come before that.
  await page.touchscreen.tap(x + width / 2, y + height / 2);
  // Counted at once: a new round would already have taken this text away.
  expect(await page.getByText('Round complete').count()).toBe(1);
});

test("the phone's Back belongs to the hand that ends the round, and leaves the battle only after that", async () => {
  const page = await app.openEmpty(phone);
  const simulated = await SimulatedPhone.under(page);
  await choosePlayers(page, 2);
  // The index is the player's id, so Space plays for player 0 and Enter for player 1.
  for (const [id, key] of ['Space', 'Enter'].entries()) {
    await page.keyboard.down(key);
    await seePhases(page, 'ready', 1);
    await page.keyboard.up(key);
    await expect.poll(async () => Number(await timeOf(page, id))).toBeGreaterThan(0.15);
    await page.keyboard.down(key);
    // Back comes while the stopping key is still down, and must not leave the battle.
    await simulated.pressBack(page);
    await page.keyboard.up(key);
  }
  await page.locator('[data-resting]').first().waitFor({ state: 'detached' });
  expect(await page.locator('.battle-cell').count()).toBe(2);
  // Now that no hand is down and the penalties no longer rest, the same press does leave.
  await simulated.pressBack(page);
  await page.locator('.battle-cell').first().waitFor({ state: 'detached' });
});

test('one smart cube leads each player through the scramble and times them in turn', async () => {
  const page = await app.openEmpty(phone);
  const cube = await withSmartCube(page);
  await page.keyboard.press('Escape');
  await choosePlayers(page, 2);
  const scramble = (await cell(page, 0).locator('.scramble-text').innerText()).trim();
  // The inverse of the scramble solves the cube. It is split because its first turn starts the
  // timer: for "R U F2" that is "F2", and "U' R'" is left.
  const [first, ...rest] = invertAlgText(scramble).split(' ');
  for (const id of [0, 1]) {
    await cell(page, id).locator('.scramble-token[data-state="current"]').waitFor();
    // Doing the scramble on the cube is what makes the player ready, without a touch.
    cube.turn(scramble);
    await cell(page, id).locator('.timer-display.ready').waitFor();
    cube.turn(first!);
    await expect.poll(async () => Number(await timeOf(page, id)), { timeout: 5000 }).toBeGreaterThan(0.3);
    // The last of these turns solves the cube, which stops the timer and leaves the cube solved
    // for the next player.
    cube.turn(rest.join(' '));
    await cell(page, id).getByRole('group', { name: 'Penalty' }).waitFor();
  }
  expect((await exportedRows(page)).map((row) => [row[5], row[9]])).toEqual([[scramble, scramble]]);
  // The export left the history open.
  await page.keyboard.press('Escape');

  cube.turn((await cell(page, 0).locator('.scramble-text').innerText()).trim());
  await seePhases(page, 'ready', 1);
  await page.locator('.device-center > button').click();
  // Clicking the device button must take away the readiness that the cube had given.
  await seePhases(page, 'ready', 0);
});

test('official scrambles are served before a competition is chosen, and say where they were used', async () => {
  const page = await app.open(phone);
  await choosePlayers(page, 2);
  await page.getByRole('button', { name: 'Settings', exact: true }).click();
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^Scramble source/ })
    .click();
  // Any official source will do here; the point is that its scrambles come before a competition is
  // named.
  await page.getByRole('listbox').getByRole('option').first().click();
  await page.getByRole('button', { name: 'Close' }).click();
  await cell(page, 1).locator('.scramble-source-row').waitFor();

  // Looking for another source leaves the open round alone; choosing one begins anew.
  const { down, up } = await handsOn(page, 'touch');
  await down();
  await seePhases(page, 'ready', 1);
  await up();
  await expect.poll(async () => Number(await timeOf(page, 0))).toBeGreaterThan(0.15);
  await down();
  await up();
  const result = cell(page, 0).getByRole('group', { name: 'Penalty' });
  await result.waitFor();
  await page.getByRole('button', { name: 'Settings', exact: true }).click();
  await competitionSearch(page).pressSequentially('lake');
  // Ends on Competition again, so that the search field can be cleared afterwards.
  for (const range of ['Date', 'Competition']) {
    await page.getByRole('button', { name: 'Real-scramble range' }).click();
    await page.getByRole('listbox').getByRole('option', { name: range }).click();
  }
  await competitionSearch(page).fill('');
  // The finished solve of player 0 is still there, as neither the search nor the ranges began a
  // new round.
  expect(await result.count()).toBe(1);
  await chooseCompetition(page, 'lake');
  await result.waitFor({ state: 'detached' });
});
