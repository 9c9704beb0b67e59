/** What the difficulty dialog offers for an event, from statistics files that may be missing or malformed. */

import { integerRange, orderedPair } from '../../base/number-ranges.ts';
import { asRecord, clamp, isFiniteNumber } from '../../base/value-checks.ts';
import {
  normalizeWcaDifficultySettings,
  type StoredWcaSettings,
  type WcaDifficultySettings,
} from '../../records/settings/official-scramble-settings.ts';
import { dataVariantOf, uiVariantOf } from './data-variants.ts';
import { difficultyVariantOptions, stageOptionsOf } from './difficulty-stages.ts';
import {
  hasOptimalWcaVariant,
  hasWcaDifficulty,
  isIn333Family,
  isStepVariant,
  WCA_333_FAMILY,
} from './official-difficulty.ts';

/**
 * The parts are of unknown shape, which is why they are read through entryAt and asRecord and each
 * figure is checked before use.
 */
export type WcaDifficultyCatalog = Partial<Record<'distribution' | 'eventLengths' | 'layout', unknown>>;
/** The statistics behind the panel before they have loaded. */
export const emptyDifficultyCatalog: WcaDifficultyCatalog = Object.freeze({});
/**
 * The model reacts to unindexed alone, by locking step variants; it treats the other states alike.
 */
export type CompetitionCoverage = 'idle' | 'loading' | 'indexed' | 'unindexed' | 'unknown';
export type WcaDifficultyModel = ReturnType<typeof buildWcaDifficultyModel>;
type Range = readonly [min: number, max: number];

/**
 * The whole numbers between two bounds, which are rounded inward: 3.2 and 7.5 become 4 and 7.
 * Bounds that are not finite, or lie more than 500 apart, give an empty list, so a malformed file
 * cannot produce a huge one.
 */
export function stepRangeList(a: number, b: number): number[] {
  const [low, high] = orderedPair(a, b);
  const [lo, hi] = [Math.ceil(low), Math.floor(high)];
  return Number.isSafeInteger(lo) && Number.isSafeInteger(hi) && hi - lo <= 500 ? integerRange(lo, hi) : [];
}

/** Figures for a slider: about sixteen at most, at round distances, and both ends. */
export function rangeMarks(min: number, max: number): number[] {
  const span = max - min;
  if (span <= 0) return [min];
  // The first distance that fits fewer than sixteen times: a span of 14 takes 1, a span of 35
  // takes 5, since 2 would fit 17 times. From a span of 800 on none fits, and only the two ends
  // remain.
  const step = [1, 2, 5, 10, 20, 50].find((distance) => Math.floor(span / distance) < 16) ?? span;
  // Rounding up and adding max apart keeps the upper end when the step does not divide the span: 3
  // to 40 gives 3, 8, and so on to 38, then 40.
  return [...Array.from({ length: Math.ceil(span / step) }, (_, i) => min + i * step), max];
}

/**
 * Walks down by own keys only, so a name like constructor finds nothing inherited. A missing part
 * makes the result undefined.
 */
export function entryAt(file: unknown, ...path: string[]): unknown {
  return path.reduce((part, key) => (Object.hasOwn(asRecord(part), key) ? asRecord(part)[key] : undefined), file);
}

/**
 * An empty list needs its own answer, since Math.min of nothing is Infinity.
 */
const spanOf = (values: readonly number[]): Range | undefined =>
  values.length > 0 ? [Math.min(...values), Math.max(...values)] : undefined;

/**
 * Spans all the sets that have usable figures: 3 to 8 in one and 5 to 11 in another give 3 to 11.
 * A set with missing or reversed bounds adds nothing, and if none is usable the result is
 * undefined.
 */
export function distributionRange(
  sets: readonly string[],
  variant: string,
  stage: string,
  colors: string,
  file: unknown,
) {
  return spanOf(
    sets.flatMap((set) => {
      const { min, max } = asRecord(entryAt(file, 'sets', set, 'variants', variant, 'data', stage, colors));
      return isFiniteNumber(min) && isFiniteNumber(max) && max >= min ? [min, max] : [];
    }),
  );
}

/**
 * The lengths are the keys of the counts, and so still text here.
 */
const lengthsOf = (event: string, file: unknown) => Object.keys(asRecord(entryAt(file, 'events', event, 'counts')));

export const eventLengthRange = (events: readonly string[], file: unknown): Range | undefined =>
  spanOf(events.flatMap((event) => lengthsOf(event, file).map(Number)).filter(Number.isSafeInteger));

/** The stored steps as far as they lie in the range, and all of it when none does. */
function selectedWithin(steps: readonly number[], [min, max]: Range): Range {
  // Reads the first and last entries as the bounds, so it relies on ascending steps; an empty list
  // stands for 4 to 6. In a range of 0 to 14, stored steps 12 to 18 become 12 to 14, while 20 to
  // 25 lie outside and give 0 to 14.
  const [lo, hi] = [steps[0] ?? 4, steps.at(-1) ?? 6];
  return hi < min || lo > max ? [min, max] : [clamp(lo, min, max), clamp(hi, min, max)];
}

/**
 * Each choice rests on the one before: the variants on offer, the variant, its stages, the stage,
 * the data variant, and last the range of steps. A stored value that is no longer offered falls
 * back to the first option. Nothing is stored here; reconcileWcaDifficultySettings works out what
 * has to change.
 */
export function buildWcaDifficultyModel(
  event: string | undefined,
  settings: StoredWcaSettings,
  { distribution, eventLengths, layout }: WcaDifficultyCatalog,
  coverage: CompetitionCoverage = 'idle',
) {
  const stored = normalizeWcaDifficultySettings(settings);
  const canMerge = isIn333Family(event);
  const canWhole = hasOptimalWcaVariant(event);
  // With a single length there is nothing to choose between.
  const canLength = lengthsOf(event ?? '', eventLengths).length > 1;
  const isAvailable = (variant: string, ...stage: string[]): boolean => {
    if (!isStepVariant(variant)) return variant === '333' ? canWhole : canLength;
    // Until the layout has loaded every step variant counts as available, so a stored choice is
    // not dropped too early.
    return !layout || entryAt(layout, 'variants', variant, ...stage) !== undefined;
  };

  const variantOptions = [...difficultyVariantOptions(isAvailable), ...(canLength ? ['length'] : [])];
  // The stored variant is one of the data, so 123x2 is looked up among the options as block.
  const wished = uiVariantOf(stored.wcaDiffVariant);
  const uiVariant = variantOptions.includes(wished) ? wished : (variantOptions[0] ?? 'std');
  const stageOptions = stageOptionsOf(uiVariant).filter((stage) => isAvailable(dataVariantOf(uiVariant, stage), stage));
  const dataStage =
    stageOptions.find((stage) => stage === stored.wcaDiffStage) ?? stageOptions[0] ?? stored.wcaDiffStage;
  // The stage decides the member of the family: block with the stage f2b gives 123x2 again. That
  // is why the stage has to be settled first.
  const dataVariant = dataVariantOf(uiVariant, dataStage);
  const [isWhole, isLength] = [dataVariant === '333', dataVariant === 'length'];

  const events = canMerge && stored.wcaDiffMerged ? WCA_333_FAMILY : event ? [event] : [];
  const rangeIn = (sets: readonly string[]) =>
    distributionRange(sets, dataVariant, dataStage, isWhole ? 'ALL' : stored.wcaDiffColors, distribution);
  // The sets of the single events come first; the general one is asked only when none of those has
  // a range.
  const known = isLength
    ? eventLengthRange(events, eventLengths)
    : (rangeIn(events.map((id) => `wca_${id}`)) ?? rangeIn(['wca']));
  const [stepMin, stepMax] = known ?? [0, 14];
  return {
    ...{ canDifficulty: hasWcaDifficulty(event), canMerge, canOptimal: canWhole, canWhole, canLength },
    ...{ variantOptions, uiVariant, stageOptions, dataStage, dataVariant, isWhole, isLength, stepMin, stepMax },
    showColors: isStepVariant(dataVariant),
    showStage: !isLength,
    locked: coverage === 'unindexed' && isStepVariant(dataVariant),
    selectedRange: selectedWithin(stored.wcaDiffSteps, [stepMin, stepMax]),
    marks: rangeMarks(stepMin, stepMax),
  };
}

/** What must be stored so that the filter asks for what the dialog shows. */
export function reconcileWcaDifficultySettings(
  settings: StoredWcaSettings,
  model: WcaDifficultyModel,
): Partial<WcaDifficultySettings> {
  const stored = normalizeWcaDifficultySettings(settings);
  const steps = stepRangeList(...model.selectedRange);
  // Arrays are compared as text, because two of them are never identical. An empty stored list
  // counts as off by itself, since resolveWcaDifficultyFilter makes no filter from it.
  const areStepsOff = stored.wcaDiffSteps.length === 0 || String(steps) !== String(stored.wcaDiffSteps);
  // Fields that already fit are left out. Colors are compared with the raw settings, so a value
  // that normalizing replaced is written back; steps are corrected only while the difficulty is
  // on.
  return {
    ...(stored.wcaDifficultyOn && !model.canDifficulty && { wcaDifficultyOn: false }),
    ...(stored.wcaDiffVariant !== model.dataVariant && { wcaDiffVariant: model.dataVariant }),
    ...(stored.wcaDiffStage !== model.dataStage && { wcaDiffStage: model.dataStage }),
    ...(stored.wcaDiffColors !== settings.wcaDiffColors && { wcaDiffColors: stored.wcaDiffColors }),
    ...(stored.wcaDifficultyOn && areStepsOff && { wcaDiffSteps: steps }),
  };
}
