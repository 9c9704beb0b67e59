/**
 * What stands beside the solves of one list: rolling averages and badges.
 *
 * Both are asked for by a solve's place, so a long history pays only for the few rows that are drawn.
 */

import { parseRollingColumn } from '../records/settings/rolling-column-keys.ts';
import type { SolveRecord } from '../records/timer-records.ts';
import { type RollingEntry, rollingColumnValue } from '../stats/rolling-columns.ts';
import type { RollingSeriesKeeper } from '../stats/rolling-series.ts';
import { badgesOfSolve, type SolveBadgeId, singleRecordIndexes } from '../stats/solve-badges.ts';

type Solves = readonly SolveRecord[];

export interface HistoryMarks {
  rollingAt(key: string, index: number): RollingEntry;
  badgesAt(index: number): readonly SolveBadgeId[];
}

export function historyMarks(keeper: RollingSeriesKeeper, solves: Solves, columns: readonly string[]): HistoryMarks {
  const projection = keeper.follow(solves, [...new Set([...columns, 'ao5', 'ao12'])]);
  const singles = singleRecordIndexes(solves);
  const rollingAt = (key: string, index: number) => projection.get(key)!.at(index);
  return {
    rollingAt,
    badgesAt: (index) =>
      badgesOfSolve(solves[index]!, {
        single: singles.has(index),
        ao5: rollingAt('ao5', index).isPb,
        ao12: rollingAt('ao12', index).isPb,
      }),
  };
}

/** Everything but the records, which alone need the whole list read. */
export const marksWithoutRecords = (solves: Solves): HistoryMarks => ({
  rollingAt(key, index) {
    const window = solves.slice(Math.max(0, index + 1 - parseRollingColumn(key)!.size), index + 1);
    return { isPb: false, value: rollingColumnValue(window, key) };
  },
  badgesAt: (index) => badgesOfSolve(solves[index]!, { single: false, ao5: false, ao12: false }),
});
