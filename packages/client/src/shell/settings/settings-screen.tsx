import { startTransition, useOptimistic, useState } from 'react';
import { localizer } from '../../base/localized-text.ts';
import { isBldEvent } from '../../catalogue/timer-events.ts';
import { isStageSplitEvent } from '../../records/settings/settings-normalizers.ts';
import type { SettingsPatch, TimerSettings } from '../../records/settings/timer-settings.ts';
import { AboutSettings } from '../../settings/panels/about-settings.tsx';
import { availableCategories } from '../../settings/panels/available-settings.ts';
import { DisplaySettings, ScramblePreviewSettings } from '../../settings/panels/display-settings.tsx';
import { FontSettings } from '../../settings/panels/font-settings.tsx';
import { KeymapSettings } from '../../settings/panels/keymap-settings.tsx';
import { LanguageThemeSettings } from '../../settings/panels/language-theme-settings.tsx';
import { MetronomeSettings } from '../../settings/panels/metronome-settings.tsx';
import { ColorNeutralSetting, OrientationSettings } from '../../settings/panels/orientation-settings.tsx';
import { ResetSettingsRow } from '../../settings/panels/reset-settings-row.tsx';
import { SmartCubeSettingsPanel } from '../../settings/panels/smart-cube-settings-panel.tsx';
import { SoundSettings } from '../../settings/panels/sound-settings.tsx';
import { SplitSettings } from '../../settings/panels/split-settings.tsx';
import { TimingSettingsPanel } from '../../settings/panels/timing-settings-panel.tsx';
import { SettingsDialog } from '../../settings/settings-dialog.tsx';
import { SettingsSection } from '../../settings/settings-rows.tsx';
import { type SettingsCategoryId, settingsCategories } from '../../settings/settings-schema.ts';
import { useApp, useRoot } from '../core/app-context.ts';
import { settingsOf } from '../core/root-selectors.ts';

const patched = (settings: TimerSettings, patch: SettingsPatch): TimerSettings => ({
  ...settings,
  ...(typeof patch === 'function' ? patch(settings) : patch),
});

/** What each category holds, and how its changes reach the store. */
export function SettingsScreen() {
  const [category, setCategory] = useState<SettingsCategoryId>('timer');
  const { host, root, commands, sounds, metronome } = useApp();
  const busy = useRoot((state) => state.mutationBusy);
  // A change shows at once; if it can't be stored, it goes back.
  const [settings, showAtOnce] = useOptimistic(useRoot(settingsOf), patched);
  const { language } = settings;
  const localize = localizer(language);
  const onChange = (patch: SettingsPatch) => {
    const stored = commands.changeSettings(patch);
    startTransition(async () => {
      showAtOnce(patch);
      await stored;
    });
    return stored;
  };
  const panel = { settings, onChange, localize, language };

  const splits = { stageVisible: isStageSplitEvent(settings.event), bldVisible: isBldEvent(settings.event) };
  const hasSplits = splits.stageVisible || splits.bldVisible;

  const contents: Partial<Record<SettingsCategoryId, () => React.ReactNode>> = {
    timer: () => <TimingSettingsPanel {...panel} />,
    'smart-cube': () => (
      <>
        <SmartCubeSettingsPanel {...panel} />
        <OrientationSettings {...panel} only="training" />
      </>
    ),
    scramble: () => (
      <>
        <OrientationSettings {...panel} only="normal" />
        <ColorNeutralSetting
          event={settings.event}
          mode={settings.cnMode}
          onChange={(cnMode) => onChange({ cnMode })}
          localize={localize}
        />
      </>
    ),
    training: () => (
      <SettingsSection>
        <SplitSettings {...panel} {...splits} />
      </SettingsSection>
    ),
    appearance: () => (
      <>
        <LanguageThemeSettings {...panel} />
        <FontSettings {...panel} />
        <SettingsSection title={settingsCategories.find(({ id }) => id === 'appearance')?.label[language] ?? ''}>
          <DisplaySettings {...panel}>
            <ScramblePreviewSettings {...panel} />
          </DisplaySettings>
        </SettingsSection>
      </>
    ),
    sound: () => (
      <>
        <SoundSettings
          {...panel}
          voiceAvailable={sounds.isVoiceAvailable()}
          onWarmup={() => sounds.warmupSound()}
          onPreview={() => sounds.play('start')}
        />
        <MetronomeSettings
          {...panel}
          onTap={() => metronome.tapTempo()}
          onWarmup={() => metronome.warmup()}
          onBeepPreview={() => sounds.playInspectionBeep()}
        />
      </>
    ),
    advanced: () => (
      <>
        <KeymapSettings
          overrides={settings.keymap}
          onChange={(change) => onChange(({ keymap }) => ({ keymap: { ...change(keymap) } }))}
          localize={localize}
        />
        <ResetSettingsRow
          localize={localize}
          confirm={(question) => window.confirm(question)}
          onReset={() => commands.resetAllSettings()}
          disabled={busy}
        />
        <AboutSettings
          language={language}
          version={host.version}
          onOpenLink={(address) => void commands.openExternalLink(address)}
        />
      </>
    ),
  };

  return (
    <SettingsDialog
      language={language}
      category={category}
      onCategoryChange={setCategory}
      onClose={() => root.setState({ view: 'timer' })}
      categoryIds={availableCategories.filter((id) => id !== 'training' || hasSplits)}
    >
      {contents[category]?.()}
    </SettingsDialog>
  );
}
