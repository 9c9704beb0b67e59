/*
 * Lets a person choose font and size for the timer and for the scramble. One picker serves both
 * fonts; the scramble narrows it to the fonts its field allows and shows cube moves instead of
 * digits. Values are read through `normalizeFontSettings`, and every choice goes out through
 * `onChange` as an object with the one changed key. Field definitions and slider bounds are worked
 * out once, when the module loads.
 */
import type { Language, LocalizedText } from '../../base/localized-text.ts';
import { normalizeFontSettings, timerFonts as timerFontIds } from '../../records/settings/settings-normalizers.ts';
import type { TimerFont } from '../../records/settings/timer-settings.ts';
import { Slider } from '../../ui/controls/slider.tsx';
import { CompactSelect } from '../../ui/popups/compact-select.tsx';
import { fontSettingIds, settingFields, sliderBounds } from '../setting-contracts.ts';
import { type SettingsPanelProps, SettingsRow, SettingsSection } from '../settings-rows.tsx';
import './font-settings.css';

/**
 * For font names that are the same in both languages.
 */
const sameIn = (name: string): LocalizedText => ({ en: name, zh: name });

/** Their families stand in the style sheet. */
const timerFonts: Readonly<Record<TimerFont, { label: LocalizedText; weight: number }>> = {
  lcd: { label: { en: 'LCD', zh: 'LCD 七段' }, weight: 700 },
  mono: { label: sameIn('Roboto Mono'), weight: 600 },
  liberation: { label: sameIn('Liberation Mono'), weight: 600 },
  sans: { label: sameIn('Inter'), weight: 700 },
};

/**
 * Taken by position: the four names must follow the order of `fontSettingIds`.
 */
const [timerFont, timerFontScale, scrambleFont, scrambleFontScale] = settingFields(fontSettingIds);
/**
 * The field's own list of values decides what the scramble picker offers. The cast only informs
 * the type checker; an id that is no timer font is dropped by the filter in the picker.
 */
const scrambleFontIds = scrambleFont.value.values as readonly TimerFont[];
const timerScaleBounds = sliderBounds(timerFontScale);
const scrambleScaleBounds = sliderBounds(scrambleFontScale);

const pickerLabel: LocalizedText = timerFont.copy;

export interface TimerFontPickerProps {
  value: TimerFont;
  onChange: (font: TimerFont) => void;
  ariaLabel?: string;
  previewText?: string;
  /** In place of each font's own weight. */
  previewWeight?: number;
  /**
   * Left out, every timer font is offered.
   */
  allowed?: readonly TimerFont[];
  language?: Language;
}

/** Shows each font by what it will be used for. */
export function TimerFontPicker(props: TimerFontPickerProps) {
  const { value, onChange, previewText = '0123456789', allowed = timerFontIds, language = 'en' } = props;
  // Filtering the full list instead of using `allowed` keeps the order the same in every picker.
  const offered = timerFontIds.filter((font) => allowed.includes(font));
  // A value that is not offered shows the first offered font on the closed control: "lcd" with
  // only "mono" allowed shows Roboto Mono. Nothing is saved by this, and the select still receives
  // the real value. With no font offered, the value itself is shown.
  const shown = offered.includes(value) ? value : (offered[0] ?? value);
  // The sample text stands in a data attribute on a hidden element, so that assistive technology
  // reads the font's name and not a row of digits.
  const sample = (font: TimerFont) => {
    const { label, weight } = timerFonts[font];
    return (
      <span className="font-sample">
        <span
          className={`font-sample--${font}`}
          style={{ fontWeight: props.previewWeight ?? weight }}
          aria-hidden="true"
          data-sample={previewText}
        />
        <small>{label[language]}</small>
      </span>
    );
  };
  return (
    <CompactSelect
      items={offered.map((font) => ({ value: font, label: sample(font) }))}
      value={value}
      onChange={onChange}
      label={sample(shown)}
      ariaLabel={props.ariaLabel ?? pickerLabel[language]}
    />
  );
}

/**
 * Two fixed decimals keep the text equally long while the slider moves: 1 becomes "1.00×", 1.5
 * becomes "1.50×".
 */
const formatScale = (scale: number): string => `${scale.toFixed(2)}×`;

export function FontSettings(props: SettingsPanelProps) {
  const { settings, onChange, language, localize } = props;
  const fonts = normalizeFontSettings(settings);
  // Each label is used twice, as the row's visible text and as the accessible name of its control.
  const labels = {
    timer: localize(timerFont.copy),
    timerScale: localize(timerFontScale.copy),
    scramble: localize(scrambleFont.copy),
    scrambleScale: localize(scrambleFontScale.copy),
  };
  return (
    <SettingsSection>
      <SettingsRow field={timerFont} label={labels.timer}>
        <TimerFontPicker
          value={fonts.timerFont}
          onChange={(font) => onChange({ timerFont: font })}
          ariaLabel={labels.timer}
          language={language}
        />
      </SettingsRow>
      <SettingsRow field={timerFontScale} label={labels.timerScale}>
        <Slider
          {...timerScaleBounds}
          value={fonts.timerFontScale}
          onCommit={(scale) => onChange({ timerFontScale: scale })}
          ariaLabel={labels.timerScale}
          format={formatScale}
        />
      </SettingsRow>
      <SettingsRow field={scrambleFont} label={labels.scramble}>
        <TimerFontPicker
          value={fonts.scrambleFont}
          onChange={(font) => onChange({ scrambleFont: font })}
          allowed={scrambleFontIds}
          previewText="R U R' F2"
          previewWeight={400}
          ariaLabel={labels.scramble}
          language={language}
        />
      </SettingsRow>
      <SettingsRow field={scrambleFontScale} label={labels.scrambleScale}>
        <Slider
          {...scrambleScaleBounds}
          value={fonts.scrambleFontScale}
          onCommit={(scale) => onChange({ scrambleFontScale: scale })}
          ariaLabel={labels.scrambleScale}
          format={formatScale}
        />
      </SettingsRow>
    </SettingsSection>
  );
}
