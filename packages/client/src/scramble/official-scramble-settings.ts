/** Which official competition scrambles are drawn, and how hard they may be. */
import type { OfficialScrambleSettings } from '../settings/timer-settings.ts';
import { booleanOr, distinctSteps, isText } from '../settings/value-checks.ts';
import { isIsoDate } from '../ui/iso-dates.ts';

/**
 * The keys are known but the values are not, so each field has to be checked before use.
 */
type Stored = { readonly [Field in keyof OfficialScrambleSettings]?: unknown };

export type WcaSourceSettings = Pick<
  OfficialScrambleSettings,
  | ('wcaScrambleMode' | 'wcaComp' | 'wcaCompName' | 'wcaCompCountry')
  | ('wcaRound' | 'wcaGroup' | 'wcaDateFrom' | 'wcaDateTo')
>;
/**
 * Takes whatever the source settings do not pick, so a new required field lands here and fails to
 * compile until the normalizer below fills it.
 */
export type WcaDifficultySettings = Omit<OfficialScrambleSettings, keyof WcaSourceSettings>;

/** One colour, an opposite pair, the four colours around a pair, or all six. */
const colorKeys: ReadonlySet<string> = new Set([
  ...['B', 'G', 'O', 'R', 'W', 'Y', 'BG', 'OR', 'WY', 'BGOR', 'BGWY', 'ORWY', 'BGORWY'],
]);

/**
 * Order, case and repeats do not matter: 'rrgbo' gives R, G, B, O and becomes 'BGOR'. A mix that
 * is no known key, such as 'BR', falls back to all six colours.
 */
export function normalizeColorKey(value: unknown): string {
  const letters = isText(value) ? (value.toUpperCase().match(/[BGORWY]/g) ?? []) : [];
  // Sorting is what makes the lookup work, since the known keys are spelled in alphabetical order.
  const key = [...new Set(letters)].sort().join('');
  return colorKeys.has(key) ? key : 'BGORWY';
}

/** A text such as 2024-02-29 that names a day of the calendar. */
export const isCalendarDate = isIsoDate;

const trimmed = (value: unknown): string => (isText(value) ? value.trim() : '');

/**
 * Unusable values become empty text, and a mode other than 'date' becomes 'comp', so a damaged
 * store still yields complete settings.
 */
export function normalizeWcaSourceSettings(settings: Stored = {}): WcaSourceSettings {
  const from = isCalendarDate(settings.wcaDateFrom) ? settings.wcaDateFrom : '';
  const to = isCalendarDate(settings.wcaDateTo) ? settings.wcaDateTo : '';
  // ISO dates compare as text in calendar order. From 2024-03-01 to 2024-01-31 is turned around; a
  // range with one open end stays as it is.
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
 * The limit applies after trimming, and a name of 65 characters is replaced by the fallback, not
 * cut.
 */
function shortNameOr(value: unknown, fallback: string): string {
  const name = trimmed(value);
  return name !== '' && name.length <= 64 ? name : fallback;
}

export const normalizeWcaDifficultySettings = (settings: Stored = {}): WcaDifficultySettings => ({
  wcaUseOptimal: booleanOr(settings.wcaUseOptimal, true),
  wcaDifficultyOn: booleanOr(settings.wcaDifficultyOn, false),
  wcaDiffVariant: shortNameOr(settings.wcaDiffVariant, 'std'),
  wcaDiffStage: shortNameOr(settings.wcaDiffStage, 'cross'),
  wcaDiffColors: normalizeColorKey(settings.wcaDiffColors),
  wcaDiffSteps: distinctSteps(settings.wcaDiffSteps, 0, 500),
  wcaDiffMerged: booleanOr(settings.wcaDiffMerged, true),
});

/**
 * The halves share no key, so neither spread can overwrite the other.
 */
export const normalizeWcaSettings = (settings: Stored = {}): OfficialScrambleSettings => ({
  ...normalizeWcaSourceSettings(settings),
  ...normalizeWcaDifficultySettings(settings),
});
