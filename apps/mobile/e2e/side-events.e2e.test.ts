import { expect, test } from 'vitest';
import { scramble } from '../../../tools/screens/hands.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

test.each([
  ['FTO', /^((?:[UFDBRL]|B[RL])'?(\s|$)){18,36}$/],
  ['Redi', /^((?:U[RL]?|[FLBRD])'?(\s|$)){8,23}$/],
])('%s has a random-state scramble, and a picture that follows it', async (name, form) => {
  const page = await app.open();
  const picture = page.locator('[aria-label="Cube state after this scramble"] svg');
  await page.locator('.event-picker-trigger').click();
  await page
    .getByRole('menuitem', { name: new RegExp(`^${name}`) })
    .first()
    .click();
  await expect.poll(() => scramble(page).textContent(), { timeout: 30_000 }).toMatch(form);
  const first = await picture.innerHTML();
  await page.keyboard.press('ArrowRight');
  await expect.poll(() => picture.innerHTML(), { timeout: 30_000 }).not.toBe(first);
});
