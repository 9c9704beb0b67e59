/*
 * Checks which action wins when several could apply, by laying each partial situation over an idle
 * timer with nothing open.
 */
import { expect, test } from 'vitest';
import { type BackAction, type BackSituation, resolveBackAction } from './back-action.ts';

const atRest: BackSituation = {
  view: 'timer',
  phase: 'idle',
  webDepth: 0,
  overlayOpen: false,
  moreOpen: false,
  manualEntryOpen: false,
  fullscreen: false,
  mutationBusy: false,
};

// A run in the history gives "block-busy", not "close-subview", because the phase is tested before
// that view; settings, in turn, go before fullscreen.
test.each<[Partial<BackSituation>, BackAction]>([
  [{}, 'exit-app'],
  [{ phase: 'ready' }, 'cancel-arm'],
  [{ phase: 'running', view: 'history' }, 'block-busy'],
  [{ view: 'settings', fullscreen: true }, 'close-subview'],
  [{ view: 'history', overlayOpen: true }, 'close-overlay'],
  [{ view: 'account', webDepth: 2 }, 'embedded-back'],
])('back with %o: %s', (situation, action) => {
  expect(resolveBackAction({ ...atRest, ...situation })).toBe(action);
});
