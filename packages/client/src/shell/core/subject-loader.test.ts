/*
 * Runs the loader against a real root store, with a `load` that fails once and then succeeds.
 * State changes alone drive it, and polling waits for the promises in between.
 */
import { expect, test, vi } from 'vitest';
import type { TimerData } from '../../records/timer-records.ts';
import type { AppServices } from '../app-services.ts';
import { createRootStore } from './root-store.ts';
import { SubjectLoader } from './subject-loader.ts';

test('a battle whose code does not arrive gives the timer back, and is tried anew when chosen again', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const root = createRootStore('en', 800);
  const changes = { showToast: vi.fn(), copy: {} };
  const load = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue({ subject: {} });
  const loader = new SubjectLoader([{ playerModes: [2], load }]);
  loader.follow({ root, changes } as unknown as AppServices);

  // Nothing is wanted while `timerData` is undefined, so this change is what sets off the first,
  // failing load.
  root.setState({ timerData: {} as TimerData, playerMode: 2 });
  await expect.poll(() => changes.showToast).toHaveBeenCalledOnce();
  expect(root.getState().playerMode).toBe(1);
  // The fall back to mode 1 made the line unwanted, so choosing 2 again counts as a new wish and
  // calls `load` a second time.
  root.setState({ playerMode: 2 });
  await expect.poll(() => loader.present.getState()).toHaveLength(1);
});

test('what did not arrive at the start comes with the next screen that does', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const root = createRootStore('en', 800);
  const changes = { showToast: vi.fn(), copy: {} };
  const load = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue({ subject: {} });
  const loader = new SubjectLoader([
    { when: () => true, load },
    { playerModes: [2], load: async () => ({ subject: {} }) },
  ]);
  loader.follow({ root, changes } as unknown as AppServices);

  root.setState({ timerData: {} as TimerData });
  await expect.poll(() => changes.showToast).toHaveBeenCalledOnce();
  // The first line has stayed wanted, so no state change asks for it again. The battle's arrival
  // runs the waiting retry, which brings the count to two.
  root.setState({ playerMode: 2 });
  await expect.poll(() => loader.present.getState()).toHaveLength(2);
});
