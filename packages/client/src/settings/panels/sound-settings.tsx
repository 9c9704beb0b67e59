/*
 * Draws the sound switch, the volume slider with its test button, and the choice of inspection
 * voice. The switch governs the rest: while sounds are off, volume, test and voice are all
 * disabled. Handlers that may lead to sound call `onWarmup` first, within the user's own action,
 * and only then store the change or play the preview.
 */
import type { LocalizedText } from '../../base/localized-text.ts';
import { inspectionVoices, normalizeSoundSettings } from '../../records/settings/settings-normalizers.ts';
import type { InspectionVoice } from '../../records/settings/timer-settings.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { Slider } from '../../ui/controls/slider.tsx';
import { settingFields, sliderBounds, soundSettingIds } from '../setting-contracts.ts';
import {
  BooleanSettingRow,
  SettingSelect,
  type SettingsPanelProps,
  SettingsRow,
  SettingsSection,
} from '../settings-rows.tsx';

/**
 * The names follow the order of `soundSettingIds`: enabled, volume, voice inspection. Reordering
 * that list would swap the fields here without a type error, since all have the same type.
 */
const [sounds, volume, voice] = settingFields(soundSettingIds);
/**
 * Read once at load, and throws there if the volume field is no number range with min, max and
 * step.
 */
const volumeBounds = sliderBounds(volume);

const test: LocalizedText = { en: 'Test', zh: '试听' };
const noVoice: LocalizedText = { en: 'Voice unavailable on this device', zh: '当前设备不支持语音' };
const voiceOptions: Readonly<Record<InspectionVoice, LocalizedText>> = {
  none: { en: 'Off (beeps)', zh: '关闭（用提示音）' },
  'en-male': { en: 'English (male)', zh: '英文 男声' },
  'en-female': { en: 'English (female)', zh: '英文 女声' },
  'zh-male': { en: 'Chinese (male)', zh: '中文 男声' },
  'zh-female': { en: 'Chinese (female)', zh: '中文 女声' },
};

export interface SoundSettingsProps extends SettingsPanelProps {
  /**
   * When false, the voice list is disabled and a hint says why, but the stored choice stays
   * displayed and unchanged.
   */
  voiceAvailable: boolean;
  /** Browsers give sound only after a press. */
  onWarmup: () => void;
  onPreview: () => void;
}

export function SoundSettings(props: SoundSettingsProps) {
  const { settings, onChange, localize, voiceAvailable, onWarmup, onPreview } = props;
  // The stored volume is renamed to `level` because `volume` already names the schema field in
  // this module.
  const { soundsEnabled, volume: level, voiceInspection } = normalizeSoundSettings(settings);
  const labels = { sounds: localize(sounds.copy), volume: localize(volume.copy), voice: localize(voice.copy) };
  return (
    <SettingsSection>
      <BooleanSettingRow
        field={sounds}
        label={labels.sounds}
        value={soundsEnabled}
        onChange={(on) => {
          // Only switching on needs the warm-up; switching off just stores false.
          if (on) onWarmup();
          onChange({ soundsEnabled: on });
        }}
      />
      <SettingsRow field={volume} label={labels.volume} disabled={!soundsEnabled}>
        <Slider
          {...volumeBounds}
          value={level}
          onCommit={(chosen) => onChange({ volume: chosen })}
          ariaLabel={labels.volume}
          disabled={!soundsEnabled}
        />
        <Button
          aria-label={localize(test)}
          title={localize(test)}
          disabled={!soundsEnabled}
          onClick={() => {
            // Comes before the preview so that the very first press can already be heard.
            onWarmup();
            onPreview();
          }}
        >
          ♪
        </Button>
      </SettingsRow>
      <SettingsRow
        field={voice}
        label={labels.voice}
        hint={voiceAvailable ? undefined : localize(noVoice)}
        disabled={!soundsEnabled || !voiceAvailable}
      >
        <SettingSelect
          label={labels.voice}
          value={voiceInspection}
          options={inspectionVoices.map((value) => ({ value, label: localize(voiceOptions[value]) }))}
          disabled={!soundsEnabled || !voiceAvailable}
          onChange={(chosen) => {
            // Runs for each choice, 'none' included, because picking from the list is a user
            // action that can unlock sound for later.
            onWarmup();
            onChange({ voiceInspection: chosen });
          }}
        />
      </SettingsRow>
    </SettingsSection>
  );
}
