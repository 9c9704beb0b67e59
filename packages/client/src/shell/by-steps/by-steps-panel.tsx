/** What the small puzzles' scrambles can be told: the steps they take and, for the 2x2x2, their type and style. */
import { hasWcaEventId } from '../../catalogue/wca-event-ids.ts';
import { ByStepsConfig } from '../../difficulty/by-steps/by-steps-config.tsx';
import { type ByStepsSettings, type ByStepsSource, resolveByStepsSettings } from '../../records/settings/by-steps.ts';
import { scramble222PoolTypeIds, scramble222TypeIds } from '../../records/settings/scramble-222-types.ts';
import { Cube222ModeRow } from '../../scramble/controls/cube222-mode-row.tsx';
import type { AppServices } from '../app-services.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { activeEvent, settingsOf } from '../core/root-selectors.ts';
import type { RootState } from '../core/root-store.ts';
import type { Subject } from '../core/subject-loader.ts';
import { useSourceControlsDisabled } from '../scramble/source-controls.tsx';

/**
 * Official scrambles need both the chosen source and an event with a WCA id; with either lacking,
 * the steps are those of random scrambles.
 */
const sourceOf = (state: RootState): ByStepsSource =>
  state.scrambleSource === 'wca' && hasWcaEventId(activeEvent(state)) ? 'wca' : 'random';

/**
 * Lays the patch over the whole current settings before resolving, since what the resolver returns
 * depends on event and source together. The state is read when the change is made, not when the
 * panel was drawn.
 */
function changeBySteps({ root, sourceChanges }: AppServices, patch: Partial<ByStepsSettings>): Promise<void> {
  const state = root.getState();
  const wished = { ...settingsOf(state), ...patch };
  return sourceChanges.changeSettings(resolveByStepsSettings(activeEvent(state), sourceOf(state), wished));
}

function ByStepsPanel() {
  const services = useApp();
  const settings = useRoot(settingsOf);
  const source = useRoot(sourceOf);
  const disabled = useSourceControlsDisabled();
  // While 3-gen is chosen, official scrambles are of the full state, and may be had by steps.
  const typeOptions = source === 'wca' ? scramble222PoolTypeIds : scramble222TypeIds;
  // A stored type that the present source does not offer is shown as "full" but not written back,
  // so it shows again once the source offers it.
  const type = typeOptions.includes(settings.scramble222Type) ? settings.scramble222Type : 'full';
  // For other events this is false, which leaves the top row empty.
  const modeRow = settings.event === '222' && (
    <Cube222ModeRow
      mode={settings.scramble222Mode}
      type={type}
      typeOptions={typeOptions}
      showModeWithSpecialType={source === 'wca'}
      onModeChange={(mode) => void services.sourceChanges.changeSetting('scramble222Mode', mode)}
      onTypeChange={(type) => void services.sourceChanges.changeSetting('scramble222Type', type)}
      language={settings.language}
      disabled={disabled}
    />
  );
  // For the 2x2x2 with a special type only the mode row is left. The test uses the type after its
  // fallback: a stored type that official scrambles lack counts as "full" here, and the steps
  // stay.
  return (
    <ByStepsConfig
      event={settings.event}
      source={source}
      settings={settings}
      onChange={(patch) => void changeBySteps(services, patch)}
      language={settings.language}
      disabled={disabled}
      topRow={modeRow}
      topRowOnly={settings.event === '222' && type !== 'full'}
    />
  );
}

/**
 * The panel is drawn by whatever shows the "sourcePanel" place while this subject is present.
 */
export const subject: Subject = { places: { sourcePanel: ByStepsPanel } };
