/**
 * The app's scramble sources, a line each.
 *
 * A source stands in the first load only with what tells its identity from the settings. Its generator comes by
 * `late` (base/late.ts) when a scramble is first asked of it.
 */

import { late } from '../../base/late.ts';
import { currentSeedTicket } from '../../records/settings/sync-seed.ts';
import type { ScrambleSources } from '../../scramble/scramble-sources.ts';
import { byStepsSource } from '../by-steps/by-steps-source.ts';
import { isSolo } from '../core/root-selectors.ts';
import { createDifficultySource } from '../difficulty/difficulty-source.ts';
import { createOfficialSource, createOptimalSource } from '../official/official-source.ts';
import { createDrillSource } from '../trainers/drill-source.ts';
import type { SourceServices } from './source-services.ts';

const seeds = late(() => import('../seeds/seeded-source.ts'));

export const createScrambleSources = (services: SourceServices): ScrambleSources => ({
  seeded: {
    ticket: (settings) => currentSeedTicket(settings) ?? undefined,
    next: async (request, signal) => (await seeds()).nextSeededScramble(services, request, signal),
  },
  drills: createDrillSource(services.root),
  bySteps: byStepsSource,
  difficulty: createDifficultySource(),
  official: createOfficialSource(services.root),
  optimal: createOptimalSource(services.root),
  isSolo: () => isSolo(services.root.getState()),
});
