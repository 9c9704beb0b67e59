/**
 * Puts the moves of a GAN cube into the order of their counter: a move behind a gap waits while the cube is asked
 * for its history, and the moves from there, which carry no time, are spread between their neighbours.
 */
import type { TimedMove } from '../smart-cube-driver.ts';
import { counterStep } from './frame-fields.ts';

export interface SyncedMove extends TimedMove {
  estimatedTime?: boolean;
}

export interface CounterMove extends SyncedMove {
  cnt: number;
}

export interface MoveCounterHooks {
  now?(): number;
  /** `count` moves backwards from the counter `start`. */
  requestHistory?(start: number, count: number): void;
  /** The gap will not close: only a full state can help. */
  onWedged?(): void;
}

const MOST_WAITING = 16;
const LONGEST_ESTIMATE_MS = 65_535;

export class MoveCounterSync {
  private prevMoveCnt = -1;
  private lastSeenCnt = -1;
  private lastEmittedTs: number | undefined;
  private lastEmittedLocalTime = 0;
  /** For each history that is awaited, when its last move is thought to have been made. */
  private recoveryEnds: (number | undefined)[] = [];
  /** In counter order, none twice, none that was emitted. */
  private buffer: CounterMove[] = [];

  constructor(private readonly hooks: MoveCounterHooks = {}) {}

  get seeded(): boolean {
    return this.prevMoveCnt !== -1;
  }

  get counter(): number {
    return this.prevMoveCnt;
  }

  get pending(): number {
    return this.buffer.length;
  }

  seed(counter: number): void {
    this.reset();
    this.prevMoveCnt = this.lastSeenCnt = counter & 0xff;
  }

  reset(): void {
    this.prevMoveCnt = this.lastSeenCnt = -1;
    this.lastEmittedTs = undefined;
    this.recoveryEnds = [];
    this.buffer = [];
  }

  observe(counter: number): void {
    if (this.ahead(counter) > this.ahead(this.lastSeenCnt)) this.lastSeenCnt = counter & 0xff;
  }

  push(cnt: number, mv: string, ts?: number): SyncedMove[] {
    return this.pushBatch([{ cnt, mv, ts }]);
  }

  pushBatch(records: readonly CounterMove[]): SyncedMove[] {
    if (!this.seeded) return [];
    const before = this.pending;
    for (const record of records) {
      const cnt = record.cnt & 0xff;
      this.observe(cnt);
      if (this.ahead(cnt) > 0 && !this.buffer.some((move) => move.cnt === cnt)) this.buffer.push({ ...record, cnt });
    }
    if (this.pending === before) return [];
    this.buffer.sort((a, b) => this.ahead(a.cnt) - this.ahead(b.cnt));
    return this.evict(true);
  }

  /** Newest first, as the cube sends them. */
  injectHistory(entries: readonly CounterMove[]): SyncedMove[] {
    if (!this.seeded) return [];
    for (const entry of entries) {
      const [first] = this.buffer;
      const ahead = this.ahead(entry.cnt);
      const fits = first ? ahead === this.ahead(first.cnt) - 1 : ahead <= this.ahead(this.lastSeenCnt);
      if (ahead > 0 && fits) this.buffer.unshift({ ...entry, cnt: entry.cnt & 0xff });
    }
    return this.evict(false, this.recoveryEnds.shift());
  }

  /** The cube says that it stands at this counter. A 0 is not believed: the next move shows what is missing. */
  requestResync(counter: number): void {
    const ahead = this.ahead(counter);
    if (ahead > 0 && (counter & 0xff) !== 0) this.askForHistory(this.buffer[0]?.cnt ?? (counter + 1) & 0xff, ahead + 1);
  }

  private ahead(counter: number): number {
    return counterStep(this.prevMoveCnt, counter);
  }

  private now(): number {
    return this.hooks.now?.() ?? Date.now();
  }

  private evict(gapRequests: boolean, endTime?: number): SyncedMove[] {
    const emitted: SyncedMove[] = [];
    while (this.buffer[0] && this.ahead(this.buffer[0].cnt) === 1) {
      const { cnt, ...move } = this.buffer.shift()!;
      this.prevMoveCnt = cnt;
      emitted.push(move);
    }
    this.fillTimes(emitted, endTime);
    if (emitted.length > 0) this.lastEmittedLocalTime = this.now();
    const [first] = this.buffer;
    if (first && gapRequests) this.askForHistory(first.cnt, this.ahead(first.cnt));
    if (this.pending > MOST_WAITING) this.hooks.onWedged?.();
    return emitted;
  }

  private fillTimes(moves: SyncedMove[], endTime?: number): void {
    let untimed: SyncedMove[] = [];
    const spreadUntil = (end: number | undefined, intervals: number) => {
      const last = this.lastEmittedTs;
      if (last === undefined || end === undefined || end <= last) return;
      untimed.forEach((move, index) => {
        move.ts = this.lastEmittedTs = Math.round(last + ((end - last) * (index + 1)) / intervals);
        move.estimatedTime = true;
      });
    };
    for (const move of moves) {
      if (move.ts === undefined) untimed.push(move);
      else {
        spreadUntil(move.ts, untimed.length + 1);
        untimed = [];
        this.lastEmittedTs = move.ts;
      }
    }
    spreadUntil(endTime, untimed.length);
  }

  /** The cube answers in whole bytes of two moves, from an odd counter, and not across its wrap. */
  private askForHistory(newest: number, wanted: number): void {
    if (!this.hooks.requestHistory) return;
    const start = newest & 1 ? newest : (newest - 1) & 0xff;
    const elapsed = Math.min(LONGEST_ESTIMATE_MS, this.now() - this.lastEmittedLocalTime);
    this.recoveryEnds.push(this.lastEmittedTs !== undefined && elapsed > 0 ? this.lastEmittedTs + elapsed : undefined);
    if (this.recoveryEnds.length > MOST_WAITING) this.recoveryEnds.shift();
    this.hooks.requestHistory(start, Math.min(wanted + (wanted & 1), start + 1));
  }
}
