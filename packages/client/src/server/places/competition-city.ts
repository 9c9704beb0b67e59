/** The city of a competition is free text, such as "Perth, Western Australia": here is how each language shows it. */
import { townsWithoutKey } from './kept-places.ts';
import { placeKey, placeSlug } from './place-keys.ts';
import { AMBIGUOUS_CITY_ZH, CITY_NAMES_ZH, ENGLISH_CITY_ZH, PLACE_SLUG_ZH, REGION_NAMES_ZH } from './place-tables.ts';

/** Their places are written in pinyin, and looked up by slug first. */
export const ZH_SLUG_COUNTRIES: ReadonlySet<string> = new Set(['CN', 'HK', 'MO', 'TW']);

/** The first part alone: the Latin name in its parentheses if it has one, else without a number or "City". */
export function cleanCityName(city: string): string {
  const first = city.split(',')[0]!.trim();
  const inner = /\(([^)]*)\)$/.exec(first)?.[1];
  if (inner && /[A-Za-z]/.test(inner)) return inner.trim();
  return first
    .replace(/\s\d+$/, '')
    .trimEnd()
    .replace(/\scity$/i, '')
    .trimEnd();
}

/** Every name in a script other than Latin has the empty key: such a row answers only for the town it was made for. */
function fitsKey(name: string, country: string): boolean {
  const town = townsWithoutKey[country];
  return placeKey(name) !== '' || (town !== undefined && name.includes(town));
}

/** Only a part behind the first can be a region. */
export function localizePlacePart(part: string, position: number, country: string): string {
  function lookUp(name: string): string | undefined {
    if (!fitsKey(name, country)) return undefined;
    const key = `${country}:${placeKey(name)}`;
    return (position > 0 ? REGION_NAMES_ZH.get(key) : undefined) ?? CITY_NAMES_ZH.get(key);
  }
  const withoutCode = part.trimEnd().replace(/\([A-Z]{2,3}\)$/, '');
  return lookUp(part) ?? lookUp(withoutCode) ?? ENGLISH_CITY_ZH.get(cleanCityName(part)) ?? part;
}

function nameBySlug(slugs: readonly string[], position: number): string | undefined {
  const slug = slugs[position]!;
  const withProvince = slugs.map((other) => AMBIGUOUS_CITY_ZH.get(`${slug}|${other.replace(/province$/, '')}`));
  return withProvince.find(Boolean) ?? PLACE_SLUG_ZH.get(slug);
}

export function localizeCompetitionCity(city: string, country = ''): string {
  const parts = city
    .split(',')
    .map((part) => part.trim())
    .filter(Boolean);
  if (parts.length === 0) return city;
  const code = country.toUpperCase();
  const slugs = ZH_SLUG_COUNTRIES.has(code) ? parts.map(placeSlug) : undefined;
  return parts
    .map((part, position) => (slugs && nameBySlug(slugs, position)) ?? localizePlacePart(part, position, code))
    .join(', ');
}

export function displayCompetitionCity(city: string, isChinese: boolean, country: string): string {
  if (isChinese) return localizeCompetitionCity(city, country);
  const cleaned = cleanCityName(city);
  return ENGLISH_CITY_ZH.has(cleaned) ? cleaned : city;
}
