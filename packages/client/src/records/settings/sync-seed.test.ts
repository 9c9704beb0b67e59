/*
 * Puts the seed functions through reading, reseeding and advancing from one shared state: seed
 * abc, counter 3, revision 5. They return new objects and leave that state alone, so the cases
 * don't depend on their order.
 */
import { expect, test } from 'vitest';
import { advanceSeedCounter, currentSeedTicket, readSyncSeedState, reseedSettings } from './sync-seed.ts';

const settings = { syncSeed: 'abc', syncSeedCounter: 3, syncSeedRevision: 5 };

test('what is stored wrongly reads as no seed and 0', () => {
  const none = { syncSeed: null, syncSeedCounter: 0, syncSeedRevision: 0 };
  expect(readSyncSeedState({ syncSeed: '', syncSeedCounter: -1, syncSeedRevision: 2.5 })).toEqual(none);
  expect(currentSeedTicket(none)).toBeNull();
});

test('applying, clearing and restarting a seed begins a new round', () => {
  const round = { syncSeedCounter: 0, syncSeedRevision: 6 };
  expect(reseedSettings(settings, 'xyz')).toEqual({ syncSeed: 'xyz', ...round });
  expect(reseedSettings(settings, '')).toEqual({ syncSeed: null, ...round });
  expect(reseedSettings(settings)).toEqual({ syncSeed: 'abc', ...round });
});

// Index 2 gives max(3, 2 + 1) = 3, so using an older ticket again doesn't skip a scramble. Index 4
// is ahead of counter 3 and is refused.
test.each([
  ['abc', 3, 5, 4],
  ['abc', 2, 5, 3],
  ['abc', 4, 5, undefined],
  ['abc', 3, 4, undefined],
  ['xyz', 3, 5, undefined],
])('using scramble %s %d of round %d moves the counter to %s', (seed, index, revision, counter) => {
  expect(advanceSeedCounter(settings, { seed, index, revision })?.syncSeedCounter).toBe(counter);
});
