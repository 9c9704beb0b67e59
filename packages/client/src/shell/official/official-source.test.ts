/*
 * Checks that a prefetch alone, without a call to next, is enough for the optimal queue to ask for
 * a base scramble.
 */
import { expect, test, vi } from 'vitest';
import { createRootStore } from '../core/root-store.ts';
import { createOptimalSource } from './official-source.ts';

test('optimal scrambles are worked at before a slot asks for one', async () => {
  const generateBase = vi.fn(async () => ({ kind: 'unavailable', reason: 'empty' }) as const);
  createOptimalSource(createRootStore('en', 800)).prefetch({ key: 'somebody', generateBase });
  // The queue comes through a dynamic import, so the call is polled for.
  await expect.poll(() => generateBase).toHaveBeenCalledOnce();
});
