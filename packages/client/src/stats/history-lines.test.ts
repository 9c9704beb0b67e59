/*
 * Checks the lines of a filtered history: the day headings, the solves below them and the numbers
 * they carry.
 */
import { expect, it } from 'vitest';
import { HistoryLines } from './history-lines.ts';
import { solvesOf } from './solve-fixtures.ts';

it('puts each day above its solves and numbers them as in the whole list', () => {
  const noon = (day: number) => new Date(2026, 0, day, 12).getTime();
  const solves = solvesOf([9, 10, 11, 12, 13]).map((solve, index) => ({ ...solve, ts: noon([1, 1, 2, 4, 4][index]!) }));
  const [first, , third, fourth, fifth] = solves as [(typeof solves)[0], ...typeof solves];
  // The second solve is filtered out. The numbers therefore run 5, 4, 3, 1, while the heading of 1
  // January counts only the one solve still shown.
  const lines = new HistoryLines([fifth!, fourth!, third!, first], solves);
  const texts = Array.from({ length: lines.count }, (_, line) => {
    const shown = lines.at(line);
    return shown.kind === 'day' ? `${shown.day} ${shown.count}` : shown.index + 1;
  });
  expect(texts).toEqual(['2026-01-04 2', 5, 4, '2026-01-02 1', 3, '2026-01-01 1', 1]);
  expect(texts.map((_, line) => lines.isDay(line))).toEqual(texts.map((text) => typeof text === 'string'));
  expect(new HistoryLines([], solves).count).toBe(0);
});
