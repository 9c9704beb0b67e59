import { useMedia } from '../../ui/use-media.ts';
import { useApp, useCopy, useRoot, useTimerPhase } from '../core/app-context.ts';
import { activeEvent, activeSolves, languageOf } from '../core/root-selectors.ts';
import { menuHandlers } from './menu-handlers.ts';
import { MoreMenu } from './more-menu.tsx';
import { buildMoreMenuItems } from './more-menu-actions.ts';

export function TimerMenu() {
  const services = useApp();
  const copy = useCopy();
  const language = useRoot(languageOf);
  const busy = useRoot((state) => state.mutationBusy);
  const running = useTimerPhase() === 'running';
  const context = {
    compactViewport: useMedia('(max-width: 480px)'),
    drillActive: useRoot((state) => state.drillSelection !== undefined),
    event: useRoot(activeEvent),
    fullscreen: useRoot((state) => state.fullscreen),
    // Only the open menu tells of the count; the closed one is not drawn again for every solve.
    solveCount: useRoot((state) => (state.moreMenuOpen ? activeSolves(state).length : 0)),
  };
  const handlers = Object.fromEntries(Object.entries(menuHandlers).map(([id, run]) => [id, () => void run(services)]));
  return (
    <MoreMenu
      className="timer-toolbar-icon"
      label={copy.more}
      items={buildMoreMenuItems(context, language, handlers).filter(({ onSelect }) => onSelect)}
      disabled={running || busy}
      open={useRoot((state) => state.moreMenuOpen)}
      onOpenChange={(moreMenuOpen) => services.root.setState({ moreMenuOpen })}
      viewportBottomInset={useRoot((state) => state.bottomInset)}
    />
  );
}
