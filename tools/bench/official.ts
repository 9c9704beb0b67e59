/** What a letter typed into the competition search costs. */
import { searchCompetitions } from '@tavrinel/client/scramble/official/competition-search.ts';
import { type Figure, medianOf, timed } from './bench.ts';

/**
 * Entry 12 becomes "Made-up Open 12 2016" in "Town 12", starting on 2016-04-12. Months stay within
 * 1 to 9 and days within 10 to 19, so the dates are valid without further padding.
 */
const competitions = Array.from({ length: 20_000 }, (_, at) => {
  const year = 2004 + (at % 22);
  const [name, city] = [`Made-up Open ${at} ${year}`, `Town ${at % 3000}`];
  const names = { name, displayName: name, selectedDisplayName: name, city, displayCity: city };
  return { ...names, id: name.replace(/\W/g, ''), startDate: `${year}-0${1 + (at % 9)}-1${at % 10}` };
});

export async function officialBench(): Promise<Figure[]> {
  // The letter "o" is in the "Open" of every name, whereas "town 12" occurs only in cities.
  const search = (text: string) => medianOf(11, () => timed(() => searchCompetitions(text, competitions)));
  return [
    { what: 'search of 20,000 competitions, all match', measured: await search('o'), atMost: 30 },
    { what: 'search of 20,000 competitions, by city', measured: await search('town 12'), atMost: 30 },
  ];
}
