import { answerRequests } from '../base/workers/worker-replies.ts';
import { answerFileRequest } from './file-work.ts';

answerRequests(answerFileRequest);
