/** Keeps the heads of the pool's queues across restarts, so that the timer has scrambles before any server answers. */
import { asRecord, isFiniteNumber, isText } from '../../../base/value-checks.ts';
import { parseWcaPoolRowParts, type WcaPoolRow } from '../official-rows.ts';
import type { WcaPoolSource } from './pool-source.ts';

export const SAVED_ROWS = 50;
const SAVED_QUEUES = 8;
const SAVE_DELAY_MS = 600;
const WEEK_MS = 604_800_000;
const CLOCK_SLACK_MS = 300_000;

export type SmallStore = Pick<Storage, 'getItem' | 'setItem'>;

type SavedQueues = Record<string, [scramble: string, meta: WcaPoolRow['meta']][]>;

export interface WcaPoolSnapshot {
  t: number;
  pools: SavedQueues;
  comp: SavedQueues;
}

/** By pool key, in the order in which they were first wanted. */
export type PoolQueues = Readonly<Record<WcaPoolSource['mode'], Map<string, WcaPoolRow[]>>>;

export const isFresh = (time: unknown, now = Date.now()): boolean =>
  isFiniteNumber(time) && time - now <= CLOCK_SLACK_MS && now - time <= WEEK_MS;

export function readStored(store: () => SmallStore | undefined, key: string): unknown {
  try {
    return JSON.parse(store()?.getItem(key) ?? 'null');
  } catch {
    return null; // only a cache: the server has it all
  }
}

const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

const parseRow = (pair: unknown) =>
  Array.isArray(pair) && pair.length === 2 ? (parseWcaPoolRowParts(pair[0], pair[1]) ?? []) : [];

const parseQueues = (saved: unknown) =>
  new Map(
    Object.entries(asRecord(saved)).map(([key, rows]) => [key, listOf(rows).slice(0, SAVED_ROWS).flatMap(parseRow)]),
  );

export class PoolStorage {
  private pendingSave: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly store: () => SmallStore | undefined,
    private readonly key: string,
  ) {}

  restore(): PoolQueues {
    const snapshot = asRecord(readStored(this.store, this.key));
    const { pools, comp } = isFresh(snapshot.t) ? snapshot : asRecord({});
    return { date: parseQueues(pools), comp: parseQueues(comp) };
  }

  saveSoon(queues: PoolQueues): void {
    this.pendingSave ??= setTimeout(() => {
      this.pendingSave = undefined;
      const snapshot: WcaPoolSnapshot = { t: Date.now(), pools: {}, comp: {} };
      const filled = [
        ...[...queues.date].map(([key, rows]) => ({ key, rows, into: snapshot.pools })),
        ...[...queues.comp].map(([key, rows]) => ({ key, rows, into: snapshot.comp })),
      ].filter(({ rows }) => rows.length > 0);
      for (const { key, rows, into } of filled.slice(-SAVED_QUEUES))
        into[key] = rows.slice(0, SAVED_ROWS).map(({ scramble, meta }) => [scramble, meta]);
      this.write(this.key, snapshot);
    }, SAVE_DELAY_MS);
  }

  /** What an older release stored for a source, the first time that there is any. */
  takeOver(poolKey: string, olderRows: () => WcaPoolRow[]): WcaPoolRow[] {
    const markerKey = `${this.key}.legacy-migrated`;
    const takenOver = listOf(readStored(this.store, markerKey)).filter(isText);
    const rows = takenOver.includes(poolKey) ? [] : olderRows();
    if (rows.length > 0) this.write(markerKey, [...takenOver, poolKey]);
    return rows;
  }

  dispose(): void {
    clearTimeout(this.pendingSave);
    this.pendingSave = undefined;
  }

  private write(key: string, value: unknown): void {
    try {
      this.store()?.setItem(key, JSON.stringify(value));
    } catch {
      // A full or forbidden store only costs the head start of the next visit.
    }
  }
}
