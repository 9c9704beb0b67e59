/** The panels of the settings that belong to no later subject, joined to the app's services. */
import { AboutSettings } from '../../settings/panels/about-settings.tsx';
import { DisplaySettings, ScramblePreviewSettings } from '../../settings/panels/display-settings.tsx';
import { KeymapSettings } from '../../settings/panels/keymap-settings.tsx';
import { MetronomeSettings } from '../../settings/panels/metronome-settings.tsx';
import { ColorNeutralSetting, OrientationSettings } from '../../settings/panels/orientation-settings.tsx';
import { ResetSettingsRow } from '../../settings/panels/reset-settings-row.tsx';
import { SoundSettings } from '../../settings/panels/sound-settings.tsx';
import { type SettingsPanelProps, SettingsSection } from '../../settings/settings-rows.tsx';
import { settingsCategories } from '../../settings/settings-schema.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { metronome } from '../solving/follow-metronome.ts';

/**
 * Shows the normal part of the orientation settings; the training part has a panel of its own, so
 * the two can stand in different places.
 */
export const OrientationPanel = (panel: SettingsPanelProps) => <OrientationSettings {...panel} only="normal" />;

/**
 * A separate component because a panel receives just the shared props, which leave no room for
 * choosing the part.
 */
export const TrainingOrientationPanel = (panel: SettingsPanelProps) => (
  <OrientationSettings {...panel} only="training" />
);

/**
 * Unpacks the shared props into the narrower ones this setting takes, and sends back a patch that
 * holds cnMode alone.
 */
export const ColorNeutralPanel = ({ settings, onChange, localize }: SettingsPanelProps) => (
  <ColorNeutralSetting
    event={settings.event}
    mode={settings.cnMode}
    onChange={(cnMode) => onChange({ cnMode })}
    localize={localize}
  />
);

/**
 * The title comes from the schema's 'appearance' entry in the panel's language, or is empty if
 * there is none. The preview settings are passed as children, so DisplaySettings decides where
 * they appear.
 */
export const DisplayPanel = (panel: SettingsPanelProps) => (
  <SettingsSection title={settingsCategories.find(({ id }) => id === 'appearance')?.label[panel.language] ?? ''}>
    <DisplaySettings {...panel}>
      <ScramblePreviewSettings {...panel} />
    </DisplaySettings>
  </SettingsSection>
);

/**
 * Voice support is read at render time without a subscription, so a later change shows only when
 * the panel renders again. Warming up and previewing act on the app's sounds and store nothing.
 */
export function SoundPanel(panel: SettingsPanelProps) {
  const { sounds } = useApp();
  return (
    <SoundSettings
      {...panel}
      voiceAvailable={sounds.isVoiceAvailable()}
      onWarmup={() => sounds.warmupSound()}
      onPreview={() => sounds.play('start')}
    />
  );
}

/**
 * Tapping and warming up act on the metronome instance exported by the solving code, not on one
 * made for this panel. The beep preview goes through the app's sounds instead.
 */
export function MetronomePanel(panel: SettingsPanelProps) {
  const { sounds } = useApp();
  return (
    <MetronomeSettings
      {...panel}
      onTap={() => metronome.tapTempo()}
      onWarmup={() => metronome.warmup()}
      onBeepPreview={() => sounds.playInspectionBeep()}
    />
  );
}

/**
 * The patch is a function, so the change is applied to the keymap current at that moment: of two
 * quick edits, the second can build on the first instead of overwriting it. The spread turns the
 * result into a fresh object.
 */
export const KeymapPanel = ({ settings, onChange, localize }: SettingsPanelProps) => (
  <KeymapSettings
    overrides={settings.keymap}
    onChange={(change) => onChange(({ keymap }) => ({ keymap: { ...change(keymap) } }))}
    localize={localize}
  />
);

/**
 * The question is put through window.confirm, which blocks the page and answers with a boolean.
 * The row is disabled while a change is being stored, so a reset can't be started on top of it.
 */
export function ResetPanel({ localize }: SettingsPanelProps) {
  const { commands } = useApp();
  return (
    <ResetSettingsRow
      localize={localize}
      confirmReset={(question) => window.confirm(question)}
      onReset={() => commands.resetAllSettings()}
      disabled={useRoot((state) => state.mutationBusy)}
    />
  );
}

/**
 * The version comes from the host, and links are opened by a command instead of by the panel; its
 * result is dropped.
 */
export function AboutPanel({ language }: SettingsPanelProps) {
  const { host, commands } = useApp();
  return (
    <AboutSettings
      language={language}
      version={host.version}
      onOpenLink={(address) => void commands.openExternalLink(address)}
    />
  );
}
