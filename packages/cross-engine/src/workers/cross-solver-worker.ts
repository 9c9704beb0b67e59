/*
 * Connects the solver service to the worker's messages, both ways.
 */
import { loadEngine } from './load-engine.ts';
import { serveSolvers } from './solver-service.ts';

const handle = serveSolvers((reply) => self.postMessage(reply), loadEngine);
self.onmessage = (event) => handle(event.data);
