/*
 * Checks which texts count as real calendar days, and the arithmetic on them across a month's end.
 */
import { expect, test } from 'vitest';
import { addDays, clampIsoDate, isIsoDate, weekdayOf } from './iso-dates.ts';

// 1900 divides by 100 but not by 400, so it has no 29 February. Year 50 must not turn into 1950.
test.each([
  ['2024-02-29', true],
  ['2023-02-29', false],
  ['1900-02-29', false],
  ['2026-04-31', false],
  ['0001-01-01', true],
  ['0050-12-31', true],
  ['0000-01-01', false],
  ['2026-13-01', false],
  ['2026-1-1', false],
  ['2026-01-01\n', false],
  [20260101, false],
])('%j is a date: %s', (text, expected) => expect(isIsoDate(text)).toBe(expected));

test('days are counted without a time zone', () => {
  expect(weekdayOf({ year: 2021, month: 2, day: 1 })).toBe(0);
  expect(addDays({ year: 2024, month: 2, day: 28 }, 2)).toEqual({ year: 2024, month: 3, day: 1 });
  expect(clampIsoDate('2020-05-05', '2021-01-01')).toBe('2021-01-01');
});
