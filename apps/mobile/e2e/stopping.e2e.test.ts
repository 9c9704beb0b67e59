/** Whatever hand stops the run, and whatever fails beside it: one more solve, unchanged, with the timer in view. */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { handsOn, rail, readout, scramble, seePhase, seeRestOver, seeStoppable } from '../../../tools/screens/hands.ts';
import { seeNotice } from '../../../tools/screens/passing.ts';
import { SimulatedPhone } from '../../../tools/screens/phone-bridge.ts';
import { openTrainingSettings } from '../../../tools/screens/trainer-screens.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

const phone = { hasTouch: true, isMobile: true };
const desk = { viewport: { width: 1280, height: 800 } };

/**
 * Passes when the rest after a run is over, the rail reads for instance "3/3", the readout holds
 * nothing but digits and dots, so no penalty, and no dialog, menu, list or history covers the
 * timer. The rail is polled, whereas the last two checks look once, which is why they come after
 * it.
 */
async function seeSolves(page: Page, count: number, promise = ''): Promise<void> {
  await seeRestOver(page);
  await expect.poll(() => rail(page).innerText(), { message: promise }).toContain(`${count}/${count}`);
  expect(await readout(page).innerText()).toMatch(/^[\d.\s]+$/);
  expect(await page.locator('[role="dialog"], [role="menu"], [role="listbox"], .history-view').count()).toBe(0);
}

/** Sent at once, as the app takes keys that come later for another hand's. */
const pressTogether = ({ keyboard }: Page, keys: string[]) =>
  Promise.all([...keys.map((key) => keyboard.down(key)), ...keys.map((key) => keyboard.up(key))]);

/**
 * Gives the centre of the last match in page coordinates, as raw touch events need them. An
 * element that is not visible has no box, and the call then throws.
 */
async function middleOf(page: Page, css: string) {
  const { x, y, width, height } = (await page.locator(css).last().boundingBox())!;
  return { x: x + width / 2, y: y + height / 2 };
}

test('a tap or a whole hand on any control, or on a toast, only stops the run', async () => {
  const page = await app.open(phone);
  const keys = await handsOn(page, 'keyboard');
  const session = await page.context().newCDPSession(page);
  // This solve is there to be taken away: the z pressed below removes it and brings the toast,
  // which is why the first run after it is expected to show 1 and not 2.
  await keys.start();
  await keys.stop();
  const targets = ['.info-toast button', '.timer-toolbar-icon', '.event-picker-trigger', '.shell-stat-rail'];
  // The toast goes by itself, so its place is asked for before the key that brings it.
  const [points] = await Promise.all([
    Promise.all([...targets, '.scramble-strip'].map((css) => middleOf(page, css))),
    page.keyboard.press('z'),
  ]);
  // Five places are tapped one by one, then a sixth run is stopped by a hand of six fingers: all
  // five places and one point at the left edge.
  const hands = [...points.map((point) => [point]), [{ x: 3, y: 500 }, ...points]];
  for (const [done, fingers] of hands.entries()) {
    await keys.start();
    // Each finger needs its own id, or the points of one hand could not be told apart.
    const touchPoints = fingers.map((point, id) => ({ ...point, id }));
    await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
    await seeSolves(page, done + 1);
  }
});

test('keys and buttons, together, held or never heard to rise, only stop the run', async () => {
  const page = await app.open();
  const keys = await handsOn(page, 'keyboard');
  // The first key of each handful is the one that stops the run. The others would have work of
  // their own on a resting timer, and here must do none.
  const handfuls = [
    ['Space', 'z'],
    ['x', 'd', '2', 'Space'],
    ['Enter', 'Escape', '1', 'Tab'],
  ];
  for (const [done, handful] of handfuls.entries()) {
    await keys.start();
    await pressTogether(page, handful);
    await seeSolves(page, done + 1, 'a handful of keys');
  }

  // Escape heard first ends the run without a solve, whereas in the last handful Enter comes
  // before it. Three solves stand, this run adds none and the next adds one, which makes 4. Had z
  // removed a solve, there would be 3.
  await keys.start();
  await pressTogether(page, ['Escape', 'z']);
  await seeRestOver(page);
  await keys.start();
  await keys.stop();
  await seeSolves(page, 4, 'the keys beside Escape leave the solve before alone');

  // The right button must not stop the run, nor may a mousedown that reports no pressed button.
  // The right one stays down on purpose until the left has been tried.
  await keys.start();
  await page.mouse.move(195, 600);
  await page.mouse.down({ button: 'right' });
  // Some browsers make of a tap a press that has no buttons.
  await page.locator('.timing-surface').dispatchEvent('mousedown', { button: 0, buttons: 0 });
  await seePhase(page, 'running');
  // While one button is held, the browser reports a second one without a new pointerdown, so this
  // press reaches the page in another way than a plain click.
  await page.mouse.down();
  await seeSolves(page, 5, 'the left mouse button while another is down');
  await page.mouse.up();
  await page.mouse.up({ button: 'right' });

  // None of the keys below is released, so each new start happens with the earlier ones still
  // down. Every round takes a fresh key, because Playwright sends a second press of a held key as
  // a repeat.
  const unheard = 'a key whose release is never heard does not lock the page';
  await keys.start();
  await page.keyboard.down('CapsLock');
  await seeSolves(page, 6, unheard);
  await keys.start();
  // Key and click arrive together, and still a single solve may come of it.
  await Promise.all([page.keyboard.down('a'), page.mouse.click(195, 600)]);
  await seeSolves(page, 7, unheard);
  await keys.start();
  await page.keyboard.down('b');
  await seeSolves(page, 8, unheard);
});

test('a split takes the bounces of its own finger, none of the start; any other press, or a later one, stops at once', async () => {
  const page = await app.open(phone);
  const hands = await handsOn(page, 'touch');
  const session = await page.context().newCDPSession(page);
  await openTrainingSettings(page);
  await page.getByRole('switch', { name: 'CFOP stage splits' }).click();
  await page.keyboard.press('Escape');

  // Sends a touch with times of its own, in seconds as the protocol wants them. The gaps between
  // taps thus rest on these stamps and not on how fast the test runs.
  async function tap({ x, y }: { x: number; y: number }, atMs: number, heldMs = 10): Promise<void> {
    const [downAt, upAt] = [atMs / 1000, (atMs + heldMs) / 1000];
    await session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x, y }], timestamp: downAt });
    await session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp: upAt });
  }
  // The last split tap falls at 200 ms. A press 60 pixels lower stops the run just 50 ms after it,
  // while one on the same chip comes 400 ms after it, too late to be a bounce.
  for (const [solves, stop] of [
    { dy: 60, afterMs: 250 },
    { dy: 0, afterMs: 600 },
  ].entries()) {
    await hands.start();
    const [cross, f2l] = [
      await middleOf(page, '.stage-chip:nth-child(1)'),
      await middleOf(page, '.stage-chip:nth-child(2)'),
    ];
    const atMs = Date.now();
    // The second tap on each chip follows the first by 80 ms and must be swallowed. F2L at 120 ms
    // counts although it comes 40 ms after the bounce on Cross, since it lands in another place.
    for (const [point, afterMs] of [
      [cross, 0],
      [cross, 80],
      [f2l, 120],
      [f2l, 200],
    ] as const)
      await tap(point, atMs + afterMs);
    // Two times and a bare OLL prove that neither bounce was taken for a split of its own.
    await expect.poll(() => page.locator('.stage-chips').innerText()).toMatch(/^Cross [\d.]+\s+F2L [\d.]+\s+OLL$/);
    await seePhase(page, 'running');
    await tap({ ...f2l, y: f2l.y + stop.dy }, atMs + stop.afterMs);
    await seePhase(page, 'stopped');
    await seeSolves(page, solves + 1);
  }

  // The hand that starts bounces where the chips appear.
  await scramble(page).waitFor();
  await hands.down();
  await seePhase(page, 'ready');
  const startMs = Date.now();
  await hands.up(startMs);
  const cross = await middleOf(page, '.stage-chip:nth-child(1)');
  // Stamped 100 ms after the start, this one is ignored. The tap at 301 ms is the split, and the
  // exact 0.301 shows that the time is taken from the event and not from the moment it was
  // handled.
  await tap(cross, startMs + 100, 50);
  await tap(cross, startMs + 301);
  await expect.poll(() => page.locator('.stage-chips').innerText()).toMatch(/^Cross 0\.301\s+F2L\s+OLL$/);
});

test("the phone's Back belongs to the hand that stops, and leaves the app only after that", async () => {
  const page = await app.openEmpty(phone);
  let exits = 0;
  // Takes the place of the phone's app plugin. Each request to leave raises the counter, so the
  // test can tell how often the app wanted to exit.
  const system = { getInfo: () => ({}), getLaunchUrl: () => undefined, exitApp: () => ++exits };
  const simulated = await SimulatedPhone.under(page, { App: system });
  const hands = await handsOn(page, 'touch');
  await hands.start();
  // The finger that stops the run is still down when Back is pressed, and the second Back comes
  // along with its release. Both belong to the stop, so the counter must stay at zero.
  await hands.down();
  await simulated.pressBack(page);
  await Promise.all([hands.up(), simulated.pressBack(page)]);
  await seeSolves(page, 1);
  expect(exits).toBe(0);
  await simulated.pressBack(page);
  await expect.poll(() => exits).toBe(1);
});

test('a hand that bounces right after the start stops nothing, though it stays down; the next press does', async () => {
  const page = await app.open(phone);
  const [touch, keys] = [await handsOn(page, 'touch'), await handsOn(page, 'keyboard')];
  // Both ways round: touch bounces and a key stops, then the keys bounce and a touch stops.
  for (const [done, [hands, others]] of [[touch, keys] as const, [keys, touch] as const].entries()) {
    await scramble(page).waitFor();
    await hands.down();
    await seePhase(page, 'ready');
    const startMs = Date.now();
    await hands.up(startMs);
    // The bounce lands 100 ms after the release and is held, so the other hand has to stop the run
    // while this one is still down.
    await hands.down(startMs + 100);
    await seeStoppable(page);
    await others.down();
    await seePhase(page, 'stopped');
    // Both hands are lifted before the solve is looked for, so that the next round starts with
    // nothing held.
    await Promise.all([hands.up(), others.up()]);
    await seeSolves(page, done + 1);
  }
});

test('a stop that bounces begins no new attempt, and a finger that slips when ready or during a run deletes nothing', async () => {
  const page = await app.open(phone);
  const [touch, keys] = [await handsOn(page, 'touch'), await handsOn(page, 'keyboard')];
  for (const [done, hands] of [touch, keys].entries()) {
    const promise = `a stop by ${hands === touch ? 'touch' : 'keyboard'} that bounces`;
    await hands.start();
    // The second press follows the stop at once and stays down. The class is read before the hand
    // is lifted, as a press taken for a new attempt would show in the readout by then.
    await Promise.all([hands.down(), hands.up(), hands.down()]);
    expect(await readout(page).getAttribute('class'), promise).toContain('stopped');
    await hands.up();
    await seeSolves(page, done + 1, promise);
  }
  // The first slide happens on a ready timer and starts no run, the second while the keyboard
  // starts one. Two solves stand from above and one is added, so 3 also proves that neither slide
  // removed any.
  await touch.slide(0, 100, () => seePhase(page, 'ready'));
  await touch.slide(0, 100, () => keys.start());
  await keys.stop();
  await seeSolves(page, 3, 'a finger that slips');
});

test('however late a busy page hears them, a control takes no tap of the hand that stopped, and the next one at once', async () => {
  const page = await app.open(phone);
  const hands = await handsOn(page, 'touch');
  const session = await page.context().newCDPSession(page);
  const [settings, event] = [
    await middleOf(page, '.timer-toolbar-icon'),
    await middleOf(page, '.event-picker-trigger'),
  ];
  // Both events are sent without waiting for an answer in between, and their stamps may lie in the
  // past, as they do for a page that hears them late.
  const tap = (point: typeof settings, atMs: number) =>
    Promise.all([
      session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [point], timestamp: atMs / 1000 }),
      session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp: (atMs + 10) / 1000 }),
    ]);

  await hands.start();
  const stopMs = Date.now();
  await tap(settings, stopMs);
  await seeRestOver(page);
  // By the clock the rest is over, but the stamp says 200 ms after the stop, so the tap still
  // belongs to the stopping hand and must not open the settings.
  await tap(settings, stopMs + 200);
  await seeSolves(page, 1);

  await hands.start();
  const seenMs = Date.now();
  // The run has to be older than 600 ms, because the stop below is stamped 450 ms back. Otherwise
  // it would fall at or before the start.
  await expect.poll(() => Date.now() - seenMs).toBeGreaterThan(600);
  // Blocks the page for 100 ms from a timeout, so the evaluation itself returns and the two taps
  // can pile up behind the loop.
  const busy = 'setTimeout(() => { const end = performance.now() + 100; while (performance.now() < end); })';
  const heardMs = Date.now();
  // Heard almost together, the taps are 400 ms apart by their stamps. The first stops the run and
  // does nothing else, the second must open the event picker.
  await Promise.all([
    session.send('Runtime.evaluate', { expression: busy }),
    tap(settings, heardMs - 450),
    tap(event, heardMs - 50),
  ]);
  await page.locator('[role=listbox], [role=menu]').first().waitFor();
  expect(await page.locator('.settings-dialog').count()).toBe(0);
});

test('a run keeps the screen when the window gets too narrow for the history beside it', async () => {
  const page = await app.open(desk);
  const keys = await handsOn(page, 'keyboard');
  await rail(page).click();
  await page.locator('.history-view').waitFor();
  await keys.start();
  // The history is open beside the timer when the window shrinks from 1280 to 700 pixels. It has
  // to give way while the run goes on.
  await page.setViewportSize({ width: 700, height: 800 });
  await page.locator('.history-view').waitFor({ state: 'detached' });
  await keys.stop();
  await seeSolves(page, 1);
});

/**
 * A module served in place of the real one. Its view throws when it is asked for, and its start
 * covers the summarizer's method with one that throws. Deleting that property, which is what mend
 * does, lets an inherited method show through again.
 */
const brokenSubject = `export const subject = {
  places: { views() { throw new Error('broken view'); } },
  start({ summarizer }) {
    summarizer.summarize = () => { throw new Error('broken figures'); };
    window.mend = () => delete summarizer.summarize;
    return () => {};
  },
};`;

test('pieces that fail in mid-solve leave a timer that stops and stores, and can be tried again', async () => {
  const page = await app.openEmpty(desk);
  const keys = await handsOn(page, 'keyboard');
  // The answer is held back until the timer runs, so the broken code arrives in the middle of a
  // solve. The route must stand before the reload that makes the page ask for the module anew.
  await page.route('**/history-subject-*.js', async (route) => {
    await seePhase(page, 'running');
    await route.fulfill({ contentType: 'text/javascript', body: brokenSubject });
  });
  await page.reload();
  await scramble(page).waitFor();
  await rail(page).click();
  await seeNotice(page, 'That did not work.', keys.start);
  await keys.stop();
  const notice = page.getByRole('alert').filter({ hasText: 'That did not work.' });
  await notice.waitFor();
  // Mending comes before the retry, since the same figures would fail again otherwise.
  await page.evaluate('window.mend()');
  await notice.getByRole('button', { name: 'Try again' }).click();
  await seeSolves(page, 1);
  // A reopened app shows what was stored, so this tells a saved solve from one that was merely on
  // the screen.
  const again = await app.reopen(page);
  await expect.poll(() => rail(again).innerText()).toContain('1/1');
});

test('a history whose code never arrives leaves a way back to the timer', async () => {
  const page = await app.openEmpty(phone);
  const hands = await handsOn(page, 'touch');
  // A handler that neither answers nor aborts leaves the request pending, which is a different
  // case from a failed load.
  await page.route('**/history-subject-*.js', () => {});
  await page.reload();
  await rail(page).tap();
  // Opening and closing the settings is the way back to the timer while the history is still
  // waiting for its code.
  await page.getByRole('button', { name: 'Settings' }).tap();
  await page.getByRole('button', { name: 'Close' }).tap();
  await hands.start();
  await hands.stop();
  await seeSolves(page, 1);
});
