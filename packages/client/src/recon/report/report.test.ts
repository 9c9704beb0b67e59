/*
 * Runs stored solves through the fact gathering, the analysis job and the row builders, and checks
 * that what comes out still describes the same solve. reportOf does the shared work: it takes the
 * request from reportFactsOf, collects the job's replies and builds the CFOP rows from them. The
 * tests then compare times, turns and labels, or apply the reported moves to a scrambled cube and
 * look at the stage it reaches.
 */
import { expect, test } from 'vitest';
import { faceletCubeFromScramble } from '../../puzzles/cube/facelet-cube.ts';
import { detectSolveStage } from '../../puzzles/cube/solve-stages.ts';
import { invertAlgText } from '../../puzzles/notation/invert-alg-text.ts';
import type { SolveRecord } from '../../records/timer-records.ts';
import { runAnalysisJob } from '../analysis/analysis-job.ts';
import type { AnalysisResults } from '../analysis/analysis-protocol.ts';
import { CaseLookups } from '../analysis/cases/case-lookups.ts';
import { logOf, sampleScramble, sampleSolve } from '../recon-fixtures.ts';
import { computeStageSegments } from '../stages/stage-segments.ts';
import { methodViewOf, reportFactsOf, withMethodLines } from './report-facts.ts';
import { buildCfopStepRows, buildMethodStepRows, totalOf, turnsByRow } from './step-rows.ts';

const { solve } = sampleSolve(sampleScramble(2));

/** As without a server. */
async function reportOf(record: SolveRecord) {
  const input = reportFactsOf(record).request!;
  // The job answers in patches, each with part of the results, so they are merged here before
  // anything is read. An error reply fails the test at once.
  const found: AnalysisResults = {};
  await runAnalysisJob({ id: 1, input }, new CaseLookups(() => Promise.reject(new Error('offline'))), (reply) => {
    if ('error' in reply) expect.fail(reply.error);
    if ('patch' in reply) Object.assign(found, reply.patch);
  });
  const { segs, metrics, slots } = input.text;
  // The last argument is the averages, which no test here needs.
  const rows = buildCfopStepRows(segs, metrics, slots, found.reference, found.slotReference, undefined);
  return { viewed: input.text, recon: found.text!, rows };
}

/**
 * The pattern stops at a line break, so it cuts a label such as "// insp" but keeps the moves on
 * the next line.
 */
const solves = (moves: string) => detectSolveStage(faceletCubeFromScramble(3, moves.replace(/\/\/.*/g, ''))) === 'pll';

test("the table's steps add up to the solve, and their turns solve the cube as it is held", async () => {
  const { viewed, recon, rows } = await reportOf(solve);
  expect(rows.map(({ label }) => label)).toEqual(['Cross', 'F1', 'F2', 'F3', 'F4', 'OLL', 'PLL']);
  // The step times must add up to the stamp of the last move, so no time may be lost between steps
  // or counted twice.
  expect([totalOf(rows, 'stepMs'), totalOf(rows, 'turns')]).toEqual([solve.moves.at(-1)!.ts, recon.turns]);
  expect(rows.map(({ refDelta }) => refDelta).slice(0, 5)).toEqual([0, 0, 0, 0, 0]);
  // The inspection has to stand between scramble and turns, because the turns are written for the
  // cube as it is held after it.
  expect(solves([solve.scramble, recon.inspection, ...turnsByRow(rows, viewed.moves).flat()].join(' '))).toBe(true);
});

test('a scramble that was stored with typographic primes is reported like any other', () => {
  const typed = { ...solve, event: '333ni', scramble: solve.scramble.replaceAll("'", '’') } as const;
  // Makes sure the scramble contains a prime at all; otherwise the comparisons below would prove
  // nothing.
  expect(typed.scramble).not.toBe(solve.scramble);
  expect(reportFactsOf(typed)).toEqual(reportFactsOf({ ...solve, event: '333ni' }));
  expect(computeStageSegments(typed)).toEqual(computeStageSegments({ ...solve, event: '333ni' }));
});

test('told by another method, the text still solves the scramble', async () => {
  const { viewed, recon } = await reportOf(solve);
  const { walk, lines } = methodViewOf('roux', viewed, false)!;
  expect(buildMethodStepRows(walk!, false).map(({ label }) => label)).toEqual(['FB', 'SB', 'CMLL', 'LSE']);
  expect(solves(`${solve.scramble} ${withMethodLines(recon, viewed.viewRotation, lines).text}`)).toBe(true);
});

test.each([
  ['pll', "R U R' U' R' F R2 U' R' U' R U R' F'", 'PLL'],
  ['oll', "R U R' U R U2 R'", 'OLL'],
  ['f2l', "R U R' U' R U R'", 'F4'],
] as const)('a %s drill is all in its own step', async (event, solution, label) => {
  // The scramble is the inverse of the solution, so the logged moves solve it exactly. In the F2L
  // case the one slot worked on is expected as F4, with the other steps skipped.
  const { recon, rows } = await reportOf({
    ...solve,
    event,
    scramble: invertAlgText(solution),
    moves: logOf(solution),
  });
  expect(rows.filter(({ skipped }) => !skipped).map(({ label }) => label)).toEqual([label]);
  expect(recon.lines.map(({ kind, moves }) => [kind, moves.join(' ')])).toEqual([[event, solution]]);
});

test.each<[Partial<SolveRecord>, number | undefined, boolean]>([
  [{ event: '333bld' }, 15_000, true],
  [{ event: '333bld', bld: { memoMs: 9000 } }, undefined, true],
  [{ event: '333ni' }, undefined, true],
  [{ event: '444bld' }, 15_000, false],
])('the memo of %j', (fields, detectedMemoMs, hasLetters) => {
  // The fields come last so that they override the base solve. A stored memo time suppresses
  // detection but not the letters, and the two depend on separate event lists: 333ni has letters
  // only, 444bld a detected time only.
  const facts = reportFactsOf({ ...solve, timeMs: 40_000, moves: logOf('R U', [0, 15_000]), ...fields });
  expect([facts.detectedMemoMs, facts.speffzMemo !== undefined]).toEqual([detectedMemoMs, hasLetters]);
});
