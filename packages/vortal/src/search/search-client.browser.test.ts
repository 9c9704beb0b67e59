/*
 * Two requests go out at once through the client to a live worker, and the scramble that comes
 * back is then solved there and checked on the pattern.
 */
import { expect, it } from 'vitest';
import { experimental3x3x3KPuzzle } from '../puzzles/cube3x3x3.ts';
import { experimentalSolve3x3x3IgnoringCenters, randomScrambleForEvent } from './search-client.ts';

it('scrambles and solves in a worker, and hands its errors on', async () => {
  // Plain objects inherit the name `constructor`, so a careless lookup would find an event.
  // Catching turns the failure into a value that `Promise.all` can return.
  const [scramble, failure] = await Promise.all([
    randomScrambleForEvent('333'),
    randomScrambleForEvent('constructor').catch((error) => error),
  ]);
  expect(failure).toMatchObject({ message: 'unsupported event: constructor' });

  const scrambled = experimental3x3x3KPuzzle.defaultPattern().applyAlg(scramble);
  expect(scrambled.experimentalIsSolved({ ignorePuzzleOrientation: true })).toBe(false);
  const solution = await experimentalSolve3x3x3IgnoringCenters(scrambled);
  expect(scrambled.applyAlg(solution).experimentalIsSolved({ ignoreCenterOrientation: true })).toBe(true);
  // The rotation moves centres out of their places, which `patternToFaceletString` refuses.
  await expect(experimentalSolve3x3x3IgnoringCenters(scrambled.applyAlg('x'))).rejects.toThrow(
    'non-oriented puzzles are not supported',
  );
});
