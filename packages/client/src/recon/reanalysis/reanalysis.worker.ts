/*
 * Answers each request with its solves' stage segments, in the same order.
 */
import { answerRequests } from '../../base/workers/worker-replies.ts';
import { computeStageSegments, type RecordedSolve } from '../stages/stage-segments.ts';

answerRequests(({ solves }: { solves: readonly RecordedSolve[] }) => solves.map(computeStageSegments));
