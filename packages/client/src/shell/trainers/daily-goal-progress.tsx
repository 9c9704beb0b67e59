/*
 * Counts the solves of the present day against a goal and shows the streak of days beside it. A
 * hook holds the start of today as state and moves it on at midnight or when the page's visibility
 * changes. Both figures are memoized on that start and on the lists, so a caller should pass the
 * same `lists` array while nothing in it has changed. The two chips appear independently of each
 * other.
 */
import { Check, Flame } from 'lucide-react';
import { useEffect, useMemo, useState } from 'react';
import type { Localize } from '../../base/localized-text.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import { countSolvesToday, currentDayStreak } from '../../stats/local-calendar.ts';
import { calendarRanges } from '../../stats/solve-periods.ts';
import { PracticeChip } from '../../trainers/practice/practice-chip.tsx';

export interface DailyGoalProgressProps {
  /** The solves of each event of the session. */
  lists: readonly (readonly SolveRecord[])[];
  goal: number;
  localize: Localize;
}

/** The local midnight at which today began. A page that slept through the next one looks again when it is shown. */
function useTodayStart(): number {
  const [todayStart, setTodayStart] = useState(() => calendarRanges(Date.now()).todayStart);
  useEffect(() => {
    let midnight: ReturnType<typeof setTimeout> | undefined;
    const look = () => {
      // Both the timer and the visibility event lead here. Without this, each return to the page
      // would leave one more chain of timers running.
      clearTimeout(midnight);
      const periods = calendarRanges(Date.now());
      // Within the same day this is the same number, so the memoized counts below are kept.
      setTodayStart(periods.todayStart);
      // Each look sets the timer for the next midnight: at 23:59 it waits 60,000 ms, then starts
      // over with the new day's ranges.
      midnight = setTimeout(look, periods.tomorrowStart - Date.now());
    };
    look();
    document.addEventListener('visibilitychange', look);
    return () => {
      clearTimeout(midnight);
      document.removeEventListener('visibilitychange', look);
    };
  }, []);
  return todayStart;
}

/** Its line is there before the first solve, which would otherwise move the readout. */
export function DailyGoalProgress({ lists, goal, localize }: DailyGoalProgressProps) {
  const todayStart = useTodayStart();
  const today = useMemo(() => countSolvesToday(lists, todayStart), [lists, todayStart]);
  // Passing the goal keeps it reached: with a goal of 5, both 5 and 7 give the success tone and
  // the check mark.
  const isReached = today >= goal;
  const streak = useMemo(() => currentDayStreak(lists, goal, todayStart), [lists, goal, todayStart]);
  const title = localize({ en: `${today} of ${goal} solves today`, zh: `今日完成 ${today} / ${goal} 次` });
  return (
    <div className="daily-goal">
      {lists.some((solves) => solves.length > 0) && (
        <PracticeChip tone={isReached ? 'success' : 'info'} title={title}>
          {`${localize({ en: 'today', zh: '今日目标' })} `}
          <b>{`${today} / ${goal}`}</b>
          <progress max={goal} value={today} aria-label={title} />
          {isReached && <Check aria-hidden="true" />}
        </PracticeChip>
      )}
      {streak >= 2 && (
        <PracticeChip
          tone="warn"
          title={localize({ en: 'Consecutive days hitting the daily goal', zh: '连续每日达成日目标' })}
        >
          <Flame aria-hidden="true" />
          {localize({ en: `${streak} days streak`, zh: `${streak} 天连续达标` })}
        </PracticeChip>
      )}
    </div>
  );
}
