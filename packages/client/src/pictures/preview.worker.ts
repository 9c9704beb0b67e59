/*
 * Answers each request to this worker with what `drawPreview` returns.
 */
import { answerRequests } from '../base/workers/worker-replies.ts';
import { drawPreview } from './draw-preview.ts';

answerRequests(drawPreview);
