/*
 * Runs two attempts on fake time and checks that the promise resolves once, after the second has
 * been over for two seconds.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { TimerDriver } from './timer-driver.ts';
import { whenTimerRests } from './timer-rest.ts';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it('the timer does not rest during an attempt, nor between two that follow each other', async () => {
  vi.useFakeTimers();
  // The stub returns a handle and drops the callback, so no frame ever runs.
  vi.stubGlobal('requestAnimationFrame', () => 1);
  vi.stubGlobal('cancelAnimationFrame', () => {});
  const driver = new TimerDriver(() => ({ holdMs: 550, inspectionSec: 0, onComplete: () => {} }));
  const rested = vi.fn();
  void whenTimerRests(driver).then(rested);
  for (let attempt = 0; attempt < 2; attempt++) {
    // 1500 ms is short of the 2000 ms rest, so each start must clear a timeout that is already
    // pending.
    await vi.advanceTimersByTimeAsync(1500);
    driver.startNow();
    await vi.advanceTimersByTimeAsync(60_000);
    driver.stopExternal(60_000);
  }
  expect(rested).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(2000);
  expect(rested).toHaveBeenCalledOnce();
});
