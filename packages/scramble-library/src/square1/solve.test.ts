/*
 * Solves random scrambles, appends each solution and expects an empty one for the whole; a few
 * fixed scrambles go through `selfCheck`.
 */
import { expect, test } from 'vitest';
import { createContext } from '../context.ts';
import { registerSquare1Moves } from './moves.ts';
import { selfCheck, solveScramble } from './solve.ts';

test('a scramble is solved wherever its last turn ends, so that nothing is left to solve', () => {
  const context = createContext();
  registerSquare1Moves(context);
  context.random.setSeed(0, 'solve');
  for (let i = 0; i < 144; i++) {
    // The 144 rounds end in each pair of turns from 0 to 11 once, including those that leave a
    // corner across a cut.
    const scramble = `${context.scrMgr.scramble('sq1t', 1 + (i % 13))} (${i % 12},${Math.floor(i / 12)})`;
    expect(solveScramble(scramble + solveScramble(scramble)), scramble).toBe('');
  }
});

test.each(['', '/', '(1,0)/(-1,2)/(2,0)'])('%j passes the check of its written solution', (scramble) => {
  expect(selfCheck(scramble)).toBe(true);
});
