/**
 * A document on its way between threads, in parcels.
 *
 * Received as one message, 100,000 solves would hold the screen for a third of a second.
 */
import type { TimerEventId } from '../catalogue/timer-events.ts';
import { rememberCleanList } from '../records/solve-lists.ts';
import type { SolveList, SolveRecord, SolvesByEvent, TimerData } from '../records/timer-records.ts';

export interface Parcel {
  sessionId: string;
  event: TimerEventId;
  solves: SolveRecord[];
}

const PARCEL_SOLVES = 1000;
/** Recorded turns weigh far more than the rest of a solve. */
const PARCEL_MOVES = 20_000;

function mapLists(document: TimerData, change: (sessionId: string, event: TimerEventId) => SolveList): TimerData {
  const dataBySession = Object.fromEntries(
    Object.entries(document.database.dataBySession).map(([sessionId, byEvent]) => [
      sessionId,
      Object.fromEntries(Object.keys(byEvent).map((event) => [event, change(sessionId, event as TimerEventId)])),
    ]),
  );
  return { ...document, database: { ...document.database, dataBySession } };
}

/** The document with empty lists. */
export const withoutAllSolves = (document: TimerData): TimerData => mapLists(document, () => []);

export function* parcelsOf({ database }: TimerData): Generator<Parcel> {
  for (const [sessionId, byEvent] of Object.entries(database.dataBySession)) {
    for (const [event, solves] of Object.entries(byEvent as Required<SolvesByEvent>)) {
      let [start, moves] = [0, 0];
      for (let end = 1; end <= solves.length; end++) {
        moves += solves[end - 1]!.moves?.length ?? 0;
        if (end < solves.length && end - start < PARCEL_SOLVES && moves < PARCEL_MOVES) continue;
        yield { sessionId, event: event as TimerEventId, solves: solves.slice(start, end) };
        [start, moves] = [end, 0];
      }
    }
  }
}

/** Puts a checked document together again from its parcels, in the order in which they were made. */
export class ParcelCollector {
  private readonly lists = new Map<string, { solves: SolveRecord[]; ids: Set<string> }>();

  receive({ sessionId, event, solves }: Parcel): void {
    const key = `${event} ${sessionId}`;
    const list = this.lists.get(key) ?? { solves: [], ids: new Set() };
    for (const solve of solves) {
      list.solves.push(Object.freeze(solve));
      list.ids.add(solve.id);
    }
    this.lists.set(key, list);
  }

  join(outline: TimerData): TimerData {
    return mapLists(outline, (sessionId, event) => {
      const { solves, ids } = this.lists.get(`${event} ${sessionId}`) ?? { solves: [], ids: new Set<string>() };
      return rememberCleanList(solves, event, ids);
    });
  }
}
