/*
 * Checks how solves are cut into stages by inverting a known solution into its scramble and
 * replaying that solution as the log, so the right cuts are known beforehand. Generated solves
 * cover the six cross faces, and short hand-written ones cover skips, cancelled turns and
 * scrambles that leave stages complete. The later tests take on the helpers around the cut:
 * choosing the cross face, turning a solve to cross down, sorting events by stage and averaging
 * stage times.
 */
import { describe, expect, test } from 'vitest';
import { CROSS_TO_D_ROTATION, FACE_ORDER } from '../../puzzles/cube/solve-stages.ts';
import { invertAlgText } from '../../puzzles/notation/invert-alg-text.ts';
import { rewriteRotationFree } from '../../puzzles/notation/rotation-free.ts';
import { OLL_CASES, PLL_CASES } from '../../puzzles/training/oll-pll-cases.ts';
import { validateStageSegments } from '../../records/solve-checks.ts';
import { solvesOf } from '../../records/solve-fixtures.ts';
import type { StageSegments } from '../../records/timer-records.ts';
import { logOf, sampleScramble, sampleSolve } from '../recon-fixtures.ts';
import { computeF2lSlotOrder } from '../steps/f2l-slots.ts';
import { crossIndexByFace, normalizeReconToCrossFace } from './cross-face.ts';
import { bucketByBoundaries, stageBoundaryTimes } from './stage-buckets.ts';
import { pickCrossFace } from './stage-follower.ts';
import { analyzeCfopStages, averageStageTimes, computeStageSegments } from './stage-segments.ts';

/**
 * With `timeMs` at 0 the solve ends at the timestamp of its last move, since the later of the two
 * is taken.
 */
const analyse = (solution: string, timeMs = 0) => analyzeCfopStages(invertAlgText(solution), logOf(solution), timeMs)!;

describe.each(FACE_ORDER)('with the cross on %s', (crossFace) => {
  test.each([1, 2, 3])("the step solver's solve %i is cut where its steps end", (number) => {
    const { solve, steps, grip, oll, pll } = sampleSolve(sampleScramble(number * 1000 + crossFace.charCodeAt(0)), {
      crossFace,
    });
    const { scramble, moves, timeMs } = solve;
    // Seven steps: the cross, four pairs, OLL and PLL, so index 4 is the last pair and the end of
    // F2L.
    const ends = steps.map(({ endIdx }) => endIdx);
    const segments = computeStageSegments(solve)!;
    expect(segments).toMatchObject({
      ...{ crossEndIdx: ends[0], f2lEndIdx: ends[4], ollEndIdx: ends[5], solvedEndIdx: ends[6] },
      ...{ crossSide: `${crossFace}-cross`, pllCase: `PLL ${pll}`, solvedMs: timeMs },
    });
    expect(segments.ollCase?.split(' (')[0]).toBe(oll === 'skip' ? 'OLL skip' : oll);
    expect(validateStageSegments(segments)).toEqual(segments);
    // A slot without an end of its own is counted as done with the cross.
    const pairEnds = computeF2lSlotOrder(scramble, moves, timeMs)!.slots.map(({ endIdx }) => endIdx ?? ends[0]);
    expect(pairEnds).toEqual(ends.slice(1, 5));

    const down = normalizeReconToCrossFace(scramble, moves);
    expect(down).toMatchObject({ crossFace, rotation: grip, changed: crossFace !== 'D' });
    // Turning the solve may change only the name of the cross side; cuts, times, counts and cases
    // must survive it.
    expect(analyzeCfopStages(down.scramble, down.moves, timeMs)).toEqual({ ...segments, crossSide: 'D-cross' });
  });
});

test('every case is named after the algorithm that solves it, slices and wide turns being sensed as face turns', () => {
  // The z2 puts the cross on U, and F2 leaves it to the first move to complete the cross and F2L,
  // so the case is read after index 0.
  const sensed = (alg: string) => analyse(rewriteRotationFree(`z2 F2 ${alg}`)!);
  for (const { id, name, solutionAlg } of OLL_CASES) expect(sensed(solutionAlg).ollCase).toBe(`${id} (${name})`);
  for (const { id, solutionAlg } of PLL_CASES) expect(sensed(`U ${solutionAlg}`).pllCase).toBe(`PLL ${id}`);
});

// In the slips row L L' cancels and U U is one turn, which with R U R' makes 4 for F2L. In the
// last row R' is move 7 and moves are 100 ms apart, hence 700 after a cross at 0.
test.each<[string, string, Partial<StageSegments>]>([
  ['a Sune is no Antisune', "F2 R U R' U R U2 R'", { ollCase: 'OLL 27 (Sune)', pllCase: 'PLL skip', pllMs: 0 }],
  ['skips', "F2 R U R' U", { ollCase: 'OLL skip', ollMs: 0, ollHtm: 0, pllCase: 'PLL skip', pllHtm: 1 }],
  ['slips count for nothing, two quarters for one', "F2 L L' U U R U R' U'", { crossHtm: 1, f2lHtm: 4 }],
  ['a turn taken back across an end counts in neither stage', "F2 R U R' R U R' U R U2 R'", { f2lHtm: 2, ollHtm: 6 }],
  ['rotations and slices are no face turns', "F2 y y' M M' R U R' U", { crossEndIdx: 0, f2lHtm: 3, f2lMs: 700 }],
])('%s', (_, solution, expected) => {
  expect(analyse(solution)).toMatchObject(expected);
});

// Stages complete from the scramble end at -1, which is stored as null while their time and turn
// count are 0. An OLL that was never needed has a null case, not a skip.
test.each<[string, string, Partial<StageSegments>]>([
  ['a last layer skipped whole', "F2 L U L' U2 R U R'", { crossEndIdx: 0, f2lEndIdx: 7, ollCase: 'OLL skip' }],
  ['a pair to practise', "R U R' U' R U R'", { crossMs: 0, crossHtm: 0, crossEndIdx: null, f2lHtm: 7 }],
  ['an OLL to practise', "R U R' U R U2 R'", { f2lMs: 0, ollHtm: 7, ollCase: 'OLL 27 (Sune)' }],
  ['a PLL to practise', "R U R' U' R' F R2 U' R' U' R U R' F'", { ollCase: null, pllCase: 'PLL T', pllHtm: 14 }],
  ['a PLL of corners', "U R B' R F2 R' B R F2 R2", { ollCase: null, pllCase: 'PLL Ab', pllHtm: 10 }],
])('%s keeps its cross face', (_, solution, expected) => {
  for (const face of FACE_ORDER) {
    // The leading rotation carries the same solution to another face: for U, z2 makes L D L' of R
    // U R'.
    const sensed = rewriteRotationFree(`${CROSS_TO_D_ROTATION[face]} ${solution}`)!;
    const solve = { event: '333' as const, scramble: invertAlgText(sensed), moves: logOf(sensed), timeMs: 2000 };
    const segments = computeStageSegments(solve)!;
    expect(segments).toMatchObject({ ...expected, crossSide: `${face}-cross` });
    expect(validateStageSegments(segments)).toEqual(segments);
  }
});

test.each(['Rw Uw2', "Fw'", "x y'", 'r'])(
  'a scramble that ends in %s is cut as the same one in face turns',
  (ending) => {
    const { solve, steps } = sampleSolve(`${sampleScramble(1)} ${ending}`);
    const segments = computeStageSegments(solve);
    expect(segments).toMatchObject({ crossEndIdx: steps[0]!.endIdx, solvedEndIdx: steps[6]!.endIdx });
    // Only the scramble is rewritten here; the moves stay the same, so both must start from the
    // same sensed cube.
    expect(computeStageSegments({ ...solve, scramble: rewriteRotationFree(solve.scramble)! })).toEqual(segments);
  },
);

test('what was never reached is empty, and other puzzles are not analysed', () => {
  const solve = { event: '333' as const, scramble: sampleScramble(1), moves: logOf('R U ?'), timeMs: 900 };
  // The unknown move must not throw, as that would give undefined instead of segments full of
  // nulls.
  expect(new Set(Object.values(computeStageSegments(solve)!))).toEqual(new Set([null]));
  expect(computeStageSegments({ ...solve, event: 'pyra' })).toBeUndefined();
  expect(computeStageSegments({ ...solve, moves: [] })).toBeUndefined();
});

test('the first two layers decide the face, then the cross, then D', () => {
  // Rows are given in `FACE_ORDER`, U first and then D. In the first pick D wins with F2L at 9
  // although U had its cross at 1, because U has no F2L.
  const pick = (...rows: [number?, number?][]) =>
    pickCrossFace(rows.map(([crossIdx, f2lIdx], place) => ({ face: FACE_ORDER[place]!, crossIdx, f2lIdx })));
  expect([pick([1], [5, 9]), pick([2, 9], [3, 9]), pick([3, 9], [3, 9]), pick([], [])]).toEqual([
    'D',
    'U',
    'D',
    undefined,
  ]);
  // A wide turn can't be renamed for another grip, so the other faces are dropped and D alone
  // keeps a cross.
  const withWideTurn = crossIndexByFace("R r'", logOf("r R'")).filter(({ crossIdx }) => crossIdx !== undefined);
  expect(withWideTurn.map(({ face }) => face)).toEqual(['D']);
});

// A preferred y leaves the white cross up, so z2 replaces it unless the grip was measured. A
// measured empty rotation is kept too and leaves the moves as they were.
test.each([
  [{}, 'z2', "L'"],
  [{ preferredRotation: 'x2' }, 'x2', "R'"],
  [{ preferredRotation: 'y' }, 'z2', "L'"],
  [{ preferredRotation: 'y', measuredGrip: true }, 'y', "F'"],
  [{ preferredRotation: '', measuredGrip: true }, '', "R'"],
])('a white cross with the grip %j is turned by "%s"', (grip, rotation, fourthMove) => {
  const solution = "F2 R D R' D";
  const turned = normalizeReconToCrossFace(invertAlgText(solution), logOf(solution), grip);
  expect([turned.crossFace, turned.rotation, turned.moves[3]!.m]).toEqual(['U', rotation, fourthMove]);
});

test('events fall into the stage in which they happened', () => {
  // The boundaries come out as 100, 100, 200 and infinity: the missing end repeats the one before
  // it, so its bucket stays empty, and 101 goes to the third.
  const boundaries = stageBoundaryTimes([1, null, 2, null], logOf('R U F D'));
  const buckets = bucketByBoundaries([{ tMs: 100 }, { tMs: 101 }, { tMs: 999 }], boundaries);
  expect(buckets.map((events) => events.map(({ tMs }) => tMs))).toEqual([[100], [], [101], [999]]);
});

test('stage averages take the latest finished solves', () => {
  // Reversed, so that the latest solves are found by timestamp and not by their place in the list.
  const solves = solvesOf([9, 9, 9, 'DNF'])
    .map((solve, index) => ({ ...solve, stageSegments: { crossMs: 1000 * index, f2lMs: null } as StageSegments }))
    .reverse();
  // The DNF is dropped before the cut, leaving 1000 and 2000. Stages without times average to
  // undefined, which `toEqual` ignores.
  expect(averageStageTimes(solves, 2)).toEqual({ crossMs: 1500, sampleSize: 2 });
  expect(averageStageTimes(solves, 0)).toEqual({ crossMs: 1000, sampleSize: 3 });
});
