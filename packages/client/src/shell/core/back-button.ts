/** The phone's back button, in the installed app. */
import type { AppServices } from '../app-services.ts';
import { type BackAction, resolveBackAction } from './back-action.ts';

function pressBack({ root, host, driver, changes, commands, solveChanges, handles }: AppServices): void {
  const state = root.getState();
  if (state.view === 'history' && !state.openOverlay && handles.historyPanel.current?.dismiss()) return;

  const toTimer = () => root.setState({ view: 'timer' });
  const effects: Record<BackAction, () => unknown> = {
    'close-overlay': () =>
      state.openOverlay === 'timer.solve-detail'
        ? solveChanges.closeSolveDetail()
        : root.setState({ openOverlay: undefined }),
    'close-more': () => root.setState({ moreMenuOpen: false }),
    'close-manual-entry': () => root.setState({ manualEntryOpen: false }),
    'close-subview': toTimer,
    'embedded-back': toTimer,
    'exit-fullscreen': () => commands.toggleFullscreen(),
    'cancel-arm': driver.cancelArm,
    'block-busy': () => changes.toast(changes.copy.finishAttemptFirst),
    'exit-app': () => host.exitApp(),
  };
  const action = resolveBackAction({
    ...state,
    overlayOpen: state.openOverlay !== undefined,
    moreOpen: state.moreMenuOpen,
    phase: driver.machine.phase,
    webDepth: 0,
  });
  effects[action]();
}

export function followBackButton(services: AppServices): (() => void) | undefined {
  if (!services.host.isInstalled()) return undefined;
  const listener = services.host.addBackButtonListener(() => pressBack(services));
  return () => void listener.then((handle) => handle.remove());
}
