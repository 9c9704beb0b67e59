/*
 * Tells for each scramble of a request, in the order given, whether it passes the step filter sent
 * along.
 */
import { answerRequests } from '../../base/workers/worker-replies.ts';
import type { ByStepsFilter } from '../../records/settings/by-steps.ts';
import { acceptsBySteps222 } from './cube222-by-steps.ts';

answerRequests(({ scrambles, ...filter }: ByStepsFilter & { scrambles: readonly string[] }) =>
  scrambles.map((scramble) => acceptsBySteps222(scramble, filter)),
);
