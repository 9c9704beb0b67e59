import type { MoveRecord } from '../../records/timer-records.ts';

/** A cube's moves in ms from the start. Its clock may stumble; the log's times never fall. */
export class MoveLogRecorder {
  private log: MoveRecord[] = [];
  private startMs: number | undefined;

  /** The log itself, which goes on growing. */
  get moves(): readonly MoveRecord[] {
    return this.log;
  }

  begin(startMs: number): void {
    this.log = [];
    this.startMs = Number.isFinite(startMs) ? startMs : 0;
  }

  record(m: string, timestampMs: number): boolean {
    if (this.startMs === undefined) return false;
    const previous = this.log.at(-1)?.ts ?? 0;
    this.log.push({ m, ts: Number.isFinite(timestampMs) ? Math.max(previous, timestampMs - this.startMs) : previous });
    return true;
  }

  reset(): void {
    this.log = [];
    this.startMs = undefined;
  }

  snapshot(): MoveRecord[] {
    return this.log.map((move) => ({ ...move }));
  }

  take(): MoveRecord[] {
    const moves = this.snapshot();
    this.reset();
    return moves;
  }
}
