/** At most one overlay is open, and only as long as what it belongs to is on the screen. */
import { detailSolve, isTimerLive } from './root-selectors.ts';
import type { OverlayId, RootState, RootStore } from './root-store.ts';

const ofHistory: readonly OverlayId[] = ['timer.session-switcher', 'timer.history-quick-menu', 'timer.history-compare'];

function mayStayOpen(overlay: OverlayId, state: RootState): boolean {
  if (overlay === 'timer.solve-detail') return state.view === 'history' && detailSolve(state) !== undefined;
  return ofHistory.includes(overlay) ? state.view === 'history' : isTimerLive(state);
}

export const closeStrayOverlays = (root: RootStore): (() => void) =>
  root.subscribe(() => {
    const state = root.getState();
    if (state.openOverlay && !mayStayOpen(state.openOverlay, state)) {
      root.setState({ openOverlay: undefined, solveDetailTarget: undefined });
    }
  });

/** Closing leaves alone an overlay that has opened in its place. */
export function setOverlayOpen(root: RootStore, open: boolean, id: OverlayId): void {
  if (open) root.setState({ openOverlay: id });
  else if (root.getState().openOverlay === id) root.setState({ openOverlay: undefined });
}
