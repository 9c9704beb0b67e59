/*
 * Answers 'generate' with one scramble, and 'filter' with one boolean for each scramble, in the
 * order given.
 */
import { answerRequests } from '../../base/workers/worker-replies.ts';
import { acceptsBySteps, type ByStepsMessage, generateBySteps } from './non222-steps.ts';

answerRequests((message: ByStepsMessage) =>
  message.kind === 'generate'
    ? generateBySteps(message.filter, Math.random)
    : message.scrambles.map((scramble) => acceptsBySteps(scramble, message.filter)),
);
