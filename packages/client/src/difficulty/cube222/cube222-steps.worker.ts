import { answerRequests } from '../../base/workers/worker-replies.ts';
import { type ByStepsFilter, byStepsSettingsOf } from '../../records/settings/by-steps.ts';
import { generate222BySteps } from './cube222-by-steps.ts';

answerRequests(({ mode = 'optimal', ...filter }: ByStepsFilter & { mode?: string }) =>
  generate222BySteps(byStepsSettingsOf(filter), Math.random, mode),
);
