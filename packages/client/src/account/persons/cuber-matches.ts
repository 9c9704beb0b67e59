/** Which of the persons that a text occurs in are meant by it. */
import type { PersonsIndexHit } from './index-rows.ts';
import type { WcaPerson } from './wca-persons.ts';

const BEST_HITS = 8;
const FEATURED_MATCHES = 5;

/** 0 for the very person, 1 for one who begins so, 2 for the rest. The query is in lower case. */
export function cuberMatchRank(cuber: Pick<WcaPerson, 'id' | 'name'>, query: string): 0 | 1 | 2 {
  const name = cuber.name.toLowerCase();
  const id = cuber.id.toLowerCase();
  if ([id, name, name.replace(/\s*[(（].*?[)）]\s*/g, '').trim()].includes(query)) return 0;
  return name.startsWith(query) || id.startsWith(query) ? 1 : 2;
}

export function bestHits(hits: readonly PersonsIndexHit[], text: string): WcaPerson[] {
  const query = text.toLowerCase();
  return hits
    .map(({ wcaId, name, iso2 }) => ({ id: wcaId, name, country_iso2: iso2 }))
    .sort((a, b) => cuberMatchRank(a, query) - cuberMatchRank(b, query))
    .slice(0, BEST_HITS);
}

export function featuredMatches(featured: readonly WcaPerson[], text: string): WcaPerson[] {
  const query = text.trim().toLowerCase();
  if (!query) return [];
  return featured
    .filter(({ id, name }) => `${name} ${id}`.toLowerCase().includes(query))
    .filter(({ id }, place, all) => all.findIndex((other) => other.id === id) === place)
    .slice(0, FEATURED_MATCHES);
}
