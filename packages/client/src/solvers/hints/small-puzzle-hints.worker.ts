/*
 * Answers requests for hints in a worker, off the page's main thread.
 */
import { answerRequests } from '../../base/workers/worker-replies.ts';
import { computeSmallPuzzleHints } from './small-puzzle-hints.ts';

answerRequests(({ event, scramble }: { event: string; scramble: string }) => computeSmallPuzzleHints(event, scramble));
