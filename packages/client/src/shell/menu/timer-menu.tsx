import { timerEventName } from '../../catalogue/timer-events.ts';
import { useMedia } from '../../ui/use-media.ts';
import { useApp, useCopy, useRoot, useTimerPhase } from '../core/app-context.ts';
import { activeEvent, activeSolves, languageOf } from '../core/root-selectors.ts';
import { MoreMenu } from './more-menu.tsx';
import { buildMoreMenuItems, clearEventConfirmText, type MoreMenuHandlers } from './more-menu-actions.ts';

/** The timer's More menu; entries whose subject is still to come are left out. */
export function TimerMenu() {
  const { commands, solveChanges, root } = useApp();
  const copy = useCopy();
  const language = useRoot(languageOf);
  const event = useRoot(activeEvent);
  const fullscreen = useRoot((state) => state.fullscreen);
  const open = useRoot((state) => state.moreMenuOpen);
  const busy = useRoot((state) => state.mutationBusy);
  // Only the open menu tells of the count; the closed one is not drawn again for every solve.
  const solveCount = useRoot((state) => (state.moreMenuOpen ? activeSolves(state).length : 0));
  const running = useTimerPhase() === 'running';
  const compactViewport = useMedia('(max-width: 480px)');

  const clearEvent = () => {
    const question = clearEventConfirmText(timerEventName(event, language), solveCount)[language];
    if (window.confirm(question)) void solveChanges.clearCurrentEvent();
  };
  const handlers: MoreMenuHandlers = {
    'more.stats-mobile': () => commands.openStats(),
    'more.language-mobile': () => void commands.changeSettings({ language: language === 'zh' ? 'en' : 'zh' }),
    'more.fullscreen': () => void commands.toggleFullscreen(),
    'more.manual-entry': () => commands.openManualEntry(),
    'more.clear-event': clearEvent,
  };
  const context = { compactViewport, drillActive: false, event, fullscreen, solveCount };
  return (
    <MoreMenu
      className="timer-toolbar-icon"
      label={copy.more}
      items={buildMoreMenuItems(context, language, handlers).filter(({ onSelect }) => onSelect)}
      disabled={running || busy}
      open={open}
      onOpenChange={(moreMenuOpen) => root.setState({ moreMenuOpen })}
    />
  );
}
