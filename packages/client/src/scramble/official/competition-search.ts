/** Finds competitions by id, name or city, also by the Chinese words for what their English names say. */

export interface SearchableCompetition {
  readonly id: string;
  readonly name: string;
  readonly displayName?: string;
  readonly selectedDisplayName?: string;
  readonly city?: string;
  readonly displayCity?: string;
  readonly searchAliases?: readonly string[];
  /**
   * Written like 2024-05-01; its digits become 0.0020240501 and break ties. Without it a
   * competition ranks behind its dated equals.
   */
  readonly startDate?: string;
}

/** The first key that contains a word translates it. */
export const COMPETITION_NAME_ALIASES: readonly (readonly [key: string, english: readonly string[]])[] = Object.freeze([
  ['锦标赛', ['championship']],
  ['世锦赛', ['world', 'championship']],
  ['中锦赛', ['china', 'championship']],
  ['公开赛', ['open']],
  ['wc', ['world', 'championship']],
  ['亚锦赛', ['asian', 'championship']],
  ['亚洲锦标赛', ['asian', 'championship']],
  ['非锦赛', ['african', 'championship']],
  ['非洲锦标赛', ['african', 'championship']],
  ['欧锦赛', ['european', 'championship']],
  ['欧洲锦标赛', ['european', 'championship']],
  ['北美锦标赛', ['north', 'american', 'championship']],
  ['南美锦赛', ['south', 'american', 'championship']],
  ['南美锦标赛', ['south', 'american', 'championship']],
  ['大洋锦赛', ['oceanic', 'championship']],
  ['大洋洲锦标赛', ['oceanic', 'championship']],
]);

/**
 * A word need only be part of a key, so '锦标' already finds '锦标赛'. That general key must stay
 * first, or '锦标赛' alone would match a continental championship and demand its continent too. A
 * word without a key stays as typed.
 */
const inEnglish = (word: string) => COMPETITION_NAME_ALIASES.find(([key]) => key.includes(word))?.[1] ?? [word];

/** Below 1, so that it only decides between equal matches. */
const recency = ({ startDate = '' }: SearchableCompetition): number =>
  Number(startDate.replaceAll('-', '')) / 1e10 || 0;

/** The best matches first, and of equal ones the latest. */
export function searchCompetitions<Competition extends SearchableCompetition>(
  query: string,
  competitions: readonly Competition[],
  limit = 20,
): Competition[] {
  // Blank input finds nothing, whereas an empty text would be the start of each id and match them
  // all.
  const text = query.trim().toLowerCase();
  if (!text) return [];
  const words = text.split(/\s+/);
  // The typed words stay a reading of their own: 'wc' turns into 'world championship' in the
  // second, but may also stand literally in a name or alias.
  const readings = [words, words.flatMap(inEnglish)];

  // The steps are at least 100 apart and recency stays below 1, so a date cannot lift a weaker
  // match over a stronger one. The id and the start of the name are tested against the whole
  // query, the rest word by word.
  function scoreOf({ id, name, displayName, selectedDisplayName, city, displayCity, searchAliases = [] }: Competition) {
    const lowerId = id.toLowerCase();
    if (lowerId === text) return 1000;
    if (lowerId.startsWith(text)) return 900;
    if (name.toLowerCase().startsWith(text)) return 800;
    if (lowerId.includes(text)) return 700;
    // Joining turns missing names into empty text and lets the words of one query match in
    // different fields, such as a name and a city.
    const names = [name, displayName, selectedDisplayName, city, displayCity, ...searchAliases].join(' ').toLowerCase();
    return readings.some((reading) => reading.every((word) => names.includes(word))) ? 500 : 0;
  }

  // The sort is stable, so competitions with equal score and date keep the order they came in.
  return competitions
    .flatMap((competition) => {
      // Tested before the recency is added, or a date alone would make a competition a match.
      const score = scoreOf(competition);
      return score > 0 ? [{ competition, score: score + recency(competition) }] : [];
    })
    .sort((a, b) => b.score - a.score)
    .slice(0, limit)
    .map(({ competition }) => competition);
}
