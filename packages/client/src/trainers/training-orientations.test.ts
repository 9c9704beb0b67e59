/*
 * Checks which cube rotations remain as training candidates after a scramble.
 */
import { expect, test } from 'vitest';
import { scrambleToFacelets } from '../puzzles/training/packed-cubie.ts';
import { colorNeutralTrainingCandidates } from './training-orientations.ts';

const upright = ['', 'y', 'y2', "y'"];
const overturned = ['z2', 'z2 y', 'z2 y2', "z2 y'"];

// "R U R'" leaves the bottom cross whole, so only the upright holds pass for F2L; "R D R'" does
// the same for the overturned ones. A single "R" breaks both, and then the full list comes back.
test.each([
  ['f2l', "R U R'", '', 'dual', upright],
  ['f2l', "R D R'", '', 'dual', overturned],
  ['f2l', 'R', '', 'dual', [...upright, ...overturned]],
  ['oll', "R U R'", '', 'dual', [...upright, ...overturned]],
  ['cmll', "R U R' U R U2 R' M2 U M2", '', 'single', ['', 'y2']],
  ['cross', 'R', 'z2', 'single', overturned],
  ['lse', 'M', 'z2', 'six', ['z2']],
  ['f2l', 'R', 'x', 'none', ['x']],
] as const)('%s after %s, from "%s" at level %s', (event, scramble, base, level, rotations) => {
  expect(colorNeutralTrainingCandidates(event, scrambleToFacelets(scramble), base, level)).toEqual(rotations);
});
