/*
 * Checks sessionRows with sessions listed out of time order and one left empty.
 */
import { expect, test } from 'vitest';
import { solvesOf } from '../../records/solve-fixtures.ts';
import { sessionRows } from './session-rows.ts';

test('the averages of all sessions are those of the latest solves, wherever they are', () => {
  const solves = solvesOf([30, 30, 10, 11, 12, 13, 14]);
  const lists = { late: solves.slice(4), none: [], early: solves.slice(0, 4) };
  const data = Object.entries(lists).map(([id, list]) => ({
    session: { id, name: id, createdTs: 0 },
    byEvent: { '333': list },
  }));
  const { rows, all } = sessionRows(data, '333');
  expect(rows.map(({ session, cells }) => `${session.id} ${cells.best}`)).toEqual(['late 12.00', 'early 10.00']);
  // The latest five are 10 to 14; without the ends, 11, 12 and 13 average 12.00. Joined unsorted,
  // the last five would be 14, 30, 30, 10, 11 and give 18.33.
  expect(all).toMatchObject({ count: 7, best: '10.00', ao5: '12.00' });
});
