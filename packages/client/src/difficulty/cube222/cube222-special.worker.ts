/*
 * Draws a 2x2x2 scramble of the requested type inside a worker.
 */
import { answerRequests } from '../../base/workers/worker-replies.ts';
import { generate222Special } from './cube222-families.ts';

answerRequests(({ type }: { type: string }) => generate222Special(type));
