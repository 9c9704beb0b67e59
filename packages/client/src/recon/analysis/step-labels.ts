/** Says what a line of a reconstruction achieved, from the cube before and after it. */

import type { CubeFace } from '../../base/cube-colors.ts';
import type { FaceletCube } from '../../puzzles/cube/facelet-cube.ts';
import { applyMoveText } from '../../puzzles/cube/solve-stages.ts';
import { CUBIE_MOVE_NAMES } from '../../puzzles/cubie/cubie-state.ts';
import type { SlotId } from '../steps/f2l-slots.ts';
import type { CaseLookups } from './cases/case-lookups.ts';
import { isEpll, ollShortName, pllLabel, zbllLabel } from './cases/case-names.ts';
import {
  areTopEdgesOriented,
  type CfopRecognition,
  isReached,
  pairName,
  recognizeCfopStage,
  SLOTS,
} from './cfop-recognition.ts';

type StepKind =
  { kind: 'inspection' | 'pscross' | 'cross' | 'xcross' | 'xxcross' | 'xxxcross' | 'oll' | 'pll' } | PairStep;

interface PairStep {
  kind: 'pair';
  slots: readonly SlotId[];
  /** Of the first of them, from 1. */
  ordinalIndex: number;
  /**
   * The line ended with F2L done and the top edges oriented. It is never set together with
   * `ollSkip`, which needs a later stage.
   */
  eoDone: boolean;
  ollSkip: boolean;
}

export interface LabelledLine {
  /** The colour of the solve's cross. */
  readonly crossFace: CubeFace;
  readonly prevPattern: FaceletCube;
  readonly currPattern: FaceletCube;
  readonly lineMovesText: string;
  /**
   * Only whether it is blank matters: rotations count as inspection just when no moves came
   * before.
   */
  readonly prevMovesText: string;
  readonly moveCount: number;
  /** A line that finishes no step is searched for one that it all but finishes. */
  readonly explicit: boolean;
}

function newSlots(before: CfopRecognition, after: CfopRecognition): SlotId[] {
  // The two lists run in parallel, so an index in one finds its partner in the other. What is
  // compared is the pair, so one that was already in is not new even if its slot has another name
  // now.
  return after.solvedSlots.filter((_, index) => !before.solvedPairs.includes(after.solvedPairs[index]!));
}

function classifyStepKind(
  before: CfopRecognition,
  after: CfopRecognition,
  tokens: readonly string[],
  hasEarlierMoves: boolean,
): StepKind | undefined {
  const [from, to] = [before.stage, after.stage];
  // Tested first, because rotations alone change no stage and would otherwise get no kind. An
  // empty line is not an inspection.
  if (!hasEarlierMoves && tokens.length > 0 && tokens.every((token) => /^[xyz][2']?$/.test(token))) {
    return { kind: 'inspection' };
  }
  // Short of a real cross only a pscross counts, and only when there was nothing before it.
  if (!isReached(to)) return to === 'pscross' && from === 'none' ? { kind: to } : undefined;
  const slots = newSlots(before, after);
  if (slots.length === 0) {
    if (to === 'oll') return from === 'oll' || from === 'solved' ? undefined : { kind: to };
    // From OLL to solved is a PLL. From anywhere earlier it is an OLL that left no PLL, and
    // ollTexts adds the skip.
    if (to === 'solved') return from === 'solved' ? undefined : { kind: from === 'oll' ? 'pll' : 'oll' };
    return to === 'cross' && from !== 'cross' ? { kind: to } : undefined;
  }
  // Pairs that come in with the cross belong to its name, as in xxcross, and are not told as pairs
  // of their own.
  if (from === 'none') return to === 'xcross' || to === 'xxcross' || to === 'xxxcross' ? { kind: to } : undefined;
  const eoDone = to === 'f2l' && areTopEdgesOriented(after.canonicalPattern);
  // The ordinal counts on from the pairs already in: with two before, this one is the third.
  return { kind: 'pair', slots, ordinalIndex: before.solvedSlots.length + 1, eoDone, ollSkip: to === 'oll' };
}

const pairNames = (slots: readonly SlotId[], seen: CfopRecognition): string[] =>
  slots.map((slot) => pairName(seen.canonicalPattern, slot));

function crossText(stage: string, seen: CfopRecognition): string {
  const pairs = pairNames(seen.solvedSlots, seen).join('+');
  // With pairs it reads like "W xxxcross (RB+OB+GR)"; without them the parentheses go too.
  return `${seen.crossColor.letter} ${stage}${pairs && ` (${pairs})`}`;
}

/** What `read` finds one turn ahead, or failing that two; each text once. */
function lookAhead(cube: FaceletCube, crossFace: CubeFace, read: (seen: CfopRecognition) => string[]): string[] {
  // The second round turns each cube of the first once more, so the work grows with the square of
  // the number of moves. It is reached only if one turn finds nothing, and so a nearer result is
  // never mixed with a farther one.
  let cubes = [cube];
  for (let depth = 1; depth <= 2; depth++) {
    cubes = cubes.flatMap((state) => CUBIE_MOVE_NAMES.map((move) => applyMoveText(state, move)));
    // Different turns often lead to the same text, and the set keeps it once.
    const found = new Set(cubes.flatMap((state) => read(recognizeCfopStage(state, crossFace))));
    if (found.size > 0) return [...found];
  }
  return [];
}

/** The crosses, with their pairs, that are a turn or two away. */
const crossesAhead = (cube: FaceletCube, crossFace: CubeFace): string[] =>
  lookAhead(cube, crossFace, (seen) => {
    // F2L reached straight from here is a cross with all four pairs. The pattern below also turns
    // away pscross, which is no finished cross.
    const stage = seen.stage === 'f2l' ? 'xxxxcross' : seen.stage;
    return /^x*cross$/.test(stage) ? [crossText(stage, seen)] : [];
  });

/** The last turn of a step was merged with the first of the next. */
function cancelledInto(before: CfopRecognition, cube: FaceletCube): string[] {
  // What to look for depends on where the line began: a cross if there was none, otherwise the
  // next pair. With every slot filled there is nothing to look for.
  if (!isReached(before.stage)) return crossesAhead(cube, before.crossFaceHome);
  if (before.solvedSlots.length === SLOTS.length) return [];
  const pairs = lookAhead(cube, before.crossFaceHome, (seen) =>
    before.solvedPairs.every((pair) => seen.solvedPairs.includes(pair)) ? pairNames(newSlots(before, seen), seen) : [],
  );
  // The number is added only when a single pair is in question; with several candidates just their
  // names are offered.
  return pairs.length === 1 ? [...pairs, `F2L${before.solvedSlots.length + 1}`] : pairs;
}

function pairTexts({ slots, ordinalIndex, eoDone, ollSkip }: PairStep, names: readonly string[]): string[] {
  // More than two pairs in one line get no comment.
  if (slots.length > 2) return [];
  const suffix = ollSkip ? '/OLL Skip' : eoDone ? '/ZBLS' : '';
  // Two pairs after the first give "F2L2+F2L3". The suffix follows once, after both.
  const ordinals = slots.map((_, index) => `F2L${ordinalIndex + index}`);
  return [names.join('+') + suffix, ordinals.join('+') + suffix];
}

async function ollTexts(before: CfopRecognition, after: CfopRecognition, cases: CaseLookups): Promise<string[]> {
  const [from, to] = [before.canonicalPattern, after.canonicalPattern];
  const [isSolved, wereEdgesOriented] = [after.stage === 'solved', areTopEdgesOriented(from)];
  // The OLL is read from the cube before the line, the PLL from the cube after it. A ZBLL is
  // looked up only if the line solved the cube from oriented edges.
  const [ollCase, pllCase, zbllCase] = await Promise.all([
    cases.ollCaseName(from),
    isSolved ? undefined : cases.pllCaseName(to),
    isSolved && wereEdgesOriented ? cases.zbllCaseName(from) : undefined,
  ]);
  const oll = ollCase ? `OLL-${ollShortName(ollCase)}` : 'OLL';
  const zbll = zbllCase && zbllLabel(zbllCase);
  // The ZBLL comes first as the closer name; the OLL with its skip fits as well.
  if (isSolved) return [...(zbll ? [zbll] : []), `${oll}/PLL Skip`];
  // If only edges are left to permute, the line placed the corners too. That is a COLL if the
  // edges were oriented before, otherwise an OLL(CP), and the plain OLL comes second.
  return pllCase && isEpll(pllCase) ? [wereEdgesOriented ? 'COLL' : 'OLL(CP)', oll] : [oll];
}

/** The comments that fit the line, the best first; each begins with "// ". */
export async function buildStepLabels(line: LabelledLine, cases: CaseLookups): Promise<string[]> {
  const before = recognizeCfopStage(line.prevPattern, line.crossFace);
  const after = recognizeCfopStage(line.currPattern, line.crossFace);
  const step = classifyStepKind(
    before,
    after,
    line.lineMovesText.match(/\S+/g) ?? [],
    line.prevMovesText.trim() !== '',
  );
  const once = (texts: readonly string[]) => texts.map((text) => `// ${text}`);
  // Each text is followed at once by its counted form, so three moves give "GO", "GO (3)", "F2L4",
  // "F2L4 (3)".
  const alsoCounted = (texts: readonly string[]) =>
    once(texts.flatMap((text) => [text, `${text} (${line.moveCount})`]));

  switch (step?.kind) {
    case undefined:
      // The search ahead is costly, so it runs only for a line that asks for it.
      return line.explicit ? once(cancelledInto(before, line.currPattern).map((text) => `${text} cancel into`)) : [];
    case 'inspection':
      return once(['insp']);
    case 'pair':
      // The names are read from the cube after the line, where the new pairs are in their slots.
      return alsoCounted(pairTexts(step, pairNames(step.slots, after)));
    case 'oll':
      return once(await ollTexts(before, after, cases));
    case 'pll': {
      // Afterwards the cube is solved, so the case can only be read from the cube before.
      const name = await cases.pllCaseName(before.canonicalPattern);
      return once([name ? pllLabel(name) : 'PLL']);
    }
    default:
      return alsoCounted([crossText(step!.kind, after)]);
  }
}
