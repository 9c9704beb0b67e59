import type { Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type BuiltApp, startBuiltApp } from './built-app.ts';

let app: BuiltApp;
beforeAll(async () => {
  app = await startBuiltApp();
});
afterAll(() => app.close());

const readout = (page: Page) => page.locator('.timer-display');
const scramble = (page: Page) => page.locator('.scramble-text');
const rail = (page: Page) => page.locator('.shell-stat-rail');

async function solveByKey(page: Page, ms: number) {
  await page.keyboard.down('Space');
  await readout(page).and(page.locator('.ready')).waitFor();
  await page.keyboard.up('Space');
  await page.waitForTimeout(ms);
  await page.keyboard.press('Space');
}

test('by keyboard: solve, penalise, delete, take it back, and find it after a restart', async () => {
  const page = await app.open({ viewport: { width: 1280, height: 800 }, locale: 'en-GB' });
  await scramble(page).waitFor();
  const first = await scramble(page).innerText();
  expect(first.split(/\s+/).length).toBeGreaterThan(10);

  await solveByKey(page, 150);
  await expect.poll(() => rail(page).innerText()).toContain('1/1');
  await expect.poll(() => scramble(page).innerText()).not.toBe(first);

  await page.keyboard.press('Digit2');
  await expect.poll(() => readout(page).innerText()).toMatch(/^2\.\d{3}\+$/);

  await page.keyboard.press('KeyZ');
  await page.getByRole('button', { name: 'Undo' }).click();
  await expect.poll(() => rail(page).innerText()).toContain('1/1');

  await page.reload();
  await expect.poll(() => rail(page).innerText()).toContain('1/1');
  await expect.poll(() => rail(page).innerText()).toMatch(/2\.\d\d/);
  expect(app.errors).toEqual([]);
});

test('by touch on a phone, in Chinese', async () => {
  const page = await app.open({ viewport: { width: 390, height: 844 }, hasTouch: true, locale: 'zh-CN' });
  await scramble(page).waitFor();
  const session = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchEnd') =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [{ x: 195, y: 600 }] });

  await touch('touchStart');
  await readout(page).and(page.locator('.ready')).waitFor();
  await touch('touchEnd');
  await readout(page).and(page.locator('.running')).waitFor();
  await touch('touchStart');
  await touch('touchEnd');
  await expect.poll(() => rail(page).innerText()).toContain('1/1');
  expect(await page.evaluate(() => document.documentElement.lang)).toBe('zh-Hans');
  expect(app.errors).toEqual([]);
});

test('with timing switched off, a tap brings the next scramble', async () => {
  const page = await app.open({ viewport: { width: 390, height: 844 }, hasTouch: true, locale: 'en-GB' });
  await scramble(page).waitFor();
  const first = await scramble(page).innerText();
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('switch', { name: 'Timing mode' }).click();
  await page.getByRole('button', { name: 'Close' }).click();
  await page.touchscreen.tap(195, 650);
  await expect.poll(() => scramble(page).innerText()).not.toBe(first);
  expect(app.errors).toEqual([]);
});
