/*
 * Checks the arithmetic of a round against tables of worked values: rounding, averaging, the
 * cutoff, the search for a target time and the texts of durations. Times are plain ms, with an
 * endless number for a DNF.
 */
import { describe, expect, it } from 'vitest';
import { roundResultMs } from './result-rounding.ts';
import {
  cutoffAttemptCount,
  formatCentiDuration,
  maxTimeForTarget,
  parseDurationText,
  parsePositiveInt,
  roundAverageMs,
  roundMeanMs,
  roundValueMs,
} from './round-format.ts';

const DNF = Number.POSITIVE_INFINITY;

describe('round format', () => {
  it.each([
    [12_345, 12_350],
    [12_344, 12_340],
    [599_999.5, 600_000],
    [600_500, 601_000],
    [615_432, 615_000],
    [-5, 0],
    [DNF, DNF],
  ])('rounds a result of %d to %d', (ms, rounded) => expect(roundResultMs(ms)).toBe(rounded));

  // In the first row 10,000 and the DNF are dropped, and the other three average 12,000. Below
  // three values nothing is dropped, so a lone DNF is just left out.
  it.each([
    [[10_000, 12_000, DNF, 11_000, 13_000], 12_000],
    [[10_000, DNF, DNF, 11_000, 13_000], DNF],
    [[9000, 10_000], 9500],
    [[DNF, 10_000], 10_000],
    [[], DNF],
  ])('averages %j to %d', (values, average) => expect(roundAverageMs(values)).toBe(average));

  it('takes means and bests by format', () => {
    expect(roundMeanMs([10_000, 10_005, 10_001])).toBe(10_000);
    expect(roundValueMs('mo3', [10_000, DNF, 10_001])).toBe(DNF);
    expect(roundValueMs('bo3', [10_000, DNF, 9001])).toBe(9001);
  });

  it.each([
    [20_000, 7, 5, 4],
    [20_000, 2, 2, 1],
    [0, 2, 5, 0],
    [20_000, 2, 1, 0],
    [20_000, 0.5, 5, 0],
  ])('cutoff %d within %d of %d attempts leaves %d', (cutoffMs, cutoffAttempts, attempts, count) =>
    expect(cutoffAttemptCount({ cutoffMs, cutoffAttempts }, attempts)).toBe(count),
  );

  // With 13,014 the kept three sum to 39,014, a mean of 13,004.67 that rounds to 13,000; one ms
  // more gives 13,005, which rounds up to 13,010. The other lists miss or reach the target
  // whatever the last time is.
  it('finds the slowest time that still reaches a target', () => {
    const lastOf = (done: number[]) => (ms: number) => roundAverageMs([...done, ms]);
    expect(maxTimeForTarget(lastOf([10_000, 12_000, 14_000, 16_000]), 13_000, 1)).toBe(13_014);
    expect(maxTimeForTarget(lastOf([20_000, 21_000, 22_000, 23_000]), 13_000, 1)).toBeUndefined();
    expect(maxTimeForTarget(lastOf([1000, 1000, 1000, 1000]), 13_000, 1)).toBeUndefined();
  });

  it.each([
    ['90', 90_000],
    [' 1:30 ', 90_000],
    ['1:30.5', 90_500],
    [':30', 30_000],
    ['1e2', 100_000],
    ['0', undefined],
    ['1:2:3', undefined],
    ['Infinity:1', undefined],
    ['-1:90', undefined],
    ['', undefined],
    [5, undefined],
  ])('reads the duration %j as %j', (text, ms) => expect(parseDurationText(text)).toBe(ms));

  // 59,999 ms is rounded to hundredths before minutes are split off, hence 1:00.00. A count of 0.5
  // passes as positive and is then floored to 0.
  it('writes durations and reads counts', () => {
    expect([9876, 754_321, 59_999, 0, null].map(formatCentiDuration)).toEqual([
      '0:09.88',
      '12:34.32',
      '1:00.00',
      '',
      '',
    ]);
    expect(['2.9', '0.5', '-3', 'x', ' '].map(parsePositiveInt)).toEqual([2, 0, undefined, undefined, undefined]);
  });
});
