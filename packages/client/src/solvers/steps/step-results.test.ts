/*
 * Checks how a solution is cut into played moves and how the shortest ones are picked.
 */
import { expect, test } from 'vitest';
import type { StepSolveResult } from '../../puzzles/steps/solve-steps.ts';
import { bestResults, playedMoves, WHOLE_SOLVE } from './step-results.ts';

/**
 * Each letter is one move: 'RU' and 'F' make two stages and a total of 3.
 */
const solved = (...stages: string[]): StepSolveResult => ({
  stages: stages.map((moves) => ({ head: moves, moves: [...moves] })),
  totalMoves: stages.join('').length,
});

test('a stage is played from where the earlier ones left the cube', () => {
  const result = solved('RU', '', 'F', 'D');
  expect(playedMoves(result, 2)).toEqual({ before: ['R', 'U'], moves: ['F'] });
  expect(playedMoves(result, WHOLE_SOLVE)).toEqual({ before: [], moves: [...'RUFD'] });
});

test('ties are all best, and a solution that broke off never is', () => {
  // Its total of 0 would beat all the others if failed stages were not ruled out first.
  const broken: StepSolveResult = { stages: [{ head: 'Cross', moves: [], failed: true }], totalMoves: 0 };
  const tied = [solved('RU'), solved('F', 'D')];
  expect(bestResults([broken, solved('RUF'), ...tied])).toEqual(tied);
  expect(bestResults([broken])).toEqual([]);
});
