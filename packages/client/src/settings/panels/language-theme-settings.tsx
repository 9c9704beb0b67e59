/*
 * Offers the two selects for language and theme, which write `language` and `theme` through
 * `onChange`. The language names are fixed, while all other text follows the language in use.
 */
import { screenCopy } from '../../ui/screen-words.ts';
import { LabelledRow, SettingSelect, type SettingsPanelProps, SettingsSection } from '../settings-rows.tsx';

/** Each in its own language, so that whoever can't read the other finds the way back. */
const languages = [
  { value: 'en', label: 'English', lang: 'en' },
  { value: 'zh', label: '简体中文', lang: 'zh-Hans' },
] as const;

export function LanguageThemeSettings(props: SettingsPanelProps) {
  const { settings, onChange, language } = props;
  const copy = screenCopy[language];
  // Each value is also the key of its label in `screenCopy`, so a further theme needs a word of
  // the same name there.
  const themes = (['system', 'light', 'dark'] as const).map((value) => ({ value, label: copy[value] }));
  return (
    <SettingsSection>
      <LabelledRow label={copy.language}>
        <SettingSelect
          label={copy.language}
          value={settings.language}
          options={languages}
          onChange={(chosen) => onChange({ language: chosen })}
        />
      </LabelledRow>
      <LabelledRow label={copy.theme}>
        <SettingSelect
          label={copy.theme}
          value={settings.theme}
          options={themes}
          onChange={(theme) => onChange({ theme })}
        />
      </LabelledRow>
    </SettingsSection>
  );
}
