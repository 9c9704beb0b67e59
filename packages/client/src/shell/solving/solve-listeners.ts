/**
 * How other subjects take part in a timed solve: they hear of its start, add to its record, and hear that it is stored.
 *
 * Nothing a listener does can cost the solve, or keep the next listener from hearing.
 */
import type { SolveRecord } from '../../records/timer-records.ts';
import type { ScrambleSnapshot } from '../../scramble/scramble-slots.ts';
import type { PendingSolve } from '../../store/pending-solves.ts';
import type { TimerResult } from '../../timer/timer-machine.ts';

/** What an attempt was made on, and where its solve goes. */
export interface AttemptPlace {
  readonly snapshot: ScrambleSnapshot;
  readonly sessionId: string;
}

/** What was measured is not theirs to change. */
export type ExtraFields = Partial<Omit<SolveRecord, 'id' | 'ts' | 'event' | 'timeMs' | 'penalty'>>;

export interface SavedSolve extends PendingSolve {
  /** No run has started since. */
  isLatestAttempt: boolean;
}

export interface SolveListener {
  /** A run may end without a solve: the next start is all that is heard of that. */
  started?(startedAtMs: number, place: AttemptPlace | undefined): void;
  /** Asked at the stop, which does not wait. A field that fails its check is left out. */
  extraFields?(result: TimerResult, place: AttemptPlace): ExtraFields | undefined;
  /** Once for each solve timed in this visit, when it first reaches the document. */
  saved?(saved: SavedSolve): unknown;
}

const warn = (error: unknown) => console.warn('[timer] solve listener failed:', error);

export class SolveListeners {
  private readonly listeners = new Set<SolveListener>();

  /** Returns what removes it again. */
  add(listener: SolveListener): () => void {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  }

  started(startedAtMs: number, place: AttemptPlace | undefined): void {
    this.tell((listener) => listener.started?.(startedAtMs, place));
  }

  extraFields(result: TimerResult, place: AttemptPlace): ExtraFields {
    const fields: ExtraFields = {};
    this.tell((listener) => Object.assign(fields, listener.extraFields?.({ ...result }, place)));
    return fields;
  }

  saved(saved: SavedSolve): void {
    this.tell((listener) => listener.saved?.(saved));
  }

  private tell(call: (listener: SolveListener) => unknown): void {
    for (const listener of [...this.listeners]) {
      try {
        Promise.resolve(call(listener)).catch(warn);
      } catch (error) {
        warn(error);
      }
    }
  }
}
