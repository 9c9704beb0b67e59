/*
 * Checks on a fake clock that several short pauses do not add up to a rest, and that one unbroken
 * pause of 2000 ms does.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { TimerDriver } from '../../timer/timer-driver.ts';
import { createRootStore } from '../core/root-store.ts';
import { whenTimerRests } from './timer-rest.ts';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

it('the timer does not rest during an attempt or a battle, nor between two that follow each other', async () => {
  vi.useFakeTimers();
  // This stub never calls back, so no animation frame runs during the test.
  vi.stubGlobal('requestAnimationFrame', () => 1);
  vi.stubGlobal('cancelAnimationFrame', () => {});
  const timerDriver = new TimerDriver(() => ({ holdMs: 550, inspectionSec: 0, onComplete: () => {} }));
  const root = createRootStore('en', 844);
  const rested = vi.fn();
  void whenTimerRests({ timerDriver, root }).then(rested);
  for (let attempt = 0; attempt < 2; attempt++) {
    await vi.advanceTimersByTimeAsync(1500);
    timerDriver.startNow();
    await vi.advanceTimersByTimeAsync(60_000);
    timerDriver.stopExternal(60_000);
  }
  // A pause of 1500 ms again falls short, and the battle cancels it. After the battle the count
  // begins anew: 1500 ms are too few, 500 more complete the 2000.
  await vi.advanceTimersByTimeAsync(1500);
  root.setState({ battleActive: true });
  await vi.advanceTimersByTimeAsync(60_000);
  root.setState({ battleActive: false });
  await vi.advanceTimersByTimeAsync(1500);
  expect(rested).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(500);
  expect(rested).toHaveBeenCalledOnce();
});
