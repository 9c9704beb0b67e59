/*
 * Decides in a worker which 2x2 scrambles belong to a case family, with one verdict per scramble
 * in the order received.
 */
import { answerRequests } from '../../../base/workers/worker-replies.ts';
import { is222Family } from '../../../difficulty/cube222/cube222-families.ts';

answerRequests(({ type, scrambles }: { type: string; scrambles: string[] }) =>
  scrambles.map((scramble) => is222Family(scramble, type)),
);
