/** The keys that tell one source of official scrambles from another. */
import {
  effectiveWcaSource,
  normalizeWcaDifficultySettings,
  type StoredWcaSettings,
} from '../../records/settings/official-scramble-settings.ts';
import { hasOptimalWcaVariant, resolveWcaDifficultyFilter, type WcaFilterOptions } from './official-difficulty.ts';

export interface WcaSourceOptions {
  /** In place of the stored wish for shortest scrambles. */
  optimalOverride?: boolean | undefined;
  competitionUnindexed?: boolean | undefined;
  suppressDifficulty?: boolean | undefined;
}

/**
 * Passes on what bears on the filter under the names it expects; `optimalOverride` is left behind.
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
  // `??` lets an override of false win over a stored true.
  const isWanted = options.optimalOverride ?? normalizeWcaDifficultySettings(settings).wcaUseOptimal;
  const filter = resolveWcaDifficultyFilter(wcaEvent, settings, filterOptions(options));
  return hasOptimalWcaVariant(wcaEvent) && isWanted && filter?.variant !== 'length';
}

export { servesOptimal as useOptimalWcaVariant };

/**
 * The first letter keeps competition keys apart from date keys, and JSON keeps neighbouring fields
 * from running together. Without a WCA event there is no source, hence undefined.
 */
export function wcaSourceBaseKey(event: string, wcaEvent: string | undefined, settings: StoredWcaSettings) {
  if (!wcaEvent) return undefined;
  const { mode, comp, round, group, from, to } = effectiveWcaSource(settings);
  return JSON.stringify(
    mode === 'comp' ? ['c', event, wcaEvent, comp, round, group] : ['d', event, wcaEvent, from, to],
  );
}

/**
 * The difficulty part of a key. Missing filter values become blanks, so the array has seven
 * entries in either case; no filter gives `[0,"","","",[],0,0]`.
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

/**
 * Joins place and difficulty. The number in the middle follows `optimalOverride`, while the
 * identity, which never receives it, follows the stored wish; with an override the two may differ.
 */
export function wcaSourceKey(
  event: string,
  wcaEvent: string | undefined,
  settings: StoredWcaSettings,
  options: WcaSourceOptions = {},
): string | undefined {
  const base = wcaSourceBaseKey(event, wcaEvent, settings);
  const optimal = Number(servesOptimal(wcaEvent, settings, options));
  return base && JSON.stringify([base, optimal, wcaDifficultyIdentity(wcaEvent, settings, filterOptions(options))]);
}
