/*
 * Checks the size format on both sides of 1024 bytes, and the order and sum of a table list.
 */
import { expect, test } from 'vitest';
import { formatTableBytes, SOLVER_TABLES_BY_NEED, tableList } from './catalogue.ts';

test('sizes are written in the unit that suits them', () => {
  expect([1023, 1024, 139_408, 1_048_576].map(formatTableBytes)).toEqual(['1023 B', '1 KB', '136 KB', '1.0 MB']);
});

test('a list of tables has the largest first, and their total', () => {
  // Spread first, since reverse works in place.
  const { rows, total } = tableList([...SOLVER_TABLES_BY_NEED.variant].reverse());
  expect([rows[0]!.name, total]).toEqual(['pt_cross_C4E0', 69_468_288]);
});
