/** States whose nearest goal, of all that a solver would accept, lies a wanted number of moves away. */
import type { CubieState } from '@tavrinel/puzzle-math/cube3x3x3/pieces.ts';
import { completeRandomState, type Random, randomBelow } from './random-states.ts';
import type { StageGoal, StateSample } from './stage-goal.ts';

/**
 * The first of the nearest goals, if within `hi` moves; where some are nearer than `lo`, any of those.
 *
 * All goals are deepened together: most states fail on a shallow one, found before any deep search is paid for.
 */
export function nearestGoal(state: CubieState, goals: readonly StageGoal[], lo: number, hi: number) {
  for (let cap = Math.max(0, lo - 2); cap <= hi; cap++)
    for (let index = 0; index < goals.length; index++) {
      const depth = goals[index]!.depth(state, cap);
      if (depth >= 0) return { index, depth };
    }
  return undefined;
}

export interface Draw {
  readonly lo: number;
  readonly hi: number;
  readonly budgetMs: number;
  readonly random: Random;
}

/** "empty" when there is no such state, "budget" when none was found in time. */
export type DrawFailure = 'empty' | 'budget';

/** Asks a goal in batches that grow for as long as they stay short, so that the clock is read neither always nor late. */
function runAdaptiveTries(goal: StageGoal, { lo, hi, budgetMs, random }: Draw, exact: boolean) {
  let start = performance.now();
  const deadline = start + budgetMs;
  for (let tries = 4; ; ) {
    const drawn = goal.sample(lo, hi, random, tries);
    if (drawn) return drawn;
    if (exact) return 'empty';
    const now = performance.now();
    if (now >= deadline) return 'budget';
    if (now - start < 5) tries *= 4;
    start = now;
  }
}

const AIMED_DRAW_MS = 120;

/**
 * Every state of the band is as likely as any other.
 *
 * With several goals there are two ways to one. Drawing any cube and measuring it suits common depths. Drawing for one
 * goal suits rare ones; such a state counts only if that goal is the first of its nearest, or states with several
 * nearest goals would come too often. Which way is quicker is not known beforehand, so each gets half of the time.
 */
export function multiFrameSampler(goals: readonly StageGoal[], draw: Draw, exact: boolean): StateSample | DrawFailure {
  if (goals.length === 1) return runAdaptiveTries(goals[0]!, draw, exact);
  const { lo, hi, budgetMs, random } = draw;
  const aimedDraw = { ...draw, budgetMs: Math.min(AIMED_DRAW_MS, budgetMs) };

  function anyCube(): StateSample | undefined {
    const state = completeRandomState([], [], random);
    const depth = nearestGoal(state, goals, lo, hi)?.depth ?? -1;
    return depth >= lo ? { state, depth } : undefined;
  }

  function aimed(): StateSample | 'empty' | undefined {
    const index = randomBelow(goals.length, random);
    const drawn = runAdaptiveTries(goals[index]!, aimedDraw, exact);
    if (typeof drawn === 'string') return drawn === 'empty' ? drawn : undefined;
    const nearest = nearestGoal(drawn.state, goals, drawn.depth, drawn.depth);
    return nearest?.index === index && nearest.depth === drawn.depth ? drawn : undefined;
  }

  const start = performance.now();
  for (let now = start, aimedMs = 0; ; ) {
    const aims = 2 * aimedMs <= now - start;
    const found = aims ? aimed() : anyCube();
    if (found) return found;
    const before = now;
    now = performance.now();
    if (aims) aimedMs += now - before;
    if (now - start >= budgetMs) return 'budget';
  }
}
