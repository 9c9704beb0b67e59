/*
 * Asks `dispatchScramble` for training and trainer events and checks what their scrambles do to a
 * cube. The first test turns each scramble into facelets and holds these against stage masks; the
 * second fixes the random source and compares exact text.
 */
import { expect, test } from 'vitest';
import type { TimerEventId } from '../../catalogue/timer-events.ts';
import { scrambleToFacelets } from '../../puzzles/training/packed-cubie.ts';
import { isStageSolved, type MaskedStage } from '../../puzzles/training/stage-masks.ts';
import { dispatchScramble } from './scramble-dispatch.ts';

test.each<[TimerEventId, MaskedStage, MaskedStage]>([
  ['f2l', 'cross', 'f2l'],
  ['zbls', 'cross', 'eoll'],
  ['ll', 'f2l', 'oll'],
  ['cll', 'f2l', 'cll'],
  ['ell', 'cll', 'solved'],
  ['eocp', 'f2l', 'eoll'],
  ['ollcp', 'f2l', 'oll'],
  ['2gll', 'eoll', 'solved'],
  ['zzll', 'eoll', 'solved'],
  ['lse', 'cmll', 'solved'],
  ['l10p', 'sb', 'solved'],
])('scrambles of %s leave %s done and %s to do', async (event, done, open) => {
  // The draws are random, and a single one could pass by luck.
  for (let round = 0; round < 8; round++) {
    const result = await dispatchScramble({ event });
    if (!result.ok) throw new Error(result.code);
    const facelets = scrambleToFacelets(result.scramble)!;
    // Both stages are compared as one pair, with the scramble as message, so a failure names the
    // scramble that caused it.
    expect([isStageSolved(done, facelets), isStageSolved(open, facelets)], result.scramble).toEqual([true, false]);
  }
});

test('a trainer keeps to its subset and names the case, also on other colours', async () => {
  const result = await dispatchScramble(
    { event: 'oll', trainerCaseIds: ['OLL 45'], cnMode: 'dual' },
    { random: () => 0.5 },
  );
  // The expected scramble is the solution inverted, F U R U' R' F', with U and D and also R and L
  // exchanged, as after a half turn about the front axis.
  expect(result).toMatchObject({
    scramble: "F D L D' L' F'",
    metadata: { caseId: 'OLL 45', solutionAlg: "F R U R' U' F'" },
  });
});
