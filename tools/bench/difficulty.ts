/** What scrambles of a wanted difficulty cost in their worker. Stages share tables: each pays for what is new to it. */
import { drawDifficultyStates, resolveDifficultyRequest } from '@tavrinel/client/difficulty/difficulty-batches.ts';
import { allowedDifficultySteps } from '@tavrinel/client/difficulty/difficulty-steps.ts';
import { answerTrainerRequest } from '@tavrinel/client/difficulty/trainer-requests.ts';
import { ensureTwoPhaseTables } from '@tavrinel/client/puzzles/cubie/two-phase-tables.ts';
import type { StateSample } from '@tavrinel/client/puzzles/stages/stage-goal.ts';
import { type DifficultyStageKey, STAGE_INFOS } from '@tavrinel/client/puzzles/stages/stage-info.ts';
import { type Figure, medianOf, timed } from './bench.ts';

const choices = [
  ['W', 0],
  ['W', 'best'],
  ['WY', 'best'],
  ['BGOR', 'best'],
  ['BGORWY', 'best'],
] as const;

/**
 * The deepest band that is offered is the rarest. Its draws differ by stage and choice; turning a state into a scramble
 * takes 0 to 200 ms for all of them, so one for each choice tells the slowest.
 */
async function measureStage(key: DifficultyStageKey) {
  const [variant, stage] = key.split('/') as [string, string];
  const tables = await timed(() =>
    resolveDifficultyRequest({ variant, stage, colors: 'BGORWY', slot: 'best', lo: 0, hi: 0 }),
  );
  let [draw, solve] = [0, 0];
  for (const [colors, slot] of choices) {
    if (slot !== 'best' && !STAGE_INFOS[key].slots) continue;
    const depth = allowedDifficultySteps(key, colors.length, slot === 'best' ? slot : 'fixed').allowed.at(-1)!;
    const spec = { variant, stage, colors, slot, lo: depth, hi: depth };
    const states: StateSample[] = [];
    const drawOne = () => states.push(...drawDifficultyStates(spec, 1, 3000).items);
    draw = Math.max(draw, await medianOf(3, () => timed(drawOne)));
    // Draws that find none take 3 s, more than the whole may.
    for (const { state } of states.slice(0, 1))
      solve = Math.max(solve, await timed(() => answerTrainerRequest({ kind: 'solve-state', state })));
  }
  return { key, tables, scramble: draw + solve };
}

export async function difficultyBench(): Promise<Figure[]> {
  const solver = await timed(ensureTwoPhaseTables);
  const stages: Awaited<ReturnType<typeof measureStage>>[] = [];
  for (const key of Object.keys(STAGE_INFOS) as DifficultyStageKey[]) stages.push(await measureStage(key));
  const slowest = (what: string, atMost: number, cost: (stage: (typeof stages)[number]) => number): Figure => {
    const worst = stages.reduce((a, b) => (cost(b) > cost(a) ? b : a));
    return { what: `${what}: ${worst.key}`, measured: cost(worst), atMost };
  };
  return [
    slowest('tables of the slowest other stage', 500, ({ key, tables }) => (key === 'eo/eo_cross' ? 0 : tables)),
    slowest('the largest table', 1500, ({ key, tables }) => (key === 'eo/eo_cross' ? tables : 0)),
    slowest('first scramble of the deepest band', 2000, ({ tables, scramble }) => solver + tables + scramble),
  ];
}
