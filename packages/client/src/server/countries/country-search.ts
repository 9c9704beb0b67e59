/** Finds countries by code, by any of the WCA's spellings, or by the name that the app shows for them. */
import { wcaCountryNamesByIso2 } from './country-codes.ts';
import { countryDisplayName } from './country-names.ts';
import { WCA_COUNTRY_ISO2 } from './wca-countries.ts';

export interface CountryHit {
  /** In lower case. */
  readonly iso2: string;
  /** As the WCA spells it. */
  readonly name: string;
}

/**
 * A code without a WCA spelling, which restrictTo may bring in, is named by its own capitals.
 */
const hitOf = (iso2: string): CountryHit => ({ iso2, name: wcaCountryNamesByIso2().get(iso2) ?? iso2.toUpperCase() });
const byName = (a: CountryHit, b: CountryHit) => a.name.localeCompare(b.name);
const allCodes = () => [...wcaCountryNamesByIso2().keys()];
const shownNames = (isZh: boolean) => new Map(allCodes().map((code) => [code, countryDisplayName(code, isZh)]));

/**
 * Both maps are filled by the first search with a text and kept for the later ones.
 */
let englishCountryNames: ReadonlyMap<string, string> | undefined;
let chineseCountryNames: ReadonlyMap<string, string> | undefined;

/**
 * Every score stays below the 100 that searchCountries gives for a matching code.
 */
function nameScore(name: string, query: string): number {
  if (name === query) return 90;
  if (name.startsWith(query)) return 60;
  return name.includes(query) ? 30 : 0;
}

export function searchCountries(
  text: string,
  { limit = 10, restrictTo }: { limit?: number; restrictTo?: readonly string[] | undefined } = {},
): CountryHit[] {
  // An empty restrictTo allows no country at all, while leaving it out allows all of them.
  const allowed = restrictTo && new Set(restrictTo.map((code) => code.toLowerCase()));
  const typed = text.trim();
  // Without a text, a restricted list keeps its caller's order, and the full one is sorted by
  // name.
  if (!typed) return (allowed ? [...allowed].map(hitOf) : allCodes().map(hitOf).sort(byName)).slice(0, limit);

  const query = typed.toLowerCase();
  const scores = new Map<string, number>();
  // Keeps the best score of a country over all its names; a score of 0 or an empty code never
  // enters the results.
  function note(code: string, score: number): void {
    if (code && allowed?.has(code) !== false && score > (scores.get(code) ?? 0)) scores.set(code, score);
  }
  englishCountryNames ??= shownNames(false);
  chineseCountryNames ??= shownNames(true);
  // For "ch", Switzerland gets 100 by its code, ahead of Chad and Chile, whose names start with it
  // and get 60.
  for (const [name, code] of WCA_COUNTRY_ISO2) note(code, code === query ? 100 : nameScore(name.toLowerCase(), query));
  for (const [code, name] of englishCountryNames) note(code, nameScore(name.toLowerCase(), query));
  for (const [code, name] of chineseCountryNames) note(code, nameScore(name, typed));
  return [...scores.keys()]
    .map(hitOf)
    .sort((a, b) => scores.get(b.iso2)! - scores.get(a.iso2)! || byName(a, b))
    .slice(0, limit);
}
