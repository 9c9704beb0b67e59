/** Several phones in one online room. */
import jsQR from 'jsqr';
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { handsOn, readout, scramble, seePhase } from '../../../tools/screens/hands.ts';
import { signIn } from '../../../tools/screens/phone-bridge.ts';
import { createRoom, goOnline, startOfRun } from '../../../tools/screens/room-screens.ts';
import { shownScramble, storedSolves } from '../../../tools/screens/stored-solves.ts';
import { appForTests } from './app-for-tests.ts';
import { BLUETOOTH } from './bluetooth.ts';

const app = appForTests(BLUETOOTH);

const phone = { hasTouch: true, isMobile: true };
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/**
 * Acts on all pages at the same time and returns the results in the order of the pages, not in
 * that of their completion.
 */
const each = <Value>(pages: Page[], act: (page: Page) => Promise<Value>) => Promise.all(pages.map(act));
const stop = async (page: Page) => (await handsOn(page, 'touch')).stop();

/**
 * Clicking the heading takes the focus out of the nickname field before a room is created or
 * entered.
 */
async function inLobby(name: string): Promise<Page> {
  const page = await app.open(phone);
  await goOnline(page);
  await page.getByPlaceholder('Nickname').fill(name);
  await page.locator('.room-lobby h1').click();
  return page;
}

/**
 * The first name becomes the host. The others enter the code one after another, each waiting for
 * its player list, so the order of the names is also the order of joining. It returns only when
 * every page lists all players: with three names, the item at index 2 must be there on each. The
 * room is the server's own record, for checking what has really arrived.
 */
async function roomOf(...names: string[]) {
  const pages = await Promise.all(names.map(inLobby));
  const code = await createRoom(pages[0]!);
  for (const page of pages.slice(1)) {
    await page.getByLabel('Room code').fill(code);
    await page.locator('.room-players').waitFor();
  }
  await each(pages, (page) =>
    page
      .locator('.room-players li')
      .nth(names.length - 1)
      .waitFor(),
  );
  return { pages, code, room: app.standIn.rooms.find(code) };
}

test('three phones start together, round after round, and agree on the standings', async () => {
  // "constructor" is also a property that plain JavaScript objects inherit, so a careless lookup
  // by name would find something that is no player. The two players called Ana must be kept apart;
  // the standings list the later one as "Ana (2)".
  const { pages, code } = await roomOf('Ana', 'constructor', 'Ana');
  const [host, second, third] = pages as [Page, Page, Page];
  await button(host, 'Room settings').click();
  await host.getByRole('switch').click();
  await button(host, 'Close').click();

  // Three phones add their text in each of three rounds. Three entries at the end mean that the
  // phones agreed within every round and that no scramble came twice.
  const scrambles = new Set<string>();
  for (const round of [1, 2, 3]) {
    await each(pages, (page) => page.getByText(`Round ${round}`).waitFor());
    for (const text of await each(pages, shownScramble)) scrambles.add(text);
    await button(third, "I'm ready").click();
    // A dialog must not keep a player from the start.
    await button(third, 'Room QR code').click();
    await each([host, second], (page) => button(page, "I'm ready").click());
    // The phone's clock is corrected during the countdown.
    await second.evaluate(() => {
      // Each round wraps the clock of the round before, so the second phone is 20 seconds ahead in
      // round 1 and 60 in round 3. A countdown that trusted Date.now alone would end too early
      // there.
      const now = Date.now;
      Date.now = () => now() + 20_000;
    });
    const starts = await each(pages, startOfRun);
    // The latest start less the earliest: starts at 1000, 1040 and 1100 ms are 100 apart and pass.
    expect(Math.max(...starts) - Math.min(...starts)).toBeLessThan(150);

    await stop(second);
    await stop(host);
    if (round === 2) await button(second, 'DNF').click();
    if (round === 3) {
      // Whoever is skipped keeps their time, and is let into the next round.
      await button(host, 'Skip waiting — next round').click();
      await host.getByText('Round 4').waitFor();
    }
    // The third phone stops last in every round; in round 3 the host has already gone on while it
    // was still running.
    await stop(third);
    if (round === 2) await each(pages, (page) => page.locator('[data-result="dnf"]').waitFor());
    if (round === 3) await button(third, 'Keep local results').click();
    // After the skip the host is in round 4 already and has no such button to press.
    await each(round === 3 ? [second, third] : pages, (page) => button(page, 'Next round').click());
  }
  expect(scrambles.size).toBe(3);

  await button(host, 'Room QR code').click();
  const pixels = await host.locator('.room-qr img').evaluate(async (picture: HTMLImageElement) => {
    // Drawing before the picture is decoded could leave the canvas empty.
    await picture.decode();
    const canvas = new OffscreenCanvas(200, 200).getContext('2d')!;
    canvas.drawImage(picture, 0, 0, 200, 200);
    // Four values per pixel make 160,000 numbers. They are spread into a plain array to travel out
    // of the page, and are turned back into the typed array that jsQR takes outside it.
    return [...canvas.getImageData(0, 0, 200, 200).data];
  });
  expect(jsQR(Uint8ClampedArray.from(pixels), 200, 200)?.data).toContain(`/timer?players=net&room=${code}`);
  await button(host, 'Close').click();

  await each(pages, (page) => button(page, 'Scramble history and results').click());
  const [table, ...others] = await each(pages, (page) => page.locator('.room-standings tbody tr').allInnerTexts());
  expect(others).toEqual([table, table]);
  // The DNF of round 2 makes the second player's mean of three a DNF. The third player kept the
  // last result local, so the room has only two of its times and shows a mean of two.
  expect(table).toEqual([
    expect.stringMatching(/^Ana 333\t1\t.*\d mo3$/),
    expect.stringMatching(/^constructor 333\t2\t.*DNF mo3$/),
    expect.stringMatching(/^Ana \(2\) 333\t0\t.*\d mo2$/),
  ]);
}, 120_000);

test('a result stopped offline arrives once after a restart; who is removed is out for good', async () => {
  const { pages, room } = await roomOf('Host', 'Guest');
  const host = pages[0]!;
  let guest = pages[1]!;
  const hands = await handsOn(guest, 'touch');
  await hands.start();
  // The connection is cut after the start and before the stop, so the round is under way but its
  // result cannot be sent.
  await guest.context().setOffline(true);
  await hands.stop();
  await seePhase(guest, 'stopped');
  const time = await readout(guest).innerText();
  await guest.getByText('Online results are waiting to be saved or uploaded.').waitFor();
  await guest.close();
  // The server knows round 1 but has no result for it, so the time must survive the closed page in
  // the phone's own storage.
  expect(room.answer().results).toEqual({ 1: {} });

  await guest.context().setOffline(false);
  guest = await app.reopen(guest);
  // The guest has not gone back to the room yet: the waiting result must be sent by the restart
  // itself.
  await expect.poll(() => host.locator('.room-player-status').last().innerText()).toBe(time);
  await goOnline(guest);
  await button(guest, '+2').click();
  await host.locator('[data-result="+2"]').waitFor();

  await button(host, 'Room settings').click();
  await button(host, 'Remove').click();
  await button(host, 'Confirm removal').click();
  await guest.getByText('The host removed you from the room').waitFor();
  // Nothing of the seat may stay in storage, or the next start could try to return to the room.
  expect(await guest.evaluate(() => Object.keys(localStorage).filter((key) => key.includes('net_battle')))).toEqual([]);

  guest = await app.reopen(guest);
  await scramble(guest).waitFor();
  const [uploaded] = Object.values(room.answer().results[1]!);
  // With a precision of -0.01 the two times may differ by about 0.51 ms, just enough for one of
  // them being rounded to a whole millisecond: 9000.5 and 9001 still match.
  expect(await storedSolves(guest)).toMatchObject([{ penalty: '+2', timeMs: expect.closeTo(uploaded!.t, -0.01) }]);
});

test('a result that was not sent before leaving waits no longer, and stays in the history', async () => {
  const page = (await roomOf('Ana')).pages[0]!;
  await page.locator('.device-center > button').click();
  await page.getByRole('menuitem', { name: /Smart cube/ }).waitFor();
  expect(await page.getByRole('menuitem').count()).toBe(1);
  await page.keyboard.press('Escape');

  const hands = await handsOn(page, 'touch');
  await hands.start();
  // Sending is blocked before the stop so that not even the first attempt gets through. The block
  // belongs to the page and outlasts the reload below.
  await page.route('**/result', (route) => route.abort());
  await hands.stop();
  await page.getByText('Online results are waiting to be saved or uploaded.').waitFor();
  await button(page, 'Leave room').click();
  // The retry fails as well, and the result can then be given up for the room.
  await button(page, 'Retry').click();
  await button(page, 'Keep local results').waitFor();
  // A start that opens no room finds it too.
  await page.reload();
  await button(page, 'Keep local results').click();
  await page.locator('.outbox-message').waitFor({ state: 'detached' });
  // Giving up the upload must cost no solve: after a restart the history holds it exactly once.
  expect(await storedSolves(await app.reopen(page))).toHaveLength(1);
});

test('a room that fails to draw leaves the way back to the timer', async () => {
  const page = (await roomOf('Ana')).pages[0]!;
  // The chained assignment removes both functions at once, so that drawing the QR code fails while
  // the page around it goes on.
  await page.evaluate('TextEncoder.prototype.encode = window.encodeURIComponent = undefined');
  await button(page, 'Room QR code').click();
  await page.locator('.failed-piece').waitFor();
  await page.locator('.shell-players-select button').click();
  await page.getByRole('option', { name: '1P' }).click();
  await scramble(page).waitFor();
});

test('Back closes a dialog, spares a solve and keeps the seat; a small phone shows the way out', async () => {
  const page = await app.open({ ...phone, viewport: { width: 320, height: 640 } });
  const bridge = await signIn(page);
  // Waits for the element before pressing Back, since an earlier press would go to whatever lies
  // beneath, and then until it has disappeared.
  const backFrom = async (selector: string) => {
    await page.locator(selector).waitFor();
    await bridge.pressBack(page);
    await page.locator(selector).waitFor({ state: 'detached' });
  };
  await goOnline(page);
  await backFrom('.room-lobby h1');
  await goOnline(page);
  const code = await createRoom(page);
  // The right edge of the button, x plus width, must lie within the 320 pixels of the screen.
  const leave = (await button(page, 'Leave room').boundingBox())!;
  expect(leave.x + leave.width).toBeLessThanOrEqual(320);
  await page.setViewportSize({ width: 390, height: 844 });
  for (const name of ['Room QR code', 'Scramble history and results', 'Room settings']) {
    await button(page, name).click();
    await backFrom('.room-dialog');
  }

  const hands = await handsOn(page, 'touch');
  await hands.start();
  // Back during a run must neither stop it nor leave the room; the stop that follows still ends
  // the attempt and brings up the penalties.
  await bridge.pressBack(page);
  await hands.stop();
  await page.locator('.battle-penalties').waitFor();
  await backFrom('.online-battle');
  // Going online again must lead to the same room, with the result of the attempt still waiting
  // for its penalty, which shows that Back gave up neither.
  await goOnline(page);
  expect(await page.locator('.room-code b').innerText()).toBe(code);
  await page.locator('.battle-penalties').waitFor();
});
