/*
 * Checks the conversions by round trips and small literals; times are read and written in local
 * time, so the results don't depend on the time zone.
 */
import { expect, test } from 'vitest';
import { idxArray, obj2str, str2obj, str2time, time2str, valuedArray } from './library-values.ts';

test.each([
  [' 2021-1-2 3:4:5 ', '2021-01-02 03:04:05'],
  ['2021-02-30 00:00:00', '2021-03-02 00:00:00'],
  ['2021-01-02T03:04:05', 'N/A'],
])('"%s" is the time %s', (text, written) => {
  expect(time2str(str2time(text))).toBe(written);
});

test('texts stay texts, other values travel as JSON', () => {
  expect([obj2str('a'), obj2str([1, 2]), str2obj('[1,2]'), str2obj(7)]).toEqual(['a', '[1,2]', [1, 2], 7]);
});

test('lists are filled with a value or by index, and read by column', () => {
  // The inner call gets a number, not a function, so row 2 is [4, 4].
  const rows = valuedArray(3, (i) => valuedArray(2, i * i));
  expect(idxArray(rows, 1)).toEqual([0, 1, 4]);
});
