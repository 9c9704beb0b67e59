/*
 * Passes each request to answerTrainerRequest, whose return value serves as the reply.
 */
import { answerRequests } from '../base/workers/worker-replies.ts';
import { answerTrainerRequest, type TrainerRequest } from './trainer-requests.ts';

answerRequests(({ request }: { request: TrainerRequest }) => answerTrainerRequest(request));
