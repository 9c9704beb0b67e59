import { TimerWorkspace } from '../timer/surface/timer-workspace.tsx';
import { useRoot } from './core/app-context.ts';
import { Boundary, usePlace } from './core/places.tsx';
import { historyBesideTimer, isSolo, timerLive } from './core/root-selectors.ts';
import { TimerView } from './timer/timer-view.tsx';

/** The view that has the screen; where there is room, the timer stays beside the history. */
export function Workspace() {
  const views = usePlace('views');
  // Until a view's code has arrived the timer's screen stays: a blank page would have no way out.
  const showsTimer = useRoot((state) => (timerLive(state) && isSolo(state)) || !views);
  const historyBeside = useRoot(historyBesideTimer);
  return (
    <TimerWorkspace className="view-container" active={showsTimer} panelOpen={historyBeside} recap={usePlace('recap')}>
      {showsTimer && (
        <Boundary>
          <TimerView />
        </Boundary>
      )}
      {views}
    </TimerWorkspace>
  );
}
