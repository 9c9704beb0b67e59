/** Where the app's rank badges get what they show. */
import { asRecord } from '../../base/value-checks.ts';
import { mobileApiUrl } from '../../server/addresses.ts';
import { platformFetcher, requestWithTimeout } from '../../server/request.ts';
import { WCA_ID_PATTERN } from '../persons/wca-persons.ts';
import { createRankClient, type RankClient } from './rank-client.ts';

export interface RankHost {
  fetchRankFor: RankClient['fetchRankFor'];
  /** A row for each round that the person has taken part in, as the server sent it. */
  fetchOfficial(wcaId: string): Promise<readonly unknown[]>;
}

async function fetchOfficial(wcaId: string): Promise<unknown[]> {
  if (!WCA_ID_PATTERN.test(wcaId)) return [];
  const response = await requestWithTimeout(platformFetcher, mobileApiUrl(`/v1/wca/person-page?wcaId=${wcaId}&v=1`));
  if (!response.ok) throw new Error('Person unavailable');
  const { results } = asRecord(await response.json());
  if (!Array.isArray(results)) throw new Error('Results unavailable');
  return results;
}

export const wcaRankService: RankHost = {
  fetchRankFor: createRankClient({ apiUrl: mobileApiUrl, fetcher: platformFetcher }).fetchRankFor,
  fetchOfficial,
};
