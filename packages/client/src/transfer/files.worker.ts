/*
 * Answers file requests with `answerFileRequest`, and lists the packed solves' buffers when the
 * answer is sessions.
 */
import { answerRequests } from '../base/workers/worker-replies.ts';
import { buffersOf } from '../store/packed-solves.ts';
import { answerFileRequest } from './file-work.ts';

answerRequests(answerFileRequest, (value) =>
  Array.isArray(value) ? buffersOf(value.map(({ solves }) => solves)) : [],
);
