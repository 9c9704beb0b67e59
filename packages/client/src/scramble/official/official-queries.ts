/** What the server is asked for official scrambles, and the keys that tell one such source from another. */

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

const filterOptions = ({ competitionUnindexed, suppressDifficulty }: WcaSourceOptions): WcaFilterOptions => ({
  competitionUnindexed,
  suppress: suppressDifficulty,
});

/** Scrambles chosen by their length are served as they were used: a shorter form would have another. */
function servesOptimal(
  wcaEvent: string | undefined,
  settings: StoredWcaSettings,
  options: WcaSourceOptions = {},
): boolean {
  const isWanted = options.optimalOverride ?? normalizeWcaDifficultySettings(settings).wcaUseOptimal;
  const filter = resolveWcaDifficultyFilter(wcaEvent, settings, filterOptions(options));
  return hasOptimalWcaVariant(wcaEvent) && isWanted && filter?.variant !== 'length';
}

export { servesOptimal as useOptimalWcaVariant };

/** Fields without a value are left out. */
const queryOf = (fields: Record<string, string | number | false | undefined>): URLSearchParams =>
  new URLSearchParams(
    Object.entries(fields).flatMap(([key, value]) => (value || value === 0 ? [[key, String(value)]] : [])),
  );

export function buildWcaScrambleQuery(
  event: string,
  settings: StoredWcaSettings,
  count: number,
  options: WcaSourceOptions = {},
): URLSearchParams {
  const { from, to } = effectiveWcaSource(settings);
  const optimal = servesOptimal(event, settings, options) && 1;
  const { variant, stage, colors, steps, merged } =
    resolveWcaDifficultyFilter(event, settings, filterOptions(options)) ?? {};
  return queryOf({
    event,
    count,
    from,
    to,
    optimal,
    variant,
    stage,
    colors,
    steps: steps?.join(','),
    family: merged && 1,
  });
}

export interface ByDifficultyQuery {
  variant: string;
  stage: string;
  colors: string;
  /** Exactly this many moves. */
  bin: number;
  event?: string;
  /** The server picks competitions by name; the caller compares their ids. */
  names?: readonly string[];
  pageSize?: number;
}

export const buildByDifficultyQuery = ({ variant, stage, colors, bin, event, names, pageSize }: ByDifficultyQuery) =>
  queryOf({ variant, stage, colors, bin, event, names: names?.join('\n'), pageSize });

export function wcaSourceBaseKey(event: string, wcaEvent: string | undefined, settings: StoredWcaSettings) {
  if (!wcaEvent) return undefined;
  const { mode, comp, round, group, from, to } = effectiveWcaSource(settings);
  return JSON.stringify(
    mode === 'comp' ? ['c', event, wcaEvent, comp, round, group] : ['d', event, wcaEvent, from, to],
  );
}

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
  const optimal = Number(servesOptimal(wcaEvent, settings, options));
  return base && JSON.stringify([base, optimal, wcaDifficultyIdentity(wcaEvent, settings, filterOptions(options))]);
}
