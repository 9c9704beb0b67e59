/*
 * Checks how the history is narrowed and how its typed bounds are read, along with two helpers of
 * the solve detail: stage durations and the actions on a solve. The filter cases lay a few changes
 * over one filter that lets everything through, then compare the ids left, newest first, and the
 * count of active filters. Dates are built in local time, as the filter reads them, so the cases
 * hold in any time zone.
 */
import { describe, expect, it } from 'vitest';
import { stageDurations } from '../records/stage-durations.ts';
import type { SolveRecord, StageSegments } from '../records/timer-records.ts';
import { solveDetailActions } from './detail/solve-detail-actions.ts';
import {
  filterHistory,
  type HistoryFilter,
  PENALTIES,
  parseFilterDate,
  parseFilterTime,
  togglePenaltyFilter,
} from './history-filter.ts';

/**
 * The default moment is the last millisecond of 29 February 2024, which shows that an end date
 * takes in its whole day.
 */
const solve = (id: string, timeMs: number, more: Partial<SolveRecord> = {}): SolveRecord => ({
  ...{
    id,
    timeMs,
    penalty: 'ok',
    scramble: "R U R'",
    event: '333',
    ts: new Date(2024, 1, 29, 23, 59, 59, 999).getTime(),
  },
  ...more,
});
/**
 * Listed oldest first, as filterHistory expects, since it turns the order round.
 */
const history = [
  solve('old', 12_000, { ts: new Date(2024, 1, 28, 12).getTime(), comment: 'Lucky' }),
  solve('late', 10_000, { penalty: '+2' }),
  solve('dnf', 9000, { penalty: 'DNF', stageSegments: { ollCase: 'OLL skip', pllCase: null } as StageSegments }),
];
const everything: HistoryFilter = {
  ...{ query: '', dateFrom: '', dateTo: '', timeMin: '', timeMax: '', ollCase: '', pllCase: '' },
  ...{ penalties: new Set(PENALTIES), tags: new Set<string>() },
};

// The late solve measures 10 s but counts as 12 s with its penalty, so it meets a bound of 12 from
// either side; the DNF meets neither. Queries such as ".*" must be taken literally and find
// nothing. The unreadable date "x" sets no bound and isn't counted.
describe('the history filter', () => {
  it.each<[Partial<HistoryFilter>, string[], number]>([
    [{}, ['dnf', 'late', 'old'], 0],
    [{ query: ' LUCK' }, ['old'], 0],
    [{ query: '.*' }, [], 0],
    [{ query: '([\\' }, [], 0],
    [{ query: "u r'" }, ['dnf', 'late', 'old'], 0],
    [{ dateFrom: '2024-02-29', dateTo: '2024-02-29' }, ['dnf', 'late'], 2],
    [{ dateTo: '2024-02-28', dateFrom: 'x' }, ['old'], 1],
    [{ timeMin: '12' }, ['late', 'old'], 1],
    [{ timeMax: '0:12.0' }, ['late', 'old'], 1],
    [{ penalties: new Set(['DNF'] as const) }, ['dnf'], 1],
    [{ ollCase: 'skip', pllCase: ' ' }, ['dnf'], 1],
    [{ tags: new Set(['pb-single']) }, ['old'], 1],
  ])('%j', (changes, ids, count) => {
    const badges = new Map([['old', ['pb-single']]]);
    const { solves, ...rest } = filterHistory(history, { ...everything, ...changes }, badges);
    expect(solves.map(({ id }) => id)).toEqual(ids);
    // A query makes hasAnyFilter true but stays out of the count, which covers the structured
    // filters alone.
    expect(rest).toEqual({
      activeStructuredFilterCount: count,
      hasAnyFilter: count > 0 || changes.query !== undefined,
    });
  });

  it('reads typed bounds', () => {
    // Parsing stops at the trailing "s" of 12.34s. Seconds past 59 are accepted: 1:90 is 60 + 90 =
    // 150 seconds.
    const times = ['1:05.5', '12', ' 12.34s', '-3', 'abc', '', '1:90'].map(parseFilterTime);
    expect(times).toEqual([65_500, 12_000, 12_340, undefined, undefined, undefined, 150_000]);
    // A day past the end of its month rolls over: 30 February 2024 becomes 1 March, whose month
    // index is 2.
    expect(parseFilterDate('2024-02-30')).toBe(new Date(2024, 2, 1).getTime());
    expect(parseFilterDate('2024-2-3')).toBeUndefined();
  });

  it('never leaves no penalty selected', () => {
    expect([...togglePenaltyFilter(new Set(['ok', 'DNF']), 'DNF')]).toEqual(['ok']);
    expect([...togglePenaltyFilter(new Set(['ok']), 'ok')]).toEqual(PENALTIES);
  });
});

it('stages fill the whole solve, whatever splits are missing or wrong', () => {
  const durations = (stages: SolveRecord['stages']) =>
    stageDurations(solve('a', 10_000, stages && { stages })).map(({ durationMs }) => durationMs);
  // Splits are end times. In the third case OLL lasts 7000 - 2000 = 5000 and the last stage fills
  // up to 10,000, whatever its own split says. In the fourth, an end before the previous one gives
  // 0 and an end of 99,000 is cut to 10,000.
  expect(durations(undefined)).toEqual([]);
  expect(durations({ pll: 3 })).toEqual([undefined, undefined, undefined, 10_000]);
  expect(durations({ cross: 2000, oll: 7000, pll: 1 })).toEqual([2000, undefined, 5000, 3000]);
  expect(durations({ cross: 2000, f2l: 1000, oll: 99_000, pll: 1 })).toEqual([2000, 0, 8000, 0]);
});

it('a solve can move only where another session is', () => {
  // With canMove false, the third action tells two states apart: hidden when there is no target,
  // shown but disabled when there is one.
  const all = { canChangePenalty: true, canComment: true, canMove: false, canDelete: true, canClose: true };
  const states = (moveTargetCount: number) =>
    solveDetailActions({ ...all, moveTargetCount }).map(({ visible, disabled }) =>
      visible ? (disabled ? 'off' : 'on') : '-',
    );
  expect(states(0)).toEqual(['on', 'on', '-', 'on', 'on']);
  expect(states(1)).toEqual(['on', 'on', 'off', 'on', 'on']);
});
