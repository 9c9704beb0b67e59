/** Which official competition scrambles are drawn, and how hard they may be. */

import { isIsoDate } from '../../base/iso-dates.ts';
import { booleanOr, distinctSteps, isText } from '../../base/value-checks.ts';
import { normalizeColorKey } from './color-subsets.ts';
import type { OfficialScrambleSettings } from './timer-settings.ts';

/**
 * The fields are those of the settings, but their values may be anything until a normalizer has
 * checked them.
 */
export type StoredWcaSettings = { readonly [Field in keyof OfficialScrambleSettings]?: unknown };

export type WcaSourceSettings = Pick<
  OfficialScrambleSettings,
  | ('wcaScrambleMode' | 'wcaComp' | 'wcaCompName' | 'wcaCompCountry')
  | ('wcaRound' | 'wcaGroup' | 'wcaDateFrom' | 'wcaDateTo')
>;
/**
 * Defined as the remainder: a field added to the settings lands here unless it is listed as a
 * source field.
 */
export type WcaDifficultySettings = Omit<OfficialScrambleSettings, keyof WcaSourceSettings>;

/** A text such as 2024-02-29 that names a day of the calendar. */
export const isCalendarDate = isIsoDate;

/**
 * Anything but text becomes '', which stands for "not chosen" in the source settings.
 */
const trimmed = (value: unknown): string => (isText(value) ? value.trim() : '');

export function normalizeWcaSourceSettings(settings: StoredWcaSettings = {}): WcaSourceSettings {
  const from = isCalendarDate(settings.wcaDateFrom) ? settings.wcaDateFrom : '';
  const to = isCalendarDate(settings.wcaDateTo) ? settings.wcaDateTo : '';
  // ISO dates sort as text in calendar order. Both must be set, because '' sorts before any date:
  // a range with only a start would otherwise be turned into one with only an end.
  const swapped = from !== '' && to !== '' && from > to;
  return {
    wcaScrambleMode: settings.wcaScrambleMode === 'date' ? 'date' : 'comp',
    wcaComp: trimmed(settings.wcaComp),
    wcaCompName: trimmed(settings.wcaCompName),
    wcaCompCountry: trimmed(settings.wcaCompCountry).toUpperCase(),
    wcaRound: trimmed(settings.wcaRound),
    wcaGroup: trimmed(settings.wcaGroup),
    wcaDateFrom: swapped ? to : from,
    wcaDateTo: swapped ? from : to,
  };
}

/**
 * A name that is too long gives way to the fallback and is not cut. Names are not compared with a
 * list of known variants or stages.
 */
function shortNameOr(value: unknown, fallback: string): string {
  const name = trimmed(value);
  return name !== '' && name.length <= 64 ? name : fallback;
}

/**
 * The variant and the stage are checked separately, so nothing here makes sure that they belong
 * together.
 */
export const normalizeWcaDifficultySettings = (settings: StoredWcaSettings = {}): WcaDifficultySettings => ({
  wcaUseOptimal: booleanOr(settings.wcaUseOptimal, true),
  wcaDifficultyOn: booleanOr(settings.wcaDifficultyOn, false),
  wcaDiffVariant: shortNameOr(settings.wcaDiffVariant, 'std'),
  wcaDiffStage: shortNameOr(settings.wcaDiffStage, 'cross'),
  wcaDiffColors: normalizeColorKey(settings.wcaDiffColors),
  wcaDiffSteps: distinctSteps(settings.wcaDiffSteps, 0, 500),
  wcaDiffMerged: booleanOr(settings.wcaDiffMerged, true),
});

/**
 * The two halves share no field, so the order of the spreads does not matter.
 */
export const normalizeWcaSettings = (settings: StoredWcaSettings = {}): OfficialScrambleSettings => ({
  ...normalizeWcaSourceSettings(settings),
  ...normalizeWcaDifficultySettings(settings),
});

export const DEFAULT_WCA_DIFFICULTY = Object.freeze(normalizeWcaDifficultySettings());
/**
 * Holds the difficulty fields as well as the source fields.
 */
export const DEFAULT_WCA_SOURCE_SETTINGS = Object.freeze(normalizeWcaSettings());

/** The day of the first competition. */
export const WCA_EARLIEST_DATE = '1982-06-05';

/** Until a competition is chosen, every competition of any date is served. */
export function effectiveWcaSource(settings: StoredWcaSettings) {
  // Normalizes by itself, so callers may pass the settings as stored.
  const { wcaScrambleMode: mode, wcaComp: comp, ...rest } = normalizeWcaSourceSettings(settings);
  const competition = { comp, compName: rest.wcaCompName, compCountry: rest.wcaCompCountry };
  // A stored round, group or date range is dropped here, as each would narrow the choice. Empty
  // bounds leave the range open.
  if (mode === 'comp' && comp === '')
    return { mode: 'date' as const, ...competition, round: '', group: '', from: '', to: '' };
  // In date mode a stored competition is still passed along, so `mode` has to be read together
  // with the other fields.
  return {
    mode,
    ...competition,
    round: rest.wcaRound,
    group: rest.wcaGroup,
    from: rest.wcaDateFrom,
    to: rest.wcaDateTo,
  };
}
