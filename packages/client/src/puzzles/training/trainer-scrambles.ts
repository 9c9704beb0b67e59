/**
 * Scrambles of the algorithm sets: a case is drawn, and its algorithm undone.
 *
 * Seeded scrambles rely on the draws: one value a case, even from a list of one, and OLL before PLL.
 */
import { invertAlgText } from '../notation/invert-alg-text.ts';
import { CMLL_CASES, COLL_CASES, EG1_CASES, EG2_CASES } from './corner-cases.ts';
import { OLL_CASE_IDS, OLL_CASES, PLL_CASE_IDS, PLL_DRAW_ORDER } from './oll-pll-cases.ts';
import type { SingleCaseTrainerEvent, TrainerCase, TrainerCaseEvent } from './trainer-case.ts';

type Cases = readonly TrainerCase[];

export interface TrainerScrambleOptions {
  /** The cases to draw from; all of them when it names none of the set. */
  caseIds?: readonly string[] | undefined;
  random?: (() => number) | undefined;
}

export interface TrainerScrambleResult {
  event: TrainerCaseEvent;
  scramble: string;
  caseId: string;
  solutionAlg: string;
}

/** ZBLL is larger than the other sets together, so it is fetched only by those who train it. */
export const TRAINER_CASES_BY_EVENT: Readonly<Record<SingleCaseTrainerEvent, () => Cases | Promise<Cases>>> =
  Object.freeze({
    oll: () => OLL_CASES,
    pll: () => PLL_DRAW_ORDER,
    coll: () => COLL_CASES,
    cmll: () => CMLL_CASES,
    zbll: async () => (await import('./zbll-cases.ts')).ZBLL_CASES,
    eg1: () => EG1_CASES,
    eg2: () => EG2_CASES,
  });

export function clampedRandomIndex(count: number, random: () => number): number {
  const value = random();
  return Number.isFinite(value) && value > 0 ? Math.min(count - 1, Math.floor(value * count)) : 0;
}

function filterCasesBySubset(cases: Cases, subset: readonly string[] = []): Cases {
  const chosen = cases.filter(({ id }) => subset.includes(id));
  return chosen.length > 0 ? chosen : cases;
}

function pickTrainerCase(cases: Cases, subset: readonly string[] | undefined, random: () => number): TrainerCase {
  const chosen = filterCasesBySubset(cases, subset);
  return chosen[clampedRandomIndex(chosen.length, random)]!;
}

function pickLastLayer(subset: readonly string[] | undefined, random: () => number): TrainerCase {
  const among = (ids: ReadonlySet<string>) => subset?.filter((id) => ids.has(id));
  const oll = pickTrainerCase(OLL_CASES, among(OLL_CASE_IDS), random);
  const pll = pickTrainerCase(PLL_DRAW_ORDER, among(PLL_CASE_IDS), random);
  return { id: `${oll.id} + ${pll.id}`, solutionAlg: `${oll.solutionAlg} ${pll.solutionAlg}` };
}

export async function generateTimerTrainerScramble(
  event: TrainerCaseEvent,
  { caseIds, random = Math.random }: TrainerScrambleOptions = {},
): Promise<TrainerScrambleResult> {
  const { id, solutionAlg } =
    event === 'll'
      ? pickLastLayer(caseIds, random)
      : pickTrainerCase(await TRAINER_CASES_BY_EVENT[event](), caseIds, random);
  const scramble = invertAlgText(solutionAlg);
  if (!scramble) throw new Error(`Failed to invert ${event === 'll' ? 'LL' : event} trainer algorithm`);
  return { event, scramble, caseId: id, solutionAlg };
}
