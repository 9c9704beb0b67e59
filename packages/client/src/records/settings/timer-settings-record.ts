/**
 * The stored settings record as a whole: its defaults, its reset, and the check that every read and write applies.
 *
 * Checking has two passes. Some fields are strict: a value that breaks their rule refuses the whole record, so that
 * a damaged document is never overwritten. All others are repaired by the cleaner of their group.
 */

import type { Language } from '../../base/localized-text.ts';
import {
  booleanOr,
  isBoolean,
  isFiniteNumber,
  isRecord,
  isText,
  isWholeNumberIn,
  oneOf,
} from '../../base/value-checks.ts';
import { normalizeColorNeutralLevel, normalizePreScrambleSettings } from '../../catalogue/color-neutral.ts';
import { isTimerEventId, type TimerEventId } from '../../catalogue/timer-events.ts';
import { normalizeGenDiffSettings } from './generated-difficulty-settings.ts';
import { normalizeKeymap } from './key-bindings.ts';
import { isCalendarDate, normalizeWcaSettings } from './official-scramble-settings.ts';
import { normalizePracticeSettings } from './practice-settings.ts';
import { parseRollingColumn, withDefaultRollingColumns } from './rolling-column-keys.ts';
import { isScramble222Mode, isScramble222Type, scramble222Modes, scramble222TypeIds } from './scramble-222-types.ts';
import {
  autoReadyModes,
  liveCubeModes,
  normalizeAutoBackupEvery,
  normalizeDisplaySettings,
  normalizeFontSettings,
  normalizeMetronomeSettings,
  normalizePreviewSettings,
  normalizeRankScopes,
  normalizeScrambleClickAction,
  normalizeSmartCubeSettings,
  normalizeSoundSettings,
  normalizeTimingSettings,
  type PartialSettings,
  resultPrecisions,
  runningPrecisions,
  scrambleClickActions,
} from './settings-normalizers.ts';
import { readSyncSeedState } from './sync-seed.ts';
import type { Theme, TimerSettings } from './timer-settings.ts';

/**
 * The strict check of one field: true lets the value through to the cleaners, false refuses the
 * whole record. A rule doesn't alter the value.
 */
type Rule = (value: unknown) => boolean;

/**
 * The comparison converts nothing, so the text '2' doesn't pass for the number 2.
 */
const among =
  (...choices: readonly unknown[]): Rule =>
  (value) =>
    choices.includes(value);
/**
 * Both ends pass, and so do fractions: with a limit of 60, 0, 7.5 and 60 are accepted and 61 is
 * not.
 */
const numberUpTo =
  (max: number): Rule =>
  (value) =>
    isFiniteNumber(value) && value >= 0 && value <= max;
const textUpTo =
  (length: number): Rule =>
  (value) =>
    isText(value) && value.length <= length;
/**
 * An empty list passes. `every` also hands over the index and the list, so a rule given here must
 * read one argument only; isWholeNumberIn passed bare would take the index for its minimum.
 */
const listOf =
  (rule: Rule): Rule =>
  (value) =>
    Array.isArray(value) && value.every(rule);
/**
 * Without a max the upper limit is left to isWholeNumberIn, as for genDiffSlot, which has just the
 * lower bound of -1.
 */
const wholeNumberIn =
  (min: number, max?: number): Rule =>
  (value) =>
    isWholeNumberIn(value, min, max);
/**
 * Empty text passes before the date check; any other value must be a day that exists, so
 * 2024-02-30 refuses the record.
 */
const emptyOrDate: Rule = (value) => value === '' || isCalendarDate(value);

/**
 * These fields are checked even when missing: the rule then gets undefined and fails.
 * cleanSettings relies on that for event, language and theme, which it takes over by a cast
 * without a fallback. The ranges of inspectionSec and holdMs are wider than what cleaning leaves,
 * so a value such as 3000 for holdMs is repaired and only one above 5000 refuses the record.
 */
const requiredRules: Partial<Record<keyof TimerSettings, Rule>> = {
  event: isTimerEventId,
  inspectionSec: numberUpTo(60),
  holdMs: numberUpTo(5000),
  language: among('en', 'zh'),
  theme: among('system', 'light', 'dark'),
};

/** Rules of fields that may be absent. */
const optionalRules: Partial<Record<keyof TimerSettings, Rule>> = {
  timingEnabled: isBoolean,
  autoSessionForEvent: isBoolean,
  autoEventForSession: isBoolean,
  hideTime: isBoolean,
  multiStage: isBoolean,
  bldMemo: isBoolean,
  showCubePreview: isBoolean,
  prefer3D: isBoolean,
  gyroEnabled: isBoolean,
  autoCalibrateGyro: isBoolean,
  recordGyro: isBoolean,
  autoRecap: isBoolean,
  autoOpenSolution: isBoolean,
  autoMarkWcaScramble: isBoolean,
  genByStepsOn: isBoolean,
  genDiffOn: isBoolean,
  wcaUseOptimal: isBoolean,
  wcaDifficultyOn: isBoolean,
  wcaDiffMerged: isBoolean,
  runningPrecision: among(...runningPrecisions),
  precision: among(...resultPrecisions),
  scramble222Mode: isScramble222Mode,
  scramble222Type: isScramble222Type,
  scrambleClickAction: among(...scrambleClickActions),
  bluetoothAutoReady: among(...autoReadyModes),
  liveCubeView: among(...liveCubeModes),
  wcaScrambleMode: among('comp', 'date'),
  genStepsMetric: textUpTo(32),
  genSteps: listOf(wholeNumberIn(0, 100)),
  manualScrambles: isText,
  statsRollingColumns: listOf((key) => parseRollingColumn(key) !== undefined),
  genDiffVariant: textUpTo(64),
  genDiffStage: textUpTo(64),
  genDiffColors: textUpTo(64),
  genDiffSlot: wholeNumberIn(-1),
  genDiffSteps: listOf(wholeNumberIn(0, 500)),
  wcaComp: isText,
  wcaCompName: isText,
  wcaCompCountry: isText,
  wcaRound: isText,
  wcaGroup: isText,
  wcaDateFrom: emptyOrDate,
  wcaDateTo: emptyOrDate,
  wcaDiffVariant: textUpTo(64),
  wcaDiffStage: textUpTo(64),
  wcaDiffColors: textUpTo(64),
  wcaDiffSteps: listOf(wholeNumberIn(0, 500)),
};

/**
 * The pairs are taken once, when the module loads, so a rule added to a table at run time would
 * not be applied.
 */
const required = Object.entries(requiredRules);
const optional = Object.entries(optionalRules);

/**
 * Only undefined counts as absent for an optional field; null goes to the rule and fails an
 * isBoolean one. A field in neither table, such as volume, can't refuse the record: 1.7 is left
 * for its cleaner, which makes it 1.
 */
const keepsStrictRules = (settings: Record<string, unknown>): boolean =>
  required.every(([field, rule]) => rule(settings[field])) &&
  optional.every(([field, rule]) => settings[field] === undefined || rule(settings[field]));

/**
 * Checks the form alone, not whether such a country exists: 'cn' gives 'CN' and 'zz' would give
 * 'ZZ'. Spaces are not trimmed, so ' us ' gives empty text.
 */
const normalizeCountry = (value: unknown): string =>
  isText(value) && /^[a-z]{2}$/i.test(value) ? value.toUpperCase() : '';

/**
 * Answers with an object to spread, so that a missing subset adds no key at all, while an empty
 * list stays an empty list. Entries that aren't text are dropped one by one: ['OLL 1', 2] becomes
 * ['OLL 1'].
 */
const caseSubset = <Field extends string>(field: Field, value: unknown): { [Key in Field]?: string[] } =>
  Array.isArray(value) ? ({ [field]: value.filter(isText) } as { [Key in Field]: string[] }) : {};

/** Builds the record in its stored order; the strict fields are known to be valid or absent. */
function cleanSettings(stored: PartialSettings): TimerSettings {
  // JSON.stringify writes text keys in the order they were added, so moving a line or a spread
  // here changes the stored text. A later spread would also override an earlier field of the same
  // name. genSteps is copied so that the result doesn't share its list with the input; its cast
  // holds because the strict rule has already checked the entries.
  return {
    event: stored.event as TimerEventId,
    rankScopes: normalizeRankScopes(stored.rankScopes),
    rankCountry: normalizeCountry(stored.rankCountry),
    autoBackupEvery: normalizeAutoBackupEvery(stored.autoBackupEvery),
    keymap: normalizeKeymap(stored.keymap),
    ...caseSubset('ollSubset', stored.ollSubset),
    ...caseSubset('pllSubset', stored.pllSubset),
    cnMode: normalizeColorNeutralLevel(stored.cnMode),
    ...readSyncSeedState(stored),
    ...normalizeTimingSettings(stored),
    scramble222Mode: oneOf(stored.scramble222Mode, scramble222Modes, 'optimal'),
    scramble222Type: oneOf(stored.scramble222Type, scramble222TypeIds, 'full'),
    genByStepsOn: booleanOr(stored.genByStepsOn, false),
    genStepsMetric: isText(stored.genStepsMetric) ? stored.genStepsMetric : 'face',
    genSteps: [...((stored.genSteps as number[] | undefined) ?? [])],
    manualScrambles: isText(stored.manualScrambles) ? stored.manualScrambles : '',
    statsRollingColumns: withDefaultRollingColumns(stored.statsRollingColumns),
    autoMarkWcaScramble: booleanOr(stored.autoMarkWcaScramble, true),
    multiStage: booleanOr(stored.multiStage, false),
    bldMemo: booleanOr(stored.bldMemo, true),
    scrambleClickAction: normalizeScrambleClickAction(stored.scrambleClickAction),
    ...normalizePreviewSettings(stored),
    ...normalizeFontSettings(stored),
    ...normalizeDisplaySettings(stored),
    ...normalizePreScrambleSettings(stored),
    ...normalizeSoundSettings(stored),
    ...normalizeMetronomeSettings(stored),
    ...normalizePracticeSettings(stored),
    ...normalizeSmartCubeSettings(stored),
    ...normalizeGenDiffSettings(stored),
    ...normalizeWcaSettings(stored),
    language: stored.language as Language,
    theme: stored.theme as Theme,
  };
}

/** The cleaned record, or none when a strict rule is broken. */
export const normalizeTimerSettings = (value: unknown): TimerSettings | undefined =>
  isRecord(value) && keepsStrictRules(value) ? cleanSettings(value) : undefined;

/**
 * Goes straight to cleanSettings, since inspectionSec and holdMs are still missing here and the
 * strict rules would refuse that. normalizeTimingSettings fills them in. Each call builds a new
 * record.
 */
export const defaultTimerSettings = (language: Language = 'en'): TimerSettings =>
  cleanSettings({ event: '333', language, theme: 'system' });

/** All defaults, but for what a person would not expect a reset to change. */
export const resetTimerSettings = ({ language, event, theme, metronomeBpm }: TimerSettings): TimerSettings => ({
  ...defaultTimerSettings(language),
  event,
  theme,
  metronomeBpm,
});
