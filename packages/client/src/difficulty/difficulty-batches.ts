/** A difficulty spec at work: states that fit it, and the shortest way through its stage. For workers only. */
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { applyCubieMove, CUBIE_MOVES, formatCubieMoves } from '../puzzles/cubie/cubie-state.ts';
import { type DifficultyFrame, parseColorFrames } from '../puzzles/stages/difficulty-frames.ts';
import type { Random } from '../puzzles/stages/random-states.ts';
import { pickRareBucketState } from '../puzzles/stages/rare-buckets.ts';
import type { StateSample } from '../puzzles/stages/stage-goal.ts';
import { STAGE_INFOS, stageKeyOf } from '../puzzles/stages/stage-info.ts';
import { type DrawFailure, multiFrameSampler, nearestGoal } from '../puzzles/stages/stage-sampler.ts';
import { DIFFICULTY_STAGES } from '../puzzles/stages/stage-table.ts';
import type { DifficultySpec } from './generated-difficulty.ts';

/** Nothing where no state can fit. Builds the stage's tables, so budgets are counted from afterwards. */
export function resolveDifficultyRequest(spec: DifficultySpec) {
  const key = stageKeyOf(spec.variant, spec.stage);
  const faces = parseColorFrames(spec.colors);
  if (!key || faces.length === 0) return undefined;
  const { range } = STAGE_INFOS[key];
  // The wish is cut to the stage's range. For a range that ends at 8, a wish of 9 to 9 becomes 9
  // to 8, which the next line turns away.
  const [lo, hi] = [Math.max(spec.lo, range[0]), Math.min(spec.hi, range[1])];
  if (lo > hi) return undefined;
  const stage = DIFFICULTY_STAGES[key];
  const frames = stage.frames({ faces, slot: spec.slot });
  // `goals[i]` belongs to `frames[i]`. `computeTrainerSolution` finds the nearest goal and names
  // the frame by the same index.
  return { key, faces, slot: spec.slot, lo, hi, frames, goals: frames.map(stage.goal) };
}

export type DifficultyRequest = NonNullable<ReturnType<typeof resolveDifficultyRequest>>;

function sampleDifficultyState(
  request: DifficultyRequest,
  random: Random,
  budgetMs: number,
): StateSample | DrawFailure {
  const { key, goals, lo, hi } = request;
  // Only a band of a single depth can come off a list. Where there is no listed state, the sampler
  // draws one.
  const listed = lo === hi && pickRareBucketState(key, request, lo, random);
  if (listed) return { state: listed, depth: lo };
  return multiFrameSampler(goals, { lo, hi, budgetMs, random }, DIFFICULTY_STAGES[key].exactLayers);
}

const LEAST_BUDGET_MS = 200;

/** Up to `count` states, and always one attempt. */
export function drawDifficultyStates(
  spec: DifficultySpec,
  count: number,
  budgetMs: number,
  random: Random = Math.random,
): { verdict: 'ready' | DrawFailure; items: StateSample[] } {
  const request = resolveDifficultyRequest(spec);
  if (!request) return { verdict: 'empty', items: [] };
  const items: StateSample[] = [];
  const deadline = performance.now() + budgetMs;
  // The condition is tested after the draw, so a count of 0 still gives one state.
  do {
    // The first draw gets the whole budget. Later ones get what is left, but at least 200 ms: with
    // 50 ms to go, a draw still gets 200, so the call can end after the deadline.
    const budget = items.length === 0 ? budgetMs : Math.max(LEAST_BUDGET_MS, deadline - performance.now());
    const drawn = sampleDifficultyState(request, random, budget);
    // A string is a failure. States drawn before it are kept and reported as ready, so a caller
    // sees the failure only when there is nothing to give.
    if (typeof drawn === 'string') return { verdict: items.length > 0 ? 'ready' : drawn, items };
    items.push(drawn);
  } while (items.length < count && performance.now() <= deadline);
  return { verdict: 'ready', items };
}

/** The nearest frame, the earlier of equals, and a shortest way to it. */
export function computeTrainerSolution(
  spec: DifficultySpec,
  state: CubieState,
): { frame: DifficultyFrame; notation: string } | undefined {
  const request = resolveDifficultyRequest(spec);
  // Searches the stage's whole range and not the spec's band, since the state may be at any depth
  // by now.
  const nearest = request && nearestGoal(state, request.goals, 0, STAGE_INFOS[request.key].range[1]);
  if (!nearest) return undefined;
  const goal = request.goals[nearest.index]!;
  const moves: number[] = [];
  // Walks down one depth at a time: from depth 3 it looks for moves that leave 2, 1 and 0. At
  // depth 0 the loop does not run and the notation is empty.
  for (let left = nearest.depth - 1, now = state; left >= 0; left--) {
    // Takes the first move that brings the goal exactly one step nearer. This needs exact depths,
    // for then a state that is `left + 1` away has such a move.
    const move = CUBIE_MOVES.findIndex((_, move) => goal.depth(applyCubieMove(now, move), left) === left);
    moves.push(move);
    now = applyCubieMove(now, move);
  }
  return { frame: request.frames[nearest.index]!, notation: formatCubieMoves(moves) };
}
