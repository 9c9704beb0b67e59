/*
 * Sets the metronome's switch, its tempo and the seconds of the inspection beeps. The tempo comes
 * from the slider or from tapping; both write `metronomeBpm`, and a tapped tempo is also shown
 * beside the slider for a moment. Sound and tap counting belong to the caller and are reached
 * through callbacks. While the metronome is off, the controls below the switch are disabled but
 * keep their values.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { LocalizedText } from '../../base/localized-text.ts';
import {
  bpmToTps,
  normalizeMetronomeSettings,
  parseInspectionBeeps,
} from '../../records/settings/settings-normalizers.ts';
import { Button } from '../../ui/controls/buttons.tsx';
import { Slider } from '../../ui/controls/slider.tsx';
import { metronomeSettingIds, settingFields, sliderBounds } from '../setting-contracts.ts';
import { BooleanSettingRow, type SettingsPanelProps, SettingsRow, SettingsSection } from '../settings-rows.tsx';
import './metronome-settings.css';

/**
 * Taken by position, in the order of `metronomeSettingIds`.
 */
const [enabled, tempo, beeps] = settingFields(metronomeSettingIds);
const tempoBounds = sliderBounds(tempo);

const texts = {
  tap: { en: 'Tap', zh: '敲击' },
  tapTitle: { en: 'Tap repeatedly to set tempo', zh: '连续敲击设定速度' },
  beepsPlaceholder: { en: 'e.g. 5,10,15 (comma-separated)', zh: '例：5,10,15（逗号分隔）' },
  test: { en: 'Test', zh: '试听' },
} satisfies Record<string, LocalizedText>;

/**
 * How long the tapped tempo stays visible after the last tap.
 */
const TAPPED_MS = 3000;
const formatTempo = (bpm: number): string => `${bpmToTps(bpm).toFixed(1)} TPS · ${bpm} BPM`;

export interface MetronomeSettingsProps extends SettingsPanelProps {
  /** Counts a tap; answers with a tempo as soon as the taps have one. */
  onTap: () => number | undefined;
  /** Browsers give sound only after a press. */
  onWarmup: () => void;
  onBeepPreview: () => void;
}

export function MetronomeSettings(props: MetronomeSettingsProps) {
  const { settings, onChange, localize, onTap, onWarmup, onBeepPreview } = props;
  const { metronomeOn, metronomeBpm, inspectionBeepAt } = normalizeMetronomeSettings(settings);
  const labels = { enabled: localize(enabled.copy), tempo: localize(tempo.copy), beeps: localize(beeps.copy) };
  const [tapped, setTapped] = useState<number>();
  // A ref, because changing the timer must not cause a render.
  const forgetTapped = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Stops a waiting timer when the panel closes, so that it does not set state afterwards.
  useEffect(() => () => clearTimeout(forgetTapped.current), []);

  const tap = () => {
    // Undefined as long as the taps yield no tempo; then nothing is saved and the number shown
    // stays as it was.
    const bpm = onTap();
    if (bpm !== undefined) {
      setTapped(bpm);
      onChange({ metronomeBpm: bpm });
    }
    // Every tap starts the wait anew: with taps at 0, 1 and 2 seconds, the number disappears at 5
    // seconds and not in the middle of tapping.
    clearTimeout(forgetTapped.current);
    forgetTapped.current = setTimeout(() => setTapped(undefined), TAPPED_MS);
  };

  return (
    <SettingsSection>
      <BooleanSettingRow
        field={enabled}
        label={labels.enabled}
        value={metronomeOn}
        onChange={(on) => {
          // Runs inside the press itself, which is what permits the sound; switching off needs
          // none.
          if (on) onWarmup();
          onChange({ metronomeOn: on });
        }}
      />
      <SettingsRow field={tempo} label={labels.tempo} disabled={!metronomeOn}>
        <Slider
          {...tempoBounds}
          value={metronomeBpm}
          onCommit={(bpm) => onChange({ metronomeBpm: bpm })}
          ariaLabel={labels.tempo}
          format={formatTempo}
          disabled={!metronomeOn}
        />
        <span className="tapped-tempo" role="status">
          {tapped !== undefined && `→ ${tapped}`}
        </span>
        <Button title={localize(texts.tapTitle)} disabled={!metronomeOn} onClick={tap}>
          {localize(texts.tap)}
        </Button>
      </SettingsRow>
      <SettingsRow field={beeps} label={labels.beeps} disabled={!metronomeOn}>
        <BeepsField
          label={labels.beeps}
          placeholder={localize(texts.beepsPlaceholder)}
          seconds={inspectionBeepAt}
          onCommit={(seconds) => onChange({ inspectionBeepAt: seconds })}
          disabled={!metronomeOn}
        />
        <Button
          disabled={!metronomeOn}
          onClick={() => {
            // Comes before the preview, since the test button may be the first press that asks for
            // sound.
            onWarmup();
            onBeepPreview();
          }}
        >
          {localize(texts.test)}
        </Button>
      </SettingsRow>
    </SettingsSection>
  );
}

interface BeepsFieldProps {
  label: string;
  placeholder: string;
  seconds: readonly number[];
  onCommit: (seconds: number[]) => void;
  disabled: boolean;
}

/** Keeps what is typed until Enter or until the field is left, also by closing the screen around it. */
function BeepsField({ label, placeholder, seconds, onCommit, disabled }: BeepsFieldProps) {
  // The input is uncontrolled: its text lives in the element, so a render does not replace what is
  // being typed.
  const input = useRef<HTMLInputElement>(null);
  // Joined to text, so that a new array with the same numbers, such as 5, 10 and 15, counts as
  // unchanged in the effect below.
  const stored = seconds.join(',');
  // `defaultValue` matters only at the first mount; later changes from outside must be written
  // into the element.
  useEffect(() => {
    if (input.current) input.current.value = stored;
  }, [stored]);

  // Reads the newest `stored` and `onCommit`, although the listener is attached just once.
  const commit = useEffectEvent((element: HTMLInputElement) => {
    const parsed = parseInspectionBeeps(element.value);
    // The field is rewritten with what was understood, even if nothing is then saved. Text that
    // parses to the stored seconds therefore loses its odd spelling without causing a change.
    element.value = parsed.join(',');
    if (element.value !== stored) onCommit(parsed);
  });
  // The browser's own "change" comes once for each edit; React's would come with every letter.
  useEffect(() => {
    // Held in a constant, because the ref may already be empty when the cleanup runs.
    const element = input.current;
    const settle = () => element && commit(element);
    element?.addEventListener('change', settle);
    return () => element?.removeEventListener('change', settle);
  }, []);

  return (
    <span className="field beeps-field">
      <input
        ref={input}
        type="text"
        defaultValue={stored}
        placeholder={placeholder}
        aria-label={label}
        disabled={disabled}
        autoComplete="off"
      />
    </span>
  );
}
