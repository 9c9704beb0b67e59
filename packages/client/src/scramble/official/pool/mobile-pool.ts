/** The pool as the app has it: with the product's servers, the web view's storage and the filters' workers. */
import { createWorkerRpc } from '../../../base/workers/worker-rpc.ts';
import { byStepsEventOf } from '../../../records/settings/by-steps.ts';
import { mobileApiUrl } from '../../../server/addresses.ts';
import { loadCompetitionScrambles } from '../../../server/competitions/competition-scrambles.ts';
import { platformFetcher } from '../../../server/request.ts';
import { loadPuzzleExamples } from '../../../server/static-files.ts';
import { scrambleCatalogClient } from '../scramble-stats-client.ts';
import { olderRowsOf } from './older-rows.ts';
import { SAVED_POOL_KEY } from './saved-pool.ts';
import { createWcaScramblePool, type WcaPoolOptions } from './wca-scramble-pool.ts';

/**
 * One worker shared by all pools of the app; a request carries a whole list of scrambles and gets
 * a list of verdicts back.
 */
const typeFilterWorker = createWorkerRpc<{ type: string; scrambles: string[] }, boolean[]>({
  label: '2x2 type-filter worker',
  // Bundlers find a worker's file by this literal `new Worker(new URL(…, import.meta.url))`, so
  // the path should not be moved into a variable.
  createWorker: () =>
    new Worker(new URL('./cube222-type-filter.worker.ts', import.meta.url), {
      type: 'module',
      name: 'cube222-type-filter',
    }),
  // The id travels with the request so that an answer can be matched to the call that waits for
  // it.
  makeRequest: (id, request) => ({ id, ...request }),
});

/**
 * Verdicts belong to rows by position: [true, false, true] keeps the first and third row. The type
 * filter goes before the step filter. If neither applies, or the event has no step counts, the
 * verdicts stay empty and no row passes.
 */
const filterRows: WcaPoolOptions['filterRows'] = async ({ event, typeFilter, stepFilter }, rows, signal) => {
  const scrambles = rows.map(({ scramble }) => scramble);
  const puzzle = byStepsEventOf(event);
  let verdicts: readonly boolean[] = [];
  if (typeFilter) verdicts = await typeFilterWorker.request({ type: typeFilter, scrambles }, signal);
  else if (stepFilter && puzzle) {
    // Imported on first use, so the step filter's code costs nothing to those who never set one.
    const { filterBySteps } = await import('../../by-steps/by-steps-scrambles.ts');
    verdicts = await filterBySteps({ event: puzzle, ...stepFilter }, scrambles, signal);
  }
  return rows.filter((_, at) => verdicts[at]);
};

/**
 * Storage is passed as a function because merely touching `localStorage` can throw where it is
 * forbidden; the readers call it inside their own `try`.
 */
export const createMobileWcaScramblePool = (storage: WcaPoolOptions['storage'] = () => localStorage) =>
  createWcaScramblePool({
    apiUrl: mobileApiUrl,
    fetcher: platformFetcher,
    difficulty: scrambleCatalogClient,
    loadCompetition: (id, signal) => loadCompetitionScrambles(id, platformFetcher, signal),
    loadExamples: (signal) => loadPuzzleExamples(platformFetcher, signal),
    filterRows,
    storage,
    storageKey: SAVED_POOL_KEY,
    // Reads through the same getter, so older rows come from the store that the pool itself uses.
    restoreSource: (source) => olderRowsOf(source, storage),
  });
