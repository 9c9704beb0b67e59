/** How the cube is held: before a scramble, while a smart cube is trained with, and on how many colours a person starts. */

import { type CubeFace, FACE_TO_COLOR_LETTER } from '../../base/cube-colors.ts';
import type { Localize, LocalizedText } from '../../base/localized-text.ts';
import type { ColorNeutralMode } from '../../catalogue/color-neutral.ts';
import { COLOR_NEUTRAL_ORIENTATIONS, supportsColorNeutralTraining } from '../../catalogue/cube-orientations.ts';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import { CubeColorChip } from '../../ui/controls/cube-color-chip.tsx';
import { CompactSelect } from '../../ui/popups/compact-select.tsx';
import { colorNeutralSettingIds, orientationSettingIds, settingFields } from '../setting-contracts.ts';
import { SettingSelect, type SettingsPanelProps, SettingsRow } from '../settings-rows.tsx';

/**
 * Both lists are taken by position, so the names must follow the order of the ids in the
 * contracts.
 */
const [preOrientation, trainingOrientation] = settingFields(orientationSettingIds);
const [colorNeutral] = settingFields(colorNeutralSettingIds);

const cubeOrientation: LocalizedText = { en: 'Cube orientation', zh: '魔方朝向' };
const trainingHint: LocalizedText = {
  en: 'Hold the selected colors on top and in front. Smart-cube training scrambles and guidance use this orientation.',
  zh: '按所选顶色和前色拿方，智能魔方专项的打乱和推进使用此朝向。',
};

/**
 * One character stands for one face: "UF" gives the colour letters of U and of F, in that order.
 */
const colorsOf = (faces: string) => [...faces].map((face) => FACE_TO_COLOR_LETTER[face as CubeFace]);

/**
 * The select keeps no state of its own: it shows `value` and reports a choice through `onChange`.
 */
export interface CubeOrientationSelectProps {
  /** A rotation such as "z2 y". */
  value: string;
  onChange: (value: string) => void;
  localize: Localize;
  ariaLabel?: string;
  title?: string | undefined;
  triggerClassName?: string;
}

/** An orientation by the colours on top and in front. */
export function CubeOrientationSelect(props: CubeOrientationSelectProps) {
  // The accessible name is `ariaLabel`, else the title, else the general "Cube orientation". The
  // default can use `title` because that is destructured before it.
  const { value, onChange, localize, title, ariaLabel = title ?? localize(cubeOrientation), triggerClassName } = props;
  // Compared as plain text, so a rotation that is spelled differently from the catalogue's counts
  // as unknown, even if it turns the cube the same way.
  const current = COLOR_NEUTRAL_ORIENTATIONS.find((orientation) => orientation.value === value);
  const chip = (faces: string) => <CubeColorChip colors={colorsOf(faces)} localize={localize} />;
  // `map` makes a new array at each render, so the extra option pushed below does not end up in
  // the shared catalogue.
  const orientationOptions = COLOR_NEUTRAL_ORIENTATIONS.map((orientation) => ({
    value: orientation.value,
    label: (
      <>
        {chip(orientation.faces)} {orientation.label}
      </>
    ),
  }));
  // A rotation from elsewhere stays what it is until another is chosen.
  if (!current) orientationOptions.push({ value, label: <>{value}</> });
  // The closed control shows just the colours, with the orientation's label passed along as
  // `valueText`. For an unknown rotation the raw value takes the place of both.
  return (
    <CompactSelect
      items={orientationOptions}
      value={value}
      onChange={onChange}
      label={current ? chip(current.faces) : value}
      valueText={current?.label ?? value}
      ariaLabel={ariaLabel}
      title={title}
      triggerClassName={triggerClassName ?? ''}
    />
  );
}

/**
 * Without `only` both rows appear; "normal" leaves just the row for `preScr`, "training" just the
 * one for `preScrT`. The two are stored apart, so changing one does not touch the other.
 */
export function OrientationSettings(props: SettingsPanelProps & { only?: 'normal' | 'training' }) {
  const { settings, onChange, localize, only } = props;
  // Computed for both rows even when one is left out; each text serves as row label and as
  // accessible name.
  const [normalLabel, trainingLabel] = [localize(preOrientation.copy), localize(trainingOrientation.copy)];
  return (
    <>
      {only !== 'training' && (
        <SettingsRow field={preOrientation} label={normalLabel}>
          <CubeOrientationSelect
            value={settings.preScr}
            onChange={(preScr) => onChange({ preScr })}
            localize={localize}
            ariaLabel={normalLabel}
          />
        </SettingsRow>
      )}
      {only !== 'normal' && (
        <SettingsRow field={trainingOrientation} label={trainingLabel}>
          <CubeOrientationSelect
            value={settings.preScrT}
            onChange={(preScrT) => onChange({ preScrT })}
            localize={localize}
            ariaLabel={trainingLabel}
            title={localize(trainingHint)}
          />
        </SettingsRow>
      )}
    </>
  );
}

/**
 * The order here is the order in the list. The texts stay in both languages and are localized at
 * render, because the module loads before a language is known to it.
 */
const colorNeutralOptions: readonly { value: ColorNeutralMode; text: LocalizedText }[] = [
  { value: 'none', text: { en: 'Disabled', zh: '禁用' } },
  { value: 'single', text: { en: 'Single color', zh: '单色' } },
  { value: 'dual', text: { en: 'Dual color', zh: '双色' } },
  { value: 'six', text: { en: 'Six colors', zh: '六色' } },
];

/**
 * The mode comes in by itself rather than within the settings, so the caller decides where it is
 * read and stored.
 */
export interface ColorNeutralSettingProps {
  event: TimerEventId;
  mode: ColorNeutralMode;
  onChange: (mode: ColorNeutralMode) => void;
  localize: Localize;
}

export function ColorNeutralSetting({ event, mode, onChange, localize }: ColorNeutralSettingProps) {
  // Renders nothing for an event without colour-neutral training, so a caller can place this row
  // without asking first. The mode is left as it is.
  if (!supportsColorNeutralTraining(event)) return null;
  const label = localize(colorNeutral.copy);
  return (
    <SettingsRow field={colorNeutral} label={label}>
      <SettingSelect
        label={label}
        value={mode}
        options={colorNeutralOptions.map(({ value, text }) => ({ value, label: localize(text) }))}
        onChange={onChange}
      />
    </SettingsRow>
  );
}
