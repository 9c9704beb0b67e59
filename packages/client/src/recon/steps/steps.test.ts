/*
 * Checks the step analyses on short solves whose indices and times can be worked out by hand.
 * Where the cube has to end solved, the scramble is the inverse of the written solution; elsewhere
 * it is given directly. Logs without times are spaced 100 ms apart, and the expected times rely on
 * that.
 */
import { expect, test } from 'vitest';
import { invertAlgText } from '../../puzzles/notation/invert-alg-text.ts';
import { solveSteps } from '../../puzzles/steps/solve-steps.ts';
import type { ReconText } from '../analysis/analysis-results.ts';
import { groupFaceTurns } from '../net-turns.ts';
import { logOf, sampleScramble } from '../recon-fixtures.ts';
import { computeBldMemo } from './bld-memo.ts';
import { mergeEditedReconText } from './edited-recon.ts';
import { computeF2lSlotOrder } from './f2l-slots.ts';
import { buildMethodStageLines, splitByMethodStages } from './method-stages.ts';
import { computeCfopStepMetrics, detectMemoEnd, stepTurnTokens } from './step-timing.ts';
import { findWastedMoveSpans } from './wasted-moves.ts';

/** The scramble that the moves solve, and their log. */
const solveOf = (solution: string, times?: number[]) => [invertAlgText(solution), logOf(solution, times)] as const;

// The first two layers end at 300. U2 at 400 is still looking and R at 500 starts the execution,
// so recognition is 200 and execution 1100 - 500 = 600. U2 counts among the 8 turns but not among
// the 7.
test('turning the top is still recognition, and a skipped step costs nothing', () => {
  const { steps, putDownMs } = computeCfopStepMetrics(...solveOf("F2 R U' R' U2 R U R' U R U2 R'"), 1500)!;
  expect(steps.slice(2)).toEqual([
    {
      step: 'oll',
      skipped: false,
      recognitionMs: 200,
      executionMs: 600,
      stepMs: 800,
      cumulativeMs: 1100,
      turns: 8,
      execTurns: 7,
    },
    { step: 'pll', skipped: true, stepMs: 0, cumulativeMs: 1100, turns: 0, execTurns: 0 },
  ]);
  expect(putDownMs).toBe(400);
  // The only move ends the cross. With no move before it, the step is timed from that move itself:
  // 0 ms, but 1 turn.
  const unfinished = computeCfopStepMetrics("R U R' F2", logOf('F2', [700]), 900)!;
  expect(unfinished.steps.slice(0, 2)).toMatchObject([
    { stepMs: 0, turns: 1 },
    { step: 'f2l', skipped: false },
  ]);
  expect([unfinished.steps[1]!.stepMs, unfinished.putDownMs]).toEqual([undefined, undefined]);
});

test('a net turn shows once, where it begins', () => {
  const moves = logOf("R R y U U' F F");
  const tokens = (first: number, last: number) => stepTurnTokens(moves, groupFaceTurns(moves), first, last).join(' ');
  // R2 stands at index 0 and F2 at 5, so a range from 1 misses the first and index 6 alone shows
  // nothing.
  expect([tokens(-1, 99), tokens(1, 5), tokens(6, 6)]).toEqual(["R2 y U U' F2", "y U U' F2", '']);
});

// Undoing from the middle outwards widens one span: U' U gives 3 to 4, then 2 to 5, up to 0 to 7.
// An unknown token leaves the cube as it was, which makes it a span of one move.
test.each([
  ["F R R'", [[1, 2, 200]]],
  ["R U R' U' U R U' R'", [[0, 7, 700]]],
  [
    "R R' R F F'",
    [
      [0, 2, 200],
      [3, 4, 200],
    ],
  ],
  ['R ? U', [[1, 1, 100]]],
  ["R U R' U'", []],
])('wasted in %s', (text, expected) => {
  const { spans } = findWastedMoveSpans('D', logOf(text))!;
  expect(spans.map(({ fromIdx, toIdx, ms }) => [fromIdx, toIdx, ms])).toEqual(expected);
});

// Moves 4 to 6 take the FR pair out and 7 to 9 put it back. Only a rest of 1000 ms reaches the 900
// that make this a new insertion.
test.each([
  [500, 3],
  [1000, 9],
])('a pair made twice, with %i ms of rest after, ends at move %i', (restMs, endIdx) => {
  const solution = "F2 R U R' R U' R' R U R' L' U' L U";
  const times = solution.split(' ').map((_, index) => index * 100 + (index > 9 ? restMs - 100 : 0));
  const { slots } = computeF2lSlotOrder(...solveOf(solution, times), 9000)!;
  expect(slots.map(({ slot, free, endIdx }) => [slot, free || endIdx])).toEqual([
    ['BR', true],
    ['BL', true],
    ['FR', endIdx],
    ['FL', 12],
  ]);
});

// The left block of this ZZ solve stands one move before it is turned into its place.
test.each([
  ['roux', [0, 0]],
  ['zz', [0, -1, 1]],
] as const)("the step solver's %s stages are found again", (method, shifts) => {
  const scramble = sampleScramble(2);
  const solved = solveSteps(scramble, method).stages.map(({ moves }) => moves.map((move) => move.trim()));
  const moves = logOf(solved.flat().join(' '));
  const lines = buildMethodStageLines(method, splitByMethodStages(method, scramble, moves), moves, false);
  // A move that one line lacks goes to the next, so the differences sum to 0. Their number also
  // fixes how many lines there are.
  expect(lines.map((line, stage) => line.moves.length - solved[stage]!.length)).toEqual(shifts);
  expect(lines.flatMap((line) => line.moves)).toEqual(solved.flat());
});

test('a stage that comes with the one before is skipped and has no line', () => {
  const [scramble, moves] = solveOf('R');
  const walk = splitByMethodStages('zz', scramble, moves)!;
  expect(walk.stages.map(({ skipped }) => skipped)).toEqual([false, true, true, true]);
  expect(buildMethodStageLines('zz', walk, moves, true)).toMatchObject([{ key: 'eoline', kind: 'cross' }]);
});

// First, the gap of 40 s beats that of 12 s. Then the longest gap starts at 72 s, past 60 per cent
// of the total. Last, 9 s is too short.
test.each([
  [[0, 40_000, 52_000], 40_000],
  [Array.from({ length: 9 }, (_, index) => index * 9000).concat(84_000), undefined],
  [[0, 9000], undefined],
])('the memo of moves at %j ends at %s', (times, endMs) => {
  expect(
    detectMemoEnd(
      times.map((ts) => ({ m: 'R', ts })),
      100_000,
    ),
  ).toBe(endMs);
});

test('corrections replace moves and labels line for line, or nothing at all', () => {
  const line = { key: 'cross', moves: ['R'], label: 'W cross', stepMs: 5, wasteGroups: [0] };
  const computed = { inspection: 'z2', lines: [line], text: 'R' } as unknown as ReconText;
  expect(mergeEditedReconText(computed, ['y2 // INSP', ' ', " r  U' "])).toEqual({
    inspection: 'y2',
    lines: [{ key: 'cross', moves: ['r', "U'"], stepMs: 5 }],
    text: "y2 // INSP\nr  U'",
  });
  // In turn: no lines, a label that is no inspection, a line break within the inspection, a line
  // without moves, and too many lines.
  for (const stored of [[], ['y2 // turn', 'R'], ['y\nx // insp', 'R'], ['// cross'], ['R', 'U', 'F']])
    expect(mergeEditedReconText(computed, stored)).toBe(computed);
});

// Only the named fields are compared. One quarter turn is an odd permutation and four are an even
// one, hence the parity. R Rw Uw turns the same layers as R L B, apart from turning the whole
// cube.
test.each([
  ['? 3Rw', { cornerPairs: '', edgePairs: '', twistedCorners: [], flippedEdges: [], parity: false }],
  ['R', { cornerPairs: 'KW Q', edgePairs: 'BJ VT B', parity: true }],
  ["R U R' U'", { cornerPairs: 'KA BE', edgePairs: 'BJ AB', parity: false }],
  ['U', { cornerPairs: 'BA D', edgePairs: 'BA D', parity: true }],
  ["L D' D2 R2", { twistedCorners: ['G'] }],
  ['F D R B U', { flippedEdges: ['M', 'P'] }],
  ['R Rw Uw', computeBldMemo('R L B')],
])('the memo of %s', (scramble, memo) => {
  expect(computeBldMemo(scramble)).toMatchObject(memo);
});
