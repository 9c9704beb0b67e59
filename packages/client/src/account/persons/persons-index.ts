/** The screen's side of the persons index: loaded once in its worker, and kept there while the app runs. */
import { createWorkerRpc } from '../../base/workers/worker-rpc.ts';
import { staticAssetUrl } from '../../server/addresses.ts';
import type { PersonsIndexHit } from './index-rows.ts';
import type { PersonsRequest } from './persons-index.worker.ts';

const worker = createWorkerRpc<Omit<PersonsRequest, 'address'>, PersonsIndexHit[]>({
  label: 'persons index',
  createWorker: () =>
    new Worker(new URL('./persons-index.worker.ts', import.meta.url), { type: 'module', name: 'persons-index' }),
  makeRequest: (id, search) => ({ id, address: staticAssetUrl('/stats/persons_search.json.gz'), ...search }),
});

let loading: Promise<void> | undefined;
let isLoaded = false;

/** A failed load is not tried again: the file has megabytes, and the WCA's own search stands in for it. */
export const ensurePersonsIndex = (): Promise<void> =>
  (loading ??= worker.request({ query: '', limit: 0 }).then(
    () => {
      isLoaded = true;
    },
    (error) => {
      worker.dispose();
      throw error;
    },
  ));

export const isPersonsIndexLoaded = (): boolean => isLoaded;

/** Nothing while the index is not loaded. */
export const searchPersonsIndex = async (query: string, limit = 20): Promise<PersonsIndexHit[] | undefined> =>
  isLoaded ? worker.request({ query, limit }) : undefined;
