/*
 * Holds the toolbar button for the settings and the view that shows their screen over the timer.
 * They meet only in the root state: the button asks navigateTo for the view 'settings', and
 * SettingsView reacts to that value.
 */
import { Settings } from 'lucide-react';
import { IconButton } from '../../ui/controls/buttons.tsx';
import { useApp, useCopy, useRoot, useTimerPhase } from '../core/app-context.ts';
import { useLazyScreen } from '../core/use-lazy-screen.ts';

export function SettingsButton() {
  const { commands } = useApp();
  const busy = useRoot((state) => state.mutationBusy);
  const running = useTimerPhase() === 'running';
  return (
    <IconButton
      className="timer-toolbar-icon"
      label={useCopy().settings}
      icon={Settings}
      disabled={running || busy}
      data-no-timer=""
      onClick={() => commands.navigateTo('settings')}
    />
  );
}

const loadScreen = async () => (await import('./settings-screen.tsx')).SettingsScreen;

/** Opens the settings over the timer. */
export function SettingsView() {
  const { root } = useApp();
  const isOpen = useRoot((state) => state.view === 'settings');
  // The screen's code comes through a dynamic import, so Screen can still be empty while the view
  // is already 'settings'; nothing is drawn then. The callback puts the view back to 'timer'.
  const Screen = useLazyScreen(loadScreen, isOpen, () => root.setState({ view: 'timer' }));
  return isOpen && Screen && <Screen />;
}
