/** The two switches that let a solver mark splits, each for the events it makes sense for. */
import { STAGE_CHIP_TEXTS } from '../../records/stage-chip-texts.ts';
import { BooleanSettingRow, type SettingsPanelProps } from '../settings-rows.tsx';
import { type SettingField, timerSettingFields } from '../settings-schema.ts';

/**
 * Finds the field by where it is stored, within the training category only. It runs while the
 * module loads, so a renamed path fails there.
 */
function stageSplitSettingField(path: string): SettingField {
  const field = timerSettingFields.find(({ category, storagePath }) => category === 'training' && storagePath === path);
  if (!field) throw new Error(`Missing timer split setting contract: ${path}`);
  return field;
}

/**
 * `as const` keeps the strings as literal types, which lets `path` index the settings, `hint` the
 * shared chip texts and `shown` the props below.
 */
const rows = [
  { path: 'multiStage', field: stageSplitSettingField('multiStage'), hint: 'stageHint', shown: 'stageVisible' },
  { path: 'bldMemo', field: stageSplitSettingField('bldMemo'), hint: 'bldHint', shown: 'bldVisible' },
] as const;

/**
 * Returns bare rows without a section, so the caller supplies one. With both flags false the
 * result is an empty array and nothing is drawn.
 */
export function SplitSettings(props: SettingsPanelProps & { stageVisible: boolean; bldVisible: boolean }) {
  const { settings, onChange, localize } = props;
  return rows
    .filter(({ shown }) => props[shown])
    .map(({ path, field, hint }) => (
      <BooleanSettingRow
        key={path}
        field={field}
        label={localize(field.copy)}
        hint={localize(STAGE_CHIP_TEXTS[hint])}
        value={settings[path]}
        onChange={(on) => onChange({ [path]: on })}
      />
    ));
}
