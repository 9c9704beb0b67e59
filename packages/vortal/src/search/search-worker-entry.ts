/*
 * Sets up the search service in its worker, and greets the client only once calls can be answered.
 */
import { expose } from 'comlink';
import { enterWorker } from './inside-worker.ts';
import { SearchWorkerService } from './search-worker-service.ts';
import { WORKER_READY } from './worker-ready.ts';

enterWorker();
expose(new SearchWorkerService());
postMessage(WORKER_READY);
