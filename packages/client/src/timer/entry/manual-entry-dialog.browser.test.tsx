/*
 * Drives the real dialog in a browser page by keyboard, clicks and filled fields. `open` renders
 * it into a new div and empties `saved`, which then collects each submitted solve, so it has to
 * run first in a test. Closing unmounts the root, and `afterEach` unmounts it again, which React
 * lets pass.
 */
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import type { ManualSolve } from './manual-entry.ts';
import { ManualEntryDialog } from './manual-entry-dialog.tsx';
import { manualEntryLabels } from './manual-entry-words.ts';
import '../../ui/tokens.css';
import '../../ui/page.css';

let root: Root;
let saved: ManualSolve[];

function open(event: TimerEventId, currentScramble: string, language = 'en-GB') {
  saved = [];
  root = createRoot(document.body.appendChild(document.createElement('div')));
  root.render(
    <ManualEntryDialog
      event={event}
      currentScramble={currentScramble}
      labels={manualEntryLabels(language)}
      onClose={() => root.unmount()}
      onSubmit={(solve) => saved.push(solve)}
    />,
  );
}
afterEach(() => root.unmount());

test('a typed time is refused with its message or saved, and no key gets out', async () => {
  const heard = vi.fn();
  // A keydown that bubbles out of the dialog would reach the window and be counted here.
  window.addEventListener('keydown', heard);
  open('333', 'R U');
  // The keys typed next go to whichever element has the focus, so the wait comes first.
  await expect.element(page.getByLabelText('Time')).toHaveFocus();
  await userEvent.keyboard('1:60');
  await expect.element(page.getByText('Invalid time')).toBeVisible();
  await expect.element(page.getByRole('button', { name: 'Save' })).toBeDisabled();
  await page.getByLabelText('Time').fill('12.34');
  await page.getByRole('button', { name: '+2' }).click();
  await page.getByRole('button', { name: 'Save' }).click();
  // The penalty stays apart from the time: 12.34 with +2 is kept as 12_340, not 14_340.
  expect(saved).toEqual([{ event: '333', scramble: 'R U', timeMs: 12_340, penalty: '+2' }]);
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(heard).not.toHaveBeenCalled();
  window.removeEventListener('keydown', heard);
});

test('a solution is checked against the scramble in use', async () => {
  open('333fm', "R U R' U'");
  // Without `exact`, other labels that contain the word "solution" would match too.
  await page.getByLabelText('Solution', { exact: true }).fill("U R U' R'");
  await expect.element(page.getByText('Solved — 4 moves')).toBeVisible();
  // A typed scramble replaces the current one, so the same four moves no longer solve it.
  await page.getByLabelText(/^Scramble/).fill('F');
  await expect.element(page.getByText('Not solved — 4 moves')).toBeVisible();
});
