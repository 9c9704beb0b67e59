/** Which official scrambles count as hard or easy enough, as the settings say it. */

import {
  normalizeWcaDifficultySettings,
  type StoredWcaSettings,
} from '../../records/settings/official-scramble-settings.ts';
import { dataVariantOf } from './data-variants.ts';

/** Scrambled alike, so that their scrambles may be drawn as one pool. Competitions no longer hold 333ft. */
export const WCA_333_FAMILY: readonly string[] = Object.freeze(['333', '333oh', '333bf', '333fm', '333ft']);

export const isIn333Family = (event = ''): boolean => WCA_333_FAMILY.includes(event);
export const hasWcaDifficulty = (event = ''): boolean => isIn333Family(event) || event === '333mbf';

/** The server may know a shortest scramble to the same state. */
export const hasOptimalWcaVariant = (event = ''): boolean =>
  ['333', '333oh', '333ft', '333fm', '222', 'pyram', 'skewb'].includes(event);

/** It counts the moves of a stage, and so needs the competition to be in the server's index of stages. */
export const isStepVariant = (dataVariant: string): boolean => dataVariant !== '333' && dataVariant !== 'length';

export interface WcaDifficultyFilter {
  readonly colors: string;
  readonly merged: boolean;
  readonly stage: string;
  readonly steps: readonly number[];
  readonly variant: string;
}

export interface WcaFilterOptions {
  competitionUnindexed?: boolean | undefined;
  suppress?: boolean | undefined;
}

export function resolveWcaDifficultyFilter(
  event: string | undefined,
  settings: StoredWcaSettings,
  { competitionUnindexed, suppress }: WcaFilterOptions = {},
): WcaDifficultyFilter | undefined {
  const stored = normalizeWcaDifficultySettings(settings);
  const { wcaDiffStage: stage, wcaDiffSteps: steps } = stored;
  if (suppress || !hasWcaDifficulty(event) || !stored.wcaDifficultyOn || steps.length === 0) return undefined;
  const variant = dataVariantOf(stored.wcaDiffVariant, stage);
  if (variant === 'second_layer' || (competitionUnindexed && isStepVariant(variant))) return undefined;
  const colors = variant === '333' ? 'ALL' : stored.wcaDiffColors;
  return { colors, merged: stored.wcaDiffMerged && isIn333Family(event), stage, steps, variant };
}
