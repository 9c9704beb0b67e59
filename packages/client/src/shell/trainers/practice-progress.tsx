/** The daily goal and the simulated round, under the timer. */
import { useMemo } from 'react';
import { localizer } from '../../base/localized-text.ts';
import type { RoundSettings } from '../../records/settings/timer-settings.ts';
import { RoundProgress } from '../../trainers/practice/round-progress.tsx';
import { roundWindow } from '../../trainers/practice/round-simulation.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { activeEvent, activeSolves, activeTargetMs, languageOf, settingsOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { DailyGoalProgress } from './daily-goal-progress.tsx';

/**
 * Gives the solves of the simulated round and the way to begin another. Starting stores the
 * present list as the baseline, and the window is worked out again from it; no solve is removed.
 */
function useRoundWindow(round: RoundSettings) {
  const { root } = useApp();
  const all = useRoot(activeSolves);
  const earlier = useRoot((state) => state.solvesBeforeRound);
  return {
    solves: useMemo(() => roundWindow(all, round, earlier), [all, round, earlier]),
    start: () => root.setState({ solvesBeforeRound: all }),
  };
}

function SessionGoal({ goal }: { goal: number }) {
  const stored = useRoot(({ timerData }) => timerData?.database.dataBySession[timerData.database.activeSessionId]);
  const event = useRoot(activeEvent);
  // These include a solve that is still on its way into the document.
  const shown = useRoot(activeSolves);
  // The shown list replaces the stored one under the same event key, so nothing is counted twice:
  // with 12 stored and 13 shown, that event counts 13. Before the document is loaded, `stored` is
  // undefined and only the shown list remains. The memo keeps the array's identity, on which the
  // counts in `DailyGoalProgress` depend.
  const lists = useMemo(() => Object.values({ ...stored, [event]: shown }), [stored, event, shown]);
  return <DailyGoalProgress lists={lists} goal={goal} localize={localizer(useRoot(languageOf))} />;
}

/**
 * A goal of null leaves out the daily part together with its midnight timer; the round's part is
 * rendered regardless.
 */
function PracticeProgress() {
  const { dailySolveGoal, round, event, precision, language } = useRoot(settingsOf);
  const { solves, start } = useRoundWindow(round);
  return (
    <div className="practice-progress">
      {dailySolveGoal !== null && <SessionGoal goal={dailySolveGoal} />}
      <RoundProgress
        localize={localizer(language)}
        solves={solves}
        config={round}
        targetMs={useRoot(activeTargetMs)}
        event={event}
        precision={precision}
        onReset={start}
      />
    </div>
  );
}

export const subject: Subject = { places: { afterTiming: PracticeProgress } };
