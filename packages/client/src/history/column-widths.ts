/** How many characters the list's columns need, so that every row of a list has the same columns. */
import { formatEventResult, formatSolveResult } from '../records/results/solve-results.ts';
import type { SolveRecord } from '../records/timer-records.ts';

export interface ColumnWidths {
  readonly result: number;
  readonly rolling: number;
}

/** An average drops its worst solve, so one forgotten timer widens the results alone. */
export function columnWidths(solves: readonly SolveRecord[]): ColumnWidths {
  let longest: SolveRecord | undefined;
  let runnerUpMs = 0;
  for (const solve of solves) {
    if (solve.timeMs <= runnerUpMs || solve.penalty === 'DNF' || solve.penalty === 'DNS') continue;
    runnerUpMs = Math.min(solve.timeMs, longest?.timeMs ?? 0);
    if (!longest || solve.timeMs > longest.timeMs) longest = solve;
  }
  if (!longest) return { result: 0, rolling: 0 };
  return { result: formatSolveResult(longest).length, rolling: formatEventResult(longest.event, runnerUpMs).length };
}
