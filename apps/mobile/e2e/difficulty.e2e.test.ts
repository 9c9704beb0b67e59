/*
 * Takes the difficulty dialog from choice to served scramble, and checks what happens when no
 * scramble can be served. The first test works with the real worker and follows one choice through
 * cancelling, applying, a reload, a seed and giving it up. The second puts made-up verdicts in
 * front of the worker for one stage and lets the other stage through, so that a refusal can be
 * followed by a real answer.
 */
import { expect, test } from 'vitest';
import { scramble } from '../../../tools/screens/hands.ts';
import { applySeed } from '../../../tools/screens/seed-screens.ts';
import { appForTests } from './app-for-tests.ts';

const app = appForTests();

test('a difficulty is chosen by touch and keys, served with its answer, kept, and given up', async () => {
  const page = await app.open({ hasTouch: true });
  const trigger = page.getByRole('button', { name: 'Difficulty', exact: true });
  const dialog = page.getByRole('dialog', { name: 'Difficulty' });
  const answer = page.getByRole('button', { name: 'Answer' });
  const first = await scramble(page).textContent();

  await trigger.tap();
  await dialog.getByLabel('Stage', { exact: true }).selectOption('XCross');
  await dialog.getByText('9 moves: too rare to draw').waitFor();
  await page.keyboard.press('Escape');
  await dialog.waitFor({ state: 'detached' });
  // A stage that was picked but not applied must leave both the trigger and the scramble as they
  // were.
  expect([await trigger.getAttribute('data-active'), await scramble(page).textContent()]).toEqual([null, first]);

  await trigger.tap();
  await dialog.getByLabel('Stage', { exact: true }).selectOption('XCross');
  await dialog.getByRole('button', { name: /^Bottom color/ }).tap();
  await dialog.getByRole('button', { name: 'Yellow', exact: true }).tap();
  await dialog.getByLabel('F2L slot').selectOption('BL');
  await dialog.getByRole('slider', { name: 'Step range — min' }).press('ArrowRight');
  // The second click may come when the first has already closed the dialog, and must not disturb
  // what is beneath.
  await dialog.getByRole('button', { name: 'Apply' }).dblclick({ position: { x: 20, y: 20 }, delay: 30 });
  await answer.tap({ timeout: 20_000 });
  await page.getByText('Yellow BL').waitFor({ timeout: 20_000 });
  await page.getByText('8 moves').waitFor();

  await page.reload();
  // Answer is not tapped again after the reload, so this text has to come back by itself.
  await page.getByText('8 moves').waitFor({ timeout: 20_000 });
  expect(await trigger.getAttribute('data-active')).toBe('true');
  await applySeed(page, 'overrides');
  await expect.poll(() => trigger.getAttribute('data-active')).toBeNull();
  await trigger.tap();
  await dialog.getByRole('button', { name: 'Any difficulty' }).tap();
  await answer.waitFor({ state: 'detached' });
  // Fifteen or more plain face turns, such as "R2 U' F", polled because the new scramble may come
  // later than the click.
  await expect.poll(() => scramble(page).textContent()).toMatch(/^([URFDLB][2']? ?){15,}$/);
}, 60_000);

test('a band that the worker finds nothing in says so, and can be left', async () => {
  const page = await app.open({ hasTouch: true });
  const apply = async (stage: string) => {
    await page.getByRole('button', { name: 'Difficulty', exact: true }).tap();
    await page.getByLabel('Stage', { exact: true }).selectOption(stage);
    await page.getByRole('button', { name: 'Apply' }).tap();
  };
  // The dialog offers only bands that can be drawn, so the answers for xcross are given here.
  const answerWith = (verdict: string) =>
    page.evaluate((verdict) => {
      const post = Worker.prototype.postMessage;
      // A second call wraps the first wrapper, so the newest verdict answers first: 'budget'
      // replaces 'empty' in the second round. It is a plain function because it needs the worker
      // as its own "this".
      Worker.prototype.postMessage = function (message) {
        if (message.request?.spec?.stage !== 'xcross') return post.call(this, message);
        const value = { kind: 'difficulty-batch', batch: { verdict, items: [] } };
        // Put off to a microtask, so that the answer comes after postMessage has returned, as it
        // does with a real worker.
        queueMicrotask(() =>
          this.dispatchEvent(new MessageEvent('message', { data: { id: message.id, ok: true, value } })),
        );
      };
    }, verdict);

  for (const [verdict, status] of [
    ['empty', 'No scramble has this difficulty'],
    ['budget', 'This difficulty is too rare to find quickly.'],
  ] as const) {
    await answerWith(verdict);
    await apply('XCross');
    await page.getByText(status).waitFor();
    await apply('Cross');
    // The cross stage is not intercepted, so this answer comes from the real worker.
    await page.getByRole('button', { name: 'Answer' }).waitFor({ timeout: 20_000 });
  }
}, 60_000);
