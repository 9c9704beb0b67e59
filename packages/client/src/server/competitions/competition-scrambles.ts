/** The scrambles of one competition: from the product's server, which knows their shortest forms, else from the WCA. */
import { mobileApiUrl, wcaApiUrl } from '../addresses.ts';
import { type Fetcher, isAbort, platformFetcher, requestJson } from '../request.ts';
import { type CompetitionScrambleRow, parseCompetitionScrambleRows } from './scramble-rows.ts';

type Load = Promise<CompetitionScrambleRow[] | undefined>;

const loads = new Map<string, Load>();

async function askInTurn(id: string, fetcher: Fetcher, signal?: AbortSignal): Load {
  const encoded = encodeURIComponent(id);
  const sources = [
    mobileApiUrl(`/v1/wca/scrambles?compId=${encoded}`),
    wcaApiUrl(`/competitions/${encoded}/scrambles`),
  ];
  for (const address of sources) {
    try {
      return await requestJson(fetcher, address, parseCompetitionScrambleRows, { signal });
    } catch (error) {
      // Any other failure only means that this source has no answer.
      if (signal?.aborted || isAbort(error)) throw error;
    }
  }
  return undefined;
}

/** Nothing when neither server answers; fails only by an abort. A load that its caller can abort is not shared. */
export async function loadCompetitionScrambles(
  competitionId: string,
  fetcher = platformFetcher,
  signal?: AbortSignal,
): Load {
  const id = competitionId.trim();
  if (!id) return undefined;
  if (fetcher !== platformFetcher || signal) return askInTurn(id, fetcher, signal);
  const load = loads.get(id) ?? askInTurn(id, fetcher);
  loads.set(id, load);
  let rows: Awaited<Load>;
  try {
    rows = await load;
    return rows;
  } finally {
    if (!rows && loads.get(id) === load) loads.delete(id);
  }
}
