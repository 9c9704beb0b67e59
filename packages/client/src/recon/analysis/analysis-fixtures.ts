/** For tests: algorithm sets without a server, and a job's replies in a list. */
import { OLL_CASES, PLL_CASES } from '../../puzzles/training/oll-pll-cases.ts';
import { runAnalysisJob } from './analysis-job.ts';
import type { AnalysisInput, AnalysisReply } from './analysis-protocol.ts';
import type { AlgSet } from './cases/alg-sets.ts';
import { CaseLookups } from './cases/case-lookups.ts';

/**
 * Serves as the only case of every set other than "oll" and "pll".
 */
const sune = { id: 'ZBLL S 1', solutionAlg: "R U R' U R U2 R'" };

export async function builtInSet(puzzle: string, set: string): Promise<AlgSet> {
  const cases = { oll: OLL_CASES, pll: PLL_CASES }[set] ?? [sune];
  // The case's id becomes its name, and its one algorithm sits in a list within a list.
  return { puzzle, set, cases: cases.map(({ id, solutionAlg }) => ({ name: id, algs: [[{ alg: solutionAlg }]] })) };
}

export const builtInCases = () => new CaseLookups(builtInSet);

/**
 * Resolves once the job has ended, with the replies in the order they were posted. If the job
 * rejects, so does this, and the replies gathered so far are lost.
 */
export async function repliesTo(input: AnalysisInput, cases: CaseLookups): Promise<AnalysisReply[]> {
  const replies: AnalysisReply[] = [];
  await runAnalysisJob({ id: 1, input }, cases, (reply) => replies.push(reply));
  return replies;
}
