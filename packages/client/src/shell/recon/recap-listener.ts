import { shouldAutoRecap } from '../../recon/report/auto-recap.ts';
import { settingsOf } from '../core/root-selectors.ts';
import type { RootStore } from '../core/root-store.ts';
import type { SolveListener } from '../solving/solve-listeners.ts';

/** Opens the recap when a smart cube's solve is stored, and takes it away at the next start. */
export const recapListener = (root: RootStore): SolveListener => ({
  started() {
    if (root.getState().recapSolveId) root.setState({ recapSolveId: undefined });
  },
  saved({ solve, sessionId, isLatestAttempt }) {
    const state = root.getState();
    const isShown = isLatestAttempt && sessionId === state.timerData?.database.activeSessionId;
    if (isShown && shouldAutoRecap(solve, settingsOf(state))) root.setState({ recapSolveId: solve.id });
  },
});
