/*
 * Shows the settings dialog with the panels of one chosen category. Every panel reads the same
 * optimistic settings and reports changes through one onChange, which starts the store write and
 * shows the patch while that write is pending. When the write settles, the screen falls back to
 * the settings in the root state. Sounds, metronome, links and the full reset go straight to the
 * app's services instead of through a patch.
 */
import { startTransition, useOptimistic, useState } from 'react';
import { isBldEvent } from '../catalogue/timer-events.ts';
import { AboutSettings } from '../settings/about-settings.tsx';
import { availableCategories } from '../settings/available-settings.ts';
import { DisplaySettings, ScramblePreviewSettings } from '../settings/display-settings.tsx';
import { FontSettings } from '../settings/font-settings.tsx';
import { KeymapSettings } from '../settings/keymap-settings.tsx';
import { LanguageThemeSettings } from '../settings/language-theme-settings.tsx';
import { MetronomeSettings } from '../settings/metronome-settings.tsx';
import { ColorNeutralSetting, OrientationSettings } from '../settings/orientation-settings.tsx';
import { ResetSettingsRow } from '../settings/reset-settings-row.tsx';
import { SettingsDialog } from '../settings/settings-dialog.tsx';
import { isStageSplitEvent } from '../settings/settings-normalizers.ts';
import { SettingsSection } from '../settings/settings-rows.tsx';
import { type SettingsCategoryId, settingsCategories } from '../settings/settings-schema.ts';
import { SmartCubeSettingsPanel } from '../settings/smart-cube-settings-panel.tsx';
import { SoundSettings } from '../settings/sound-settings.tsx';
import { SplitSettings } from '../settings/split-settings.tsx';
import type { TimerSettings } from '../settings/timer-settings.ts';
import { TimingSettingsPanel } from '../settings/timing-settings-panel.tsx';
import type { SettingsPatch } from '../timer/timer-store.ts';
import { localizer } from '../ui/localized-text.ts';
import { useApp, useRoot } from './app-context.ts';
import { settingsOf } from './root-selectors.ts';

/**
 * The reducer for the optimistic state. A function patch is run against the settings passed in, so
 * if the root settings change while a write is pending, React can apply the patch again on the
 * newer base. It has to stay pure for that.
 */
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
  // Taken from the optimistic settings, so a new language relabels the whole dialog before it is
  // stored.
  const { language } = settings;
  const localize = localizer(language);
  // The write starts outside the transition, so its promise can both hold the optimistic value and
  // be returned to the panel, which may wait for it.
  const onChange = (patch: SettingsPatch) => {
    const stored = commands.changeSettings(patch);
    startTransition(async () => {
      // Has to run inside the transition: React keeps an optimistic value only as long as the
      // action that set it.
      showAtOnce(patch);
      // Keeps the transition open until the store has answered. Without this wait the patch would
      // vanish at once and the old value could flash up.
      await stored;
    });
    return stored;
  };
  // The props shared by all panels; those that need more add them beside the spread.
  const panel = { settings, onChange, localize, language };

  // The event decides which split options make sense. If it is neither a stage split event nor a
  // blindfolded one, both flags are false and the training category is dropped from the dialog's
  // list.
  const splits = { stageVisible: isStageSplitEvent(settings.event), bldVisible: isBldEvent(settings.event) };
  const hasSplits = splits.stageVisible || splits.bldVisible;

  // Functions rather than elements, so only the chosen category is built. They are called directly
  // and not used as components: they are new on each render, and a new component type would make
  // React remount the panels and lose their local state. A category without an entry renders
  // nothing.
  const contents: Partial<Record<SettingsCategoryId, () => React.ReactNode>> = {
    timer: () => <TimingSettingsPanel {...panel} />,
    'smart-cube': () => (
      <>
        <SmartCubeSettingsPanel {...panel} />
        <OrientationSettings {...panel} only="training" />
      </>
    ),
    // Orientation is split over two categories by the "only" prop: the normal part is here, the
    // training part is with the smart cube.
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
    // The section title reuses the category's label in the current language, and is empty if the
    // schema has no such category.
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
    // Voice support is asked for on each render and not subscribed to, so a change in it shows up
    // at the next render.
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
    // A key change is sent as a function of the keymap, so it builds on the keymap at the time it
    // is applied and not on the one this render saw. Resetting is disabled while another change is
    // being stored.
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
