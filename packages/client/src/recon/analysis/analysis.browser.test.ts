/*
 * Sends one solve through the shared client to the analysis worker and checks the finished
 * snapshot, with case names that come from the server's sets.
 */
import { expect, test } from 'vitest';
import { sampleScramble, sampleSolve } from '../recon-fixtures.ts';
import { type AnalysisSnapshot, sharedAnalysisClient } from './analysis-client.ts';
import { analysisInputOf } from './analysis-input.ts';

test("the worker writes a solve down with the names of the server's cases, and finds its references", async () => {
  const { solve, steps } = sampleSolve(sampleScramble(1), { gyro: true });
  // Pending snapshots are passed over; the first other one settles the promise, and later calls of
  // `resolve` do nothing.
  const { status, text, reference, slotReference } = await new Promise<AnalysisSnapshot>((resolve) => {
    sharedAnalysisClient.subscribe(analysisInputOf(solve)!, (seen) => seen.status !== 'pending' && resolve(seen));
  });
  expect(status).toBe('complete');
  expect(text!.lines.map(({ label }) => label)).toEqual(['W cross', 'GR', 'OB', 'GO', 'RB', 'OLL-P-', 'PLL-Jb']);
  expect(reference!.stages[0]!.refSolution).toBe(steps[0]!.text);
  // The sample's pairs are already as short as their references, hence no extra turns.
  expect(slotReference!.map(({ delta }) => delta)).toEqual([0, 0, 0, 0]);
});
