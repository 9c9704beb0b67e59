/** Scrambles of the small puzzles whose solution takes a chosen number of moves: the metrics and their settings. */

import type { LocalizedText } from '../../base/localized-text.ts';
import { integerRange } from '../../base/number-ranges.ts';
import { clamp } from '../../base/value-checks.ts';
import type { Scramble222Mode, TimerSettings } from './timer-settings.ts';

export type ByStepsSettings = Pick<TimerSettings, 'genByStepsOn' | 'genStepsMetric' | 'genSteps'>;
export type ByStepsEvent = '222' | 'pyra' | 'skewb' | 'ivy' | 'gear';
export type ByStepsSource = 'random' | 'wca';
export type TwoByTwoMetric = 'face' | 'layer' | 'htm' | 'qtm';
type Range = readonly [min: number, max: number];

/**
 * Both ends of each range are included.
 */
export interface ByStepsMetric extends LocalizedText {
  readonly key: string;
  /** The counts that can be generated. */
  readonly range: Range;
  /** Those of official scrambles, which are never nearly solved. */
  readonly wcaRange?: Range;
  /** What is chosen at first. */
  readonly band: Range;
}

export interface ByStepsFilter {
  readonly metric: string;
  readonly lo: number;
  readonly hi: number;
}

/**
 * Empty `genSteps` means that nothing was chosen, and the band applies. The freeze is shallow: the
 * array itself is shared and can still be written to.
 */
export const BY_STEPS_DEFAULTS: Readonly<ByStepsSettings> = Object.freeze({
  genByStepsOn: false,
  genStepsMetric: 'face',
  genSteps: [],
});

/**
 * Order matters: the first metric of a puzzle replaces a stored one that it does not have. Each
 * band lies within both of its metric's ranges, so it comes through clamping unchanged.
 */
export const byStepsMetrics: Readonly<Record<ByStepsEvent, readonly ByStepsMetric[]>> = Object.freeze({
  '222': [
    { key: 'face', en: 'First face', zh: '底面', range: [0, 5], band: [3, 4] },
    { key: 'layer', en: 'First layer', zh: '底层', range: [0, 7], band: [4, 6] },
    { key: 'htm', en: 'Cube', zh: '魔方', range: [0, 11], wcaRange: [4, 11], band: [8, 10] },
    { key: 'qtm', en: 'QTM', zh: 'QTM', range: [0, 14], wcaRange: [4, 14], band: [10, 12] },
  ],
  pyra: [
    { key: 'v', en: 'V', zh: 'V', range: [0, 7], band: [3, 5] },
    { key: 'cube', en: 'Cube', zh: '魔方', range: [0, 11], wcaRange: [2, 11], band: [6, 9] },
  ],
  skewb: [{ key: 'htm', en: 'Cube', zh: '魔方', range: [0, 11], wcaRange: [7, 11], band: [8, 10] }],
  ivy: [{ key: 'htm', en: 'Cube', zh: '魔方', range: [0, 8], band: [5, 7] }],
  gear: [{ key: 'ftm', en: 'Cube', zh: '魔方', range: [0, 6], band: [4, 5] }],
});

/**
 * Own keys only, so that an inherited name such as `toString` is no puzzle.
 */
export const byStepsEventOf = (event: string): ByStepsEvent | undefined =>
  Object.hasOwn(byStepsMetrics, event) ? (event as ByStepsEvent) : undefined;

/**
 * Empty for any other event, so lookups end in undefined without a check of their own.
 */
function metricsOf(event: string): readonly ByStepsMetric[] {
  const puzzle = byStepsEventOf(event);
  return puzzle ? byStepsMetrics[puzzle] : [];
}

export const metricOf = (event: string, metric: string) => metricsOf(event).find(({ key }) => key === metric);

/** Steps stored for another puzzle's metric mean nothing here: the band takes their place. */
export function resolveByStepsRange(event: string, source: ByStepsSource, settings: ByStepsSettings) {
  const stored = metricOf(event, settings.genStepsMetric);
  const metricSpec = stored ?? metricsOf(event)[0];
  if (!metricSpec) return undefined;
  // A metric without `wcaRange` has the same limits for both sources.
  const [min, max] = (source === 'wca' && metricSpec.wcaRange) || metricSpec.range;
  // Fractions and NaN are dropped; a single NaN would turn both ends into NaN.
  const chosen = stored ? settings.genSteps.filter(Number.isSafeInteger) : [];
  const wished = chosen.length > 0 ? chosen : metricSpec.band;
  // Only the ends of the wish count, not its order or gaps: for skewb from the wca source, `[9,
  // 3]` spans 3 to 9 and is clamped to 7 to 9. A wish wholly outside shrinks to the nearest limit,
  // as `[40]` for `face` becomes 5 to 5.
  const [lo, hi] = [clamp(Math.min(...wished), min, max), clamp(Math.max(...wished), min, max)];
  return { metric: metricSpec.key, metricSpec, min, max, lo, hi, steps: integerRange(lo, hi) };
}

export function resolveByStepsSettings(event: string, source: ByStepsSource, settings: ByStepsSettings) {
  const { genByStepsOn, genStepsMetric, genSteps } = settings;
  const range = resolveByStepsRange(event, source, settings);
  // An event without metrics only switches the choice off; metric and steps stay as stored for a
  // puzzle that can use them.
  if (!range) return { genByStepsOn: false, genStepsMetric, genSteps: [...genSteps] };
  // While switched off, steps are kept unclamped, so `[40]` stays `[40]`. If the metric had to be
  // replaced they are emptied, since they counted moves of another metric.
  const kept = range.metric === genStepsMetric ? [...genSteps] : [];
  return { genByStepsOn, genStepsMetric: range.metric, genSteps: genByStepsOn ? range.steps : kept };
}

export function byStepsFilterFor(
  event: string,
  source: ByStepsSource,
  settings: ByStepsSettings,
): ByStepsFilter | undefined {
  // Undefined both when switched off and when the event has no metrics.
  const range = settings.genByStepsOn ? resolveByStepsRange(event, source, settings) : undefined;
  return range && { metric: range.metric, lo: range.lo, hi: range.hi };
}

export function byStepsPoolKey(
  event: string,
  source: ByStepsSource,
  settings: ByStepsSettings,
  mode: Scramble222Mode = 'optimal',
): string {
  const filter = byStepsFilterFor(event, source, settings);
  // The empty key stands for scrambles that are not made by steps.
  if (!filter) return '';
  // The mode is part of the key only for 222 from the random source, as in
  // `byst|222|face|3.4|wca`; elsewhere it is ignored, so changing it leaves the key as it was.
  const style = event === '222' && source === 'random' ? `|${mode}` : '';
  return `byst|${event}|${filter.metric}|${filter.lo}.${filter.hi}${style}`;
}

export type ByStepsRequest = ByStepsFilter & { readonly event: ByStepsEvent };

/**
 * Resolves for the random source whatever the caller's source is, so the full range applies: 222
 * `htm` steps 2 to 6 stay 2 to 6 here, where the wca source would raise them to 4 to 6.
 */
export function byStepsGenerationFilter(event: string, settings: ByStepsSettings): ByStepsRequest | undefined {
  const puzzle = byStepsEventOf(event);
  const filter = byStepsFilterFor(event, 'random', settings);
  return puzzle && filter && { event: puzzle, ...filter };
}
