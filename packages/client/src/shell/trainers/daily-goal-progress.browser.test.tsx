/*
 * Renders the daily goal under a faked clock and reads its text on three dates. The day changes
 * once through the timer and once through a visibility event.
 */
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import { localizer } from '../../base/localized-text.ts';
import { solvesOf } from '../../records/solve-fixtures.ts';
import { DailyGoalProgress } from './daily-goal-progress.tsx';

test('the daily goal begins anew at midnight, and for a page that slept through it', async ({ onTestFinished }) => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now: new Date(2026, 2, 14, 23, 59) });
  const box = document.body.appendChild(document.createElement('div'));
  const root = createRoot(box);
  onTestFinished(() => {
    root.unmount();
    vi.useRealTimers();
  });
  const solvesAt = (...times: Date[]) =>
    solvesOf(times.map(() => 10)).map((solve, i) => ({ ...solve, ts: +times[i]! }));
  // Two solves on the 14th and one 30 seconds into the 15th: the count is 2 at 23:59, 1 after
  // midnight and 0 on the 17th.
  const lists = [solvesAt(new Date(2026, 2, 14, 12), new Date(2026, 2, 14, 13), new Date(2026, 2, 15, 0, 0, 30))];
  flushSync(() => root.render(<DailyGoalProgress lists={lists} goal={5} localize={localizer('en')} />));
  expect(box.textContent).toBe('today 2 / 5');
  flushSync(() => vi.advanceTimersByTime(60_000));
  expect(box.textContent).toBe('today 1 / 5');
  // This moves the clock without firing timers, so only the event below can bring the new day in.
  vi.setSystemTime(new Date(2026, 2, 17, 8));
  flushSync(() => document.dispatchEvent(new Event('visibilitychange')));
  expect(box.textContent).toBe('today 0 / 5');
});
