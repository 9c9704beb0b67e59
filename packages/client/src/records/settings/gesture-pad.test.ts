/*
 * Drags go in as plain numbers and come out as directions, gesture decisions and enabled actions,
 * so no pointer events are needed.
 */
import { expect, test } from 'vitest';
import { gestureDirection, gesturePadStates, gesturePastThreshold, gestureThresholdsFor } from './gesture-pad.ts';

// The row with Math.PI / 8 lies on the border between 0 and 1: 0.5 + 8.5 = 9, and 9 % 8 = 1.
test.each([
  [50, 0, 0],
  [100 * Math.cos(Math.PI / 8), -100 * Math.sin(Math.PI / 8), 1],
  [0, -50, 2],
  [-50, 0, 4],
  [-50, -0, 4],
  [0, 50, 6],
  [40, 40, 7],
  [30, 30, -1],
  [Number.NaN, 90, -1],
])('a drag by %d, %d points to %d', (dx, dy, direction) => {
  expect(gestureDirection(dx, dy, 44)).toBe(direction);
});

// A mouse must exceed its 10 px slop, while 90 px already suffices for a pen.
test.each([
  ['touch', 20, 150, true],
  ['touch', 20, 250, false],
  ['pen', 90, 2000, true],
  ['mouse', 11, 9000, true],
  ['mouse', 10, 1, false],
])('%s, %d px after %d ms: %s', (pointer, distance, elapsed, isGesture) => {
  expect(gesturePastThreshold(distance, elapsed, gestureThresholdsFor(pointer))).toBe(isGesture);
});

test('without solves and scrambles to go back to, two actions are left', () => {
  const states = gesturePadStates({ hasLastSolve: false, hasPreviousScramble: false });
  expect(states.filter(({ enabled }) => enabled).map(({ id }) => id)).toEqual(['next-scramble', 'copy-scramble']);
});
