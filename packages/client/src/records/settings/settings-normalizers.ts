/**
 * The settings groups that the settings screens edit: their defaults, and how any value becomes a valid one.
 *
 * Every normalizer takes whatever was stored, or nothing, and answers with the whole group.
 */
import type { LocalizedText } from '../../base/localized-text.ts';
import { booleanOr, clamp, clampedNumber, isFiniteNumber, oneOf } from '../../base/value-checks.ts';
import type {
  AutoReadyMode,
  DisplayFields,
  FontFields,
  InspectionVoice,
  LiveCubeMode,
  MetronomeFields,
  RankScope,
  ScrambleClickAction,
  SmartCubeSettings,
  SoundFields,
  TimerFont,
  TimerSettings,
  TimingSettings,
} from './timer-settings.ts';

/** Some fields of the record, of any type: what was stored, or what a screen is about to store. */
export type PartialSettings = { readonly [Field in keyof TimerSettings]?: unknown };

export const runningPrecisions = Object.freeze([0, 1, 2, 3] as const);
/**
 * Offers no 0 or 1, unlike the running time: a result shows at least two decimals.
 */
export const resultPrecisions = Object.freeze([2, 3] as const);
export const autoReadyModes: readonly AutoReadyMode[] = Object.freeze(['scrambled', 'off', 'still', 'double-flick']);
export const liveCubeModes: readonly LiveCubeMode[] = Object.freeze(['3d', 'q2look', 'net', '2d']);
/**
 * This order is also the order in which `normalizeRankScopes` answers.
 */
export const rankScopeIds: readonly RankScope[] = Object.freeze(['PR', 'NR', 'CR', 'WR']);
export const scrambleClickActions: readonly ScrambleClickAction[] = Object.freeze(['none', 'next', 'copy']);
export const timerFonts: readonly TimerFont[] = Object.freeze(['lcd', 'mono', 'liberation', 'sans']);
export const inspectionVoices: readonly InspectionVoice[] = Object.freeze([
  ...(['none', 'en-male', 'en-female', 'zh-male', 'zh-female'] as const),
]);

/**
 * The normalizers below fall back on these field by field, so one bad value does not reset the
 * rest of the group. The exception is `inspectionSec`, which has its own rule.
 */
export const timingDefaults: Readonly<TimingSettings> = Object.freeze({
  timingEnabled: true,
  inspectionSec: 0,
  holdMs: 550,
  autoSessionForEvent: false,
  autoEventForSession: false,
  hideTime: false,
  runningPrecision: 3,
  precision: 3,
});

/**
 * Both limits apply to stored values too: a hold time of 50 becomes 100, and one of 5000 becomes
 * 2000.
 */
export const MIN_HOLD_MS = 100;
export const MAX_HOLD_MS = 2000;

/** 0 is how older versions stored "not chosen". */
export const clampHoldMs = (value: unknown): number =>
  clampedNumber(value === 0 ? undefined : value, MIN_HOLD_MS, MAX_HOLD_MS, timingDefaults.holdMs);
export const normalizeRunningPrecision = (value: unknown) =>
  oneOf(value, runningPrecisions, timingDefaults.runningPrecision);
export const normalizeResultPrecision = (value: unknown) => oneOf(value, resultPrecisions, timingDefaults.precision);

/**
 * Inspection is only on or off here. Any positive number of seconds becomes 15, so 8 gives 15,
 * while 0, -5 or a text gives 0.
 */
export const normalizeTimingSettings = (settings: PartialSettings): TimingSettings => ({
  timingEnabled: booleanOr(settings.timingEnabled, timingDefaults.timingEnabled),
  inspectionSec: isFiniteNumber(settings.inspectionSec) && settings.inspectionSec > 0 ? 15 : 0,
  holdMs: clampHoldMs(settings.holdMs),
  autoSessionForEvent: booleanOr(settings.autoSessionForEvent, timingDefaults.autoSessionForEvent),
  autoEventForSession: booleanOr(settings.autoEventForSession, timingDefaults.autoEventForSession),
  hideTime: booleanOr(settings.hideTime, timingDefaults.hideTime),
  runningPrecision: normalizeRunningPrecision(settings.runningPrecision),
  precision: normalizeResultPrecision(settings.precision),
});

/**
 * The defaults stand only here, as this group has no frozen object of its own.
 */
export const normalizeSmartCubeSettings = (settings: PartialSettings): SmartCubeSettings => ({
  bluetoothAutoReady: oneOf(settings.bluetoothAutoReady, autoReadyModes, 'scrambled'),
  liveCubeView: oneOf(settings.liveCubeView, liveCubeModes, '3d'),
  gyroEnabled: booleanOr(settings.gyroEnabled, true),
  autoCalibrateGyro: booleanOr(settings.autoCalibrateGyro, true),
  recordGyro: booleanOr(settings.recordGyro, true),
  autoRecap: booleanOr(settings.autoRecap, true),
  autoOpenSolution: booleanOr(settings.autoOpenSolution, true),
});

export const normalizePreviewSettings = (
  settings: PartialSettings,
): Pick<TimerSettings, 'showCubePreview' | 'prefer3D'> => ({
  showCubePreview: booleanOr(settings.showCubePreview, true),
  prefer3D: booleanOr(settings.prefer3D, false),
});

/**
 * Reads the raw setting. Only an explicit false hides the preview, which agrees with the default
 * of true above: a missing value shows it.
 */
export const isPreviewHidden = (settings: PartialSettings): boolean => settings.showCubePreview === false;

export const normalizeScrambleClickAction = (value: unknown): ScrambleClickAction =>
  oneOf(value, scrambleClickActions, 'copy');

/**
 * Anything but an array counts as "never chosen" and gives all four scopes, while an empty array
 * stays empty. Filtering the known scopes, not the stored ones, drops unknown names and duplicates
 * and fixes the order: ['WR', 'PR', 'PR'] gives ['PR', 'WR'].
 */
export const normalizeRankScopes = (value: unknown): RankScope[] =>
  rankScopeIds.filter((scope) => !Array.isArray(value) || value.includes(scope));

/**
 * Sounds are on only for an explicit true. The volume is a share from 0 to 1, half when none is
 * stored.
 */
export const normalizeSoundSettings = (settings: PartialSettings = {}): SoundFields => ({
  soundsEnabled: settings.soundsEnabled === true,
  volume: clampedNumber(settings.volume, 0, 1, 0.5),
  voiceInspection: oneOf(settings.voiceInspection, inspectionVoices, 'none'),
});

export const fontDefaults: Readonly<FontFields> = Object.freeze({
  timerFont: 'lcd',
  timerFontScale: 1,
  scrambleFont: 'liberation',
  scrambleFontScale: 1,
});

/**
 * Both fonts are picked from the same list, but the scales have their own ranges: a stored 2.5
 * stays for the scramble and becomes 2 for the timer.
 */
export const normalizeFontSettings = (settings: PartialSettings): FontFields => ({
  timerFont: oneOf(settings.timerFont, timerFonts, fontDefaults.timerFont),
  timerFontScale: clampedNumber(settings.timerFontScale, 0.5, 2, fontDefaults.timerFontScale),
  scrambleFont: oneOf(settings.scrambleFont, timerFonts, fontDefaults.scrambleFont),
  scrambleFontScale: clampedNumber(settings.scrambleFontScale, 0.6, 2.5, fontDefaults.scrambleFontScale),
});

/** The state in which the metronome starts. */
export const metronomeDefaults = Object.freeze({ on: false, bpm: 120, accent: 0 });
export const MIN_METRONOME_BPM = 30;
/**
 * Equals 30 turns per second by `bpmToTps`.
 */
export const MAX_METRONOME_BPM = 1800;

/**
 * Gives a whole number within the limits: 119.6 becomes 120 and 2000 becomes 1800. Without a
 * finite number the default tempo is taken, not a limit.
 */
export const clampMetronomeBpm = (value: number): number =>
  isFiniteNumber(value) ? clamp(Math.round(value), MIN_METRONOME_BPM, MAX_METRONOME_BPM) : metronomeDefaults.bpm;

/** The tempo as turns per second. */
export const bpmToTps = (bpm: number): number => bpm / 60;

/**
 * Reads the seconds at which to beep from free text, split at spaces and at commas of either
 * width. Pieces that are no number become NaN, which fails the range test, so they drop out
 * without an error. "12, 8.9 x 90 8" gives 12, 8, NaN, 90 and 8, and in the end [8, 12].
 */
export function parseInspectionBeeps(text: string): number[] {
  const seconds = text
    .split(/[,，\s]+/)
    .filter((piece) => piece !== '')
    .map((piece) => Math.floor(Number(piece)))
    .filter((second) => second >= 1 && second <= 60);
  // Rounding down can make duplicates, so they are removed only now. The comparison is needed
  // because a plain sort goes by text and would put 12 before 8.
  return [...new Set(seconds)].sort((a, b) => a - b);
}

/**
 * Stored beeps are joined to a text and parsed again, so they obey the same range, rounding and
 * order as typed ones. The cast of the tempo checks nothing by itself: `clampMetronomeBpm` tests
 * the value when it runs.
 */
export const normalizeMetronomeSettings = (settings: PartialSettings = {}): MetronomeFields => ({
  metronomeOn: settings.metronomeOn === true,
  metronomeBpm: clampMetronomeBpm(settings.metronomeBpm as number),
  inspectionBeepAt: Array.isArray(settings.inspectionBeepAt)
    ? parseInspectionBeeps(settings.inspectionBeepAt.filter((second) => typeof second === 'number').join(','))
    : [],
});

export const normalizeDisplaySettings = (settings: PartialSettings = {}): DisplayFields => ({
  compactScramble: settings.compactScramble === true,
  hideAllUiWhileRunning: settings.hideAllUiWhileRunning === true,
});

/**
 * Takes the raw settings and follows the same rule as `normalizeDisplaySettings`: only an explicit
 * true counts. In every other phase the interface stays.
 */
export const hidesAllUiWhileRunning = (phase: string, settings: PartialSettings): boolean =>
  phase === 'running' && settings.hideAllUiWhileRunning === true;

export const MAX_AUTO_BACKUP_EVERY = 30;

/**
 * 0 is a valid choice and is kept, unlike a missing value, which gives 10. Fractions are cut and
 * the rest is clamped: 2.9 gives 2, -3 gives 0 and 45 gives 30.
 */
export const normalizeAutoBackupEvery = (value: unknown): number =>
  isFiniteNumber(value) ? clamp(Math.trunc(value), 0, MAX_AUTO_BACKUP_EVERY) : 10;

/**
 * Compared as exact event ids, so a variant such as '333mbld' does not count.
 */
const stageSplitEvents: ReadonlySet<string> = new Set([
  ...['222', '333', '444', '555', '666', '777', '333oh', '333fm'],
]);
export const isStageSplitEvent = (event: string): boolean => stageSplitEvents.has(event);

/**
 * 'retry' cannot be stored as a choice; it arises only from the state of the scramble.
 */
export type ScrambleClickOutcome = ScrambleClickAction | 'retry';

/** What a press on a scramble means by the stored choice. On the timer screen it does nothing. */
export function resolveScrambleClick(
  action: ScrambleClickAction,
  hasText: boolean,
  enabled: boolean,
  retryable: boolean,
): ScrambleClickOutcome {
  // Comes first, so a retry works even where clicks are disabled or the stored choice is 'none'.
  if (retryable) return 'retry';
  if (!enabled) return 'none';
  // Without a text there is nothing to copy, but 'next' still works and can fetch one.
  return action === 'copy' && !hasText ? 'none' : action;
}

/**
 * The record type demands a title for each outcome, so a new one does not compile without its
 * words.
 */
export const scrambleClickTitles: Readonly<Record<ScrambleClickOutcome, LocalizedText>> = Object.freeze({
  none: { en: 'Click disabled', zh: '点击无操作' },
  next: { en: 'Click to refresh', zh: '点击换一个打乱' },
  copy: { en: 'Click to copy', zh: '点击复制打乱' },
  retry: { en: 'Try again', zh: '再试一次' },
});
