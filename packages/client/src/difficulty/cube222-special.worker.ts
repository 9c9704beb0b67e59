/*
 * Answers each request with a 2x2x2 scramble for its type.
 */
import { answerRequests } from '../scramble/worker-replies.ts';
import { generate222Special } from './cube222-families.ts';

answerRequests(({ type }: { type: string }) => generate222Special(type));
