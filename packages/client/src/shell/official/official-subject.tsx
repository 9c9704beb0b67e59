/** Official scrambles on the timer screen: what chooses them, and where the one shown comes from. */
import { useEffect, useEffectEvent, useMemo } from 'react';
import { todayIsoDate } from '../../base/iso-dates.ts';
import type { OverlayId } from '../../catalogue/overlay-ids.ts';
import { toWcaEventId } from '../../catalogue/wca-event-ids.ts';
import { normalizeWcaSettings, WCA_EARLIEST_DATE } from '../../records/settings/official-scramble-settings.ts';
import type { OfficialScrambleSettings } from '../../records/settings/timer-settings.ts';
import { hasWcaDifficulty } from '../../scramble/official/official-difficulty.ts';
import {
  type CompetitionAdapter,
  CompetitionScrambleSource,
  type CompetitionScrambleSourceProps,
} from '../../scramble/official/panels/competition-scramble-source.tsx';
import { WcaDifficultyConfig, WcaMergeSwitch } from '../../scramble/official/panels/wca-difficulty-config.tsx';
import { scrambleCatalogClient } from '../../scramble/official/scramble-stats-client.ts';
import { loadCompetitions } from '../../server/competitions/competition-index.ts';
import { loadCompetitionScrambles } from '../../server/competitions/competition-scrambles.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { closeLayer, setOverlayOpen } from '../core/layers.ts';
import { languageOf, settingsOf } from '../core/root-selectors.ts';
import type { Subject } from '../core/subject-loader.ts';
import { useSourceControlsDisabled } from '../scramble/source-controls.tsx';
import { OfficialOrigin } from './official-origin.tsx';

/**
 * The inputs that the difficulty and competition panels have in common, bound to one overlay id: a
 * panel is open while the root store's openOverlay equals that id.
 */
function usePanelInputs(overlay: OverlayId) {
  const { root, sourceChanges } = useApp();
  const settings = useRoot(settingsOf);
  // The patch is merged into the settings as the store has them at the moment of the call, not as
  // they were at the last render, so a late callback doesn't bring back old values. The whole
  // result is normalized before it is handed on.
  const changeOfficialSourceSettings = (patch: Partial<OfficialScrambleSettings>) =>
    void sourceChanges.changeSettings(normalizeWcaSettings({ ...settingsOf(root.getState()), ...patch }));
  return {
    settings,
    onChange: changeOfficialSourceSettings,
    wcaEventId: toWcaEventId(settings.event) ?? '',
    language: useRoot(languageOf),
    disabled: useSourceControlsDisabled(),
    open: useRoot((state) => state.openOverlay === overlay),
    onOpenChange: (open: boolean) => setOverlayOpen(root, open, overlay),
  };
}

/**
 * Renders nothing for an event without difficulties, and then also clears the setting that such an
 * event can't use.
 */
function DifficultyControl() {
  const inputs = usePanelInputs('timer.wca-difficulty');
  const isOffered = hasWcaDifficulty(inputs.wcaEventId);
  // After a change to an event without difficulties the setting may still be on. It is switched
  // off once the controls are free: while they are disabled this stays false, and when they are
  // enabled again it turns true and the effect runs. The change makes it false again, so it
  // happens once.
  const mustSwitchOff = !isOffered && inputs.settings.wcaDifficultyOn && !inputs.disabled;
  // An effect event, because onChange is a new function at every render and would otherwise have
  // to be a dependency.
  const switchOff = useEffectEvent(() => inputs.onChange({ wcaDifficultyOn: false }));
  useEffect(() => {
    if (mustSwitchOff) switchOff();
  }, [mustSwitchOff]);
  return isOffered && <WcaDifficultyConfig {...inputs} adapter={scrambleCatalogClient} />;
}

/** The timer's choice of competition or dates; a battle has it for an event of its own. */
export function CompetitionChoice(
  props: Partial<Pick<CompetitionScrambleSourceProps, 'wcaEventId' | 'open' | 'onOpenChange' | 'children'>>,
) {
  // What the caller gives comes last and wins over the timer's inputs, so a battle can put in its
  // own event and its own open state. The settings and onChange remain the timer's.
  const inputs = { ...usePanelInputs('timer.wca-competition'), ...props };
  const { language } = inputs;
  // The adapter stays the same object until the language changes.
  const adapter = useMemo<CompetitionAdapter>(
    () => ({
      loadCompetitions: () => loadCompetitions(language),
      // The second argument is left undefined so that the panel's signal reaches the third.
      loadCompetitionScrambles: (id, signal) => loadCompetitionScrambles(id, undefined, signal),
    }),
    [language],
  );
  return (
    <CompetitionScrambleSource {...inputs} adapter={adapter} minDate={WCA_EARLIEST_DATE} maxDate={todayIsoDate()} />
  );
}

/**
 * The merge switch is a child of the competition panel. It takes the same inputs, but open is set
 * to false after the spread, so it doesn't receive the panel's own open state.
 */
function CompetitionPanel() {
  const inputs = usePanelInputs('timer.wca-competition');
  return (
    <CompetitionChoice>
      {hasWcaDifficulty(inputs.wcaEventId) && (
        <WcaMergeSwitch {...inputs} open={false} adapter={scrambleCatalogClient} />
      )}
    </CompetitionChoice>
  );
}

/**
 * Puts the three components in their places on the screen. Starting does no work by itself; it
 * returns a function that closes the difficulty layer.
 */
export const subject: Subject = {
  places: { topBar: DifficultyControl, sourcePanel: CompetitionPanel, strip: OfficialOrigin },
  start:
    ({ root }) =>
    () =>
      closeLayer(root, 'timer.wca-difficulty'),
};
