/** Measuring and generating by steps for the pyraminx, the skewb, the ivy cube and the gear cube. */
import { gearDistance, generateGearBySteps } from '../../puzzles/small/gear-solver.ts';
import { generateIvyBySteps, ivyDistance } from '../../puzzles/small/ivy-solver.ts';
import { generatePyraminxBySteps, pyraminxMetric } from '../../puzzles/small/pyraminx-solver.ts';
import { generateSkewbBySteps, skewbDistance } from '../../puzzles/small/skewb-solver.ts';
import type { ByStepsFilter } from '../../records/settings/by-steps.ts';

export type ByStepsFilterSpec = ByStepsFilter & { readonly event: string };

export type ByStepsMessage =
  | { readonly kind: 'generate'; readonly filter: ByStepsFilterSpec }
  | { readonly kind: 'filter'; readonly filter: ByStepsFilterSpec; readonly scrambles: readonly string[] };

/**
 * Both functions must count steps in the same way, because generateBySteps measures what generate
 * returns.
 */
interface Metric {
  readonly measure: (text: string) => number;
  readonly generate: (lo: number, hi: number, rng: () => number) => string;
}

const ofPyraminx = (metric: string): Metric => ({
  measure: (text) => pyraminxMetric(text, metric),
  generate: (lo, hi, rng) => generatePyraminxBySteps(metric, lo, hi, rng),
});

/**
 * Keyed by event and metric together, so a metric paired with the wrong puzzle finds no entry. The
 * slash in each key also keeps it from matching a property inherited by plain objects.
 */
const metrics: Readonly<Record<string, Metric>> = Object.freeze({
  'pyra/v': ofPyraminx('v'),
  'pyra/cube': ofPyraminx('cube'),
  'skewb/htm': { measure: skewbDistance, generate: generateSkewbBySteps },
  'ivy/htm': { measure: ivyDistance, generate: generateIvyBySteps },
  'gear/ftm': { measure: gearDistance, generate: generateGearBySteps },
});

const nameOf = ({ event, metric }: ByStepsFilterSpec): string => `${event}/${metric}`;

/**
 * Undefined stands both for an unknown pair of event and metric and for a text whose measuring
 * throws.
 */
export function measureBySteps(spec: ByStepsFilterSpec, text: string): number | undefined {
  try {
    return metrics[nameOf(spec)]?.measure(text);
  } catch {
    // A text that can't be read has no measure, and must not cost the others of its list theirs.
    return undefined;
  }
}

/**
 * Both ends are included. The check for undefined comes first, so a text without a measure is
 * rejected whatever the range.
 */
export function acceptsBySteps(text: string, spec: ByStepsFilterSpec): boolean {
  const steps = measureBySteps(spec, text);
  return steps !== undefined && steps >= spec.lo && steps <= spec.hi;
}

/**
 * Unlike measuring, which answers undefined, this throws on an unknown metric.
 */
export function generateBySteps(spec: ByStepsFilterSpec, rng: () => number): string {
  const metric = metrics[nameOf(spec)];
  if (!metric) throw new Error(`unsupported Timer metric ${nameOf(spec)}`);
  const scramble = metric.generate(spec.lo, spec.hi, rng);
  // The result is measured again before it is handed out: for 3 to 5 steps, a scramble that
  // measures 6 throws here, and so does an empty one.
  if (!scramble || !acceptsBySteps(scramble, spec))
    throw new Error(`Timer provider returned a non-matching ${nameOf(spec)} scramble`);
  return scramble;
}
