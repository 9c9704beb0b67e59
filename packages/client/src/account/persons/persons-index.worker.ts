/*
 * Answers searches of a persons index: the first request starts the load, and requests that arrive
 * meanwhile or later await the same promise.
 */
import { answerRequests } from '../../base/workers/worker-replies.ts';
import { loadPersonsIndex, type PersonsIndex, scanPersonsIndex } from './index-rows.ts';

export interface PersonsRequest {
  address: string;
  query: string;
  limit: number;
}

let index: Promise<PersonsIndex> | undefined;

answerRequests<PersonsRequest>(async ({ address, query, limit }) => {
  index ??= loadPersonsIndex(address);
  return scanPersonsIndex(await index, query, limit);
});
