/*
 * Checks that a mark key turned into a slot id and parsed back comes out the same, and that keys
 * no slot can have are refused with a TypeError.
 */
import { expect, test } from 'vitest';
import { parseCompetitionSlotId } from '../competition-slots.ts';
import { markKeyToWcaSlot, wcaSlotToMarkKey } from './scramble-marks.ts';

const key = { ci: 'Open2020', e: '333', r: 'f', g: 'A', x: 1, n: 2 };

// An empty group has to survive the way through the id as well.
test.each([key, { ...key, g: '', x: 0 }])('%j names a slot that has it for its key', (key) => {
  expect(wcaSlotToMarkKey(parseCompetitionSlotId(markKeyToWcaSlot(key))!)).toEqual(key);
});

test.each([{ x: 2 }, { n: 0 }, { ci: 'a/b' }])('a key with %j names none', (fault) => {
  expect(() => markKeyToWcaSlot({ ...key, ...fault })).toThrow(new TypeError('Invalid WCA scramble mark key'));
});
