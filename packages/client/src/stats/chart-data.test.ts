/*
 * Checks the shared stats helpers on small hand-made solve lists: first bins, medians, curves,
 * line paths and day colours, then the tables by case and the summary cells. The fixtures take
 * results in seconds, while the helpers answer in milliseconds, so 9 and 11 have a median of 10
 * 000. What recurs is how a DNF is treated: it leaves a gap in a curve, falls out of a mean, yet
 * still counts as a trained solve.
 */
import { describe, expect, it } from 'vitest';
import { mbldSolve, type Result, solvesOf } from '../records/solve-fixtures.ts';
import type { SolveRecord } from '../records/timer-records.ts';
import { caseDisplayName, eventSummaryCells, stageCaseStats, trainerCaseStats } from './case-tables.ts';
import {
  bucketSolvesByDate,
  heatmapColor,
  histogramBuckets,
  medianOfSorted,
  rollingSeries,
  seriesSegments,
} from './chart-data.ts';

describe('chart data', () => {
  it('bins every value, the largest in the last bin', () => {
    // The bins are 1000 wide: 1999 falls in the first, 2000 in the second, and 3000 would get
    // index 2 but is held back to 1.
    expect(histogramBuckets([1000, 3000, 2000, 1999], 2).map(({ count }) => count)).toEqual([2, 2]);
    // Equal values have no width to divide, so a margin of 5% (200) goes on both sides: 3800 to
    // 4200 in steps of 100, with 4000 opening the third bin.
    expect(histogramBuckets([4000, 4000], 4)).toMatchObject([{ lo: 3800 }, {}, { lo: 4000, count: 2 }, { hi: 4200 }]);
    expect([histogramBuckets([], 4), histogramBuckets([1], 0)]).toEqual([[], []]);
    expect([[], [1000, 2000], [1000, 2000, 9000]].map(medianOfSorted)).toEqual([undefined, 1500, 2000]);
  });

  it('puts finished solves by local time', () => {
    // Built from local parts, so the hour is 23 in whatever time zone the test runs.
    const late = new Date(2026, 0, 5, 23, 59).getTime();
    const solves = solvesOf([9, 'DNF', 11]).map((solve) => ({ ...solve, ts: late }));
    const hours = bucketSolvesByDate(solves, 24, (date) => date.getHours(), String);
    expect(hours[23]).toEqual({ label: '23', count: 2, median: 10_000 });
    expect(hours[0]).toEqual({ label: '0', count: 0, median: undefined });
  });

  it('leaves gaps in curves', () => {
    const results: Result[] = [10, 'DNF', 11, 12, 13, 'DNF'];
    // The fifth solve's window drops 10 and the one DNF and averages 11, 12 and 13. The sixth
    // holds two DNFs, so its point is a gap.
    expect(rollingSeries(solvesOf(results), 'ao5')).toEqual([...Array(4), 12_000, undefined]);
    expect(rollingSeries(solvesOf(results), 'single').map(Number.isFinite)).toEqual([
      true,
      false,
      true,
      true,
      true,
      false,
    ]);
    const path = seriesSegments(
      [undefined, 5, 6, undefined, 7],
      (index) => index * 10,
      (value) => value / 2,
    );
    // After a gap the pen is lifted with M again; a lone value such as the last one is a move
    // without a line.
    expect(path).toBe('M10.0 2.5 L20.0 3.0 M40.0 3.5');
  });

  // Both sides of each bound are tried: 5 solves keep the second colour, 6 take the third.
  it('colours days by their solves', () =>
    expect([0, 1, 5, 6, 15, 16, 50, 51].map(heatmapColor)).toEqual([
      ...['#1a1a1d', '#1f3a55', '#1f3a55', '#2f5d87', '#2f5d87', '#5b9dd9', '#5b9dd9', '#8bbde8'],
    ]));
});

describe('case tables', () => {
  // Case A gets 3, DNF and 4; case B gets 2 and DNF.
  const trained = solvesOf([3, 'DNF', 2, 'DNF', 4]).map((solve, index) => ({
    ...solve,
    caseId: 'AABBA'[index] as string,
  }));

  it('count every solve of a case and average the finished ones', () => {
    expect(trainerCaseStats(trained)).toEqual([
      { id: 'A', count: 3, best: 3000, mean: 3500 },
      { id: 'B', count: 2, best: 2000, mean: 2000 },
    ]);
    expect(trainerCaseStats(trained.slice(1, 2))).toEqual([{ id: 'A', count: 1, best: Infinity, mean: Infinity }]);
  });

  it('sort stages by speed', () => {
    // Stage rows skip a solve without stage segments, so an empty object is enough to let these
    // in.
    const solves = trained.map((solve) => ({ ...solve, stageSegments: {} }) as SolveRecord);
    const rows = stageCaseStats(solves, ({ caseId, timeMs, penalty }) => ({
      id: caseId,
      ms: penalty === 'ok' ? timeMs : null,
    }));
    expect(rows).toEqual([
      { id: 'B', count: 1, avg: 2000, best: 2000, worst: 2000 },
      { id: 'A', count: 2, avg: 3500, best: 3000, worst: 4000 },
    ]);
    // Without segments the picker's answer does not matter, and no row comes out.
    expect(stageCaseStats(trained, () => ({ id: 'A', ms: 1 }))).toEqual([]);
  });

  it('name cases and summarize events', () => {
    const named = { oll: [{ id: 'OLL 1', name: 'Blank' }], pll: [] };
    expect(caseDisplayName('oll', 'OLL 1', named)).toBe('Blank');
    expect(caseDisplayName('pll', 'Aa', named)).toBe('Aa');
    expect(caseDisplayName('zbll', 'x'.repeat(25), named)).toBe(`${'x'.repeat(20)}...`);
    expect(eventSummaryCells(solvesOf([10, 11]), '333')).toEqual({
      ...{ count: 2, best: '10.00', ao5: '-', ao12: '-', mean: '10.50' },
    });
    expect(eventSummaryCells([mbldSolve(2, 2, 60)], '333mbld')).toMatchObject({ best: '2/2 1:00', mean: '—' });
  });
});
