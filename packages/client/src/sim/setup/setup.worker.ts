/*
 * Answers the rotation jobs sent to this worker, using the script.
 */
import { answerRequests } from '../../base/workers/worker-replies.ts';
import { applyRotationsInScript } from './layer-rotations.ts';

answerRequests(applyRotationsInScript);
