/** Brings the stage data of a session's recorded solves up to the present analysis. */
import type { SolveRecord, SolvesByEvent, StageSegments } from '../../records/timer-records.ts';
import type { StageReanalysis } from '../../store/timer-store.ts';
import { isAnalysable, type RecordedSolve, stageSegmentsEqual } from '../stages/stage-segments.ts';

/** Answers one for one, with nothing where the analysis failed. */
export type AnalyzeSolves = (solves: readonly RecordedSolve[]) => Promise<readonly (StageSegments | undefined)[]>;

/** A message to a worker is copied in one go: this many move logs don't hold the screen. */
const SOLVES_AT_ONCE = 100;

/** What has not changed stays the very same record or list. A solve whose analysis fails keeps what it had. */
export async function reanalyzeSessionStages(byEvent: SolvesByEvent, analyze: AnalyzeSolves): Promise<StageReanalysis> {
  const recorded = Object.values(byEvent).flatMap((solves) => solves.filter(isAnalysable));
  const renewed = new Map<SolveRecord, SolveRecord>();
  for (let start = 0; start < recorded.length; start += SOLVES_AT_ONCE) {
    const batch = recorded.slice(start, start + SOLVES_AT_ONCE);
    const found = await analyze(
      batch.map(({ event, scramble, timeMs, moves }) => ({ event, scramble, timeMs, moves })),
    );
    batch.forEach((solve, index) => {
      const stageSegments = found[index];
      if (stageSegments && !stageSegmentsEqual(solve.stageSegments, stageSegments))
        renewed.set(solve, { ...solve, stageSegments });
    });
  }
  const lists = Object.entries(byEvent).map(([event, solves]) => [
    event,
    solves.some((solve) => renewed.has(solve)) ? solves.map((solve) => renewed.get(solve) ?? solve) : solves,
  ]);
  return { byEvent: Object.fromEntries(lists), scanned: recorded.length, updated: renewed.size };
}
