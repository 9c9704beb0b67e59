/** The local battle on the root screen. */
import { buildLocalBattleCsv, type LocalBattleRound } from '../../battle/local/battle-rounds.ts';
import { LocalBattle } from '../../battle/local/local-battle.ts';
import { LocalBattleScreen } from '../../battle/local/screen/local-battle-screen.tsx';
import { saveExportFile } from '../../transfer/export-files.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { openLayers } from '../core/layers.ts';
import { languageOf, settingsOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { CompetitionOrigin } from '../official/official-origin.tsx';
import { withWayBack } from './battle-boundary.tsx';
import { BattleSource, useLocalBattleScrambleProvider } from './battle-source.tsx';
import { PlayersControl } from './players-control.tsx';
import { useBattleSeams } from './use-battle-seams.ts';
import { useSharedCube } from './use-shared-cube.tsx';

/** Outlives its screen, and with it a round that found no room. Where storage is forbidden, even naming it throws. */
const battle = new LocalBattle({
  // The lookup happens inside the call, so a refusal surfaces at that read or write and does not
  // stop this module from loading.
  getItem: (key) => localStorage.getItem(key),
  setItem: (key, value) => localStorage.setItem(key, value),
  removeItem: (key) => localStorage.removeItem(key),
});

/**
 * One element for all renders, so its identity never changes; it takes its state from the app
 * context by itself.
 */
const playersSelect = <PlayersControl />;

function LocalBattleView() {
  const { host, sourceChanges } = useApp();
  // Holds for numeric modes: 'net' would become NaN, so this view must be mounted for local modes
  // alone.
  const playerCount = useRoot((state) => Number(state.playerMode));
  // The first ten characters of the ISO string are the day in UTC, so around midnight the file
  // name can carry another day than the local calendar.
  const exportRounds = (rounds: readonly LocalBattleRound[]) =>
    saveExportFile(host, buildLocalBattleCsv(rounds, playerCount), {
      filename: `local-battle_${new Date().toISOString().slice(0, 10)}.csv`,
      mime: 'text/csv;charset=utf-8',
    });

  // Several hooks are called within these props. They run in the same order at each render because
  // nothing returns earlier; an early return above would break that.
  return (
    <LocalBattleScreen
      {...{ battle, playerCount, playersSelect }}
      scrambleProvider={useLocalBattleScrambleProvider()}
      language={useRoot(languageOf)}
      appSettings={useRoot(settingsOf)}
      inputBlocked={useRoot((state) => openLayers(state).length > 0)}
      smartCube={useSharedCube(battle)}
      sourceSettings={(event) => <BattleSource event={event} />}
      renderSource={({ wca }, event) => wca && <CompetitionOrigin record={wca} event={event} />}
      onExportRounds={exportRounds}
      onSettingsChange={(patch) => void sourceChanges.changeSettings(patch)}
      {...useBattleSeams()}
    />
  );
}

/**
 * Wrapped once, at module level. Wrapping during a render would make a new component type each
 * time, and React would then mount the screen afresh.
 */
export const subject: Subject = { places: { views: withWayBack(LocalBattleView) } };
