/** What choosing and making scrambles by steps needs beyond the settings themselves. */
import { integerRange } from '../../base/number-ranges.ts';
import { isWholeNumberIn } from '../../base/value-checks.ts';
import {
  type ByStepsFilter,
  type ByStepsSettings,
  type ByStepsSource,
  metricOf,
  resolveByStepsSettings,
  type TwoByTwoMetric,
} from './by-steps.ts';

export const isTwoByTwoMetric = (metric: string): metric is TwoByTwoMetric => metricOf('222', metric) !== undefined;

/** What must be stored for the settings to fit this event and source; nothing when they do. */
export function reconcileByStepsSettings(
  event: string,
  source: ByStepsSource,
  settings: ByStepsSettings,
): Partial<ByStepsSettings> | undefined {
  const changed = Object.entries(resolveByStepsSettings(event, source, settings)).filter(
    ([field, value]) => String(value) !== String(settings[field as keyof ByStepsSettings]),
  );
  return changed.length > 0 ? Object.fromEntries(changed) : undefined;
}

/** The settings that ask for this filter. */
export const byStepsSettingsOf = ({ metric, lo, hi }: ByStepsFilter): ByStepsSettings => ({
  genByStepsOn: true,
  genStepsMetric: metric,
  genSteps: integerRange(lo, hi),
});

export function isValidByStepsFilter(event: string, { metric, lo, hi }: ByStepsFilter): boolean {
  const range = metricOf(event, metric)?.range;
  return range !== undefined && isWholeNumberIn(lo, ...range) && isWholeNumberIn(hi, lo, range[1]);
}
