/** Where the scrambles of a local battle come from: the single player's source, without its filters. */
import { useMemo, useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { hasServer } from '../../base/build-addresses.ts';
import type { LocalBattleScrambleProvider } from '../../battle/local/battle-scrambles.ts';
import { createLocalBattleScrambleProvider } from '../../battle/local/scramble-provider.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import { toWcaEventId } from '../../catalogue/wca-event-ids.ts';
import { effectiveWcaSource } from '../../records/settings/official-scramble-settings.ts';
import { ScrambleSourceGroup } from '../../scramble/controls/scramble-source-group.tsx';
import { useApp, useRoot } from '../core/app-context.ts';
import { languageOf, settingsOf } from '../core/root-selectors.ts';
import type { RootState } from '../core/root-store.ts';
import { CompetitionChoice } from '../official/official-subject.tsx';

const kindOf = (state: RootState): 'wca' | 'random' => (state.scrambleSource === 'wca' ? 'wca' : 'random');

/** Only what decides the scrambles: neither what is being typed into the search, nor dates while a competition is chosen. */
function sourceSettingsOf(state: RootState) {
  const settings = settingsOf(state);
  const { mode, comp, compName, round, group, from, to } = effectiveWcaSource(settings);
  const source =
    mode === 'comp'
      ? { wcaComp: comp, wcaCompName: compName, wcaRound: round, wcaGroup: group }
      : { wcaDateFrom: from, wcaDateTo: to };
  return { wcaScrambleMode: mode, ...source, wcaUseOptimal: settings.wcaUseOptimal };
}

/** The same one until the source changes, since another starts the round over. */
export function useLocalBattleScrambleProvider(): LocalBattleScrambleProvider {
  const kind = useRoot(kindOf);
  const settings = useRoot(useShallow(sourceSettingsOf));
  return useMemo(() => createLocalBattleScrambleProvider(kind, settings), [kind, settings]);
}

export function BattleSource({ event }: { event: TimerEventId }) {
  const { root } = useApp();
  const [isSearching, setSearching] = useState(false);
  const language = useRoot(languageOf);
  const kind = useRoot(kindOf);
  const wcaEventId = toWcaEventId(event);
  if (!hasServer) return null;
  return (
    <ScrambleSourceGroup
      language={language}
      value={kind}
      onChange={(scrambleSource) => root.setState({ scrambleSource })}
    >
      {wcaEventId && <CompetitionChoice wcaEventId={wcaEventId} open={isSearching} onOpenChange={setSearching} />}
    </ScrambleSourceGroup>
  );
}
