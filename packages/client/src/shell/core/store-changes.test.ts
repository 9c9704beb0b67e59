/*
 * Runs the toast timer on a fake clock and reads the text back from the root state.
 */
import { expect, test, vi } from 'vitest';
import type { TimerStore } from '../../store/timer-store.ts';
import { createRootStore } from './root-store.ts';
import { StoreChanges } from './store-changes.ts';

test('each toast lasts three seconds, also one that says the same again', () => {
  vi.useFakeTimers();
  const root = createRootStore('en', 800);
  const changes = new StoreChanges(root, {} as TimerStore);
  const shownAfter = (milliseconds: number) => {
    vi.advanceTimersByTime(milliseconds);
    return root.getState().toastText;
  };
  for (const text of ['Failed', 'Failed', 'Done']) {
    changes.showToast(text);
    // The second toast comes at 2900 ms, so a timer left from the first would blank it 100 ms
    // later.
    expect(shownAfter(2900)).toBe(text);
  }
  expect(shownAfter(100)).toBe('');
  vi.useRealTimers();
});
