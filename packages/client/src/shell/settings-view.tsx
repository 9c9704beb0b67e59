/*
 * Provides the toolbar button that leads to the settings and the view that shows them. The button
 * asks for the navigation, the root state's view field turns to 'settings', and the view reacts by
 * importing the screen once and keeping the component. If the import fails, the view field goes
 * back to 'timer'.
 */
import { Settings } from 'lucide-react';
import { type ComponentType, useEffect, useState } from 'react';
import type { SettingsCategoryId } from '../settings/settings-schema.ts';
import { IconButton } from '../ui/buttons.tsx';
import { useApp, useCopy, useRoot, useTimerPhase } from './app-context.ts';
import type { SettingsScreenProps } from './settings-screen.tsx';

export function SettingsButton() {
  const { commands } = useApp();
  const busy = useRoot((state) => state.mutationBusy);
  // Leaving the timer is blocked during a running attempt and while a change is being stored.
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

/** Opens the settings over the timer; their code loads when they are first opened. */
export function SettingsView() {
  const { root, changes } = useApp();
  const isOpen = useRoot((state) => state.view === 'settings');
  const [category, setCategory] = useState<SettingsCategoryId>('timer');
  const [Screen, setScreen] = useState<ComponentType<SettingsScreenProps>>();

  useEffect(() => {
    // Once loaded, the screen is kept, so later openings import nothing.
    if (!isOpen || Screen) return;
    // The component is wrapped in a function because a state setter would call a bare function as
    // an updater and store its result.
    import('./settings-screen.tsx').then(
      ({ SettingsScreen }) => setScreen(() => SettingsScreen),
      (error) => {
        // Screen stays undefined here, so the next opening runs the effect and tries the import
        // again.
        console.warn('[settings] not loaded:', error);
        changes.toast(changes.copy.actionFailed);
        root.setState({ view: 'timer' });
      },
    );
  }, [isOpen, Screen, changes, root]);

  return isOpen && Screen && <Screen category={category} onCategoryChange={setCategory} />;
}
