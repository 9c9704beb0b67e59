/*
 * Answers the requests sent to this worker with `drawPreview`.
 */
import { answerRequests } from '../scramble/worker-replies.ts';
import { drawPreview } from './draw-preview.ts';

answerRequests(drawPreview);
