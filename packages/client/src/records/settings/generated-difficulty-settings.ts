/** The settings of scrambles that are generated to a wanted difficulty. */

import { distinctSteps, isText, isWholeNumberIn } from '../../base/value-checks.ts';
import { normalizeColorKey } from './color-subsets.ts';
import type { GenDiffSettings } from './timer-settings.ts';

/** The stages that each way of solving offers, the first one chosen when none is. */
const stagesByVariant: ReadonlyMap<string, readonly string[]> = new Map([
  ['std', ['cross', 'xcross', 'xxcross']],
  ['eo', ['eo_cross']],
  ['pair', ['cross_pair', 'xcross_pair']],
  ['pseudo', ['pseudo_cross', 'pseudo_xcross']],
  ['pseudo_pair', ['pseudo_cross_pseudo_pair']],
  ['eoline', ['eo', 'eoline']],
  ['222', ['block222']],
]);

export const listDifficultyStages = (variant: string): readonly string[] => stagesByVariant.get(variant) ?? [];

export const isDifficultyStage = (variant: string, stage: string): boolean =>
  listDifficultyStages(variant).includes(stage);

export function normalizeGenDiffSettings(
  settings: { readonly [Field in keyof GenDiffSettings]?: unknown } = {},
): GenDiffSettings {
  const { genDiffVariant, genDiffStage, genDiffSlot } = settings;
  const variant = isText(genDiffVariant) && stagesByVariant.has(genDiffVariant) ? genDiffVariant : 'std';
  const stage = isText(genDiffStage) && isDifficultyStage(variant, genDiffStage) ? genDiffStage : undefined;
  return {
    genDiffOn: settings.genDiffOn === true,
    genDiffVariant: variant,
    genDiffStage: stage ?? listDifficultyStages(variant)[0]!,
    genDiffColors: normalizeColorKey(settings.genDiffColors),
    genDiffSlot: isWholeNumberIn(genDiffSlot, -1) ? genDiffSlot : -1,
    genDiffSteps: distinctSteps(settings.genDiffSteps, 0, 500),
  };
}

/** No steps stand for the stage's own band. */
export const DEFAULT_GENERATED_DIFFICULTY: Readonly<GenDiffSettings> = Object.freeze(normalizeGenDiffSettings());
