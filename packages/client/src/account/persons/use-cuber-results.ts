import { useEffect, useEffectEvent, useState } from 'react';
import { bestHits } from './cuber-matches.ts';
import { ensurePersonsIndex, isPersonsIndexLoaded, searchPersonsIndex } from './persons-index.ts';
import { lookupWcaPerson, readWcaId, searchWcaPersons, type WcaPerson } from './wca-persons.ts';

const TYPING_PAUSE_MS = 300;
const INDEX_HITS = 60;
const REMOTE_RESULTS = 5;

export interface PersonSources {
  searchPersons?: (text: string, limit: number) => Promise<readonly WcaPerson[]>;
  getPerson?: (wcaId: string) => Promise<WcaPerson | undefined>;
}

/** Who a trimmed text finds: in the index once that is there, else at the WCA when the typing pauses. */
export function useCuberResults(query: string, sources: PersonSources) {
  const { searchPersons = searchWcaPersons, getPerson = lookupWcaPerson } = sources;
  const [hasIndex, setHasIndex] = useState(isPersonsIndexLoaded);
  const [answer, setAnswer] = useState<{ query: string; persons: readonly WcaPerson[] }>();
  const wcaId = readWcaId(query);
  const isLocal = hasIndex && !wcaId;

  useEffect(() => {
    ensurePersonsIndex().then(
      () => setHasIndex(true),
      () => setHasIndex(false),
    );
  }, []);

  const find = useEffectEvent(async (): Promise<readonly WcaPerson[]> => {
    if (isLocal) return bestHits((await searchPersonsIndex(query, INDEX_HITS)) ?? [], query);
    return wcaId ? [(await getPerson(wcaId)) ?? []].flat() : searchPersons(query, REMOTE_RESULTS);
  });

  useEffect(() => {
    if (!query) return setAnswer(undefined);
    let isCurrent = true;
    const ask = async () => {
      // A search that fails has found nobody; a name can still be typed.
      const persons = await find().catch(() => []);
      if (isCurrent) setAnswer({ query, persons });
    };
    const pause = setTimeout(ask, isLocal ? 0 : TYPING_PAUSE_MS);
    return () => {
      isCurrent = false;
      clearTimeout(pause);
    };
  }, [query, isLocal]);

  const isPending = query !== '' && answer?.query !== query;
  const isSearching = isPending && !isLocal;
  // The index answers within a frame or two; the list stands meanwhile, or it would flicker at every letter.
  return { persons: query && !isSearching ? (answer?.persons ?? []) : [], isSearching, hasAnswer: !!answer };
}
