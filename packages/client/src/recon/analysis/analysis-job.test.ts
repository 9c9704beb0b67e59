/*
 * Runs whole analysis jobs on generated solves and checks what they post. Each test turns a solve
 * into an input, hands it to `repliesTo` with a set of case lookups, and reads the replies in two
 * ways: `formsOf` for their order and shape, `resultsOf` for the merged patches. Reference
 * solutions are not compared with fixed texts but applied to a rebuilt cube, whose stage is then
 * detected. The later tests cover grips, notes, partial inputs, a failing step and lookups that
 * recover.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { CubeFace } from '../../base/cube-colors.ts';
import { checkReconCompletion } from '../../puzzles/cube/completion-check.ts';
import { faceletCubeFromScramble } from '../../puzzles/cube/facelet-cube.ts';
import { inverseRotationQuat } from '../../puzzles/cube/quaternions.ts';
import { faceMapForRotation } from '../../puzzles/cube/remap-moves.ts';
import { applyMoveText, detectSolveStage, FACE_ORDER, stageIndex } from '../../puzzles/cube/solve-stages.ts';
import { sampleScramble, sampleSolve } from '../recon-fixtures.ts';
import { encodeGyroTrack } from '../recording/gyro-track.ts';
import { builtInCases, builtInSet, repliesTo } from './analysis-fixtures.ts';
import { analysisInputOf } from './analysis-input.ts';
import type { AnalysisInput, AnalysisReply, AnalysisResults } from './analysis-protocol.ts';
import { CaseLookups } from './cases/case-lookups.ts';
import { ollShortName, pllLabel } from './cases/case-names.ts';
import { pairName, recognizeCfopStage } from './cfop-recognition.ts';

const cases = builtInCases();
const COLORS = { U: 'W', R: 'R', F: 'G', D: 'Y', L: 'O', B: 'B' };
const AUFS = ['', 'U', 'U2', "U'"];
const plain = sampleSolve(sampleScramble(1)).solve;

/**
 * Errors and the closing reply add nothing, so a step that failed shows as a missing key.
 */
const resultsOf = (replies: readonly AnalysisReply[]): AnalysisResults =>
  Object.assign({}, ...replies.map((reply) => ('patch' in reply ? reply.patch : {})));
/**
 * Each reply becomes its key names without the id: a text patch gives "text", and a closing reply
 * with the flag gives "done+lacksCaseNames".
 */
const formsOf = (replies: readonly AnalysisReply[]) =>
  replies.map(({ id: _, ...reply }) => Object.keys('patch' in reply ? reply.patch : reply).join('+')).join(' ');

/** The cube after the recorded move, held as the reconstruction's inspection leaves it. */
function cubeAt({ text: { physical, viewRotation } }: AnalysisInput, endIdx: number) {
  // `endIdx` is inclusive, so -1 takes no move and leaves the scrambled cube.
  const moves = physical.moves.slice(0, endIdx + 1).map(({ m }) => m);
  return faceletCubeFromScramble(3, [physical.scramble, ...moves, viewRotation].join(' '));
}

/**
 * Each reference must work from the position in which the solver began that step.
 */
function expectSearchesToWork(
  input: AnalysisInput,
  { reference, slotReference, text }: AnalysisResults,
  face: CubeFace,
) {
  const [cross, f2l] = reference!.stages;
  const crossEndIdx = input.text.segs.crossEndIdx!;
  const after = (endIdx: number, solution = '') =>
    recognizeCfopStage(applyMoveText(cubeAt(input, endIdx), solution), face);
  // Pairs solved along with the cross are allowed: "cross", "xcross" and "xxcross" all match.
  expect(after(-1, cross!.refSolution).stage).toMatch(/^x*cross$/);
  expect(after(crossEndIdx, f2l!.refSolution).solvedSlots).toHaveLength(4);
  let startIdx = crossEndIdx;
  for (const { key, toIdx, label } of text!.lines.filter(({ kind }) => kind === 'f2l')) {
    const reached = after(startIdx, slotReference!.find(({ slot }) => key === `slot-${slot}`)!.refSolution);
    // The reference may solve more pairs than the solver had after this line, but must not lose
    // one of them.
    expect(reached.solvedPairs).toEqual(expect.arrayContaining([...after(toIdx).solvedPairs]));
    // An F2L label starts with the two colours of its pair, such as "GR", so the reference must
    // have filled the slot of that same pair.
    expect(reached.solvedSlots.map((slot) => pairName(reached.canonicalPattern, slot))).toContain(label!.slice(0, 2));
    // The next slot starts from the solver's own position, not from the one the reference reached.
    startIdx = toIdx;
  }
}

// Without this the silenced `console.warn` of the last test would outlive it.
afterEach(() => vi.restoreAllMocks());

// Seeds count up from 19, one for each face, so the runs with and without a track share a
// scramble.
test.each(FACE_ORDER.flatMap((face, seed) => [true, false].map((gyro) => ({ face, gyro, seed: seed + 19 }))))(
  'a solve with its cross on $face, with a track: $gyro',
  async ({ face, gyro, seed }) => {
    const { solve, steps, oll, pll } = sampleSolve(sampleScramble(seed), { crossFace: face, gyro });
    const input = analysisInputOf(solve)!;
    const replies = await repliesTo(input, cases);
    expect(formsOf(replies)).toBe('text reference slotReference done');
    const results = resultsOf(replies);
    const { text, lines } = results.text!;
    // The written text has to solve the original scramble by itself, with its rotations included.
    const check = await checkReconCompletion({ event: 'fmc', scramble: solve.scramble, solution: text });
    expect(check.status).toBe('solved');
    expect(text.includes('\ny ')).toBe(gyro);

    expect(lines.map(({ toIdx }) => toIdx)).toEqual(steps.map(({ endIdx }) => endIdx));
    expect(lines[0]!.label).toMatch(new RegExp(`^${COLORS[face]} x*cross`));
    expect([`OLL-${ollShortName(oll)}`, 'COLL', 'OLL(CP)']).toContain(lines.at(-2)!.label);
    // `pllLabel` sets edge-only cases apart, but the line does not: "EPLL-U+" is expected as
    // "PLL-U+".
    expect(lines.at(-1)!.label).toBe(pllLabel(pll).replace('EPLL', 'PLL'));

    expectSearchesToWork(input, results, face);
    const { f2lEndIdx, ollEndIdx } = input.text.segs;
    // Places 2 and 3 are OLL and PLL, each begun where the step before it ended.
    for (const [place, startIdx] of [
      [2, f2lEndIdx!],
      [3, ollEndIdx!],
    ] as const) {
      const { step, refSolution } = results.reference!.stages[place]!;
      // A last-layer algorithm may need the top layer turned first, so all four turns are tried
      // and one success is enough.
      const reached = AUFS.map((auf) =>
        detectSolveStage(applyMoveText(cubeAt(input, startIdx), `${auf} ${refSolution}`)),
      );
      // "At least", because an algorithm may happen to solve more than its own step.
      expect(Math.max(...reached.map(stageIndex))).toBeGreaterThanOrEqual(stageIndex(step));
    }
  },
);

// A single sample holds one grip for the whole solve. The cross is still called U, since the
// helper names it by its face in the scramble and not by where the grip takes it.
test.each(["z2 y'", 'x'])('references are told for the grip %s, wherever that leaves the cross', async (grip) => {
  const gyro = encodeGyroTrack([{ tMs: 0, q: inverseRotationQuat(grip) }], 'scramble')!;
  const input = analysisInputOf({ ...plain, gyro })!;
  // Compared as face maps, because different rotation texts can describe the same grip.
  expect(faceMapForRotation(input.text.viewRotation)).toEqual(faceMapForRotation(grip));
  expectSearchesToWork(input, resultsOf(await repliesTo(input, cases)), 'U');
});

test('what can not be compared says why', async () => {
  const input = analysisInputOf(plain)!;
  // Gives four stages and then four slots, with "-" for a row that has no note.
  const notesOf = async (changed: AnalysisInput) => {
    const { reference, slotReference } = resultsOf(await repliesTo(changed, cases));
    return [...reference!.stages, ...slotReference!].map(({ note }) => note ?? '-').join(' ');
  };
  // Only `physical` changes, because the references are computed from it.
  const withScramble = (scramble: string) => ({
    ...input,
    text: { ...input.text, physical: { scramble, moves: plain.moves } },
  });
  // Cut right after the second slot; `endIdx` is inclusive, hence the 1 added.
  const unfinished = analysisInputOf({
    ...plain,
    moves: plain.moves.slice(0, input.text.slots!.slots[1]!.endIdx! + 1),
  })!;
  // `scoreable` is forced, as the job computes no references without it.
  expect(await notesOf({ ...unfinished, scoreable: true })).toBe(
    '- unreached unreached unreached - - unreached unreached',
  );
  // "M M'" cancels out, so the cube is the same, yet the cross, F2L and slot rows refuse the slice
  // turns while OLL and PLL get no note.
  expect(await notesOf(withScramble(`M M' ${plain.scramble}`))).toMatch(
    /^(unsupported-moves ){2}- -( unsupported-moves){4}$/,
  );

  // F R U undoes the scramble exactly, so the cross and everything after it are finished by the
  // same move.
  const moves = [...'FRU'].map((m, place) => ({ m, ts: place * 300 }));
  expect(await notesOf(analysisInputOf({ ...plain, scramble: "U' R' F'", moves })!)).toMatch(
    /^- skipped skipped skipped/,
  );
});

test('a job gives what was asked for, and goes on after a failure', async () => {
  const { text } = analysisInputOf(plain)!;
  const forms = async (input: AnalysisInput) => formsOf(await repliesTo(input, cases));
  expect(await forms(analysisInputOf({ ...plain, penalty: 'DNF' })!)).toBe('text done');
  expect(await forms({ scoreable: true, text: { ...text, slots: undefined } })).toBe('text reference done');
  // The metrics are still present, so the job tries the stage references and throws; the error
  // takes their place and the slots follow.
  const broken = { ...text.metrics!, segments: undefined as never };
  expect(await forms({ scoreable: true, text: { ...text, metrics: broken } })).toBe('text error slotReference done');
});

test('without the server only the names of cases are missing, and the next job asks again', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  let isOnline = false;
  // `isOnline` is read at each load, so the same lookups can fail first and succeed later.
  const flaky = new CaseLookups((puzzle, set) =>
    isOnline ? builtInSet(puzzle, set) : Promise.reject(new Error('offline')),
  );
  const input = analysisInputOf(plain)!;
  const lastLabels = (replies: AnalysisReply[]) =>
    resultsOf(replies)
      .text!.lines.slice(-2)
      .map(({ label }) => label);

  const offline = await repliesTo(input, flaky);
  expect(formsOf(offline)).toBe('text reference slotReference done+lacksCaseNames');
  expect(lastLabels(offline)).toEqual(['OLL', 'PLL']);
  isOnline = true;
  // The failures of the first job are still counted, but a job only reports those added while it
  // ran.
  const online = await repliesTo(input, flaky);
  expect([formsOf(online), ...lastLabels(online)]).toEqual(['text reference slotReference done', 'OLL-P-', 'PLL-Jb']);
});
