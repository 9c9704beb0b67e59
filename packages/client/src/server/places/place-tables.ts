/** Chinese names of the places where competitions are held: open data, and over it the rows kept by hand. */
import {
  ambiguousCities,
  countriesInEnglish,
  keptCities,
  keptEnglishCities,
  keptRegions,
  keptSlugs,
  severalTowns,
} from './kept-places.ts';
import { cityRows, englishCityRows, regionRows, slugRows } from './open-places.generated.ts';
import { placeSlug } from './place-keys.ts';

type PlaceTable = ReadonlyMap<string, string>;
type Row = readonly [key: string, name: string];

const rowsOf = (text: string) =>
  text
    .trim()
    .split('\n')
    .map((line) => line.split('=') as [string, string]);

/** By `placeSlug`. */
export const PLACE_SLUG_ZH: PlaceTable = new Map([
  ...rowsOf(slugRows),
  ...Object.entries(keptSlugs),
  ...countriesInEnglish.map((name): Row => [placeSlug(name), name]),
]);

/** By the slugs of city and province, joined by "|". */
export const AMBIGUOUS_CITY_ZH: PlaceTable = new Map(Object.entries(ambiguousCities));

/** By country code and `placeKey`, joined by ":". */
export const CITY_NAMES_ZH: PlaceTable = new Map([
  ...rowsOf(cityRows),
  ...Object.entries(keptCities),
  ...severalTowns.map((key): Row => [key, '多地']),
]);

/** Keyed as the cities are. */
export const REGION_NAMES_ZH: PlaceTable = new Map([...rowsOf(regionRows), ...Object.entries(keptRegions)]);

/** By the name as it is written. Its keys are also the cities that English shows without their region. */
export const ENGLISH_CITY_ZH: PlaceTable = new Map([...rowsOf(englishCityRows), ...Object.entries(keptEnglishCities)]);
