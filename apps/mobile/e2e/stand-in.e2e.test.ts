/*
 * Checks the setup that the app is tested in: a failure can be ordered for its API requests, and
 * the site answers on another port than the app.
 */
import { expect, test } from 'vitest';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

test('the built app has the stand-in beside it, and its site on another origin', async () => {
  const page = await app.open();
  const status = () => page.evaluate(async () => (await fetch('/v1/wca/scrambles/random?event=skewb&count=1')).status);
  app.switches.fail('/v1/wca', 503, 1);
  // One failure was ordered, so the first request gets 503 and the second 200.
  expect([await status(), await status()]).toEqual([503, 200]);

  const port = await page.locator('meta[name="site-port"]').getAttribute('content');
  expect(port).not.toBe(new URL(page.url()).port);
  await page.goto(`http://localhost:${port}/account`);
  expect(await page.title()).toContain('stand-in');
});
