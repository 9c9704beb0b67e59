/*
 * Leads one keeper through a list that grows, changes and shrinks, and compares its series with
 * ones built from nothing. The keeper builds on its previous series, so the order of the changes
 * matters.
 */
import { expect, it } from 'vitest';
import { type Result, seededRandom, solvesOf } from '../records/solve-fixtures.ts';
import type { SolveRecord } from '../records/timer-records.ts';
import { rollingColumnSeriesFor } from './rolling-columns.ts';
import { RollingSeriesKeeper } from './rolling-series.ts';

it('says beside each solve the same as a series made from nothing, however the list changes', () => {
  const random = seededRandom(5);
  const result = (): Result => (random() < 0.05 ? 'DNF' : 5 + random() * 10);
  const keeper = new RollingSeriesKeeper();
  const keys = ['mo3', 'ao5', 'ao100'];
  let solves = solvesOf(Array.from({ length: 230 }, result));
  // Each function reads the current list when called. For ao100, the append leaves all 131 windows
  // untouched, the replaced solve at 150 leaves 51, and the removal at 100 leaves one.
  const changes = [
    () => [...solves, ...solvesOf([result()])],
    () => solves.with(150, { ...(solves[150] as SolveRecord), timeMs: 4000 }),
    () => solves.toSpliced(100, 2),
    () => solves.slice(0, 60),
    () => [],
    () => solvesOf([9, 8, 7, 6, 5, 4]),
  ];
  for (const change of changes) {
    for (const [key, series] of keeper.follow(solves, keys)) {
      // Asks for every place, including the early ones where no window ends yet.
      expect(solves.map((_, index) => series.at(index))).toEqual(rollingColumnSeriesFor(solves, key));
    }
    solves = change();
  }
});
