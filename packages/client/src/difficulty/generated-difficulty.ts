/** What scrambles of a wanted difficulty are asked for by, and what is known of one. */
import type { GenDiffSettings } from '../records/settings/timer-settings.ts';

export const generatedDifficultyEvents: readonly string[] = Object.freeze(['333', '333oh', '333bld', '333fm']);

export const supportsGeneratedDifficulty = (event: string): boolean => generatedDifficultyEvents.includes(event);

/** States in which a stage takes from `lo` to `hi` moves. */
export interface DifficultySpec {
  readonly variant: string;
  readonly stage: string;
  readonly colors: string;
  readonly slot: number | 'best';
  readonly lo: number;
  readonly hi: number;
}

export interface TrainerMeta {
  readonly spec: DifficultySpec;
  readonly depth: number;
  readonly state: Readonly<Record<'cp' | 'co' | 'ep' | 'eo', readonly number[]>>;
}

/** Equal for two specs that the same scrambles fit; empty without one. */
export const difficultySpecKey = (spec: DifficultySpec | undefined): string =>
  spec ? `${spec.variant}/${spec.stage}|${[...spec.colors].sort().join('')}|${spec.slot}|${spec.lo}.${spec.hi}` : '';

/**
 * What the settings ask for, told without the stage tables, which are not in the first load.
 *
 * The dialog stores only steps that can be drawn, so this is the very spec that is served. Settings from elsewhere are
 * fitted by `fitDifficultySpec` before a draw; steps of −1 stand for the stage's own band.
 */
export function resolveGenDiffSpec(event: string, settings: GenDiffSettings): DifficultySpec | undefined {
  if (!settings.genDiffOn || !supportsGeneratedDifficulty(event)) return undefined;
  const { genDiffVariant: variant, genDiffStage: stage, genDiffColors: colors, genDiffSlot, genDiffSteps } = settings;
  const chosen = colors.length === 1 && genDiffSlot >= 0 ? genDiffSlot : 'best';
  const slot = /xcross|pair|block/.test(stage) ? chosen : 0;
  return { variant, stage, colors, slot, lo: genDiffSteps[0] ?? -1, hi: genDiffSteps.at(-1) ?? -1 };
}
