import { useEffect, useMemo, useState } from 'react';
import type { SolveRecord } from '../records/timer-records.ts';
import { RollingSeriesKeeper } from '../stats/rolling-series.ts';
import { type HistoryMarks, historyMarks, marksWithoutRecords } from './history-marks.ts';

/** Up to this many solves, finding their records takes less than a frame. */
const QUICKLY_READ = 10_000;

/** A long history shows its rows first, and marks the records among them right after. */
export function useHistoryMarks(solves: readonly SolveRecord[], columns: readonly string[]): HistoryMarks {
  const [keeper] = useState(() => new RollingSeriesKeeper());
  const [isFirstFrame, setFirstFrame] = useState(solves.length > QUICKLY_READ);
  useEffect(() => {
    let afterFrame: ReturnType<typeof setTimeout> | undefined;
    const frame = requestAnimationFrame(() => {
      afterFrame = setTimeout(() => setFirstFrame(false));
    });
    return () => {
      cancelAnimationFrame(frame);
      clearTimeout(afterFrame);
    };
  }, []);
  return useMemo(
    () => (isFirstFrame ? marksWithoutRecords(solves) : historyMarks(keeper, solves, columns)),
    [isFirstFrame, keeper, solves, columns],
  );
}
