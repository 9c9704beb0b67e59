/*
 * Sends clock texts through the parser and the writer and compares what comes back, then checks
 * the messages for refused tokens.
 */
import { expect, test } from 'vitest';
import { formatClockMoves, parseClockMoves } from './clock-notation.ts';

// In the second row 7+ is shortened to 5-, 6- becomes 6+, and the back's move goes last.
test.each([
  ['UR1+ DR2- y2 U3+ ALL0+', 'UR1+ DR2- y2 U3+ ALL0+'],
  ['y2 UL7+ y2 UUdd UL+DR5+ UL+UR6- UR DR', 'UL+DR5+ U6+ y2 UL5-'],
  ['y2', ''],
])('"%s" is written "%s"', (text, written) => {
  expect(formatClockMoves(parseClockMoves(text))).toBe(written);
});

test.each([
  ['UL+X1+', 'bad clock token: UL+X1+'],
  ['UR DR1+', 'bad clock token after final pins: DR1+'],
])('"%s" is refused', (text, message) => {
  expect(() => parseClockMoves(text)).toThrow(message);
});
