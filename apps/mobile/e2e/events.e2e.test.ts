import { METHOD_EVENT_GROUPS } from '@tavrinel/client/catalogue/method-event-groups.ts';
import { TIMER_EVENT_PICKER_GROUPS } from '@tavrinel/client/catalogue/picker/event-picker-rows.ts';
import { scrambleTypeOfEvent, TIMER_EVENTS } from '@tavrinel/client/catalogue/timer-events.ts';
import { previewKeyForEvent } from '@tavrinel/client/pictures/preview-grid.ts';
import type { Page } from 'playwright';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type BuiltApp, startBuiltApp } from '../../../tools/screens/built-app.ts';
import { applySeed, chooseEvent } from '../../../tools/screens/seed-screens.ts';

let app: BuiltApp;
beforeAll(async () => {
  app = await startBuiltApp();
});
afterAll(() => app.close());

const rows = TIMER_EVENT_PICKER_GROUPS.flatMap(({ items }) => items);
const isTraining = ({ id }: (typeof rows)[number]) => id !== '333' && scrambleTypeOfEvent(id).puzzle === '333';

async function chooseTraining(page: Page, { id, nameEn }: (typeof rows)[number]): Promise<void> {
  const method = METHOD_EVENT_GROUPS.find(({ events }) => events.some((event) => event === id));
  const name = method?.label.en ?? `the method of ${id}`;
  await page.locator('.scramble-source-select button').click();
  await page.getByRole('option', { name, exact: true }).click();
  await page.getByRole('listbox', { name, exact: true }).getByRole('option', { name: nameEn, exact: true }).click();
}

/** Events may share cases, so the last scramble is known by its element, not its text: the next one gets a new one. */
const markLast = () => document.querySelector('.scramble-text')?.toggleAttribute('data-last', true);

/** Whether another scramble than the last one is there, and its picture drawn if it is to have one. */
function isShown(hasPicture: boolean): boolean {
  const text = document.querySelector('.scramble-text:not([data-last])')?.textContent;
  const picture = document.querySelector('[aria-label="Cube state after this scramble"] svg');
  const isDrawn = picture?.checkVisibility({ visibilityProperty: true });
  return !!text && (isDrawn || !hasPicture);
}

test.concurrent.each(['random', 'seeded'])(
  'every event shows a %s scramble and its picture',
  async (kind) => {
    expect(rows.map(({ id }) => id).sort()).toEqual(TIMER_EVENTS.map(({ id }) => id).sort());
    const page = await app.open({ reducedMotion: 'reduce' });
    if (kind === 'seeded') await applySeed(page, 'walk');
    const blank: string[] = [];
    // Backwards, to end at the 3x3x3, whose source list offers the rest.
    const puzzles = rows.filter((row) => !isTraining(row));
    for (const row of [...puzzles.toReversed(), ...rows.filter(isTraining)]) {
      await page.evaluate(markLast);
      await (isTraining(row) ? chooseTraining(page, row) : chooseEvent(page, row.nameEn));
      if (row.id === 'custom') continue;
      const hasPicture = previewKeyForEvent(row.id) !== undefined;
      // Asked in each frame, as by default, the page would draw without a pause.
      const patience = { polling: 50, timeout: 20_000 };
      await page.waitForFunction(isShown, hasPicture, patience).catch(() => blank.push(row.id));
    }
    expect([blank, app.errors]).toEqual([[], []]);
  },
  180_000,
);
