/** What the server's index of difficulties holds. Nothing here fails: what cannot be had is answered with nothing. */
import { asRecord, isRecord } from '../../base/value-checks.ts';
import { mobileApiUrl, statsUrl } from '../../server/addresses.ts';
import { type Fetcher, HttpStatusError, platformFetcher, requestJson } from '../../server/request.ts';
import { STATIC_FILE_TIMEOUT_MS, sharedLoad } from '../../server/static-files.ts';
import { distributionRange, stepRangeList, type WcaDifficultyCatalog } from './official-difficulty-model.ts';
import { type ByDifficultyQuery, buildByDifficultyQuery } from './official-queries.ts';
import { parseByDifficultyResponse } from './official-rows.ts';

/** Every scramble of an indexed competition has a cross of some length. */
const probed = { variant: 'std', stage: 'cross', colors: 'BGORWY', pageSize: 1 } as const;

interface StatsOrigins {
  apiUrl(path: string): string;
  statsUrl(path: string): string;
  fetcher: Fetcher;
}

export type ScrambleStatsClient = ReturnType<typeof createScrambleStatsClient>;

export function createScrambleStatsClient({ apiUrl, statsUrl, fetcher }: StatsOrigins) {
  // Holds settled answers only, under the JSON text of [id, event]. A probe that could not decide
  // leaves no entry, so a later call probes again.
  const coverages = new Map<string, boolean>();
  const probes = new Map<string, Promise<boolean | undefined>>();

  /** A file that the host doesn't have is not asked for again; after any other failure it is. */
  function statisticsFile(path: string, field: string): () => Promise<unknown> {
    // A body counts only if it is a record whose named field is a record too.
    const accept = (body: unknown) => (isRecord(asRecord(body)[field]) ? body : undefined);
    const load = sharedLoad(() =>
      requestJson(fetcher, statsUrl(path), accept, { timeoutMs: STATIC_FILE_TIMEOUT_MS }).catch((error) => {
        // Swallowing the 404 makes the load succeed with undefined, while a rethrown error leaves
        // it failed; the catch below hides that difference from callers.
        if (!(error instanceof HttpStatusError && error.status === 404)) throw error;
      }),
    );
    return () => load().catch(() => undefined);
  }
  const loadDistribution = statisticsFile('/stats/scramble/distribution.json', 'sets');
  const loadEventLengths = statisticsFile('/stats/scramble/event_lengths.json', 'events');
  const loadLayout = statisticsFile('/stats/scramble/steps/steps_layout.json', 'variants');

  function fetchByDifficulty(query: ByDifficultyQuery, signal?: AbortSignal) {
    const address = apiUrl(`/v1/wca/scrambles/by-difficulty?${buildByDifficultyQuery(query)}`);
    return requestJson(fetcher, address, parseByDifficultyResponse, { signal }).catch(() => undefined);
  }

  // Asks for one row from each step bin of the cross distribution and looks only at the totals. An
  // empty name adds no names filter to the query.
  async function probe(pair: string, name: string, event: string): Promise<boolean | undefined> {
    const range = distributionRange(['wca'], probed.variant, probed.stage, probed.colors, await loadDistribution());
    if (!range) return undefined;
    const query = { ...probed, event, ...(name && { names: [name] }) };
    const replies = await Promise.all(stepRangeList(...range).map((bin) => fetchByDifficulty({ ...query, bin })));
    // One failed bin leaves the whole answer open, even if another found scrambles: with totals 0,
    // 0 and a failure, a false stored here would stay for the client's lifetime.
    if (replies.includes(undefined)) return undefined;
    const isIndexed = replies.some((reply) => reply && reply.total > 0);
    coverages.set(pair, isIndexed);
    return isIndexed;
  }

  return {
    fetchByDifficulty,
    async loadCatalog(): Promise<WcaDifficultyCatalog> {
      const [distribution, eventLengths, layout] = await Promise.all([
        loadDistribution(),
        loadEventLengths(),
        loadLayout(),
      ]);
      return { distribution, eventLengths, layout };
    },
    // Answers at once from what earlier probes settled and sends nothing. Undefined means not
    // known, which callers must keep apart from false.
    getCompetitionCoverage: (id: string, event: string) => coverages.get(JSON.stringify([id, event])),
    /** Whether the index holds the competition. */
    async probeCompetitionCoverage(id: string, name: string, event: string): Promise<boolean | undefined> {
      const pair = JSON.stringify([id, event]);
      if (!id || !event || coverages.has(pair)) return coverages.get(pair);
      // Callers that ask while a probe runs share its promise. The entry goes when the probe ends,
      // so an undecided one can be repeated.
      const running = probes.get(pair) ?? probe(pair, name, event).finally(() => probes.delete(pair));
      probes.set(pair, running);
      return running;
    },
  };
}

export const scrambleCatalogClient = createScrambleStatsClient({
  apiUrl: mobileApiUrl,
  statsUrl,
  fetcher: platformFetcher,
});
