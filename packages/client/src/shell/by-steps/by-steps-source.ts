/*
 * Supplies scrambles by steps; the module that makes them is imported only on demand, while the
 * request filter is there from the start.
 */
import { late } from '../../base/late.ts';
import { byStepsGenerationFilter } from '../../records/settings/by-steps.ts';
import type { ByStepsScrambleSource } from '../../scramble/scramble-sources.ts';

const pools = late(() => import('../../scramble/by-steps/by-steps-scrambles.ts'));

export const byStepsSource: ByStepsScrambleSource = {
  request: byStepsGenerationFilter,
  next: async (request, mode, signal) => (await pools()).nextByStepsScramble(request, mode, signal),
};
