/** What follows from the root state, each with its default while the stored data is still on its way. */
import type { TimerEventId } from '../catalogue/timer-events.ts';
import type { TimerSettings } from '../settings/timer-settings.ts';
import { defaultTimerSettings } from '../settings/timer-settings-record.ts';
import type { SolveRecord } from '../timer/timer-records.ts';
import type { Language } from '../ui/localized-text.ts';
import type { RootState } from './root-store.ts';

const defaults = { en: defaultTimerSettings('en'), zh: defaultTimerSettings('zh') };
const noSolves: readonly SolveRecord[] = Object.freeze([]);

export const settingsOf = (state: RootState): TimerSettings =>
  state.timerData?.settings ?? defaults[state.systemLanguage];
export const languageOf = (state: RootState): Language => settingsOf(state).language;
export const activeEvent = (state: RootState): TimerEventId => settingsOf(state).event;

function storedSolves(state: RootState): readonly SolveRecord[] {
  const database = state.timerData?.database;
  return database?.dataBySession[database.activeSessionId]?.[activeEvent(state)] ?? noSolves;
}

function withPending(stored: readonly SolveRecord[], state: RootState): readonly SolveRecord[] {
  const sessionId = state.timerData?.database.activeSessionId;
  const event = activeEvent(state);
  const waiting = state.pendingSolves
    .filter((entry) => entry.sessionId === sessionId && entry.solve.event === event)
    .map(({ solve }) => solve)
    .filter(({ id }) => !stored.some((solve) => solve.id === id));
  return waiting.length > 0 ? [...stored, ...waiting] : stored;
}

/**
 * The active session's solves of the current event, oldest first, with those on their way into the document.
 * The same list until one of them changes: many components ask, and long lists are summarized by identity.
 */
export const activeSolves = (() => {
  let stored = noSolves;
  let pending: RootState['pendingSolves'] = [];
  let solves = noSolves;
  return (state: RootState): readonly SolveRecord[] => {
    const now = storedSolves(state);
    if (now !== stored || state.pendingSolves !== pending) {
      stored = now;
      pending = state.pendingSolves;
      solves = withPending(now, state);
    }
    return solves;
  };
})();

export const failedSaves = (state: RootState): number =>
  state.pendingSolves.filter((entry) => entry.state === 'failed').length;

export const lastSolve = (state: RootState): SolveRecord | undefined => activeSolves(state).at(-1);

/** Something other than the timer has the screen, and takes the presses and keys. */
export const isTimerCovered = (state: RootState): boolean =>
  !state.timerData ||
  (state.view !== 'timer' && state.view !== 'history') ||
  Boolean(state.openOverlay) ||
  state.moreMenuOpen ||
  state.manualEntryOpen;
