/** What a newer document does to the root state. */
import { isDrillEvent } from '../../catalogue/practice-events.ts';
import { locateSolve } from '../../records/session-operations.ts';
import type { TimerData } from '../../records/timer-records.ts';
import { historyContext } from './root-selectors.ts';
import type { RootState } from './root-store.ts';

/**
 * The readout shows its solve as it now is, and lets go of one that is gone or whose list has left the screen. As no
 * change waits any more, nothing is expected beyond the document.
 */
export function withTimerData(state: RootState, timerData: TimerData): RootState {
  const pendingSolves = state.pendingSolves.filter((entry) => entry.state !== 'saved');
  const next: RootState = { ...state, timerData, pendingSolves, expectedSolves: new Map(), leavingSolves: new Map() };
  if (!isDrillEvent(timerData.settings.event)) next.drillSelection = undefined;
  if (historyContext(next) !== historyContext(state)) next.solvesBeforeRound = undefined;
  const shown = historyContext(next) === historyContext(state) ? state.lastResult : undefined;
  if (!shown?.id) return { ...next, lastResult: shown };
  const found = locateSolve(timerData.database, shown) ?? pendingSolves.find(({ solve }) => solve.id === shown.id);
  const isMovedAway =
    state.leavingSolves.get(shown.id) === 'moved' && found?.sessionId !== timerData.database.activeSessionId;
  return { ...next, lastResult: isMovedAway ? undefined : found?.solve };
}
