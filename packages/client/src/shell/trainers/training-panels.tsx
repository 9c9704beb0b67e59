/** The panels of the settings' Training category, joined to the app's services. */
import { isBldEvent } from '../../catalogue/timer-events.ts';
import { isStageSplitEvent } from '../../records/settings/settings-normalizers.ts';
import { SplitSettings } from '../../settings/panels/split-settings.tsx';
import { type SettingsPanelProps, SettingsSection } from '../../settings/settings-rows.tsx';
import { RoundSimulationSettings, TargetTimeField } from '../../trainers/practice/practice-settings-panels.tsx';
import { useApp, useRoot, useTimerPhase } from '../core/app-context.ts';

/**
 * The event in the settings decides which split rows are visible, so changing the event changes
 * this panel too.
 */
export function TrainingPanel(panel: SettingsPanelProps) {
  const { settings, onChange, localize } = panel;
  const { event } = settings;
  return (
    <SettingsSection>
      <SplitSettings {...panel} stageVisible={isStageSplitEvent(event)} bldVisible={isBldEvent(event)} />
      <TargetTimeField value={settings} event={event} onChange={onChange} localize={localize} />
    </SettingsSection>
  );
}

/**
 * A patch holds only the changed fields, while the setting is stored as one `round` object. The
 * updater therefore spreads the patch over the round it is given, which keeps the other fields.
 */
export const RoundPanel = ({ settings, onChange, localize }: SettingsPanelProps) => (
  <RoundSimulationSettings
    value={settings.round}
    onChange={(patch) => onChange(({ round }) => ({ round: { ...round, ...patch } }))}
    localize={localize}
  />
);

/**
 * The button only writes the event into root state; the `TrainingSubset` dialog appears because it
 * reads that field.
 */
export function SubsetPanel({ settings: { event }, localize }: SettingsPanelProps) {
  const { root } = useApp();
  const busy = useRoot((state) => state.mutationBusy);
  const running = useTimerPhase() === 'running';
  // This return has to stay below the hooks: the event can change while the panel is mounted, and
  // React needs the same hooks in each render.
  if (event !== 'oll' && event !== 'pll') return null;
  return (
    <SettingsSection>
      <button
        type="button"
        className="hint-btn"
        disabled={busy || running}
        onClick={() => root.setState({ trainingSubsetPanel: event })}
      >
        {localize({ en: 'Pick training subset', zh: '选择训练子集' })}
      </button>
    </SettingsSection>
  );
}
