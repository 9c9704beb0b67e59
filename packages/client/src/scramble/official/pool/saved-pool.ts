/** The pool that the timer's last visit left behind. */
import type { WcaSourceRequest } from '../official-request.ts';
import { buildWcaPoolSource, wcaPoolKey } from './pool-source.ts';
import { PoolStorage, type SmallStore } from './pool-storage.ts';

export const SAVED_POOL_KEY = 'tavrinel.mobile.wca-pool.v1';

/** For this very wish: the rows of another event or competition are of no use to it. */
export function hasSavedRow(store: () => SmallStore, request: WcaSourceRequest): boolean {
  const source = buildWcaPoolSource(request);
  const queues = new PoolStorage(store, SAVED_POOL_KEY).restore()[source.mode];
  return Boolean(queues.get(wcaPoolKey(source) ?? '')?.length);
}
