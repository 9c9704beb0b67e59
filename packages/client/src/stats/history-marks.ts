/**
 * What stands beside the solves of one list: rolling averages and badges.
 *
 * Both are asked for by a solve's place, so a long history pays only for the few rows that are drawn.
 */
import type { SolveRecord } from '../timer/timer-records.ts';
import type { RollingSeries, RollingSeriesKeeper } from './rolling-series.ts';
import { badgesOfSolve, type SolveBadgeId, singleRecordIndexes } from './solve-badges.ts';

export interface HistoryMarks {
  readonly projection: ReadonlyMap<string, RollingSeries>;
  badgesAt(index: number): readonly SolveBadgeId[];
}

export function historyMarks(
  keeper: RollingSeriesKeeper,
  solves: readonly SolveRecord[],
  columns: readonly string[],
): HistoryMarks {
  const projection = keeper.follow(solves, [...new Set([...columns, 'ao5', 'ao12'])]);
  const singles = singleRecordIndexes(solves);
  const isPb = (key: string, index: number) => projection.get(key)!.at(index).isPb;
  return {
    projection,
    badgesAt: (index) =>
      badgesOfSolve(solves[index]!, { single: singles.has(index), ao5: isPb('ao5', index), ao12: isPb('ao12', index) }),
  };
}
