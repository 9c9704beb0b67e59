/*
 * Checks the column of day headings and solves by reading it line by line. A heading counts the
 * solves shown under it, while a solve keeps its number from the unfiltered list.
 */
import { expect, it } from 'vitest';
import { solvesOf } from '../records/solve-fixtures.ts';
import { groupSolvesByDay } from '../stats/local-calendar.ts';
import { HistoryLines } from './history-lines.ts';

it.each([
  { days: [1, 1, 2, 4, 4], shown: [5, 4, 3, 1], texts: ['2026-01-04 2', 5, 4, '2026-01-02 1', 3, '2026-01-01 1', 1] },
  // A clock that was set back: the day is one again when what parted it is filtered out.
  { days: [1, 2, 1, 3], shown: [3, 1], texts: ['2026-01-01 2', 3, 1] },
  { days: [1, 2], shown: [], texts: [] },
])('puts each day above its solves and numbers them as in the whole list: $shown', ({ days, shown, texts }) => {
  const solves = solvesOf(days).map((solve, index) => ({ ...solve, ts: new Date(2026, 0, days[index], 12).getTime() }));
  // Solve numbers start at 1 and array places at 0. The very objects of the list are passed, since
  // HistoryLines matches them by identity.
  const lines = new HistoryLines(
    shown.map((number) => solves[number - 1]!),
    groupSolvesByDay(solves),
  );
  const drawn = Array.from({ length: lines.count }, (_, line) => lines.at(line));
  expect(drawn.map((line) => (line.kind === 'day' ? `${line.day} ${line.count}` : line.index + 1))).toEqual(texts);
});
