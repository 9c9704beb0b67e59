import { expect, it } from 'vitest';
import { seededRandom } from '../solve-fixtures.ts';
import { slidingAverages } from './sliding-averages.ts';
import { trimCount, trimmedAverage } from './solve-results.ts';

it.each([
  ['fractions', (share: number) => 5000 + share * 20_000],
  ['few values', (share: number) => 9000.1 + Math.floor(share * 4) * 700],
])('very long windows are those of the plain definition: %s', (_kind, timeOf) => {
  const random = seededRandom(5);
  const size = 3200;
  // Every twentieth is a DNF, as many as are dropped: one more in a window makes it a DNF.
  const isDnf = (index: number) => index % 20 === 0 || index === 90;
  const times = Float64Array.from({ length: 3500 }, (_, index) => (isDnf(index) ? Infinity : timeOf(random())));
  const averages = [...slidingAverages(times, size, trimCount(size))];
  expect(averages).toEqual(averages.map((_, start) => trimmedAverage(times.subarray(start, start + size))));
  expect([averages.length, averages.findIndex(Number.isFinite)]).toEqual([301, 91]);
});
