/*
 * Answers each request posted to this worker with the scramble generated from its payload, all
 * through one shared lane.
 */
import { createRequestLane } from '../../base/workers/request-lane.ts';
import { answerRequests } from '../../base/workers/worker-replies.ts';
import type { SeededScrambleRequest } from '../scramble-sources.ts';
import { generateSeededScramble } from './seeded-scrambles.ts';

const inTurn = createRequestLane();

answerRequests(({ payload }: { payload: SeededScrambleRequest }) => inTurn(() => generateSeededScramble(payload)));
