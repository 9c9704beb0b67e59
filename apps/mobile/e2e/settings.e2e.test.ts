/*
 * Changes settings through the screens as a user would and checks that they hold after a restart,
 * that menus and larger screens load in time, and that the screens are free of barriers. Several
 * tests stand between the page and its scripts, delaying, failing or cutting off requests, to fix
 * the moment at which a part arrives. Rules meant for a restart are set on the browser context
 * before reopening, so that they cover the new page from its first request.
 */
import { expect, test } from 'vitest';
import { barriers } from '../../../tools/barriers.ts';
import { handsOn, scramble } from '../../../tools/screens/hands.ts';
import { fromHistory } from '../../../tools/screens/history-screens.ts';
import { seeNotice } from '../../../tools/screens/passing.ts';
import { openHistory, storeSampleHistory } from '../../../tools/screens/sample-history.ts';
import { seePicture } from '../../../tools/screens/timer-screens.ts';
import { appForTests, holdBack } from './app-for-tests.ts';

const app = appForTests();

test('settings show what is typed, and outlast a restart', async () => {
  const page = await app.open({ viewport: { width: 1280, height: 800 } });
  await page.getByRole('button', { name: 'Settings', exact: true }).click();
  const hold = page.getByRole('spinbutton', { name: 'Hold threshold (ms)' });
  await hold.clear();
  // Typed key by key, the field passes through 3 and 30, which must not be corrected before the
  // number is complete.
  await hold.pressSequentially('300');
  expect(await hold.inputValue()).toBe('300');
  await page.getByRole('button', { name: 'Appearance' }).click();
  const region = '.ranking-settings input';
  await page.locator(region).fill('Chile');
  await page.keyboard.press('Escape'); // closes the list of countries
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Settings', exact: true }).click();
  await page.getByRole('button', { name: 'Appearance' }).click();
  await expect.poll(() => page.locator(region).inputValue()).toBe('Chile');
  await page.getByRole('combobox', { name: 'Theme' }).selectOption('dark');
  await page.getByRole('combobox', { name: 'Language' }).selectOption('zh');
  // Once this matches, the language has changed, and the buttons below have to be found by their
  // Chinese names.
  await page.locator('html[lang="zh-Hans"][data-theme="dark"]').waitFor();

  await page.getByRole('button', { name: '训练' }).click();
  const target = '[data-setting-id="settings.training.target-time"] input';
  // Entered as 9.5 seconds, the target is shown as 0:09.50 when the settings are opened again.
  await page.locator(target).fill('9.5');
  await page.keyboard.press('Escape');
  // Opened anew, they show what is stored, and a page that closes earlier would take the change with it.
  await page.getByRole('button', { name: '设置', exact: true }).click();
  await page.getByRole('button', { name: '训练' }).click();
  await expect.poll(() => page.locator(target).inputValue()).toBe('0:09.50');

  const again = await app.reopen(page);
  await again.getByRole('button', { name: '设置', exact: true }).click();
  expect(await again.getByRole('spinbutton').inputValue()).toBe('300');
  await again.getByRole('button', { name: '训练' }).click();
  expect(await again.locator(target).inputValue()).toBe('0:09.50');
  expect(await again.locator('html').getAttribute('data-theme')).toBe('dark');

  // The theme holds from the first paint on, before any screen is there.
  await again.route(/app-.*js$/, () => {});
  // The app's script is neither answered nor refused, so the page never finishes loading; waiting
  // for more than the commit would hang.
  await again.reload({ waitUntil: 'commit' });
  await again.locator('html[data-theme="dark"] .loading-screen').waitFor();
});

test('a menu on its way opens as it arrives, and gives way to the timer; one that fails says so, and is fetched again', async () => {
  const page = await app.open();
  const failing = /more-menu-list-.*js$/;
  // Gives back a function that lets the script through. Until it is called, the menu of sources
  // stays on its way.
  const arrive = await holdBack(page.context(), /scramble-source-menu-.*js$/);
  await page.context().route(failing, (route) => route.abort('internetdisconnected'));
  const later = await app.reopen(page);
  const hands = await handsOn(later, 'mouse');
  await scramble(later).waitFor();

  const more = later.getByRole('button', { name: 'More', exact: true });
  await seeNotice(later, 'That did not work.', () => more.click());
  expect(await more.getAttribute('aria-expanded')).toBe('false');
  // With the route gone, the same button must fetch the script again and not hold on to the
  // failure.
  await later.context().unroute(failing);
  await more.click();
  await later.getByRole('menu').waitFor();
  await later.keyboard.press('Escape');

  const sources = later.getByRole('button', { name: /^Scramble source/ });
  await sources.click();
  // A solve begun while the menu is still on its way must cancel it: the button reports closed
  // again, and needs a new click.
  await hands.start();
  await hands.stop();
  expect(await sources.getAttribute('aria-expanded')).toBe('false');
  await sources.click();
  arrive();
  // It is not enough that the menu opens late: the current choice must be selected and have the
  // focus, so that arrow keys work from there.
  await later
    .getByRole('option', { name: 'Random state', selected: true, exact: true })
    .and(later.locator(':focus'))
    .waitFor();
});

test('the larger screens are there before their first press', async () => {
  const page = await app.open();
  // With the page's clock under the test's control, the rests between the screens need not be
  // waited for.
  await page.clock.install();
  await seePicture(page);
  // They come one by one, each after a rest.
  let isLastThere = false;
  page.on('response', (response) => {
    // Once true it stays true, whatever is fetched afterwards.
    isLastThere ||= /general-solver-modal-.*js$/.test(response.url());
  });
  // Each poll moves the clock on by two seconds and then looks whether the last script has come.
  const afterRest = async () => {
    await page.clock.fastForward(2000);
    return isLastThere;
  };
  await expect.poll(afterRest).toBe(true);
  // Offline, the settings can open only from what has already been loaded.
  await page.context().setOffline(true);
  await page.getByRole('button', { name: 'Settings', exact: true }).click();
  await page.getByRole('spinbutton', { name: 'Hold threshold (ms)' }).waitFor();
});

test.each([
  { width: 390, height: 844, colorScheme: 'light', locale: 'en-GB' },
  { width: 1280, height: 800, colorScheme: 'dark', locale: 'zh-CN' },
] as const)(
  'no screen has barriers at $width px, $colorScheme, $locale',
  async ({ colorScheme, locale, ...viewport }) => {
    const page = await app.open({ viewport, colorScheme, locale, reducedMotion: 'reduce' });
    await scramble(page).waitFor();
    const found: Record<string, string[]> = {};
    // Gathers what is found under the name of the screen and goes on, so that one run reports all
    // screens with barriers, not just the first.
    const check = async (screen: string) => {
      const seen = await barriers(page);
      if (seen.length > 0) found[screen] = seen;
    };

    await check('timer');
    await page.locator('.event-picker-trigger').click();
    await check('events');
    await page.keyboard.press('Escape');
    await page.locator('.scramble-source-select button').click();
    await check('sources');
    await page.keyboard.press('Escape');
    await page.getByRole('button', { name: /^(More|更多)/ }).click();
    await check('more');
    await page.getByRole('menuitem', { name: /Manual entry|手动录入/ }).click();
    await page.getByRole('dialog').waitFor();
    await check('manual entry');
    await page.keyboard.press('Escape');

    await page.getByRole('button', { name: /^(Settings|设置)$/ }).click();
    const category = page.locator('.settings-category select');
    await page.getByRole('dialog').waitFor();
    // The categories are read from the page, so a new one is checked without a change here.
    // Choosing by index works in both languages, and force skips the check that the select can be
    // operated.
    for (const [index, name] of (await category.locator('option').allTextContents()).entries()) {
      await category.selectOption({ index }, { force: true });
      await check(name);
    }

    await storeSampleHistory(page);
    for (const [name, open] of Object.entries(fromHistory)) {
      // Every screen starts from a freshly opened history, so what one leaves open does not count
      // towards the next.
      await openHistory(page);
      await open(page);
      await check(name);
      // Closes what is open over the history; on a phone the history itself, if nothing is.
      await page.keyboard.press('Escape');
      const close = page.locator('.app-titlebar-close');
      if (await close.isVisible()) await close.click();
    }
    expect(found).toEqual({});
  },
);
