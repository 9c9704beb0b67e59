/** What the server is asked for official scrambles. */

import { effectiveWcaSource, type StoredWcaSettings } from '../../records/settings/official-scramble-settings.ts';
import { resolveWcaDifficultyFilter } from './official-difficulty.ts';
import { filterOptions, useOptimalWcaVariant as servesOptimal, type WcaSourceOptions } from './official-request.ts';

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
  // Either 1 or false, and queryOf drops false, so the field is sent as 1 or not at all.
  const optimal = servesOptimal(event, settings, options) && 1;
  // Without a filter the empty object leaves all five undefined, and the query then carries none
  // of them.
  const { variant, stage, colors, steps, merged } =
    resolveWcaDifficultyFilter(event, settings, filterOptions(options)) ?? {};
  // Steps 4, 5 and 6 travel as one field, 4,5,6. A count of 0 would be kept, while empty dates are
  // dropped.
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

/**
 * Names are parted by line breaks, so a comma within a name does not split it. A bin of 0 is sent,
 * whereas an empty list of names is left out like a missing one.
 */
export const buildByDifficultyQuery = ({ variant, stage, colors, bin, event, names, pageSize }: ByDifficultyQuery) =>
  queryOf({ variant, stage, colors, bin, event, names: names?.join('\n'), pageSize });
