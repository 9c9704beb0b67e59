/*
 * Checks for two events that their scrambles have the right moves and length, and that the picture
 * changes along with them.
 */
import { expect, test } from 'vitest';
import { scramble } from '../../../tools/screens/hands.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

test('FTO and Redi have random-state scrambles, and a picture that follows them', async () => {
  const page = await app.open();
  const picture = page.locator('[aria-label="Cube state after this scramble"] svg');
  for (const [name, form] of [
    ['FTO', /^((?:[UFDBRL]|B[RL])'?(\s|$)){18,36}$/],
    ['Redi', /^((?:U[RL]?|[FLBRD])'?(\s|$)){8,23}$/],
  ] as const) {
    await page.locator('.event-picker-trigger').click();
    await page
      .getByRole('menuitem', { name: new RegExp(`^${name}`) })
      .first()
      .click();
    await expect.poll(() => scramble(page).textContent(), { timeout: 30_000, message: name }).toMatch(form);
    // The picture is read only after the scramble has the form of this event, and must then differ
    // once the next scramble is called up.
    const first = await picture.innerHTML();
    await page.keyboard.press('ArrowRight');
    await expect.poll(() => picture.innerHTML(), { timeout: 30_000, message: name }).not.toBe(first);
  }
});
