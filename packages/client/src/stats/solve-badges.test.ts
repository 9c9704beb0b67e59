/*
 * Feeds short lists of results through the functions of the statistics and compares the answers as
 * plain text. `solvesOf` and `mbldSolve` build the solves, so a row such as `'7+2'` or `'DNF'`
 * stands for a whole record. The badge tests depend on the order of the list, since a personal
 * best is judged against what came before it.
 */
import { describe, expect, it } from 'vitest';
import { classifyRecordBadge, recordBadgeLabel } from '../records/results/record-badges.ts';
import { mbldSolve, type Result, solvesOf } from '../records/solve-fixtures.ts';
import type { SolveRecord, StageSegments } from '../records/timer-records.ts';
import { referenceMarks } from './reference-marks.ts';
import { solveBadges } from './solve-badges.ts';

/**
 * Relies on a `Map` giving its values in the order of insertion, and on the solves having distinct
 * ids. A solve without badges becomes an empty text and so keeps its place.
 */
const badgesOf = (solves: SolveRecord[]) => [...solveBadges(solves).values()].map((badges) => badges.join(' '));

describe('solve badges', () => {
  it('mark what was a personal best at its time', () => {
    // The second 10 only equals the best, so it earns nothing; 7+2 counts as 9 and beats it. The
    // first ao5 drops 9 and the DNF and averages 10, 10 and 12 to 10.67; the next averages 10, 10
    // and 11 to 10.33, again a best.
    const solves = solvesOf(['DNF', 10, 10, '7+2', 12, 11, 'DNF', 8]);
    const segments = { ollCase: 'OLL skip', pllCase: 'PLL skip' } as StageSegments;
    solves[4] = { ...(solves[4] as SolveRecord), stageSegments: segments };
    expect(badgesOf(solves)).toEqual([
      ...['dnf', 'pb-single', '', 'plus2 pb-single', 'oll-skip pll-skip pb-ao5', 'pb-ao5', 'dnf', 'pb-single'],
    ]);
  });

  // 5 of 6 and 4 of 4 both make 4 points, so the shorter time decides; 1 of 2 makes 0 points and
  // is no valid attempt.
  it('rank multi-blind attempts by points', () =>
    expect(badgesOf([mbldSolve(5, 6, 2700), mbldSolve(1, 2, 60), mbldSolve(4, 4, 1800)])).toEqual([
      ...['pb-single', '', 'pb-single'],
    ]));
});

// In the first row 2 of 8 results are below 8, which makes 25%. The second row shows that a result
// of exactly 10 is not below 10: only the 9 counts, 1 of 5.
it.each<[Result[], string]>([
  [[7.2, 7.9, 8.4, 8.8, 9.1, 9.6, 10.4, 11.8], 'sub-8.00 25, sub-9.00 50, sub-10.00 75'],
  [[9, 10, 11, 12, 13], 'sub-10.00 20'],
  [[3.1, 3.6, 4.2, 4.7, 5.4, 6.1], 'sub-3.50 17, sub-4.00 33, sub-4.50 50, sub-5.00 67'],
  [[9, 10, 11, 12, 'DNF', 'DNF'], ''],
])('reference marks of %j', (results, marks) =>
  expect(
    referenceMarks(solvesOf(results))
      .map(({ label, pct }) => `${label} ${Math.round(pct)}`)
      .join(', '),
  ).toBe(marks),
);

// Prefixes and trailing numbers must not hide the class, and `WCR` must not fall into the class of
// `CR` endings.
it.each([
  ['WR', 'wr'],
  ['xWR', 'wr'],
  ['1stWR', 'wr'],
  ['YTFWR', 'wr'],
  ['WCR', 'wcr'],
  ['AsR', 'cr'],
  ['ANR', 'cr'],
  ['ER2', 'cr'],
  ['NR2', 'nr'],
  ['FNR', 'nr'],
  ['PR 3', 'pr'],
  ['YTPB', 'pr'],
  ['F', 'other'],
])('the record mark %s is of class %s', (text, recordClass) => expect(classifyRecordBadge(text)).toBe(recordClass));

it('labels cancelled records as such', () => {
  expect(recordBadgeLabel('WR cancelled')).toEqual({ text: 'WR', className: 'record-badge record-cancelled' });
  expect(recordBadgeLabel('AfR')).toEqual({ text: 'AfR', className: 'record-badge record-cr' });
  expect(recordBadgeLabel('')).toBeUndefined();
});
