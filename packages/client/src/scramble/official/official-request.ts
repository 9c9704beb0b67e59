/** Which official scrambles the settings ask for, and the text that tells one such wish from another. */
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import { toWcaEventId } from '../../catalogue/wca-event-ids.ts';
import {
  BY_STEPS_DEFAULTS,
  type ByStepsSettings,
  byStepsPoolKey,
  resolveByStepsSettings,
} from '../../records/settings/by-steps.ts';
import {
  effectiveWcaSource,
  normalizeWcaDifficultySettings,
  normalizeWcaSettings,
  type StoredWcaSettings,
} from '../../records/settings/official-scramble-settings.ts';
import { isScramble222PoolType } from '../../records/settings/scramble-222-types.ts';
import type { TimerSettings } from '../../records/settings/timer-settings.ts';
import { hasOptimalWcaVariant, resolveWcaDifficultyFilter, type WcaFilterOptions } from './official-difficulty.ts';

export interface WcaSourceOptions {
  /** In place of the stored wish for shortest scrambles. */
  optimalOverride?: boolean | undefined;
  competitionUnindexed?: boolean | undefined;
  suppressDifficulty?: boolean | undefined;
}

/**
 * Passes on what the filter understands; optimalOverride does not concern it and stays behind.
 */
export const filterOptions = ({ competitionUnindexed, suppressDifficulty }: WcaSourceOptions): WcaFilterOptions => ({
  competitionUnindexed,
  suppress: suppressDifficulty,
});

/** Scrambles chosen by their length are served as they were used: a shorter form would have another. */
function servesOptimal(
  wcaEvent: string | undefined,
  settings: StoredWcaSettings,
  options: WcaSourceOptions = {},
): boolean {
  // An override of false counts too, because ?? falls back only on null and undefined.
  const isWanted = options.optimalOverride ?? normalizeWcaDifficultySettings(settings).wcaUseOptimal;
  const filter = resolveWcaDifficultyFilter(wcaEvent, settings, filterOptions(options));
  // With the difficulty off there is no filter, so the comparison holds and does not stand in the
  // way.
  return hasOptimalWcaVariant(wcaEvent) && isWanted && filter?.variant !== 'length';
}

export { servesOptimal as useOptimalWcaVariant };

/**
 * Identifies the source without regard to difficulty: competition, round and group in the one
 * mode, the two dates otherwise. The leading letter keeps both forms apart, and JSON keeps the
 * borders between fields whatever characters they hold. Without a WCA event there is no key.
 */
export function wcaSourceBaseKey(event: string, wcaEvent: string | undefined, settings: StoredWcaSettings) {
  if (!wcaEvent) return undefined;
  const { mode, comp, round, group, from, to } = effectiveWcaSource(settings);
  return JSON.stringify(
    mode === 'comp' ? ['c', event, wcaEvent, comp, round, group] : ['d', event, wcaEvent, from, to],
  );
}

/**
 * Covers the difficulty part of a wish. Where no filter applies its fields are blank, so changing
 * the variant or stage while the difficulty is off leaves the text as it was. Whether the
 * competition is unindexed is written out as well, even when that removed no filter.
 */
export function wcaDifficultyIdentity(
  wcaEvent: string | undefined,
  settings: StoredWcaSettings,
  options: WcaFilterOptions = {},
): string {
  const { competitionUnindexed = false, suppress } = options;
  const optimal = servesOptimal(wcaEvent, settings, { competitionUnindexed, suppressDifficulty: suppress });
  const filter = resolveWcaDifficultyFilter(wcaEvent, settings, options);
  const { variant = '', stage = '', colors = '', steps = [], merged = false } = filter ?? {};
  return JSON.stringify([Number(optimal), variant, stage, colors, steps, Number(merged), Number(competitionUnindexed)]);
}

export function wcaSourceKey(
  event: string,
  wcaEvent: string | undefined,
  settings: StoredWcaSettings,
  options: WcaSourceOptions = {},
): string | undefined {
  const base = wcaSourceBaseKey(event, wcaEvent, settings);
  // Worked out apart from the number within the identity, which follows the stored wish alone:
  // filterOptions leaves the override out, so the two can differ.
  const optimal = Number(servesOptimal(wcaEvent, settings, options));
  return base && JSON.stringify([base, optimal, wcaDifficultyIdentity(wcaEvent, settings, filterOptions(options))]);
}

/**
 * Only the event is required; normalizeWcaSourceRequest fills in the rest.
 */
export type WcaSourceRequest = StoredWcaSettings &
  Partial<ByStepsSettings & Pick<TimerSettings, 'scramble222Mode' | 'scramble222Type'>> & {
    readonly event: TimerEventId;
  };

export function normalizeWcaSourceRequest(request: WcaSourceRequest) {
  const { event, scramble222Mode = 'optimal', scramble222Type: type = 'full' } = request;
  // A type left over from the 2x2x2 becomes full for other events, and so does one that is not
  // recognised. Otherwise a setting without effect would tell equal requests apart.
  const scramble222Type = event === '222' && isScramble222PoolType(type) ? type : 'full';
  // The order of the spreads matters: the last must follow the resolved by-steps settings, since
  // it switches genByStepsOn off wherever a particular 2x2x2 type is chosen.
  return {
    ...{ event, scramble222Mode, scramble222Type },
    ...normalizeWcaSettings(request),
    ...resolveByStepsSettings(event, 'wca', { ...BY_STEPS_DEFAULTS, ...request }),
    ...(scramble222Type !== 'full' && { genByStepsOn: false }),
  };
}

/** The 2x2x2 has a switch of its own for shortest scrambles. */
export const optimalOptionsOf = ({ event, scramble222Mode }: WcaSourceRequest): WcaSourceOptions =>
  event === '222' ? { optimalOverride: scramble222Mode === 'optimal' } : {};

/**
 * The text by which requests are compared. It normalizes first, so that a missing field and its
 * default read the same.
 */
export function wcaRequestIdentity(wish: WcaSourceRequest): string {
  const request = normalizeWcaSourceRequest(wish);
  const { event, scramble222Mode, scramble222Type } = request;
  const key = wcaSourceKey(event, toWcaEventId(event), request, optimalOptionsOf(request));
  // An event without a WCA source takes its by-steps key as a random one.
  const steps = byStepsPoolKey(event, key ? 'wca' : 'random', request);
  if (!key) return `unmapped|${event}${steps && `|${steps}`}`;
  // Only the 2x2x2 adds its mode and type, for example |222:optimal:full. The by-steps part
  // follows after a bar even when it is empty, unlike in the unmapped form above.
  return `${key}${event === '222' ? `|222:${scramble222Mode}:${scramble222Type}` : ''}|${steps}`;
}
