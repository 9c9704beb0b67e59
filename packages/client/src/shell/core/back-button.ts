/** The phone's back button, in the installed app. */
import { StopGuard } from '../../timer/stop-guard.ts';
import { closeTopPopup } from '../../ui/dialogs/escape-layers.ts';
import type { AppServices } from '../app-services.ts';
import { type BackAction, resolveBackAction } from './back-action.ts';
import { closeLayer, layers, openLayers } from './layers.ts';
import { isSolo } from './root-selectors.ts';

/**
 * One press does one thing at most, so each step that uses it up returns before the next is tried.
 */
function pressBack({ root, host, timerDriver, changes, commands, handles }: AppServices): unknown {
  // The hand that stops the run may hit the phone's own buttons too.
  if (StopGuard.isAnyResting) return;
  // A list that hangs in a dialog or a view is no layer of the root screen.
  if (closeTopPopup()) return;
  const state = root.getState();
  const [top] = openLayers(state);
  const isCovered = top !== undefined && !layers[top].isView;
  // A dismissal that returns true has closed something inside the layer, and the layer stays for
  // the next press; otherwise the layer itself closes.
  const closeTop = () => top && (handles.dismissals[top]?.() || closeLayer(root, top));
  const refuse = () => changes.showToast(changes.copy.finishAttemptFirst);

  // With nothing over the view, the view's own contents go first. In a battle this branch returns
  // in each case: its own dismissal, a refusal during an attempt, or a return to one player.
  if (!isCovered) {
    if (state.view === 'history' && handles.historyPanelRef.current?.dismiss()) return;
    if (state.view === 'timer' && !isSolo(state)) {
      return handles.dismissals.battle?.() || (state.battleActive ? refuse() : root.setState({ playerMode: 1 }));
    }
  }

  const effects: Record<BackAction, () => unknown> = {
    'close-overlay': closeTop,
    'close-more': closeTop,
    'close-manual-entry': closeTop,
    'close-subview': closeTop,
    'embedded-back': () => handles.shownPage?.goBack(),
    'exit-fullscreen': () => commands.toggleFullscreen(),
    'cancel-arm': timerDriver.cancelArm,
    'block-busy': refuse,
    'exit-app': () => host.exitApp(),
  };
  // The spread brings view, fullscreen and mutationBusy. An open menu counts as covering too, so
  // it resolves to "close-overlay"; the effect is the same closeTop.
  const action = resolveBackAction({
    ...state,
    overlayOpen: isCovered,
    moreOpen: state.moreMenuOpen,
    manualEntryOpen: state.manualEntryOpen,
    phase: timerDriver.machine.phase,
    webDepth: handles.shownPage?.surfaceDepth ?? 0,
  });
  return effects[action]();
}

export function followBackButton(services: AppServices): void {
  services.host.addBackButtonListener(() => pressBack(services));
}
