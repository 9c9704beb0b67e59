/*
 * Runs the reanalysis without a worker, once with the real stage analysis and once with one that
 * fails, and checks what is replaced and what stays the very same object.
 */
import { expect, test } from 'vitest';
import { sampleScramble, sampleSolve } from '../recon-fixtures.ts';
import { computeStageSegments } from '../stages/stage-segments.ts';
import { reanalyzeSessionStages } from './reanalyze-session.ts';

const { solve } = sampleSolve(sampleScramble(5));
const stageSegments = computeStageSegments(solve)!;
const outdated = { ...solve, stageSegments: { ...stageSegments, crossSide: 'B-cross' } };

test('only recorded solves whose stages differ are replaced', async () => {
  const current = { ...solve, stageSegments: { ...stageSegments, crossEndIdx: null } };
  // With batches of 100, the two records to replace fall in the second one, where a place in the
  // batch is no longer the place in the list.
  const byEvent = {
    '333': [...Array.from({ length: 120 }, () => ({ ...current })), outdated, solve, { ...outdated, moves: [] }],
    '333oh': [current],
    pyra: [{ ...solve, event: 'pyra' as const }],
  };
  const found = await reanalyzeSessionStages(byEvent, async (solves) => solves.map(computeStageSegments));
  // 122 from the first list and one from '333oh'; the solve without moves and the pyra one are not
  // analysable.
  expect(found).toMatchObject({ scanned: 123, updated: 2 });
  expect(found.byEvent['333']).toEqual(
    byEvent['333'].toSpliced(120, 2, { ...solve, stageSegments }, { ...solve, stageSegments }),
  );
  expect(found.byEvent['333']![0]).toBe(byEvent['333'][0]);
  expect(found.byEvent['333oh']).toBe(byEvent['333oh']);
  expect(found.byEvent.pyra).toBe(byEvent.pyra);
});

test('a failed analysis leaves the stored stages', async () => {
  const byEvent = { '333': [outdated] };
  expect(await reanalyzeSessionStages(byEvent, async () => [undefined])).toEqual({ byEvent, scanned: 1, updated: 0 });
});
