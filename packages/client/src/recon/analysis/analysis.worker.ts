/*
 * Runs a job for each message and posts its replies; the shared lookups keep loaded sets between
 * jobs.
 */
import { runAnalysisJob } from './analysis-job.ts';
import type { AnalysisRequest } from './analysis-protocol.ts';
import { CaseLookups } from './cases/case-lookups.ts';

const cases = new CaseLookups();

self.addEventListener('message', ({ data }: MessageEvent<AnalysisRequest>) =>
  runAnalysisJob(data, cases, (reply) => self.postMessage(reply)),
);
