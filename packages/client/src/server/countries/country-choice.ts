/** What a press or a typed text makes of the chosen countries. Among several, a continent stands for all of its own. */
import { CONTINENT_COUNTRIES, type Continent, continentOfCountry, isContinentCode } from './continents.ts';

export function splitPinned<Entry>(list: readonly Entry[], pins: readonly string[], keyOf: (entry: Entry) => string) {
  const pinOf = (entry: Entry) => pins.indexOf(keyOf(entry).toLowerCase());
  return {
    pinned: list.filter((entry) => pinOf(entry) >= 0).sort((a, b) => pinOf(a) - pinOf(b)),
    others: list.filter((entry) => pinOf(entry) < 0),
  };
}

export function toggleContinent(chosen: readonly string[], continent: Continent): string[] {
  if (chosen.includes(continent)) return chosen.filter((entry) => entry !== continent);
  return [...chosen.filter((entry) => isContinentCode(entry) || continentOfCountry(entry) !== continent), continent];
}

export function toggleCountry(chosen: readonly string[], iso2: string): string[] {
  if (chosen.includes(iso2)) return chosen.filter((entry) => entry !== iso2);
  const continent = continentOfCountry(iso2);
  if (!continent || !chosen.includes(continent)) return [...chosen, iso2];
  const neighbours = CONTINENT_COUNTRIES[continent].map((code) => code.toLowerCase());
  return [...new Set([...chosen, ...neighbours])].filter((entry) => entry !== continent && entry !== iso2);
}

/** The country that a text means beyond doubt when its field is left, given what it found; "" for none at all. */
export function countryMeantBy(text: string, found: readonly string[]): string | undefined {
  const typed = text.trim().toLowerCase();
  if (!typed) return '';
  return found.length === 1 || found[0] === typed ? found[0] : undefined;
}
