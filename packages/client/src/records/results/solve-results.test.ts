/*
 * Tests the session statistics, their texts and the multi-blind ranking through the public
 * functions. Results are written in seconds or as marks such as 'DNF' and '10+2', and solvesOf
 * turns them into solves; the figures that come back are in ms. Worked examples pin the edge
 * cases, while the best windows are compared with a slow, plain search over random lists.
 */
import { describe, expect, it } from 'vitest';
import { mbldSolve, type Result, seededRandom, solvesOf } from '../solve-fixtures.ts';
import { effectiveTimeMs, type SolveRecord } from '../timer-records.ts';
import {
  bestAverageOf,
  bestAverageStandardDeviation,
  bestMeanOf,
  bestOfAnyWindow,
  coefficientOfVariation,
  meanOfAll,
  meanSdCv,
  standardDeviationOf,
  worstSingle,
} from './list-figures.ts';
import { validateMbldResult } from './mbld-entry.ts';
import { bestMbldAttempt, compareMbldAttempts, mbldPoints } from './mbld-results.ts';
import {
  averageOfLast,
  bestOfLast,
  bestPossibleAverage,
  bestSingle,
  bestSingleIndex,
  defaultResultFormat,
  formatEventResult,
  formatPercentOrDash,
  formatSeconds,
  formatSolveResult,
  formatSolveTime,
  meanOfLast,
  roundAverageResult,
  trimmedAverage,
  worstPossibleAverage,
} from './solve-results.ts';

const DNF = Number.POSITIVE_INFINITY;
const repeat = (count: number, ...results: Result[]): Result[] => Array<Result[]>(count).fill(results).flat();

describe('averages', () => {
  // The rounding row drops 10.01 and 10.09 and averages the rest to 10.0367. The ao50 and ao100
  // rows stand right at the trim: three or five DNFs are all dropped, while a fourth in the ao50
  // is kept and spoils it.
  it.each<[string, Result[], string]>([
    ['one DNF is the dropped worst', [10, 11, 'DNF', 12, 13], '12.00'],
    ['two DNFs', [10, 'DNS', 'DNF', 12, 13], 'DNF'],
    ['rounds to hundredths', [10.01, 10.02, 10.04, 10.05, 10.09], '10.04'],
    ['whole seconds from ten minutes on', repeat(5, 612.3456), '10:12.00'],
    ['+2 counts', [10, 11, '10+2', 12, 13], '11.67'],
    ['ao50 drops three', [...repeat(47, 10), ...repeat(3, 'DNF')], '10.00'],
    ['ao50 with four DNFs', [...repeat(46, 10), ...repeat(4, 'DNF')], 'DNF'],
    ['ao100 drops five', [...repeat(95, 10), ...repeat(5, 'DNF')], '10.00'],
  ])('%s', (_, results, text) => expect(formatSolveTime(averageOfLast(solvesOf(results), results.length))).toBe(text));

  // The missing solve is taken as the best or the worst of the five: 10, 11 and 12 remain, or 11,
  // 12 and 13. With a DNF already there, a second one makes the worst case a DNF. A full list of
  // five leaves nothing to foretell.
  it('tells what the last solve can make of an average', () => {
    const possible = (results: Result[]) =>
      [bestPossibleAverage, worstPossibleAverage].map((of) => formatSolveTime(of(solvesOf(results), 5)));
    expect(possible([10, 11, 12, 13])).toEqual(['11.00', '12.00']);
    expect(possible([10, 11, 'DNF', 13])).toEqual(['11.33', 'DNF']);
    expect(possible([10, 11, 12, 13, 14])).toEqual(['-', '-']);
  });

  it('is none where the list is too short', () => {
    const solves = solvesOf([10, 11]);
    for (const of of [averageOfLast, bestAverageOf, meanOfLast, bestMeanOf, bestOfLast, bestOfAnyWindow]) {
      expect(of(solves, 3)).toBeUndefined();
      expect(of([], 0)).toBeUndefined();
    }
    expect([bestSingle([]), worstSingle([]), meanOfAll([])]).toEqual([undefined, undefined, undefined]);
  });

  it('keeps moves with two decimals', () => {
    const solves = solvesOf([25, 26, 28], '333fm');
    expect(formatEventResult('333fm', meanOfLast(solves, 3))).toBe('26.33');
    expect(formatSolveResult(solves[0] as SolveRecord)).toBe('25');
  });

  // The windows from 10 to 14 and from 10 to 40 both average 12.00, so the average cannot tell
  // which was chosen. The deviation can: only the first window gives the square root of two
  // seconds.
  it('keeps the earliest of equally good windows', () => {
    const solves = solvesOf([10, 11, 12, 13, 14, 30, 10, 12, 12, 12, 40]);
    expect(bestAverageOf(solves, 5)).toBe(12_000);
    expect(bestAverageStandardDeviation(solves, 5)).toBeCloseTo(Math.SQRT2 * 1000, 6);
  });
});

describe('best windows', () => {
  // The seed makes each full run draw the same lists. The kinds share this one generator, so a
  // test run alone may draw other values.
  const random = seededRandom(7);
  /** Competition hundredths, the fractions of a ms that a browser measures, and a few values over and over. */
  const kinds: Record<string, () => number> = {
    hundredths: () => Math.floor(random() * 2000) / 100 + 5,
    fractions: () => random() * 20 + 5,
    'few values': () => [9.1001, 9.1002, 9.3, 12.7, 700.3][Math.floor(random() * 5)] as number,
  };

  it.each(Object.keys(kinds))('are those of the plain definition: %s', (kind) => {
    for (const dnfShare of [0, 0.04, 0.4]) {
      const solves = solvesOf(
        Array.from({ length: 260 }, () => {
          const seconds = (kinds[kind] as () => number)();
          if (random() < dnfShare) return 'DNF';
          return random() < 0.05 ? `${seconds}+2` : seconds;
        }),
      );
      // The sizes run from single solves to the whole list of 260, where just one window is left.
      for (const n of [1, 2, 3, 4, 5, 12, 21, 50, 100, 259, 260]) {
        let average = DNF;
        let averageWindow: SolveRecord[] = [];
        let mean = DNF;
        for (let start = 0; start + n <= solves.length; start++) {
          const window = solves.slice(start, start + n);
          const times = window.map(effectiveTimeMs);
          const value = trimmedAverage(times);
          // The strict comparison keeps the earliest of equal windows. If each window is a DNF
          // none is taken, and the deviation of the empty list is undefined, as expected of the
          // tested function.
          if (value < average) [average, averageWindow] = [value, window];
          mean = Math.min(mean, times.reduce((total, time) => total + time, 0) / n);
        }
        // A best average of one is the best single, which is not rounded like an average.
        expect(bestAverageOf(solves, n)).toBe(n === 1 ? average : roundAverageResult(solves, average));
        expect(bestAverageStandardDeviation(solves, n)).toBe(standardDeviationOf(averageWindow));
        expect(bestMeanOf(solves, n)).toBe(roundAverageResult(solves, mean));
      }
    }
  });
});

describe('singles and spread', () => {
  // '9+2' counts as 11 seconds and ties with the plain 11 before it, so index 1 wins. A list of
  // DNFs has no best index, yet its best single is a DNF and not undefined.
  it('finds the first of equal bests', () => {
    const solves = solvesOf(['DNF', 11, '9+2', 11, 'DNS']);
    expect([bestSingleIndex(solves), bestSingle(solves), worstSingle(solves)]).toEqual([1, 11_000, DNF]);
    expect([bestSingleIndex(solvesOf(['DNF'])), bestSingle(solvesOf(['DNF']))]).toEqual([-1, DNF]);
  });

  // Around the mean of 11 the squares sum to 10, and 10 / 5 is 2. One finite time is too few for a
  // spread, and a mean of 0 allows no percentage.
  it('divides by the count and leaves DNFs out', () => {
    expect(standardDeviationOf(solvesOf([9, 10, 'DNF', 11, 12, 13]))).toBeCloseTo(Math.SQRT2 * 1000, 6);
    expect(standardDeviationOf(solvesOf([9, 'DNF', 'DNF']))).toBeUndefined();
    expect(coefficientOfVariation(solvesOf([9, 'DNF', 11]))).toBeCloseTo(10);
    expect(meanSdCv([0, 0])).toEqual({ mean: 0, sd: 0, cv: undefined });
    expect([12.345, undefined].map(formatPercentOrDash)).toEqual(['12.3%', '—']);
  });
});

describe('texts', () => {
  // Decimals are cut, not rounded: 12,349 gives 12.34. Only fractions of a ms are rounded, so
  // 12,349.5 reads 12.350.
  it.each([
    [12_349, 2, '12.34'],
    [12_349, 3, '12.349'],
    [12_349, 0, '12'],
    [12_349.5, 3, '12.350'],
    [3_723_456, 2, '1:02:03.45'],
    [60_000, 2, '1:00.00'],
    [50, 1, '0.0'],
    [-1, 2, '0.00'],
    [DNF, 2, 'DNF'],
    [undefined, 2, '-'],
  ] as const)('writes %j with %d decimals as %s', (ms, precision, text) =>
    expect(formatSolveTime(ms, precision)).toBe(text),
  );

  it('reads the same in seconds alone, and past a minute too', () => {
    expect([1666, 1669.99, 1670, 65_129].map(formatSeconds)).toEqual(['1.66', '1.67', '1.67', '65.12']);
  });

  // One solved of two is a DNF for having fewer than two cubes, while exactly half, 2 of 4, still
  // counts.
  it.each([
    [mbldSolve(5, 6, 2712.34), '5/6 45:12'],
    [mbldSolve(5, 6, 2712.34, '+2'), '5/6 45:14'],
    [mbldSolve(1, 2, 598), 'DNF (1/2 9:58)'],
    [mbldSolve(2, 4, 598), '2/4 9:58'],
    [mbldSolve(4, 4, 598, 'DNF'), 'DNF (4/4 9:58)'],
    [mbldSolve(4, 4, 598, 'DNS'), 'DNS'],
  ])('writes a multi-blind attempt', (solve, text) => expect(formatSolveResult(solve)).toBe(text));

  it('knows the usual format of an event', () =>
    expect(['333bld', '444bld', '333fm', '333mbld'].map((event) => defaultResultFormat(event).kind)).toEqual([
      'ao5',
      'bo3',
      'mo3',
      'single',
    ]));
});

describe('multi-blind', () => {
  it('ranks by points, then time, then cubes left unsolved', () => {
    // The last three all score 4 points. 4/4 and 5/6 also tie on time, so the one cube left
    // unsolved puts 5/6 last.
    const ranked = [mbldSolve(6, 6, 3000), mbldSolve(4, 4, 1800), mbldSolve(4, 4, 2712), mbldSolve(5, 6, 2712)];
    const invalid = [mbldSolve(1, 2, 100), mbldSolve(9, 9, 100, 'DNF'), mbldSolve(3, 7, 100)];
    // Invalid attempts tie with each other, so only the first four places are compared. Reversing
    // keeps the input from being in order already.
    expect([...invalid, ...ranked].reverse().sort(compareMbldAttempts).slice(0, 4)).toEqual(ranked);
    expect(bestMbldAttempt([...invalid, ...ranked])).toBe(ranked[0]);
    expect(bestMbldAttempt(invalid)).toBeUndefined();
    expect(mbldPoints(mbldSolve(3, 7, 100))).toBe(-1);
    expect(bestSingle([...invalid, mbldSolve(2, 4, 100)], '333mbld')).toBe(100_000);
  });

  // 1 of 2 passes as a typed entry although it would score as a DNF; only its time of 0 is
  // refused.
  it.each([
    [7, 6, 1000, 'solved-exceeds-attempted'],
    [1, 1, 1000, 'attempted'],
    [undefined, 2, 1000, 'solved'],
    [1, 2, 0, 'time'],
  ])('refuses %j of %j in %j ms', (solved, attempted, ms, reason) =>
    expect(validateMbldResult(solved, attempted, ms)).toEqual({ ok: false, reason }),
  );
});
