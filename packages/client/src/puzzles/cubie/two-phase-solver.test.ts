/*
 * Builds the move and distance tables once, then runs the solver on them: how far each pair of
 * coordinates reaches, exact solution texts, scrambles that must reproduce their state, and how
 * limits end a search. The tests share the tables, which are only read.
 */
import { getPruning } from '@tavrinel/puzzle-math/pruning-search.ts';
import { expect, test } from 'vitest';
import { applyCubieMoves, formatCubieMoves, parseCubieMoves, solvedCubieState } from './cubie-state.ts';
import { scrambleFromState, solveTwoPhase, type TwoPhaseOptions } from './two-phase-solver.ts';
import { buildTwoPhasePruneTables, buildTwoPhaseTables } from './two-phase-tables.ts';

const moves = buildTwoPhaseTables();
const distances = buildTwoPhasePruneTables(moves);
const stateAfter = (text: string) => applyCubieMoves(solvedCubieState(), parseCubieMoves(text));
const solve = (text: string, options?: TwoPhaseOptions) =>
  formatCubieMoves(solveTwoPhase(stateAfter(text), moves, distances, options));
const mixed = "D2 F' L U2 B R' D F2 L' U B2 R D' F U' L2 B' D R2 F U L' B D2 R";

test.each([
  ['twistSlice', 2187 * 495, 9],
  ['flipSlice', 2048 * 495, 9],
  ['cpermSperm', 40320 * 24, 14],
  ['epermSperm', 40320 * 24, 12],
] as const)('all of %s is reached', (name, cells, farthest) => {
  const table = distances[name];
  let largest = 0;
  // A cell the breadth-first walk never reached keeps 15, so it would push the maximum past the
  // expected 9, 12 or 14.
  for (let cell = 0; cell < cells; cell++) largest = Math.max(largest, getPruning(table, cell));
  expect(largest).toBe(farthest);
});

// R takes eight moves because R is tried before R' and already enters the group; the same face may
// not follow, so phase 2 needs seven more, and 8 is within the default target of 20.
test.each([
  ['', ''],
  ['R2', 'R2'],
  ['U D', "U' D'"],
  ['D U', "U' D'"],
  ['R', 'R U2 D2 R2 L2 U2 D2 L2'],
  ['F', 'F U2 D2 F2 B2 U2 D2 B2'],
  ["R U R' U'", "U R U' R U2 D2 R2 L2 U2 D2 L2"],
])('"%s" is solved by "%s"', (scramble, solution) => {
  expect(solve(scramble)).toBe(solution);
});

test.each<TwoPhaseOptions>([{}, { timeoutMs: 0, targetLen: 0 }, { maxTotalLen: 30, targetLen: 30 }])(
  'a scramble leads to its state within its length, with %j',
  (options) => {
    const scramble = scrambleFromState(stateAfter(mixed), moves, distances, options);
    expect(applyCubieMoves(solvedCubieState(), scramble)).toEqual(stateAfter(mixed));
    expect(scramble.length).toBeLessThanOrEqual(options.maxTotalLen ?? 23);
  },
);

test('limits end a search with their own words, unless it has found something', () => {
  expect(() => solve('R', { phase1MaxDepth: 0 })).toThrow('Kociemba: no solution found within depth bound');
  const hurried = { hardTimeout: true, timeoutMs: 0 };
  // The clock is read once every 1024 positions, so the search must run that long before it can
  // time out.
  expect(() => solve(mixed, { ...hurried, maxTotalLen: 12 })).toThrow('Kociemba: timed out after 0ms');
  // One move misses the target of 0, so the search goes on until the deadline check in finish ends
  // it and R2 is kept.
  expect(solve('R2', { ...hurried, targetLen: 0 })).toBe('R2');
});
