/** The little that the app must know of the saved pool before the pool's own code has arrived. */
import { asRecord, isFiniteNumber } from '../../../base/value-checks.ts';

export type SmallStore = Pick<Storage, 'getItem' | 'setItem'>;

export const SAVED_POOL_KEY = 'tavrinel.mobile.wca-pool.v1';

const WEEK_MS = 604_800_000;
const CLOCK_SLACK_MS = 300_000;

export const isFresh = (time: unknown, now = Date.now()): boolean =>
  isFiniteNumber(time) && time - now <= CLOCK_SLACK_MS && now - time <= WEEK_MS;

export function readStored(store: () => SmallStore | undefined, key: string): unknown {
  try {
    return JSON.parse(store()?.getItem(key) ?? 'null');
  } catch {
    return null; // only a cache: the server has it all
  }
}

export function hasSavedRow(store: () => SmallStore): boolean {
  const { t, pools, comp } = asRecord(readStored(store, SAVED_POOL_KEY));
  const queues = Object.values({ ...asRecord(pools), ...asRecord(comp) });
  return isFresh(t) && queues.some((rows) => Array.isArray(rows) && rows.length > 0);
}
