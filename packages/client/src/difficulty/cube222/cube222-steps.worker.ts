/*
 * Generates a 2x2x2 scramble by steps inside a worker: the request's filter becomes settings
 * first, and a missing mode counts as `optimal`.
 */
import { answerRequests } from '../../base/workers/worker-replies.ts';
import type { ByStepsFilter } from '../../records/settings/by-steps.ts';
import { byStepsSettingsOf } from '../../records/settings/by-steps-choice.ts';
import { generate222BySteps } from './cube222-by-steps.ts';

answerRequests(({ mode = 'optimal', ...filter }: ByStepsFilter & { mode?: string }) =>
  generate222BySteps(byStepsSettingsOf(filter), Math.random, mode),
);
