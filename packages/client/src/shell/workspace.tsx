import { TimerWorkspace } from '../ui/timer-workspace.tsx';
import { useRoot } from './app-context.ts';
import { HistoryView } from './history-view.tsx';
import { isHistoryBesideTimer, isTimerLive } from './root-selectors.ts';
import { TimerView } from './timer-view.tsx';

/** The view that has the screen; where there is room, the timer stays beside the history. */
export function Workspace() {
  const timerLive = useRoot(isTimerLive);
  const historyBeside = useRoot(isHistoryBesideTimer);
  return (
    <TimerWorkspace className="view-container" active={timerLive} panelOpen={historyBeside}>
      {timerLive && <TimerView />}
      <HistoryView />
    </TimerWorkspace>
  );
}
