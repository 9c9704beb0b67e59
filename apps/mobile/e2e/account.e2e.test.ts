/*
 * Drives the built app in a browser through signing in and out, the framed Tools and Me pages, and
 * the timer beside them. A simulated phone supplies what an installed app has, such as a keychain,
 * a Back button and launch links, and its keychain outlives `app.reopen`, which plays the restart.
 * The switches of the shared app make single server paths stall, hold or fail until they are
 * reset. Tests wait for a frame to show its place before they reach into it, as its `Frame` object
 * must exist by then.
 */
import { faceletCubeFromScramble } from '@tavrinel/client/puzzles/cube/facelet-cube.ts';
import type { Frame, Page } from 'playwright';
import { expect, test } from 'vitest';
import { openSettings } from '../../../tools/screens/data-settings.ts';
import { handsOn, scramble, seePhase, seeRestOver } from '../../../tools/screens/hands.ts';
import { chooseOfficialSource } from '../../../tools/screens/official-screens.ts';
import { seeNotice } from '../../../tools/screens/passing.ts';
import { emit, openAccountSettings, SimulatedPhone, signIn } from '../../../tools/screens/phone-bridge.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

const SESSION = 'tavrinel_mobile_session';
/**
 * For outcomes that hang on a restart or a server answer, which may outlast the one second that
 * `expect.poll` allows by default.
 */
const patiently = { timeout: 10_000 };
const open = () => app.open({ hasTouch: true });
const openEmpty = () => app.openEmpty({ hasTouch: true });
const button = (page: Page | Frame, name: string) => page.getByRole('button', { name, exact: true });
const tab = (page: Page, name: string) => page.getByRole('navigation').getByRole('button', { name, exact: true });
const currentTab = (page: Page) => page.locator('.primary-nav [aria-current]').innerText();
const framed = (page: Page, surface: string) => page.frameLocator(`iframe[name="tavrinel-mobile-${surface}"]`);
/**
 * Unlike `framed`, which looks the frame up anew at each use and waits for it, this takes the
 * frame as it is now. It is needed to run code inside the frame, and the frame must already be
 * attached.
 */
const frameOf = (page: Page, surface: string) => page.frame(`tavrinel-mobile-${surface}`)!;
/**
 * The framed page shows its path and a number, as in `/ · 0`. One page further makes it `/ · 1`,
 * and Back returns it to 0, so the text also tells whether a frame kept its history.
 */
const seePlace = (page: Page, surface: string, text: string) =>
  framed(page, surface).getByText(text, { exact: true }).waitFor();
/**
 * The messages are posted by code running inside `from`, so the app receives them with that frame
 * as source and with its real origin. They arrive in the order of the list.
 */
const say = (from: Frame, messages: unknown[]) =>
  from.evaluate((all) => {
    for (const message of all) top!.postMessage(message, '*');
  }, messages);

test('signing in lasts through a restart, even while the server is silent, and signing out ends it everywhere', async () => {
  let page = await openEmpty();
  const phone = await signIn(page);
  // The device has to be registered before the restart; otherwise the count of 0 after signing out
  // would prove nothing.
  await expect.poll(() => [...app.standIn.pushDevices.values()], patiently).toMatchObject([{ uid: 1 }]);
  await tab(page, 'Me').click();
  await framed(page, 'account').getByText('Made-up Solver').waitFor();

  // Both paths stay without a normal answer through the restart and the signing out, so the name
  // shown below cannot depend on them.
  app.switches.stall('/v1/auth/me');
  app.switches.hold('/v1/notifications/push/config');
  page = await app.reopen(page);
  await openAccountSettings(page);
  expect(await page.locator('.account-name').innerText()).toMatch(/Signed in as: Made-up Solver.* · 2099MADE01/);
  await button(page, 'Sign out of this app').click();
  await button(page, 'Sign in').waitFor();
  // Checked before the switches are reset: the session leaves the phone without waiting for the
  // server.
  expect(phone.keychain.has(SESSION)).toBe(false);
  app.switches.reset();
  // Only now can the server be reached as usual, and the push registration has to disappear there
  // too.
  await expect.poll(() => app.standIn.pushDevices.size, patiently).toBe(0);

  page = await app.reopen(page);
  await tab(page, 'Me').click();
  await seePlace(page, 'account', '/account · 0');
  await framed(page, 'account').getByRole('button', { name: 'Sign in' }).waitFor();
  // The whole keychain must be empty, not just the session entry, so nothing kept for finishing
  // the sign-out may stay behind.
  await expect.poll(() => [...phone.keychain], patiently).toEqual([]);
});

test('the Me page signs in, by a link that launches the app; a token near its end is renewed; a refused one is dropped', async () => {
  let page = await openEmpty();
  const phone = await SimulatedPhone.under(page);
  await tab(page, 'Me').click();
  await seePlace(page, 'account', '/account · 0');
  // The link that ends the sign-in is kept as the launch link, so the app meets it at its next
  // start and not while it is running.
  phone.launchUrl = await phone.visitSignInPage(() => button(frameOf(page, 'account'), 'Sign in').click());
  page = await app.reopen(page);
  await expect.poll(() => phone.keychain.get(SESSION), patiently).toContain('2099MADE01');
  // Without this, the later restarts would be launched by the same sign-in link again.
  phone.launchUrl = undefined;

  const first = phone.keychain.get(SESSION);
  // The page's clock jumps 61 days ahead, which brings the stored token near its end. The next
  // start must then replace it, seen as a changed keychain entry for the same person.
  await page.context().clock.setSystemTime(Date.now() + 61 * 24 * 3_600_000);
  // A 503 from this path must leave the session alone; the 401 set further down, on the same path,
  // must end it.
  app.switches.fail('/v1/scramble/optimal-solve', 503);
  page = await app.reopen(page);
  await expect.poll(() => phone.keychain.get(SESSION), patiently).not.toBe(first);
  expect(phone.keychain.get(SESSION)).toContain('2099MADE01');

  app.switches.reset();
  app.switches.fail('/v1/scramble/optimal-solve', 401);
  page = await app.reopen(page);
  await expect.poll(() => phone.keychain.has(SESSION), patiently).toBe(false);
  // Losing the session must not cost the timer its scramble.
  await scramble(page).waitFor();
});

// No simulated phone is set up here, so the app has no native side to sign in with.
test('in a plain browser signing in fails, and says so', async () => {
  const page = await open();
  await openAccountSettings(page);
  await button(page, 'Sign in').click();
  await page.getByRole('alert').getByText('Account sign-in is temporarily unavailable. Try again.').waitFor();
});

test('Tools keeps its place, follows Back and the menu, and comes back from a spell offline', async () => {
  const page = await openEmpty();
  const phone = await SimulatedPhone.under(page);
  await tab(page, 'Tools').click();
  await seePlace(page, 'tools', '/ · 0');
  await button(frameOf(page, 'tools'), 'One page further').click();
  await phone.setOnline(page, false);
  await page.getByRole('region', { name: 'Tools' }).getByText('Offline').waitFor();
  // Me is opened for the first time while offline, so it has nothing to show yet and must load by
  // itself once the connection returns.
  await tab(page, 'Me').click();
  await page.getByRole('region', { name: 'Me' }).getByText('Offline').waitFor();
  await phone.setOnline(page, true);
  await seePlace(page, 'account', '/account · 0');

  await tab(page, 'Tools').click();
  // Still 1 after the offline spell and the change of tab: the frame was kept, as a fresh load
  // would show 0.
  await seePlace(page, 'tools', '/ · 1');
  await phone.pressBack(page);
  await seePlace(page, 'tools', '/ · 0');
  // Each attempt of the poll presses Back once more, until the app has left Tools for the timer.
  await expect.poll(() => phone.pressBack(page).then(() => currentTab(page))).toBe('Timer');

  await page.getByRole('button', { name: /^More/ }).click();
  await page.getByRole('menuitem', { name: 'Scramble marks' }).click();
  await seePlace(page, 'tools', '/timer/marks · 0');
});

test('without a connection Tools gives the timer back, and it opens once there is one', async () => {
  const page = await open();
  await scramble(page).waitFor();
  // Without a simulated phone the browser context itself is cut off, so real requests fail.
  await page.context().setOffline(true);
  await tab(page, 'Tools').click();
  await expect.poll(() => currentTab(page)).toBe('Timer');
  // A complete run while offline shows that the timer is usable again, not merely marked as the
  // current tab.
  const hands = await handsOn(page, 'touch');
  await hands.start();
  await hands.stop();
  await page.context().setOffline(false);
  await tab(page, 'Tools').click();
  await seePlace(page, 'tools', '/ · 0');
});

test('in the installed app a letter goes to the system, and full screen lasts until Back', async () => {
  const page = await openEmpty();
  const phone = await SimulatedPhone.under(page);
  await tab(page, 'Tools').click();
  await seePlace(page, 'tools', '/ · 0');
  // Not awaited here, as it settles only when the message below makes the page navigate. The
  // listener has to be in place before that message is sent.
  const leaving = page.evaluate(
    () => new Promise((see) => navigation.addEventListener('navigate', (event) => see(event.destination.url))),
  );
  const href = 'mailto:team@example.org';
  await say(frameOf(page, 'tools'), [{ type: 'tavrinel:mobile:external', surface: 'tools', href }]);
  // The letter must leave as a navigation of the page itself; the empty list shows that the
  // phone's browser was not opened for it.
  expect([await leaving, phone.browsed]).toEqual([href, []]);

  await tab(page, 'Timer').click();
  await page.getByRole('button', { name: /^More/ }).click();
  await page.getByRole('menuitem', { name: 'Fullscreen' }).click();
  const isFull = () => page.locator('.app-shell--timer-fullscreen').count();
  await expect.poll(isFull).toBe(1);
  // Two animation frames let any drawing still under way finish, so the second check tells a
  // lasting full screen from one that only flashes up.
  await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))));
  expect(await isFull()).toBe(1);
  await phone.pressBack(page);
  await expect.poll(isFull).toBe(0);
});

test('a signed-in solver marks an official scramble, whose links lead into Tools; both switches count', async () => {
  const page = await openEmpty();
  const phone = await signIn(page);
  await chooseOfficialSource(page);
  await page.getByRole('link', { name: /^View this competition: / }).click();
  await framed(page, 'tools').getByText('/scramble/gen?comp=Madeup').waitFor();
  await tab(page, 'Timer').click();

  const hands = await handsOn(page, 'keyboard');
  await hands.start();
  await hands.stop();
  // Goes back from the new scramble to the one just solved, whose chip should now carry the mark.
  await page.keyboard.press('ArrowLeft');
  await page.locator('.scramble-marks-chip[data-marked]').click();
  await page.getByRole('link', { name: 'Made-up Solver' }).click();
  await seePlace(page, 'tools', '/wca/persons/2099MADE01 · 0');

  await tab(page, 'Timer').click();
  await openSettings(page, 'scramble', /^Scrambles$/);
  await page.locator('[data-setting-id="settings.scramble.auto-mark-wca"]').getByRole('switch').click();
  // The wait is set up before the click, so a quick request cannot be missed. The lookahead turns
  // down an address with `optimal` anywhere after `scrambles/random`, so only a request for plain
  // scrambles counts.
  const plain = page.waitForRequest((request) => /scrambles\/random(?!.*optimal)/.test(request.url()));
  await page.getByRole('switch', { name: 'Optimal scramble', checked: true }).click();
  await plain;
  await phone.pressBack(page);
  // The dialog must be gone before the tab beneath it is clicked.
  await page.locator('.settings-dialog').waitFor({ state: 'detached' });
  await tab(page, 'Timer').click();
  // Listening starts before the run, as the marks may be written as soon as it stops.
  const written = page.waitForRequest((request) => request.url().endsWith('/v1/scramble-marks'));
  await hands.start();
  await hands.stop();
  expect((await written).method()).toBe('PATCH');
});

test('optimal scrambles come from the server; a silent one is done without, a refusing one signs out', async () => {
  const OPTIMAL = '/v1/scramble/optimal-solve';
  const page = await open();
  const solved: string[] = [];
  // A scramble joins the list when its answer comes, not when its request goes out, so unanswered
  // requests are not counted.
  page.on('response', (response) => {
    if (response.url().endsWith(OPTIMAL)) solved.push(response.request().postDataJSON().scrambles[0]);
  });
  app.switches.stall(OPTIMAL);
  const phone = await signIn(page);
  await page.getByText('non-optimal').waitFor();
  const hands = await handsOn(page, 'touch');
  await hands.start();
  await hands.stop();
  await page.getByText('non-optimal').waitFor();
  const plain = await scramble(page).innerText();

  app.switches.reset();
  await expect.poll(() => solved.length, patiently).toBe(3);
  // The late answers must not exchange the scramble that the solver already has in front of them.
  expect(await scramble(page).innerText()).toBe(plain);
  // Takes the focus off whatever was last used, so that the arrow key is not spent on that
  // control.
  await page.evaluate(() => (document.activeElement as HTMLElement).blur());
  await page.keyboard.press('ArrowRight');
  // The filter makes the locator wait until the shown scramble no longer carries the `non-optimal`
  // label.
  const shown = await scramble(page).filter({ hasNotText: 'non-optimal' }).innerText();
  // An optimal scramble has other moves than the one sent to the server, so the cubes they lead to
  // are compared, not the texts.
  expect(faceletCubeFromScramble(3, shown)).toEqual(faceletCubeFromScramble(3, solved[0]));

  // The fourth answer must be in before the path starts to refuse; otherwise the 401 could hit
  // that request instead of the one after the key press.
  await expect.poll(() => solved.length, patiently).toBe(4);
  app.switches.fail(OPTIMAL, 401);
  await page.keyboard.press('ArrowRight');
  await expect.poll(() => phone.keychain.has(SESSION), patiently).toBe(false);
  await scramble(page).waitFor();
  await openAccountSettings(page);
  await button(page, 'Sign in').waitFor();
});

test('only the right frame of the right origin is heard', async () => {
  const page = await openEmpty();
  const phone = await signIn(page);
  await tab(page, 'Me').click();
  await framed(page, 'account').getByText('Made-up Solver').waitFor();
  await tab(page, 'Tools').click();
  await seePlace(page, 'tools', '/ · 0');
  const [tools, me] = [frameOf(page, 'tools'), frameOf(page, 'account')];
  // Signing in may have opened pages of its own. Emptying the same array lets the checks below
  // compare everything opened from here on.
  phone.browsed.length = 0;

  // Messages claim to come from the account page unless `fields` says otherwise, so the senders
  // below differ from an honest one only in their frame or origin.
  const message = (type: string, fields = {}) => ({ type: `tavrinel:mobile:${type}`, surface: 'account', ...fields });
  const link = message('account-manage', { provider: 'apple', intent: 'link', expectedUid: 1, requestId: 'request-1' });
  const outside = message('external', { href: 'https://example.org/' });
  const powerful = [link, outside, message('auth-request', { provider: null }), message('auth-clear')];
  // Well-formed messages from the wrong senders: the app's own page, then the Tools frame speaking
  // as the account page. Neither may open a page or clear the session.
  await say(page.mainFrame(), powerful);
  await say(tools, powerful);
  // Here the frame is right but the contents are not: values that are no message, a script
  // address, and a sign-in request without its provider.
  await say(me, [null, 7, [], message('external', { href: 'javascript:1' }), message('auth-request')]);
  // The first names user 2 while user 1 is signed in; the second calls an address on the frame's
  // own origin external.
  const refused = [{ ...link, expectedUid: 2 }, message('external', { href: `${new URL(me.url()).origin}/music` })];
  await seeNotice(page, 'That did not work.', () => say(me, refused));
  // Sent last on purpose: once its page is open and is the only one in the list, the messages
  // before it have opened nothing.
  await say(me, [link]);
  await expect.poll(() => phone.browsed).toEqual([`${me.url()}?view=signin&link_provider=apple&expected_uid=1`]);

  // The frame keeps its name but now holds a page of the app's own origin, so only the origin
  // check can tell the difference.
  await me.goto(new URL('/v1/elsewhere', page.url()).href);
  await say(me, powerful);
  // A permitted link from Tools marks the end: if it directly follows the account link in the
  // list, the messages from the moved frame opened nothing.
  await say(tools, [{ ...outside, surface: 'tools', href: 'https://example.org/last' }]);
  await expect.poll(() => phone.browsed.slice(1)).toEqual(['https://example.org/last']);
  // `auth-clear` was sent three times from wrong places, and the session is still there.
  expect(phone.keychain.has(SESSION)).toBe(true);
});

test('the Tools page borrows Bluetooth until it leaves the screen', async () => {
  const page = await openEmpty();
  const device = { deviceId: 'AA:BB:CC:DD:EE:FF', name: 'Cube' };
  // The scan reports its one device at once, so the picker has a `Cube` to offer without a real
  // radio.
  const requestLEScan = (_options: unknown, phone: Page) => emit(phone, 'onScanResult', { device });
  const BluetoothLe = { initialize() {}, disconnect() {}, stopLEScan() {}, requestLEScan };
  await SimulatedPhone.under(page, { BluetoothLe });
  await tab(page, 'Tools').click();
  await seePlace(page, 'tools', '/ · 0');
  // A handle, not a copy: the array stays in the frame and goes on filling, and each `jsonValue`
  // below reads it as it is then.
  const heard = await frameOf(page, 'tools').evaluateHandle(() => {
    const { port1, port2 } = new MessageChannel();
    const messages: unknown[] = [];
    const pickerLabels = { availableDevices: '', cancel: '', noDeviceFound: '', scanning: '' };
    port1.onmessage = ({ data }) => messages.push(data);
    // Posted before the other port is handed over; the channel keeps the message until the app
    // starts to listen on its end.
    port1.postMessage({ id: 1, op: 'pick', options: { namePrefix: 'C', captureManufacturerData: true, pickerLabels } });
    parent.postMessage({ type: 'tavrinel:mobile:ble-open' }, '*', [port2]);
    return messages;
  });
  await page.getByRole('button', { name: 'Cube' }).click();
  await expect.poll(() => heard.jsonValue(), patiently).toMatchObject([{ id: 1, ok: true, value: { name: 'Cube' } }]);
  await tab(page, 'Timer').click();
  await expect.poll(() => heard.jsonValue()).toContainEqual({ event: 'closed' });
});

test('a hand that lands on the bar stops the run and goes nowhere; after the bar the space bar starts one', async () => {
  const page = await open();
  // Measured before the run, while the bar is certainly on screen.
  const { x, y } = (await tab(page, 'Tools').boundingBox())!;
  // Leaves the focus on a button of the bar, where the space bar would normally press that button.
  // It has to start the run instead.
  await tab(page, 'Timer').click();
  await (await handsOn(page, 'keyboard')).start();
  // 20 pixels inside the Tools button: the touch must end the run without opening Tools.
  await page.touchscreen.tap(x + 20, y + 20);
  await seePhase(page, 'stopped');
  // Waiting out the rest shows that the touch does not change the tab belatedly either.
  await seeRestOver(page);
  expect(await currentTab(page)).toBe('Timer');
});
