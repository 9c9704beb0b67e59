/*
 * Checks that many holders share one on/off switch, and that a timer run gives back a lock granted
 * after it has ended. The tests record each value sent to the switch and compare the sequence.
 */
import { expect, test } from 'vitest';
import { createNativeScreenWakeLock } from './native-wake-lock.ts';
import { startTimerScreenWakeLock } from './screen-wake-lock.ts';

function phone() {
  const switched: boolean[] = [];
  return { switched, request: createNativeScreenWakeLock(async (on) => void switched.push(on)) };
}

test('the screen stays lit until the last holder lets go', async () => {
  const { switched, request } = phone();
  // Two requests switch on twice, the first release still leaves a holder and sends true, its
  // repeat sends nothing, and the last sends false.
  const [first, second] = [await request(), await request()];
  await first?.release();
  await first?.release();
  await second?.release();
  expect(switched).toEqual([true, true, true, false]);
});

test('a run holds the lock while the page is visible, and none that arrives after its end', async () => {
  const { switched, request } = phone();
  const page = Object.assign(new EventTarget(), { visibilityState: 'visible' });
  const turn = (visibilityState: string) =>
    Object.assign(page, { visibilityState }).dispatchEvent(new Event('visibilitychange'));
  const stop = startTimerScreenWakeLock(request, page as unknown as Document);
  await expect.poll(() => switched).toEqual([true]);
  turn('hidden');
  await expect.poll(() => switched).toEqual([true, false]);
  await new Promise(setImmediate);
  turn('visible');
  // Stopping while the request is under way makes the late lock go straight back, hence the last
  // false.
  stop();
  await expect.poll(() => switched).toEqual([true, false, true, false]);
});
