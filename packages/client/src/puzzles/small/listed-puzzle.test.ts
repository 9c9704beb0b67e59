/*
 * Checks both listed puzzles side by side: their distance counts, the form of their scrambles, the
 * reading of moves and the errors. Fixed random sources make the draws repeatable.
 */
import { expect, test } from 'vitest';
import {
  GEAR_DISTANCE_COUNTS,
  gearDistance,
  gearStates,
  generateGearBySteps,
  generateGearTimerScramble,
} from './gear-solver.ts';
import {
  generateIvyBySteps,
  generateIvyTimerScramble,
  IVY_DISTANCE_COUNTS,
  ivyDistance,
  ivyStates,
} from './ivy-solver.ts';

test('the gear cube and the ivy cube have the known number of states at each distance', () => {
  expect([gearStates().counts, ivyStates().counts]).toEqual([GEAR_DISTANCE_COUNTS, IVY_DISTANCE_COUNTS]);
});

// Gear states are numbered nearest first, so shares 0, 0.5 and 0.9999 land at distances 0, 4 and
// 6. Ivy numbers do not follow distance, so only its minimum of 2 is tested.
test.each([
  ['gear', generateGearTimerScramble, gearDistance, 4, [0, 4, 6]],
  ['ivy', generateIvyTimerScramble, ivyDistance, 6, undefined],
])('a %s scramble is long enough and never turns an axis twice in a row', (_, generate, distanceOf, least, steps) => {
  const scrambles = [0, 0.5, 0.9999].map((share) => generate(() => share));
  for (const scramble of scrambles) {
    expect(scramble.split(' ').length).toBeGreaterThanOrEqual(least);
    // A face letter stands for an axis, so the same letter in neighbouring moves would be a
    // repeat.
    expect(scramble).not.toMatch(/([A-Z])\S* \1/);
  }
  if (steps) expect(scrambles.map(distanceOf)).toEqual(steps);
  else expect(Math.min(...scrambles.map(distanceOf))).toBeGreaterThanOrEqual(2);
});

test('solved is never the empty text, and ivy letters may be small', () => {
  expect([generateGearBySteps(0, 0, () => 0), generateIvyBySteps(0, 0, () => 0)]).toEqual(["U' U", "R R'"]);
  expect([gearDistance('U6 U6'), ivyDistance("r b'")]).toEqual([0, 2]);
});

// Six steps undo themselves, so U6 has no primed twin. The ivy error quotes the token as typed,
// although it is looked up in capitals.
test.each([
  ["bad: U6'", () => gearDistance("U6'")],
  ['bad: u', () => ivyDistance('R u')],
  ['gear-solver: difficulty range must be within 0..6', () => generateGearBySteps(0, 7, Math.random)],
  ['ivy-solver: difficulty bounds must be integers', () => generateIvyBySteps(2.5, 3, Math.random)],
  ['gear-solver: rng must return a number in [0,1)', () => generateGearTimerScramble(() => 1)],
  ['ivy-solver: rng must return a number in [0,1)', () => generateIvyTimerScramble(() => Number.NaN)],
])('fails with %s', (message, run) => {
  expect(run).toThrow(message);
});
