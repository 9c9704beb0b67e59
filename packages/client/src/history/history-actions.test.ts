/*
 * Checks what the history offers for its solves: the states of the quick menu, the memo split of a
 * blindfolded solve, and the choice of two solves and their comparison by stages. The expected
 * values pin down edges such as a memo longer than its solve or one solve chosen twice. The tests
 * rely on solvesOf giving the ids solve-1, solve-2 and so on in list order.
 */
import { describe, expect, it } from 'vitest';
import { solvesOf } from '../records/solve-fixtures.ts';
import type { SolveRecord, StageSegments } from '../records/timer-records.ts';
import { compareSolves } from './detail/solve-comparison.ts';
import {
  bldMemoSplit,
  historyQuickActionStates,
  selectedComparePair,
  toggleCompareSelection,
} from './history-actions.ts';

describe('history actions', () => {
  it('are active by penalty and disabled without a handler', () => {
    // Penalties and comments can be changed here, so withholding delete alone must leave exactly
    // one disabled id.
    const context = { menuOpen: true, currentPenalty: '+2', canChangePenalty: true, canComment: true } as const;
    const states = historyQuickActionStates({ ...context, canDelete: false });
    const idsWhere = (flag: 'active' | 'disabled') => states.filter((state) => state[flag]).map(({ id }) => id);
    expect(idsWhere('active')).toEqual(['history.quick.penalty-plus-two']);
    expect(idsWhere('disabled')).toEqual(['history.quick.delete']);
  });

  it.each([
    [75_000, { memoMs: 60_000, executionMs: 0, totalMs: 60_000 }],
    [-5, { memoMs: 0, executionMs: 60_000, totalMs: 60_000 }],
  ])('split a blindfolded solve with a memo of %d', (memoMs, split) =>
    expect(bldMemoSplit({ timeMs: 60_000, bld: { memoMs } })).toEqual(split),
  );

  it('choose two solves to compare', () => {
    const solves = solvesOf([9, 10, 11]);
    const ids = solves.map(({ id }) => id);
    // The choice grows from [] to [solve-1] and [solve-1, solve-2]; the third id then pushes out
    // the oldest and leaves [solve-2, solve-3].
    const chosen = ids.reduce(toggleCompareSelection, []);
    expect(selectedComparePair(solves, chosen)).toEqual(solves.slice(1));
    expect(toggleCompareSelection(chosen, 'solve-3')).toEqual(['solve-2']);
    expect(selectedComparePair(solves, ['solve-1', 'solve-1'])).toBeUndefined();
  });
});

it('compares stages where they are known', () => {
  const [a, b] = solvesOf(['2+2', 10]) as [SolveRecord, SolveRecord];
  const stageSegments = { crossHtm: 8, crossMs: 2000, crossSide: 'D', ollCase: null } as StageSegments;
  const comparison = compareSolves({ ...a, stageSegments }, b, () => undefined);
  // 8 turns at 4 per second make 2 seconds, so the rate does not rest on the 4.00 of the result.
  expect(comparison.a).toMatchObject({ result: '4.00', totalHtm: 8, totalTps: 4 });
  expect(comparison.b).toMatchObject({ result: '10.00', totalHtm: undefined, totalTps: undefined });
  expect(comparison.stages.map(({ key }) => key)).toEqual(['cross', 'f2l', 'oll', 'pll']);
  expect(comparison.stages[0]?.a).toEqual({ caseLabel: 'D', htm: 8, ms: 2000, tps: 4 });
});
