/** What follows from the root state, each with its default while the stored data is still on its way. */

import type { AuthSession } from '../../account/auth-state.ts';
import type { Language } from '../../base/localized-text.ts';
import { isBldEvent, type TimerEventId } from '../../catalogue/timer-events.ts';
import { appended } from '../../records/appended-lists.ts';
import { isStageSplitEvent } from '../../records/settings/settings-normalizers.ts';
import type { TimerSettings } from '../../records/settings/timer-settings.ts';
import { defaultTimerSettings } from '../../records/settings/timer-settings-record.ts';
import { byTime, holdsSolve } from '../../records/solve-lists.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import type { PendingSave, RootState } from './root-store.ts';

const defaults = { en: defaultTimerSettings('en'), zh: defaultTimerSettings('zh') };
const noSolves: readonly SolveRecord[] = Object.freeze([]);

export const settingsOf = (state: RootState): TimerSettings =>
  state.timerData?.settings ?? defaults[state.systemLanguage];
export const languageOf = (state: RootState): Language => settingsOf(state).language;
export const activeEvent = (state: RootState): TimerEventId => settingsOf(state).event;
export const activeTargetMs = (state: RootState): number | undefined =>
  settingsOf(state).targetMsByEvent[activeEvent(state)];

function storedSolves(state: RootState): readonly SolveRecord[] {
  const database = state.timerData?.database;
  return database?.dataBySession[database.activeSessionId]?.[activeEvent(state)] ?? noSolves;
}

function pendingBeside(stored: readonly SolveRecord[], state: RootState): readonly SolveRecord[] {
  const sessionId = state.timerData?.database.activeSessionId;
  const event = activeEvent(state);
  return state.pendingSolves
    .filter((entry) => entry.sessionId === sessionId && entry.solve.event === event)
    .map(({ solve }) => solve)
    .filter((solve) => !holdsSolve(stored, solve));
}

function withPending(stored: readonly SolveRecord[], pending: readonly SolveRecord[]): readonly SolveRecord[] {
  if (pending.length === 0) return stored;
  const isNewest = pending[0]!.ts >= (stored.at(-1)?.ts ?? 0);
  return isNewest ? appended(stored, pending) : stored.concat(pending).sort(byTime);
}

/**
 * The active session's solves of the current event, oldest first, with those on their way into the document.
 * The same list until one of them changes: many components ask, and long lists are summarized by identity.
 */
export const activeSolves = (() => {
  let stored = noSolves;
  let saves: RootState['pendingSolves'] = [];
  let pending = noSolves;
  let solves = noSolves;
  return (state: RootState): readonly SolveRecord[] => {
    const now = storedSolves(state);
    if (now !== stored || state.pendingSolves !== saves) {
      const pendingNow = pendingBeside(now, state);
      const samePending = pendingNow.length === pending.length && pendingNow.every((solve, i) => solve === pending[i]);
      if (now !== stored || !samePending) solves = withPending(now, pendingNow);
      stored = now;
      saves = state.pendingSolves;
      pending = pendingNow;
    }
    return solves;
  };
})();

export const hasFailed = ({ state }: PendingSave): boolean => state === 'failed' || state === 'homeless';

export const failedSaves = (state: RootState): number => state.pendingSolves.filter(hasFailed).length;

/** A solve is off the readout as soon as it is to be deleted or moved, and back there should that fail. */
export const shownResult = ({ lastResult, leavingSolves }: RootState): RootState['lastResult'] =>
  lastResult?.id && leavingSolves.has(lastResult.id) ? undefined : lastResult;

export const lastSolve = (state: RootState): SolveRecord | undefined => activeSolves(state).at(-1);

/** Names the list that the history shows. */
export const historyContext = (state: RootState): string =>
  `${state.timerData?.database.activeSessionId}|${activeEvent(state)}`;

/** The solve whose detail was asked for, as long as the shown list holds it. */
export function detailSolve(state: RootState): SolveRecord | undefined {
  const target = state.solveDetailTarget;
  if (target?.context !== historyContext(state)) return undefined;
  return activeSolves(state).findLast(({ id }) => id === target.solveId);
}

export const recapSolve = (state: RootState): SolveRecord | undefined =>
  state.recapSolveId ? activeSolves(state).findLast(({ id }) => id === state.recapSolveId) : undefined;

export const hasStageSplits = (state: RootState): boolean =>
  settingsOf(state).multiStage && isStageSplitEvent(activeEvent(state));

export const hasMemoSplit = (state: RootState): boolean => settingsOf(state).bldMemo && isBldEvent(activeEvent(state));

/** Who is signed in; nobody while that is about to change. */
export const signedInSession = ({ account }: RootState): AuthSession | undefined =>
  account.busy ? undefined : account.session;

/** Names the signed-in person in marks and queues; empty without one. */
export function ownerKey(state: RootState): string {
  const user = signedInSession(state)?.user;
  return user ? user.wcaId || `u${user.uid}` : '';
}

/** One of the site's embedded pages has the screen. */
export const isPageShown = ({ view }: RootState): boolean => view === 'tools' || view === 'account';

export const isSolo = (state: RootState): boolean => state.playerMode === 1;

export const historyBesideTimer = (state: RootState): boolean =>
  state.wideScreen && state.view === 'history' && isSolo(state);

/** The timer is on the screen, if only behind the settings. */
export const timerLive = (state: RootState): boolean =>
  state.view === 'timer' || state.view === 'settings' || historyBesideTimer(state);
