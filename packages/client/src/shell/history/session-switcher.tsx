/*
 * Connects the session panel to the root store. The component reads the sessions, the current
 * event, the language and the open overlay from the store, and gives the panel the actions that
 * write. The panel keeps no open state for this: a change goes through `setOverlayOpen` into the
 * store and comes back as a new `open`.
 */
import { useMemo } from 'react';
import { overlayIds } from '../../catalogue/overlay-ids.ts';
import { SessionPanel } from '../../history/sessions/session-panel.tsx';
import { sessionPanelLabels } from '../../history/sessions/session-panel-words.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { setOverlayOpen } from '../core/layers.ts';
import { activeEvent, languageOf } from '../core/root-selectors.ts';
import { sessionActions } from './session-actions.ts';

const overlay = overlayIds.sessionSwitcher;

export function SessionSwitcher() {
  const { root, changes, solveChanges } = useApp();
  const database = useRoot((state) => state.timerData?.database);
  const event = useRoot(activeEvent);
  const language = useRoot(languageOf);
  const open = useRoot((state) => state.openOverlay === overlay);
  const bottomInset = useRoot((state) => state.bottomInset);
  const labels = useMemo(() => sessionPanelLabels(language), [language]);
  // Has to stay below the hooks, which must run in the same order on each render. Until the stored
  // data is there, nothing is drawn.
  if (!database) return null;
  return (
    <SessionPanel
      className="mobile-session-switcher"
      sessions={database.sessions}
      activeSessionId={database.activeSessionId}
      event={event}
      host={sessionActions(changes, solveChanges)}
      labels={labels}
      open={open}
      viewportBottomInset={bottomInset}
      onOpenChange={(next) => setOverlayOpen(root, next, overlay)}
      onOperationError={(error, operation) => {
        // `operation` names the failed action in the log; the person sees only the general
        // message.
        console.warn(`[sessions] ${operation} failed:`, error);
        changes.showToast(changes.copy.actionFailed);
      }}
    />
  );
}
