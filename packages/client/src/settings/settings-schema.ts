/**
 * Every setting and every settings action, named once: where it stands, what it is called, what it may hold.
 *
 * The settings screens take labels, choices and bounds from here, so that they offer what the normalizers accept.
 * `visibility`, `disabledWhen` and `effect` describe a row and nothing reads them: its panel decides for itself.
 */
import type { LocalizedText } from '../base/localized-text.ts';
import {
  autoReadyModes,
  inspectionVoices,
  liveCubeModes,
  MAX_AUTO_BACKUP_EVERY,
  MAX_HOLD_MS,
  MAX_METRONOME_BPM,
  MIN_HOLD_MS,
  MIN_METRONOME_BPM,
  rankScopeIds,
  resultPrecisions,
  runningPrecisions,
  scrambleClickActions,
  timerFonts,
} from '../records/settings/settings-normalizers.ts';

/**
 * A heading of the settings. Its id doubles as the key into `rows`, which is how a row gets its
 * category: by the list it stands in.
 */
export interface SettingsCategory {
  readonly id: SettingsCategoryId;
  readonly label: LocalizedText;
  readonly description: LocalizedText;
}

/**
 * `rows` is a record over this union, so a new member doesn't compile until it has a list there.
 * `settingsCategories` has no such check: a category left out of it compiles, and its rows are
 * then missing from `timerSettingFields`, because the flattening walks `settingsCategories`.
 */
export type SettingsCategoryId =
  ('timer' | 'smart-cube' | 'scramble' | 'training') | ('appearance' | 'sound' | 'data' | 'advanced');

/**
 * The kind alone doesn't tell whether a row is stored. The rows for the seed counter and for
 * resetting shortcuts are of kind 'action' and still name a path, while the row for choosing an
 * event during import is an 'enum' with neither path nor values.
 */
export type SettingValueKind =
  | ('boolean' | 'action' | 'enum' | 'integer' | 'number-range' | 'orientation' | 'per-event-duration')
  | ('duration' | 'font' | 'string-list' | 'country' | 'text' | 'keymap' | 'file');

/**
 * Holds either choices or bounds, or nothing but the kind. The helpers below build the first two
 * forms; a row that gives a bare kind, such as 'boolean', becomes `{ kind: 'boolean' }`.
 */
export interface SettingValue {
  /**
   * A reader can't infer the other keys from this one: 'string-list' comes with `values` for the
   * rank scopes and without them for the inspection beeps.
   */
  readonly kind: SettingValueKind;
  /** In the order in which they are offered. */
  readonly values?: readonly (string | number)[];
  /**
   * The bound is itself a permitted value. The schema test stores it and expects the same number
   * back, so a bound that the normalizer would move makes that test fail.
   */
  readonly min?: number;
  /**
   * Left out when there is no upper limit, as for the daily solve goal, so code that reads it must
   * cope with a missing key.
   */
  readonly max?: number;
  /**
   * Counted in the unit of the value itself: 50 for the hold threshold in milliseconds, 0.05 for
   * the volume, which gives 20 steps between 0 and 1.
   */
  readonly step?: number;
}

/**
 * One finished row, as `timerSettingFields` builds it from a `Row`. The row object is frozen, but
 * freezing is shallow: what keeps `value` from being changed is its read-only type, at compile
 * time. A path need not belong to one row alone; `keymap` is named by both the bindings row and
 * the reset row.
 */
export interface SettingField {
  /**
   * Must be unique, since `fieldsById` is keyed by it. With two equal ids the map would keep the
   * later row and the earlier one could no longer be looked up.
   */
  readonly id: string;
  /**
   * Comes from the list that holds the row and not from the id.
   * 'settings.scramble.training-pre-orientation' stands in the 'smart-cube' list, so its category
   * is 'smart-cube' despite its prefix.
   */
  readonly category: SettingsCategoryId;
  readonly copy: LocalizedText;
  /** The field of the stored settings; dots lead into nested records. Pure actions have none. */
  readonly storagePath?: string;
  readonly value: SettingValue;
  /**
   * Holds 'always' when the row names no `shown` rule. The type is a plain string, so the compiler
   * doesn't notice a misspelt rule.
   */
  readonly visibility: string;
  /**
   * Holds 'never' when the row names no `disabled` rule.
   */
  readonly disabledWhen: string;
  readonly effect: string;
}

const category = (id: SettingsCategoryId, label: LocalizedText, description: LocalizedText): SettingsCategory =>
  Object.freeze({ id, label, description });

// biome-ignore format: one row a category
export const settingsCategories: readonly SettingsCategory[] = Object.freeze([
  category('timer', { en: 'Timing', zh: '计时' }, { en: 'Start, inspection, and precision', zh: '启动、观察和成绩精度' }),
  category('smart-cube', { en: 'Smart cube', zh: '智能魔方' }, { en: 'Start behavior, live view, and orientation', zh: '起表、实况显示和姿态记录' }),
  category('scramble', { en: 'Scrambles', zh: '打乱' }, { en: 'Rules, orientation, and sync seed', zh: '生成规则、朝向和同步种子' }),
  category('training', { en: 'Training', zh: '训练' }, { en: 'Goals, splits, and round simulation', zh: '目标、分段和轮次模拟' }),
  category('appearance', { en: 'Appearance', zh: '外观' }, { en: 'Fonts, scramble display, and ranks', zh: '字体、打乱显示和排名' }),
  category('sound', { en: 'Sound & rhythm', zh: '声音与节奏' }, { en: 'Sounds, voice, and metronome', zh: '提示音、语音和节拍器' }),
  category('data', { en: 'Data', zh: '数据' }, { en: 'Backup, import, and export', zh: '备份、导入和导出' }),
  category('advanced', { en: 'Advanced', zh: '高级' }, { en: 'Shortcuts, sync seed, and reset', zh: '快捷键、同步种子和恢复默认' }),
]);

/**
 * `max` may be undefined but may not be skipped, because `step` follows it by position. That is
 * why the daily goal is written `wholeNumber(0, undefined, 1)`.
 */
type Bounds = [min: number, max: number | undefined, step: number];
/**
 * The parts go by position, and several neighbours are plain strings, so swapping the English and
 * the Chinese label, for example, still compiles. A row without a stored field writes null for the
 * path to keep the later parts in place; the rules come last, since they are the one part that may
 * be left out.
 */
type Row = readonly [
  id: string,
  en: string,
  zh: string,
  storagePath: string | null,
  value: SettingValueKind | SettingValue,
  effect: string,
  rules?: { readonly shown?: string; readonly disabled?: string },
];

/**
 * Takes the kind first and the bounds later, so one helper serves both numeric kinds. `slider(0.5,
 * 2, 0.05)` gives `{ kind: 'number-range', min: 0.5, max: 2, step: 0.05 }`, and `wholeNumber(0,
 * undefined, 1)` gives `{ kind: 'integer', min: 0, step: 1 }`: spreading `false` adds no key, so
 * `max` is absent and not present as undefined. Comparing with undefined, and not testing for
 * truth, would also keep a maximum of 0.
 */
const bounded =
  (kind: SettingValueKind) =>
  (...[min, max, step]: Bounds): SettingValue => ({ kind, min, ...(max !== undefined && { max }), step });
/**
 * Collects its arguments in order: `choice(0, 15)` gives `{ kind: 'enum', values: [0, 15] }`.
 * Imported lists are spread into the call, so a row holds a new array and doesn't share the one
 * that the normalizers export.
 */
const oneOfValues =
  (kind: SettingValueKind) =>
  (...values: (string | number)[]): SettingValue => ({ kind, values });

const [wholeNumber, slider] = [bounded('integer'), bounded('number-range')];
/**
 * `several` is for lists picked from fixed choices. A list without them uses the bare kind
 * 'string-list' instead, as the inspection beeps do.
 */
const [choice, font, several] = [oneOfValues('enum'), oneOfValues('font'), oneOfValues('string-list')];

// biome-ignore format: one row a setting
const rows: Readonly<Record<SettingsCategoryId, readonly Row[]>> = {
  timer: [
    ['settings.timer.enabled', 'Timing mode', '计时模式', 'timingEnabled', 'boolean', 'persist-timing-enabled'],
    ['settings.timer.inspection', 'WCA inspection', 'WCA 观察', 'inspectionSec', choice(0, 15), 'persist-inspection-seconds'],
    ['settings.timer.hold-threshold', 'Hold threshold (ms)', '按住阈值（毫秒）', 'holdMs', wholeNumber(MIN_HOLD_MS, MAX_HOLD_MS, 50), 'persist-hold-threshold'],
    ['settings.timer.auto-session-for-event', 'Match session when changing event', '切换项目时匹配分组', 'autoSessionForEvent', 'boolean', 'persist-auto-session-for-event'],
    ['settings.timer.auto-event-for-session', 'Match event when changing session', '切换分组时匹配项目', 'autoEventForSession', 'boolean', 'persist-auto-event-for-session'],
    ['settings.timer.hide-running-time', 'Hide time while running', '隐藏运行中的时间', 'hideTime', 'boolean', 'persist-hide-running-time'],
    ['settings.timer.running-precision', 'Running precision', '计时中精度', 'runningPrecision', choice(...runningPrecisions), 'persist-running-precision'],
    ['settings.timer.result-precision', 'Result precision', '成绩精度', 'precision', choice(...resultPrecisions), 'persist-result-precision'],
  ],
  'smart-cube': [
    ['settings.smart-cube.fake-cube', 'Fake cube', '假魔方', 'showAdminFakeCube', 'boolean', 'persist-admin-fake-cube-controls', { shown: 'admin-only' }],
    ['settings.smart-cube.gyro', 'Gyroscope', '陀螺仪', 'gyroEnabled', 'boolean', 'persist-live-cube-gyro'],
    ['settings.smart-cube.auto-calibrate', 'Auto-reset orientation before the last scramble move', '打乱剩最后一步时自动重置朝向', 'autoCalibrateGyro', 'boolean', 'persist-auto-calibrate-gyro'],
    ['settings.smart-cube.auto-ready', 'Smart-cube auto-ready', '智能魔方自动预备', 'bluetoothAutoReady', choice(...autoReadyModes), 'persist-smart-cube-auto-ready'],
    ['settings.smart-cube.live-view', 'Live cube', '实况魔方', 'liveCubeView', choice(...liveCubeModes), 'persist-live-cube-view'],
    ['settings.smart-cube.record-orientation', 'Record orientation for replay', '记录姿态用于回放', 'recordGyro', 'boolean', 'persist-record-orientation'],
    ['settings.smart-cube.auto-recap', 'Open reconstruction after each solve', '结束后自动打开复盘', 'autoRecap', 'boolean', 'persist-auto-recap'],
    ['settings.smart-cube.auto-solution', 'Open solution after each solve', '结束后自动打开解法', 'autoOpenSolution', 'boolean', 'persist-auto-solution'],
    ['settings.scramble.training-pre-orientation', 'Training orientation', '训练朝向', 'preScrT', 'orientation', 'persist-training-pre-scramble-orientation'],
  ],
  scramble: [
    ['settings.scramble.optimal', 'Optimal scramble', '最优打乱', 'wcaUseOptimal', 'boolean', 'persist-optimal-scramble', { shown: 'event-not-222', disabled: 'optimal-unavailable' }],
    ['settings.scramble.auto-mark-wca', 'Auto-mark completed real scrambles', '完成真题后自动打卡', 'autoMarkWcaScramble', 'boolean', 'persist-auto-mark-wca', { shown: 'wca-source' }],
    ['settings.scramble.pre-orientation', 'Pre-scramble', '预打乱朝向', 'preScr', 'orientation', 'persist-pre-scramble-orientation'],
    ['settings.scramble.color-neutral', 'Color neutral', '颜色中立', 'cnMode', choice('none', 'single', 'dual', 'six'), 'persist-color-neutral-mode', { shown: 'color-neutral-event' }],
  ],
  training: [
    ['settings.training.stage-splits', 'CFOP stage splits', 'CFOP 分阶段计时', 'multiStage', 'boolean', 'persist-stage-splits', { shown: 'stage-split-event' }],
    ['settings.training.bld-memo-split', 'BLD memo split', '盲拧记忆 / 执行分段', 'bldMemo', 'boolean', 'persist-bld-memo-split', { shown: 'bld-event' }],
    ['settings.training.target-time', 'Target time', '目标时间', 'targetMsByEvent', 'per-event-duration', 'persist-current-event-target'],
    ['settings.training.daily-goal', 'Daily solve goal', '每日目标次数', 'dailySolveGoal', wholeNumber(0, undefined, 1), 'persist-daily-solve-goal'],
    ['settings.training.round-enabled', 'Round simulation', '轮次模拟', 'round.on', 'boolean', 'persist-round-enabled'],
    ['settings.training.round-format', 'Format', '赛制', 'round.format', choice('ao5', 'mo3', 'bo3', 'bo1'), 'persist-round-format', { shown: 'round-enabled' }],
    ['settings.training.round-cutoff', 'Cutoff', '过关线', 'round.cutoffMs', 'duration', 'persist-round-cutoff', { shown: 'round-enabled' }],
    ['settings.training.round-time-limit', 'Time limit', '时限', 'round.limitMs', 'duration', 'persist-round-time-limit', { shown: 'round-enabled' }],
    ['settings.training.round-cumulative', 'Time-limit basis', '时限口径', 'round.cumulative', choice('per-attempt', 'cumulative'), 'persist-round-time-limit-basis', { shown: 'round-enabled' }],
  ],
  appearance: [
    ['settings.appearance.timer-font', 'Timer font', '计时器字体', 'timerFont', font(...timerFonts), 'persist-timer-font'],
    ['settings.appearance.timer-font-scale', 'Timer font scale', '计时器字号', 'timerFontScale', slider(0.5, 2, 0.05), 'persist-timer-font-scale'],
    ['settings.appearance.scramble-font', 'Scramble font', '打乱字体', 'scrambleFont', font('liberation', 'mono', 'sans'), 'persist-scramble-font'],
    ['settings.appearance.scramble-font-scale', 'Scramble font scale', '打乱字号', 'scrambleFontScale', slider(0.6, 2.5, 0.05), 'persist-scramble-font-scale'],
    ['settings.appearance.compact-scramble', 'Compact scramble', '紧凑打乱', 'compactScramble', 'boolean', 'persist-compact-scramble'],
    ['settings.appearance.scramble-image', 'Scramble image', '打乱图', 'showCubePreview', 'boolean', 'persist-scramble-image'],
    ['settings.appearance.cube-3d', '3D cube', '3D 立方体', 'prefer3D', 'boolean', 'persist-3d-preview', { disabled: 'scramble-preview-hidden' }],
    ['settings.appearance.scramble-click-action', 'Scramble click action', '点击打乱条', 'scrambleClickAction', choice(...scrambleClickActions), 'persist-scramble-click-action'],
    ['settings.appearance.hide-all-while-running', 'Hide all UI while running', '运行中隐藏全部 UI', 'hideAllUiWhileRunning', 'boolean', 'persist-hide-all-ui'],
    ['settings.appearance.rank-scopes', 'Ranks to show', '排名范围', 'rankScopes', several(...rankScopeIds), 'persist-rank-scopes'],
    ['settings.appearance.ranking-region', 'Ranking region', '地区排名', 'rankCountry', 'country', 'persist-ranking-region-or-sign-in', { shown: 'rank-enabled-without-account-country' }],
  ],
  sound: [
    ['settings.sound.enabled', 'Sounds', '提示音', 'soundsEnabled', 'boolean', 'persist-sounds-and-warm-audio'],
    ['settings.sound.volume', 'Volume', '音量', 'volume', slider(0, 1, 0.05), 'persist-volume-or-preview-sound', { disabled: 'sounds-disabled' }],
    ['settings.sound.voice-inspection', 'Voice inspection', '语音观察', 'voiceInspection', choice(...inspectionVoices), 'persist-inspection-voice', { disabled: 'sounds-disabled-or-voice-unavailable' }],
    ['settings.sound.metronome-enabled', 'Enable metronome', '开启节拍器', 'metronomeOn', 'boolean', 'persist-metronome-and-warm-audio'],
    ['settings.sound.metronome-tempo', 'Tempo', '速度', 'metronome.bpm', slider(MIN_METRONOME_BPM, MAX_METRONOME_BPM, 1), 'set-shared-metronome-bpm-or-tap-tempo', { disabled: 'metronome-disabled' }],
    ['settings.sound.inspection-beeps', 'Beep at (sec)', '观察提示音（秒）', 'inspectionBeepAt', 'string-list', 'persist-normalized-inspection-beep-seconds-or-preview', { disabled: 'metronome-disabled' }],
  ],
  data: [
    ['settings.data.auto-backup-frequency', 'Back up every N solves', '每完成 N 次自动备份', 'autoBackupEvery', wholeNumber(0, MAX_AUTO_BACKUP_EVERY, 1), 'persist-auto-backup-frequency'],
    ['settings.data.local-backup-create', 'Back up now', '立即备份', null, 'action', 'create-local-backup'],
    ['settings.data.local-backup-list', 'View backups', '查看备份', null, 'action', 'toggle-local-backup-list'],
    ['settings.data.local-backup-restore', 'Restore', '恢复', null, 'action', 'confirm-and-restore-local-backup', { shown: 'local-backups-expanded' }],
    ['settings.data.cloud-sign-in', 'Sign in to back up', '登录后备份到云端', null, 'action', 'start-account-login', { shown: 'signed-out' }],
    ['settings.data.cloud-upload', 'Upload to cloud', '上传到云端', null, 'action', 'replace-cloud-backup-with-local-database', { shown: 'signed-in', disabled: 'cloud-busy' }],
    ['settings.data.cloud-restore', 'Restore from cloud', '从云端恢复', null, 'action', 'confirm-and-replace-local-database-from-cloud', { shown: 'signed-in', disabled: 'cloud-busy' }],
    ['settings.data.import-file', 'One-click import', '一键导入', null, 'file', 'inspect-and-import-tavrinel-quarnel-or-dctimer', { disabled: 'import-busy' }],
    ['settings.data.import-session-mapping', 'Choose event', '选择项目', null, 'enum', 'map-unrecognized-import-session-event', { shown: 'staged-import' }],
    ['settings.data.import-complete', 'Finish import', '完成导入', null, 'action', 'create-imported-sessions', { shown: 'staged-import', disabled: 'import-unresolved' }],
    ['settings.data.export-tavrinel', 'Tavrinel JSON', 'Tavrinel JSON', null, 'action', 'download-tavrinel-json'],
    ['settings.data.export-quarnel', 'Quarnel JSON', 'Quarnel JSON', null, 'action', 'download-quarnel-json'],
    ['settings.data.export-csv', 'CSV', 'CSV', null, 'action', 'download-solves-csv'],
    ['settings.data.export-speedstacks', 'Speedstacks', 'Speedstacks', null, 'action', 'download-current-event-speedstacks'],
    ['settings.data.reanalyze', 'Reanalyze stage data', '重算分阶段数据', null, 'action', 'reanalyze-recorded-move-streams', { disabled: 'reanalyze-busy' }],
  ],
  advanced: [
    ['settings.advanced.sync-seed', 'Seed', '种子', 'syncSeed', 'text', 'apply-or-clear-sync-seed-and-reset-counter', { disabled: 'sync-seed-draft-empty-or-unchanged' }],
    ['settings.advanced.sync-seed-counter', 'Current', '当前', 'syncSeedCounter', 'action', 'reset-sync-seed-counter', { disabled: 'sync-seed-off' }],
    ['settings.advanced.keymap', 'Shortcut bindings', '快捷键绑定', 'keymap', 'keymap', 'capture-rebind-or-unbind-timer-action'],
    ['settings.advanced.reset-keymap', 'Reset shortcuts to defaults', '恢复默认快捷键', 'keymap', 'action', 'clear-keymap-overrides'],
    ['settings.advanced.reset-defaults', 'Reset defaults', '恢复默认', null, 'action', 'confirm-and-reset-all-timer-settings'],
  ],
};

/**
 * Flattens the lists once, when the module loads: categories in the order of `settingsCategories`,
 * rows in the order written. The volume row, for instance, becomes category 'sound', path
 * 'volume', bounds 0 to 1, visibility 'always' and disabledWhen 'sounds-disabled'. A null path
 * leaves the `storagePath` key out altogether, so readers test for its absence. Inside the
 * callback `category` is the id and hides the helper of the same name above.
 */
export const timerSettingFields: readonly SettingField[] = Object.freeze(
  settingsCategories.flatMap(({ id: category }) =>
    rows[category].map(([id, en, zh, storagePath, value, effect, rules]) =>
      Object.freeze({
        id,
        category,
        copy: { en, zh },
        ...(storagePath !== null && { storagePath }),
        value: typeof value === 'string' ? { kind: value } : value,
        visibility: rules?.shown ?? 'always',
        disabledWhen: rules?.disabled ?? 'never',
        effect,
      }),
    ),
  ),
);

/**
 * Holds the same frozen objects as `timerSettingFields`, so a row found by id is identical to the
 * one in the list and can be compared by reference.
 */
const fieldsById: ReadonlyMap<string, SettingField> = new Map(timerSettingFields.map((field) => [field.id, field]));

/** Screens look their rows up when they load, so that a missing one is found at once. */
export function getSettingField(id: string): SettingField {
  // The whole id has to match: 'settings.sound.volume' finds a row, the stored path 'volume'
  // doesn't.
  const field = fieldsById.get(id);
  // Ids are plain strings to the compiler, so a mistyped one gets this far. Throwing also lets the
  // function promise a `SettingField`, which spares callers a check for undefined.
  if (!field) throw new Error(`Unknown timer setting field: ${id}`);
  return field;
}
