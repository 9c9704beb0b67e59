/** One event across the sessions: a few figures of each, and of all together. */
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import type { SolvesByEvent, TimerSession } from '../../records/timer-records.ts';
import { eventSummaryCells } from '../case-tables.ts';

export interface SessionSolves {
  readonly session: TimerSession;
  readonly byEvent: SolvesByEvent;
}

/** The averages of all are those of the latest solves, whichever sessions they are in. */
export function sessionRows(data: readonly SessionSolves[], event: TimerEventId) {
  const lists = data
    .map(({ session, byEvent }) => ({ session, solves: byEvent[event] ?? [] }))
    .filter(({ solves }) => solves.length > 0);
  const together = lists.flatMap(({ solves }) => solves).sort((a, b) => a.ts - b.ts);
  return {
    rows: lists.map(({ session, solves }) => ({ session, cells: eventSummaryCells(solves, event) })),
    all: eventSummaryCells(together, event),
  };
}
