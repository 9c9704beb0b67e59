/** After a solve on a smart cube the hands are on the cube, so the solver opens by itself. */
import { activeEvent, settingsOf } from '../core/root-selectors.ts';
import type { RootStore } from '../core/root-store.ts';
import type { SolveListener } from '../solving/solve-listeners.ts';

export const autoOpenListener = (root: RootStore): SolveListener => ({
  saved({ solve, sessionId, isLatestAttempt }) {
    const state = root.getState();
    const isStillThere =
      isLatestAttempt &&
      state.view === 'timer' &&
      state.timerData?.database.activeSessionId === sessionId &&
      activeEvent(state) === solve.event;
    if (isStillThere && settingsOf(state).autoOpenSolution && solve.device && solve.moves?.length) {
      root.setState({ stageSolverAutoOpen: state.stageSolverAutoOpen + 1 });
    }
  },
});
