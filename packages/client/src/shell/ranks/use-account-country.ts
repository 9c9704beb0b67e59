import { useEffect } from 'react';
import { create } from 'zustand';
import { lookupWcaPerson, readWcaId } from '../../account/persons/wca-persons.ts';
import { useRoot } from '../core/app-context.ts';
import { signedInSession } from '../core/root-selectors.ts';
import type { RootState } from '../core/root-store.ts';

export const accountWcaId = (state: RootState): string => readWcaId(signedInSession(state)?.user.wcaId ?? '') ?? '';

/** Outlasts the screens, so that the settings know at once what the timer has found out. */
const useCountries = create<ReadonlyMap<string, string>>(() => new Map());

/** The country of whoever is signed in, or "". Until it is known, each result and each change of network asks anew. */
export function useAccountCountry(): string {
  const wcaId = useRoot(accountWcaId);
  const occasion = useRoot((state) => `${state.networkState} ${state.lastResult?.id}`);
  const country = useCountries((known) => known.get(wcaId));
  // biome-ignore lint/correctness/useExhaustiveDependencies: the occasion is what asks again.
  useEffect(() => {
    if (country !== undefined) return;
    void lookupWcaPerson(wcaId).then((person) => {
      if (person) useCountries.setState((known) => new Map(known).set(wcaId, person.country_iso2), true);
    });
  }, [wcaId, country, occasion]);
  return country ?? '';
}
