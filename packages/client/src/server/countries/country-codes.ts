/** From a country as the WCA names it to its code, and back. */
import { WCA_COUNTRY_ISO2 } from './wca-countries.ts';

/** What the WCA writes for a competition in several countries: of one continent, of several ("xm"), of the world. */
export const MULTI_REGION_CODES: ReadonlySet<string> = new Set(['xa', 'xe', 'xf', 'xn', 'xo', 'xs', 'xm', 'xw']);

/** In lower case; empty for what is no single country. */
export function countryToIso2(text: string): string {
  const country = text.trim();
  return /^[A-Za-z]{2}$/.test(country) ? country.toLowerCase() : (WCA_COUNTRY_ISO2.get(country) ?? '');
}

const firstSpellings = new Map<string, string>();
for (const [name, code] of WCA_COUNTRY_ISO2) if (code && !firstSpellings.has(code)) firstSpellings.set(code, name);

export const wcaCountryNamesByIso2 = (): ReadonlyMap<string, string> => firstSpellings;
