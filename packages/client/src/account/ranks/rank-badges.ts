/** Which ranks are shown for a result, and what they are called. */
import type { Language, LocalizedText } from '../../base/localized-text.ts';
import { asRecord, isFiniteNumber } from '../../base/value-checks.ts';
import type { RankScope } from '../../records/settings/timer-settings.ts';
import { CONTINENTAL_RECORD_NAMES, continentOfCountry } from '../../server/countries/continents.ts';
import type { ResultType, WcaRankResult } from './rank-client.ts';
import { WCA_EVENT_SHORT_NAMES } from './ranked-events.ts';

export interface RankBadge {
  readonly scope: RankScope;
  readonly label: string;
  readonly rank: number;
}

/** Among a person's own results of competitions that are over; nothing without any. */
export function personalRank(rows: readonly unknown[], wcaEvent: string, type: ResultType, centis: number) {
  // Attempts are spread into one flat list, while an average goes in as it is. A null or missing
  // value becomes an entry that the number check drops, along with 0 and negative values, so they
  // never count as better results.
  const values = rows
    .map(asRecord)
    .filter((row) => row.event_id === wcaEvent && !row.live)
    .flatMap((row) => (type === 'single' ? row.attempts : row.average))
    .filter((value): value is number => isFiniteNumber(value) && value > 0);
  // With 1000 and 1200 in the list, 1100 gives 1 + 1 = 2. An equal result is not counted as
  // better, so 1000 gives 1.
  return values.length > 0 ? 1 + values.filter((value) => value < centis).length : undefined;
}

/** From the narrowest scope to the widest. A record makes the ranks before it needless. */
export function rankBadges(
  scopes: readonly RankScope[],
  personal: number | undefined,
  official: WcaRankResult | null | undefined,
  country: string,
): RankBadge[] {
  const continent = continentOfCountry(country);
  const all = [
    { scope: 'PR', label: 'PR', rank: personal },
    { scope: 'NR', label: 'NR', rank: official?.national?.rank },
    { scope: 'CR', label: continent ? CONTINENTAL_RECORD_NAMES[continent] : 'CR', rank: official?.continental?.rank },
    { scope: 'WR', label: 'WR', rank: official?.world.rank },
  ] as const;
  // The order stays that of the table above, narrowest first, whatever order scopes has; the cut
  // below depends on it.
  const shown = all.flatMap(({ scope, label, rank }) =>
    rank !== undefined && scopes.includes(scope) ? [{ scope, label, rank }] : [],
  );
  // The last rank 1 in the list, or -1, which becomes 0 so that everything stays. With PR 1, NR 1,
  // CR 3 and WR 1240 the index is 1, so NR, CR and WR remain.
  const widestRecord = shown.findLastIndex(({ rank }) => rank === 1);
  return shown.slice(Math.max(0, widestRecord));
}

/**
 * Grouped the same way in both languages: 1240 reads '1,240'.
 */
export const groupedDigits = (rank: number): string => rank.toLocaleString('en-US');

const words: Record<RankScope | ResultType, LocalizedText> = {
  PR: { en: 'Personal WCA official results', zh: '个人 WCA 正式成绩' },
  NR: { en: 'National', zh: '全国' },
  CR: { en: 'Continent', zh: '大洲' },
  WR: { en: 'World', zh: '世界' },
  single: { en: 'single', zh: '单次' },
  average: { en: 'average', zh: '平均' },
};

export function rankTitle(
  badges: readonly RankBadge[],
  wcaEvent: string,
  type: ResultType,
  language: Language,
): string {
  const ranks = badges.map(({ scope, rank }) => `${words[scope][language]} #${groupedDigits(rank)}`).join(' / ');
  // An event without a short name is shown by its id.
  const event = WCA_EVENT_SHORT_NAMES.get(wcaEvent)?.[language] ?? wcaEvent;
  return language === 'zh'
    ? `${ranks}（WCA ${event}${words[type].zh}，对比历史比赛成绩，非实时官方排名）`
    : `${ranks} (WCA ${event} ${words[type].en}, vs historical competition results, not a live official rank)`;
}
