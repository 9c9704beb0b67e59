import { TimerWorkspace } from '../timer/surface/timer-workspace.tsx';
import { useRoot } from './core/app-context.ts';
import { isHistoryBesideTimer, isTimerLive } from './core/root-selectors.ts';
import { HistoryView } from './history/history-view.tsx';
import { TimerView } from './timer/timer-view.tsx';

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
