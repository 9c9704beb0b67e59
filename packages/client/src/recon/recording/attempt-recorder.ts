/** Records an attempt of an online battle into a whole solve, and keeps the last one for a penalty that comes later. */
import type { Quaternion } from '../../puzzles/cube/quaternions.ts';
import type { Penalty, SolveRecord } from '../../records/timer-records.ts';
import { type RecordedDevice, SolveRecorder } from './solve-recorder.ts';

/**
 * The three fields together name one attempt. `penalty` compares them all, so a penalty for
 * another round or another player of the same room changes nothing.
 */
export interface AttemptKey {
  /** The room's. */
  readonly code: string;
  readonly playerId: string;
  readonly round: number;
}

export interface AttemptContext extends AttemptKey, Pick<SolveRecord, 'id' | 'ts' | 'event' | 'scramble'> {
  readonly sessionId: string;
}

export interface AttemptTiming {
  readonly timeMs: number;
  readonly autoPenalty: Penalty;
  readonly inspectionMs: number;
}

export interface AttemptRecord {
  readonly context: AttemptContext;
  readonly solve: SolveRecord;
}

/**
 * One attempt runs at a time: `begin`, then moves and readings, then `finish`. The finished record
 * lives apart from the running attempt, so a penalty can still reach it after the next `begin`,
 * until the next `finish` replaces it.
 */
export class AttemptRecorder {
  private readonly recorder = new SolveRecorder();
  private context: AttemptContext | undefined;
  private startedAtMs = 0;
  private latest: AttemptRecord | undefined;

  begin(context: AttemptContext, startedAtMs: number, device?: RecordedDevice): void {
    // A copy, so that a caller who later changes its own object does not alter the running
    // attempt.
    this.context = { ...context };
    this.startedAtMs = startedAtMs;
    this.recorder.begin(startedAtMs, device);
  }

  recordMove(move: string, timestampMs: number): boolean {
    return this.recorder.recordMove(move, timestampMs);
  }

  recordGyro(reading: Quaternion, timestampMs: number): boolean {
    // The solve recorder takes moves on the caller's clock but readings in ms from the start, so
    // only readings are shifted here: with a start at 500, one at 520 is kept at 20.
    return this.recorder.recordGyro(reading, timestampMs - this.startedAtMs);
  }

  finish({ timeMs, autoPenalty, inspectionMs }: AttemptTiming) {
    const { context } = this;
    if (!context) return undefined;
    // Cleared before the solve is built, so a second `finish` gives undefined and leaves `latest`
    // as it was.
    this.context = undefined;
    const { id, ts, event, scramble } = context;
    const solve: SolveRecord = {
      ...{ id, ts, event, scramble, timeMs, penalty: autoPenalty },
      ...(inspectionMs > 0 && { inspectionMs: Math.round(inspectionMs) }),
      ...this.recorder.finishSolveFields({ event, scramble, timeMs }),
    };
    const record: AttemptRecord = { context, solve };
    this.latest = record;
    return { context, record };
  }

  /** Nothing unless the latest record is of that attempt. */
  penalty({ code, playerId, round }: AttemptKey, penalty: Penalty | 'dnf'): AttemptRecord | undefined {
    if (!this.latest) return undefined;
    const { context, solve } = this.latest;
    if (context.code !== code || context.playerId !== playerId || context.round !== round) return undefined;
    // A new record takes the place of the old one, so the one `finish` handed out keeps its first
    // penalty.
    this.latest = { context, solve: { ...solve, penalty: penalty === 'dnf' ? 'DNF' : penalty } };
    return this.latest;
  }

  /**
   * Drops the running attempt only. `latest` stays, and can still be given its penalty.
   */
  reset(): void {
    this.context = undefined;
    this.recorder.reset();
  }
}
