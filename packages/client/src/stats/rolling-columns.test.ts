/*
 * Checks the rolling columns in two ways: against short lists whose averages can be worked out by
 * hand, and against themselves on long random lists. In the second, the series made in one pass
 * must agree with the value of each shorter list taken alone.
 */
import { describe, expect, it } from 'vitest';
import { type Result, seededRandom, solvesOf } from '../records/solve-fixtures.ts';
import {
  bestRollingColumnValue,
  rollingColumnSeries,
  rollingColumnSeriesFor,
  rollingColumnValue,
} from './rolling-columns.ts';

describe('rolling columns', () => {
  it('marks each value that was a personal best at its time', () => {
    // Writes a series as one line: a dash where no window ends yet, an exclamation mark after a
    // personal best.
    const texts = (key: string, results: Result[]) =>
      rollingColumnSeriesFor(solvesOf(results), key)
        .map(({ value, isPb }) => `${value ?? '-'}${isPb ? '!' : ''}`)
        .join(' ');
    // The second window, 9 11 8 12 7, drops 7 and 12; 28 / 3 = 9.333 s is rounded to 9330.
    expect(texts('ao5', [10, 9, 11, 8, 12, 7, 13])).toBe('- - - - 10000! 9330! 10330');
    expect(texts('mo3', [10, 9, 11, 8, 12, 7, 13])).toBe('- - 10000! 9330! 10330 9000! 10670');
    // A DNF mean is endless and so never below the starting best; the second 9000 only equals the
    // best and gets no mark.
    expect(texts('mo3', ['DNF', 9, 9, 9, 9, 8])).toBe('- - Infinity 9000! 9000 8670!');
    // Two solves would fill a window of two, so the dash shows that the key itself is refused.
    expect(texts('ao2', [10, 9])).toBe('- -');
    expect(texts('ao12', [10, 9])).toBe('- -');
  });

  it('shows beside each solve what was shown when it was the last', () => {
    const random = seededRandom(11);
    const results = Array.from({ length: 700 }, () => (random() < 0.03 ? 'DNF' : 5 + random() * 10));
    // Times 61 puts many averages past ten minutes, where rounding differs by event. The third
    // list has a 333 solve at every 90th place, so windows of 100 or more always mix events while
    // short ones may not.
    const lists = [
      solvesOf(results),
      solvesOf(results, '333fm').map((solve) => ({ ...solve, timeMs: solve.timeMs * 61 })),
      solvesOf(results).map(
        (solve, index) => ({ ...solve, timeMs: solve.timeMs * 61, event: index % 90 ? '333fm' : '333' }) as const,
      ),
    ];
    for (const solves of lists) {
      for (const [key, series] of rollingColumnSeries(solves, ['mo3', 'ao5', 'ao100', 'ao600'])) {
        const values = solves.map((_, index) => rollingColumnValue(solves.slice(0, index + 1), key));
        expect(series.map(({ value }) => value)).toEqual(values);
        // Each mark is lower than the one before, so the last one holds the best value.
        expect(bestRollingColumnValue(solves, key)).toBe(series.findLast(({ isPb }) => isPb)?.value);
      }
    }
  });
});
