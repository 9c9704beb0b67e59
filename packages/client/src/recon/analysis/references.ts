/**
 * What each step of a solve could have been, from where the solver stood when it began.
 * The scramble and the moves must be told with the cross on D.
 */
import { lazyEach } from '@tavrinel/puzzle-math/lazy.ts';
import { faceletCubeFromScramble } from '../../puzzles/cube/facelet-cube.ts';
import { type FaceletToken, faceletTokenForMove } from '../../puzzles/steps/facelet-moves.ts';
import { type StepSolveResult, solveStepTable } from '../../puzzles/steps/solve-steps.ts';
import { STEP_METHODS, type StepStageDef } from '../../puzzles/steps/step-methods.ts';
import type { MoveRecord } from '../../records/timer-records.ts';
import type { SlotOrder } from '../steps/f2l-slots.ts';
import { CFOP_STEPS, type CfopStepMetrics } from '../steps/step-timing.ts';
import type {
  ReferenceComparison,
  ReferenceRow,
  ReferenceStage,
  SlotReference,
  StageKind,
} from './analysis-results.ts';
import { type LastLayerStep, recognizeCase, referenceLibraryAlg } from './library-algs.ts';

/** The cross, then a stage for each pair. */
const CFOP = STEP_METHODS.find(({ id }) => id === 'cfop')!.def;
/**
 * One bit a slot, so a set of slots is a sum: FR and BL are 9. The values have to agree with the
 * goals in the CFOP stages, where stageOfSlots looks them up.
 */
const SLOT_BITS = Object.freeze({ FR: 1, FL: 2, BR: 4, BL: 8 });
const KINDS = Object.freeze({ cross: 'optimal', f2l: 'step-optimal', oll: 'library-alg', pll: 'library-alg' } as const);
/**
 * Has both counts, so a skipped step still enters the totals, with nothing on either side.
 */
const SKIPPED: ReferenceRow = Object.freeze({ refTurns: 0, userTurns: 0, delta: 0, note: 'skipped' });

/** The stage whose one goal is just these slots. */
const stageOfSlots = lazyEach((bits: number): StepStageDef => {
  // Finds the stage that has this set among its goals, then drops its other goals. For 5, FR and
  // BR, the search may no longer finish with a different set of slots. A set that no stage knows
  // would fail here.
  const stage = CFOP.find(({ step }) => [...step.values()].includes(bits))!;
  return { ...stage, step: new Map([...stage.step].filter(([, goal]) => goal === bits)) };
});

/**
 * An index of -1 gives the scramble alone. A blank scramble would give one empty word, which is
 * why both callers return early on it.
 */
const wordsUpTo = (scramble: string, moves: readonly MoveRecord[], endIdx: number): string[] => [
  ...scramble.trim().split(/\s+/),
  ...moves.slice(0, endIdx + 1).map(({ m }) => m),
];

/**
 * Stage 0 is the cross, and 1 to 4 are the pairs.
 */
const solveCfopSteps = (first: number, count: number) => (tokens: readonly FaceletToken[]) =>
  solveStepTable(tokens, CFOP, first, count);

/** The searches follow turns of single faces only. */
function searchedFrom(
  words: readonly string[],
  solve: (tokens: readonly FaceletToken[]) => StepSolveResult,
): ReferenceRow {
  // A word without a facelet token drops out here, and the shorter list shows it. Searching on
  // without that word would start from the wrong cube.
  const tokens = words.flatMap((word) => faceletTokenForMove(word) ?? []);
  if (tokens.length < words.length) return { note: 'unsupported-moves' };
  const { stages, totalMoves } = solve(tokens);
  // One failed stage voids the whole row, since the total would lack its turns.
  if (stages.some(({ failed }) => failed)) return { note: 'no-reference' };
  const turns = stages.flatMap(({ moves }) => moves.map((token) => token.trim()));
  return { refTurns: totalMoves, refSolution: turns.join(' ') };
}

function lookedUpFrom(words: readonly string[], step: LastLayerStep): ReferenceRow {
  const cube = faceletCubeFromScramble(3, words.join(' '));
  const found = referenceLibraryAlg(cube, step);
  // Tells a case that is known but has no algorithm from one that is not recognized.
  if (!found) return { note: recognizeCase(cube, step) ? 'no-reference' : 'unrecognized' };
  return found.case === 'skip'
    ? { refTurns: 0, note: 'skipped' }
    : { refTurns: found.turns, refSolution: found.solution };
}

/**
 * The difference is positive when the solver took more turns: 9 against 7 gives 2. A row with a
 * note keeps its counts but has no difference.
 */
function comparedWith(userTurns: number | undefined, row: ReferenceRow): ReferenceRow {
  const isComparable = userTurns !== undefined && row.refTurns !== undefined && !row.note;
  return { ...row, userTurns, delta: isComparable ? userTurns - row.refTurns : undefined };
}

export function computeStageReferences(
  scramble: string,
  moves: readonly MoveRecord[],
  { steps, segments }: CfopStepMetrics,
): ReferenceComparison | undefined {
  if (moves.length === 0 || !scramble.trim()) return undefined;
  // The last move before each step begins; -1 puts the cross right after the scramble.
  const startsAfter = { cross: -1, f2l: segments.crossEndIdx, oll: segments.f2lEndIdx, pll: segments.ollEndIdx };

  function rowOf(step: StageKind): ReferenceRow {
    const [made, startIdx] = [steps.find((known) => known.step === step), startsAfter[step]];
    // The last two steps count their execution turns, the others all their turns.
    const userTurns = step === 'oll' || step === 'pll' ? made?.execTurns : made?.turns;
    // Must come before the test for unreached steps, so that a skipped step keeps its zeros
    // whatever else is known of it.
    if (made?.skipped) return SKIPPED;
    // The loose comparison catches null and undefined but lets through -1 and 0, which are real
    // starts.
    if (made?.turns === undefined || startIdx == null) return comparedWith(userTurns, { note: 'unreached' });
    const words = wordsUpTo(scramble, moves, startIdx);
    if (step === 'oll' || step === 'pll') return comparedWith(userTurns, lookedUpFrom(words, step));
    // The four pairs are solved as one row here; computeSlotReferences takes them one by one.
    return comparedWith(userTurns, searchedFrom(words, step === 'cross' ? solveCfopSteps(0, 1) : solveCfopSteps(1, 4)));
  }

  const stages = CFOP_STEPS.map((step): ReferenceStage => {
    const row = rowOf(step);
    return { step, kind: row.note ? undefined : KINDS[step], ...row };
  });
  // Both sums run over the same steps. If the cross took 8 against 6 and nothing else has a
  // reference, the totals are 8 and 6, whatever the solver turned afterwards.
  const counted = stages.filter(({ refTurns, userTurns }) => refTurns !== undefined && userTurns !== undefined);
  const sumOf = (turns: 'refTurns' | 'userTurns') => counted.reduce((sum, stage) => sum + stage[turns]!, 0);
  const [refTurns, userTurns] = [sumOf('refTurns'), sumOf('userTurns')];
  return { stages, refTurns, userTurns, delta: counted.length > 0 ? userTurns - refTurns : undefined };
}

/** Each pair in the solver's order, keeping the pairs that were in by then. */
export function computeSlotReferences(
  scramble: string,
  moves: readonly MoveRecord[],
  { slots, segments: { crossEndIdx } }: SlotOrder,
): SlotReference[] | undefined {
  if (moves.length === 0 || !scramble.trim() || crossEndIdx == null) return undefined;
  // Pairs that came free are in from the start, wherever they stand in the list, so each search
  // has to keep them too.
  let solvedBits = slots.reduce((bits, { slot, free }) => (free ? bits | SLOT_BITS[slot] : bits), 0);
  let startIdx = crossEndIdx;
  // The callback carries `solvedBits` and `startIdx` from one pair to the next, so the slots must
  // come in the order they were solved.
  return slots.map(({ slot, free, endIdx, turns }) => {
    if (free) return { slot, ...SKIPPED };
    // Returns before the bit is set, so an unfinished pair is no part of a later goal.
    if (endIdx === undefined) return { slot, ...comparedWith(turns, { note: 'unreached' }) };
    // With BL free the bits begin at 8; FR makes them 9, and FL after it 11.
    solvedBits |= SLOT_BITS[slot];
    const words = wordsUpTo(scramble, moves, startIdx);
    const row = searchedFrom(words, (tokens) => solveStepTable(tokens, [stageOfSlots(solvedBits)]));
    // Moved on only after the search, which starts where the previous pair ended.
    startIdx = endIdx;
    return { slot, ...comparedWith(turns, row) };
  });
}
