import { afterAll, beforeAll, expect, test } from 'vitest';
import { type BuiltApp, startBuiltApp } from './built-app.ts';

let app: BuiltApp;
beforeAll(async () => {
  app = await startBuiltApp();
});
afterAll(() => app.close());

test('the picture of the scramble follows the orientation, and goes when it is switched off', async () => {
  const page = await app.open({ viewport: { width: 1280, height: 800 }, locale: 'en-GB' });
  const picture = page.locator('[aria-label="Cube state after this scramble"] svg');
  const whiteOnTop = await picture.innerHTML();

  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('button', { name: 'Scrambles' }).click();
  await page.getByRole('button', { name: /^Pre-scramble/ }).click();
  await page.getByText('(DF) z2').click();
  await expect.poll(() => picture.innerHTML(), { timeout: 10_000 }).not.toBe(whiteOnTop);

  await page.getByRole('button', { name: 'Appearance' }).click();
  await page.getByRole('switch', { name: 'Scramble image' }).click();
  await picture.waitFor({ state: 'detached' });
  expect(await page.getByRole('switch', { name: '3D cube' }).isDisabled()).toBe(true);
  expect(app.errors).toEqual([]);
});
