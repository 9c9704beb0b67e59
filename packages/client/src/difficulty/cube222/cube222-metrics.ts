/** How many steps a 2x2x2 state is from a goal, found by search: one state is not worth a table of all. */
import { byStepsMetrics, type TwoByTwoMetric } from '../../records/settings/by-steps.ts';
import { type Cube222State, faceOf, MOVE_COUNT, parse222Scramble, solved222State, turn222 } from './cube222-model.ts';
import { qtmDistance222, solve222Optimal } from './cube222-search.ts';
import { hasSolvedFace, hasSolvedLayer } from './cube222-stickers.ts';

export const METRIC_RANGES_222 = Object.freeze(
  Object.fromEntries(byStepsMetrics['222'].map(({ key, range }) => [key, range])),
) as Readonly<Record<TwoByTwoMetric, readonly [min: number, max: number]>>;

type Goal = (state: Cube222State) => boolean;

/** The first of the shortest ways to a goal; nothing when it takes more than `cap` moves. */
export function pathToGoal222(start: Cube222State, isGoal: Goal, cap: number): number[] | undefined {
  const scratch = Array.from({ length: cap + 1 }, solved222State);
  const path: number[] = [];
  const reaches = (state: Cube222State, left: number, lastFace: number): boolean => {
    if (left === 0) return isGoal(state);
    for (let move = 0; move < MOVE_COUNT; move++) {
      if (faceOf(move) === lastFace || !reaches(turn222(state, move, scratch[left]), left - 1, faceOf(move))) continue;
      path.unshift(move);
      return true;
    }
    return false;
  };
  for (let steps = 0; steps <= cap; steps++) if (reaches(start, steps, -1)) return path;
  return undefined;
}

/** No state needs more than `cap` moves, so the last and longest round of the search is never made. */
const stepsToGoal = (start: Cube222State, isGoal: Goal, cap: number): number =>
  pathToGoal222(start, isGoal, cap - 1)?.length ?? cap;

const measures: Readonly<Record<TwoByTwoMetric, (state: Cube222State) => number>> = {
  face: (state) => stepsToGoal(state, hasSolvedFace, METRIC_RANGES_222.face[1]),
  layer: (state) => stepsToGoal(state, hasSolvedLayer, METRIC_RANGES_222.layer[1]),
  htm: (state) => solve222Optimal(state).length,
  qtm: qtmDistance222,
};

export const measure222 = (state: Cube222State, metric: string): number | undefined =>
  Object.hasOwn(measures, metric) ? measures[metric as TwoByTwoMetric](state) : undefined;

export function count222Steps(text: string, metric: string): number | undefined {
  const state = parse222Scramble(text);
  return state && measure222(state, metric);
}
