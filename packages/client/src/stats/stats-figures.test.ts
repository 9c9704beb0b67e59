/*
 * Checks the row of singles and the extra figures by their final texts, dashes included.
 */
import { expect, test } from 'vitest';
import { mbldSolve, solvesOf } from '../records/solve-fixtures.ts';
import { extraFigures, figureRows } from './stats-figures.ts';
import { historyLabels } from './stats-words.ts';

test.each([
  [[], '333', '-', '-'],
  [solvesOf([10, '11+2']), '333', '13.00', '10.00'],
  [[mbldSolve(1, 2, 60)], '333mbld', 'DNF (1/2 1:00)', '—'],
  [[mbldSolve(3, 3, 600), mbldSolve(2, 2, 60)], '333mbld', '2/2 1:00', '3/3 10:00'],
])('the row of singles (%#)', (solves, event, current, best) => {
  expect(figureRows(solves, event, [])).toEqual([{ rowKey: 'single', current, best }]);
});

test('only an average that lacks one solve tells what it can still become', () => {
  const last = (results: number[]) =>
    extraFigures(solvesOf(results), '333', ['mo3', 'ao5'], historyLabels('en')).at(-1);
  // Without the 16, 10, 11 and 12 average 11; without the 10, 11, 12 and 16 average 13. Two solves
  // lack one for `mo3`, but that is a mean, so no such line follows.
  expect(last([10, 11, 12, 16])).toEqual(['BPA/WPA(5)', '11.00 / 13.00']);
  expect(last([10, 11])).toEqual(['best bo3', '-']);
});
