/*
 * Draws the toolbar button that leads to the settings through the shared commands. It is disabled
 * while the timer runs or a mutation is busy, two of the states in which navigateTo refuses with a
 * toast.
 */
import { Settings } from 'lucide-react';
import { IconButton } from '../../ui/controls/buttons.tsx';
import { useApp, useCopy, useRoot, useTimerPhase } from '../core/app-context.ts';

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
