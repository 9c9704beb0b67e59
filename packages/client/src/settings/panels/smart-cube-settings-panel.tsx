/*
 * Draws the settings of a connected cube as one section of switches and two lists. The fields are
 * looked up in the schema while the module loads, and the component pairs each with its value from
 * the normalized settings. A change leaves as a patch holding just the changed key, and the new
 * value comes back through `settings`, as the panel keeps no state of its own.
 */
import type { LocalizedText } from '../../base/localized-text.ts';
import {
  autoReadyModes,
  liveCubeModes,
  normalizeSmartCubeSettings,
} from '../../records/settings/settings-normalizers.ts';
import type { AutoReadyMode, LiveCubeMode, SmartCubeSettings } from '../../records/settings/timer-settings.ts';
import {
  BooleanSettingRow,
  SettingSelect,
  type SettingsPanelProps,
  SettingsRow,
  SettingsSection,
} from '../settings-rows.tsx';
import { timerSettingFields } from '../settings-schema.ts';

/**
 * The Record type asks for a text for each mode, so a mode added to the type without a label here
 * fails to compile. The order of the list comes from `autoReadyModes`, not from these keys.
 */
const autoReadyLabels: Readonly<Record<AutoReadyMode, LocalizedText>> = {
  scrambled: { en: 'When scrambled', zh: '打乱正确即预备' },
  off: { en: 'Off', zh: '关闭' },
  still: { en: 'Still 2s', zh: '静止 2 秒' },
  'double-flick': { en: "Double-flick (U U')²", zh: "双反扭 (U U')²" },
};
const liveCubeLabels: Readonly<Record<LiveCubeMode, LocalizedText>> = {
  '3d': { en: '3D', zh: '三维' },
  q2look: { en: 'q2Look', zh: 'q2Look' },
  net: { en: 'Net', zh: '展开图' },
  '2d': { en: 'Isometric', zh: '立体图' },
};
/**
 * Names the select itself, while the row around it carries the schema's own label.
 */
const renderingLabel: LocalizedText = { en: 'Live cube rendering', zh: '实况魔方渲染方式' };
const calibrateHint: LocalizedText = {
  en: 'Hold the cube in the training orientation as you finish the penultimate move. Calibrates both the live view and the next replay reference.',
  zh: '完成倒数第二步后，按当前训练朝向握好魔方；同时校准实况和本次复盘基准。',
};
const solutionHint: LocalizedText = {
  en: 'Auto-opens on desktop only; open solutions manually on mobile.',
  zh: '仅桌面窗口自动展开，移动端请手动打开解法。',
};

/**
 * Matches the category as well as the path, so a field of another category stored under the same
 * path is not taken by mistake. Throwing gives the callers a field that is never undefined.
 */
function smartCubeField(path: keyof SmartCubeSettings) {
  const field = timerSettingFields.find((row) => row.category === 'smart-cube' && row.storagePath === path);
  if (!field) throw new Error(`Missing smart-cube setting: ${path}`);
  return field;
}

/**
 * Filled while the module loads: a path missing from the schema stops the import with its name in
 * the error, before any panel is drawn.
 */
const smartCubeFields = {
  gyroEnabled: smartCubeField('gyroEnabled'),
  autoCalibrateGyro: smartCubeField('autoCalibrateGyro'),
  bluetoothAutoReady: smartCubeField('bluetoothAutoReady'),
  liveCubeView: smartCubeField('liveCubeView'),
  recordGyro: smartCubeField('recordGyro'),
  autoRecap: smartCubeField('autoRecap'),
  autoOpenSolution: smartCubeField('autoOpenSolution'),
};

export function SmartCubeSettingsPanel({ settings, onChange, localize }: SettingsPanelProps) {
  // Each control below shows its value from this normalized copy, not from the raw settings.
  const cube = normalizeSmartCubeSettings(settings);
  const labelOf = (name: keyof SmartCubeSettings) => localize(smartCubeFields[name].copy);
  // Takes only the names whose values are booleans; `bluetoothAutoReady` and `liveCubeView` are
  // chosen from lists and have rows of their own. The name serves as field key, value key and
  // patch key at once: switching on `recordGyro` sends { recordGyro: true }.
  const toggle = (
    name: 'gyroEnabled' | 'autoCalibrateGyro' | 'recordGyro' | 'autoRecap' | 'autoOpenSolution',
    hint?: LocalizedText,
  ) => (
    <BooleanSettingRow
      field={smartCubeFields[name]}
      label={labelOf(name)}
      hint={hint && localize(hint)}
      value={cube[name]}
      onChange={(on) => onChange({ [name]: on })}
    />
  );
  return (
    <SettingsSection>
      {toggle('gyroEnabled')}
      {toggle('autoCalibrateGyro', calibrateHint)}
      <SettingsRow field={smartCubeFields.bluetoothAutoReady} label={labelOf('bluetoothAutoReady')}>
        <SettingSelect
          label={labelOf('bluetoothAutoReady')}
          value={cube.bluetoothAutoReady}
          options={autoReadyModes.map((value) => ({ value, label: localize(autoReadyLabels[value]) }))}
          onChange={(bluetoothAutoReady) => onChange({ bluetoothAutoReady })}
        />
      </SettingsRow>
      <SettingsRow field={smartCubeFields.liveCubeView} label={labelOf('liveCubeView')}>
        <SettingSelect
          label={localize(renderingLabel)}
          value={cube.liveCubeView}
          options={liveCubeModes.map((value) => ({ value, label: localize(liveCubeLabels[value]) }))}
          onChange={(liveCubeView) => onChange({ liveCubeView })}
        />
      </SettingsRow>
      {toggle('recordGyro')}
      {toggle('autoRecap')}
      {toggle('autoOpenSolution', solutionHint)}
    </SettingsSection>
  );
}
