/** A report from the stored solve to its last reference, the worker's tables being built. */
import { analysisInputOf } from '@tavrinel/client/recon/analysis/analysis-input.ts';
import { runAnalysisJob } from '@tavrinel/client/recon/analysis/analysis-job.ts';
import { CaseLookups } from '@tavrinel/client/recon/analysis/cases/case-lookups.ts';
import { sampleScramble, sampleSolve } from '@tavrinel/client/recon/recon-fixtures.ts';
import type { SolveRecord } from '@tavrinel/client/records/timer-records.ts';
import { algSetRoutes } from '../stand-in/alg-sets.ts';
import { type Figure, median, timed } from './bench.ts';

export async function analysisBench(): Promise<Figure[]> {
  const server = algSetRoutes();
  const cases = new CaseLookups(async (puzzle, set) => (await server.request(`/v1/alg/sets/${puzzle}/${set}`)).json());
  const report = (solve: SolveRecord) =>
    timed(() =>
      runAnalysisJob({ id: 1, input: analysisInputOf(solve)! }, cases, (reply) => {
        // The time of a failed analysis would say nothing, so an error in a reply is thrown.
        if ('error' in reply) throw new Error(reply.error);
      }),
    );
  const times: number[] = [];
  // Makes 31 runs, seeds 0 to 30. The same seeds give each bench the same list of scrambles to
  // work from.
  for (let seed = 0; seed <= 30; seed++)
    times.push(await report(sampleSolve(sampleScramble(seed), { gyro: true }).solve));
  // Drops seed 0, which also pays for whatever is done only once. The 30 times that are left give
  // the median and the slowest.
  const warm = times.slice(1);
  const yardstick = `slowest ${Math.max(...warm).toFixed(0)} ms`;
  return [{ what: 'the analysis of a solve, warm; median of 30', measured: median(warm), atMost: 300, yardstick }];
}
