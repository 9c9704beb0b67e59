/** Which move counts can be drawn for a stage, and the spec that a wish becomes within them. */
import { integerRange } from '../base/number-ranges.ts';
import {
  frameSlotsLabel,
  orderedPairFrames,
  parseColorFrames,
  slotFrames,
  slotPairFrames,
} from '../puzzles/stages/difficulty-frames.ts';
import {
  type DifficultyStageKey,
  getDifficultyStageInfo,
  rareBucketOf,
  type SlotMode,
  STAGE_INFOS,
  stageKeyOf,
} from '../puzzles/stages/stage-info.ts';
import type { DifficultySpec } from './generated-difficulty.ts';

const COLOUR_BUCKETS = [1, 2, 4, 6];

interface StageLimits extends Readonly<Record<'god' | SlotMode, readonly number[]>> {
  /** The deepest that exists for one colour and one slot, where that is more than the lists say. */
  readonly singleFrame?: number;
}

/** By the number of colours: the deepest that exists (`god`), and the deepest that a draw hits with a fixed or the best slot. */
// biome-ignore format: one stage a row
const STAGE_LIMITS: Readonly<Record<DifficultyStageKey, StageLimits>> = Object.freeze({
  'std/cross': { god: [8, 8, 8, 8], fixed: [8, 8, 7, 7], best: [8, 8, 7, 7] },
  'std/xcross': { god: [10, 10, 10, 10], fixed: [10, 9, 9, 9], best: [9, 9, 8, 8] },
  'std/xxcross': { god: [12, 12, 11, 11], fixed: [11, 11, 11, 10], best: [10, 10, 10, 10] },
  'eo/eo_cross': { god: [10, 10, 10, 10], fixed: [10, 9, 8, 8], best: [10, 9, 8, 8] },
  'pair/cross_pair': { god: [9, 9, 9, 8], fixed: [9, 8, 8, 7], best: [8, 8, 7, 7] },
  'pair/xcross_pair': { god: [11, 11, 10, 10], fixed: [10, 10, 9, 9], best: [9, 9, 9, 8] },
  'pseudo/pseudo_cross': { god: [8, 8, 7, 7], fixed: [8, 8, 7, 6], best: [8, 8, 7, 6] },
  'pseudo/pseudo_xcross': { god: [9, 9, 9, 9], fixed: [9, 9, 8, 8], best: [8, 8, 8, 8], singleFrame: 10 },
  'pseudo_pair/pseudo_cross_pseudo_pair': { god: [8, 8, 7, 7], fixed: [8, 8, 7, 7], best: [8, 7, 7, 6] },
  'eoline/eo': { god: [7, 7, 7, 7], fixed: [7, 7, 7, 7], best: [7, 7, 7, 7] },
  'eoline/eoline': { god: [9, 7, 7, 7], fixed: [9, 7, 7, 7], best: [9, 7, 7, 7] },
  '222/block222': { god: [7, 7, 7, 7], fixed: [8, 8, 7, 7], best: [7, 7, 7, 7] },
});

/** The choices of slot, in the order in which settings number them. */
export function difficultySlotLabels(variant: string, stage: string, face: number): string[] {
  if (!getDifficultyStageInfo(variant, stage)?.slots) return [];
  const frames = stage === 'xxcross' ? slotPairFrames : stage === 'xcross_pair' ? orderedPairFrames : slotFrames;
  return frames({ faces: [face], slot: 'best' }).map(frameSlotsLabel);
}

export interface AllowedSteps {
  /** The deepest that exists; what is missing from `allowed` below it is too rare to draw. */
  readonly god: number;
  readonly allowed: readonly number[];
}

export function allowedDifficultySteps(stage: DifficultyStageKey, colourCount: number, mode: SlotMode): AllowedSteps {
  const bucket = Math.max(0, COLOUR_BUCKETS.filter((size) => size <= colourCount).length - 1);
  const limits = STAGE_LIMITS[stage];
  const drawable = limits[mode][bucket]!;
  const listed = rareBucketOf(stage, COLOUR_BUCKETS[bucket]!, mode);
  const singleFrame = mode === 'fixed' && bucket === 0 ? limits.singleFrame : undefined;
  return {
    god: Math.max(limits.god[bucket]!, drawable, singleFrame ?? 0),
    allowed: [...integerRange(0, drawable), ...(listed ? [listed.depth] : [])],
  };
}

/** The nearest of an ascending list; of two the lower. */
export const snapToAllowedSteps = (value: number, allowed: readonly number[]): number =>
  allowed.reduce((best, step) => (Math.abs(step - value) < Math.abs(best - value) ? step : best));

/** A wish with a slot that exists and steps that can be drawn; nothing for an unknown stage or without a colour. */
export function fitDifficultySpec(wish: DifficultySpec): (AllowedSteps & { spec: DifficultySpec }) | undefined {
  const key = stageKeyOf(wish.variant, wish.stage);
  const faces = parseColorFrames(wish.colors);
  if (!key || faces.length === 0) return undefined;
  const { slots, band } = STAGE_INFOS[key];
  const isFixed = wish.slot !== 'best' && wish.slot < difficultySlotLabels(wish.variant, wish.stage, faces[0]!).length;
  const steps = allowedDifficultySteps(key, faces.length, isFixed ? 'fixed' : 'best');
  const [from, to] = wish.lo < 0 ? band : [wish.lo, wish.hi];
  const [lo, hi] = [snapToAllowedSteps(from, steps.allowed), snapToAllowedSteps(to, steps.allowed)];
  return { ...steps, spec: { ...wish, slot: isFixed ? wish.slot : slots ? 'best' : 0, lo, hi } };
}
