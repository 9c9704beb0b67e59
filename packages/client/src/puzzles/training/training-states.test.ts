/*
 * Covers the way from a drawn position to a training scramble: which candidates are refused, when
 * the generator is given up, where an attempt counts as finished, and how Roux states follow from
 * their draws. The short algorithms below are chosen by what they leave undone on the last layer,
 * so that each refusal has its own cause.
 */
import { expect, test, vi } from 'vitest';
import { applyCubieMoves, parseCubieMoves, solvedCubieState } from '../cubie/cubie-state.ts';
import { scrambleToFacelets } from './packed-cubie.ts';
import { generateRouxCubieState, generateRouxTrainingCandidate } from './roux-states.ts';
import { generateTimerTrainingStateScramble, type TrainingStateEvent } from './training-states.ts';
import { isTrainingTargetReached } from './training-targets.ts';

const sune = "R U R' U R U2 R'";
const niklas = "R U' L' U R' U' L";
const cornersOnly = "R B' R F2 R' B R F2 R2";
const edgesOnly = "M' U M U2 M' U M";
const flipping = "F R U R' U' F'";

// For "cll", cornersOnly is refused because the top is already one colour, and edgesOnly because
// the corners are already solved. The accepted text comes back untrimmed, as the spaces in the
// "f2l" row show.
test.each<[TrainingStateEvent, string[]]>([
  ['f2l', ['U', sune, " R U R' "]],
  ['cll', [cornersOnly, edgesOnly, sune]],
  ['ollcp', [cornersOnly, sune]],
  ['eocp', [niklas, flipping]],
  ['zbls', [sune, flipping]],
  ['lse', [' ', "R R'", 'M2']],
])('%s takes only the last of %j', (event, candidates) => {
  expect(generateTimerTrainingStateScramble(event, (_, attempt) => candidates[attempt]!)).toBe(candidates.at(-1));
});

// Blank text uses up an attempt and the loop goes on to its limit of 64, but unreadable text
// throws at once.
test.each([
  [' ', 64, 'Training generator could not produce an unfinished case: ell'],
  ['R ?', 1, 'Invalid training scramble: ell'],
])('a generator of "%s" is asked %i times', (text, times, message) => {
  const generator = vi.fn(() => text);
  expect(() => generateTimerTrainingStateScramble('ell', generator)).toThrow(message);
  expect(generator).toHaveBeenCalledTimes(times);
});

// A last turn of U does not spoil "eocp"; niklas fails it by corner order, edgesOnly by flipped
// edges. After z2 the turned D layer is on top, where "f2l" asks nothing. "pll" has no target, so
// even a solved cube gives false.
test.each([
  ['eocp', `${sune} U`, '', true],
  ['eocp', niklas, '', false],
  ['eocp', edgesOnly, '', false],
  ['cmll', 'D F2 B2 D F2 B2', '', false],
  ['f2l', 'D', '', false],
  ['f2l', 'D', 'z2', true],
  ['pll', '', '', false],
])('the target of %s after "%s", turned by "%s": %s', (event, scramble, rotation, isReached) => {
  expect(isTrainingTargetReached(event, scrambleToFacelets(scramble)!, rotation)).toBe(isReached);
});

test('a Roux state follows from its draws, and its scramble leads to it', () => {
  const drawing = () => {
    // Three draws order the corners, three twist them, five order the edges and five flip them.
    // The twists 1, 2, 1 force a last 2, making the sum 6. The edges come out unmoved, which is
    // even against the odd corner cycle, so the first two are swapped.
    const draws = [0, 0, 0, 0.4, 0.7, 0.4, 0.99, 0.99, 0.99, 0.99, 0.99, 0.5, 0, 0, 0, 0];
    return () => draws.shift()!;
  };
  const state = generateRouxCubieState(true, drawing());
  expect(state).toEqual({
    cp: [1, 2, 3, 0, 4, 5, 6, 7],
    co: [1, 2, 1, 2, 0, 0, 0, 0],
    ep: [1, 0, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11],
    eo: [1, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0],
  });
  const scramble = generateRouxTrainingCandidate('roux-l10p', drawing());
  expect(applyCubieMoves(solvedCubieState(), parseCubieMoves(scramble))).toEqual(state);
});
