/** How many steps a 2x2x2 state is from a goal, and scrambles that are as far as somebody asks. */
import { byStepsMetrics, type TwoByTwoMetric } from '../../records/settings/by-steps.ts';
import {
  type Cube222State,
  faceOf,
  MOVE_COUNT,
  parse222Scramble,
  random222State,
  randomFaceAfter,
  solved222State,
  stateAfter222,
  turn222,
} from './cube222-model.ts';
import { qtmDistance222, scrambleFor222State, solve222Optimal } from './cube222-search.ts';
import { hasSolvedFace, hasSolvedLayer } from './cube222-stickers.ts';

export const METRIC_RANGES_222 = Object.freeze(
  Object.fromEntries(byStepsMetrics['222'].map(({ key, range }) => [key, range])),
) as Readonly<Record<TwoByTwoMetric, readonly [min: number, max: number]>>;

/** States 14 quarter turns from solved are too rare to be drawn; this makes one of them. */
export const QTM14_SCRAMBLE = "U R F' R2 U2 F' R' U R2 F' U'";

const MAX_WALKS = 20_000;

/** No state needs more than `cap` moves, so the last and longest round of the search is never made. */
function stepsToGoal(start: Cube222State, isGoal: (state: Cube222State) => boolean, cap: number): number {
  const scratch = Array.from({ length: cap }, solved222State);
  const reaches = (state: Cube222State, left: number, lastFace: number): boolean => {
    if (left === 0) return isGoal(state);
    for (let move = 0; move < MOVE_COUNT; move++) {
      if (faceOf(move) !== lastFace && reaches(turn222(state, move, scratch[left]), left - 1, faceOf(move)))
        return true;
    }
    return false;
  };
  let steps = 0;
  while (steps < cap && !reaches(start, steps, -1)) steps++;
  return steps;
}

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

function randomWalk(length: number, metric: 'htm' | 'qtm', rng: () => number): Cube222State {
  const path: number[] = [];
  for (let face = -1; path.length < length; ) {
    face = randomFaceAfter(face, rng);
    path.push(face * 3 + (metric === 'htm' ? Math.floor(rng() * 3) : rng() < 0.5 ? 0 : 2));
  }
  return stateAfter222(path);
}

/** The shortest scramble of a state that measures from `lo` to `hi`. */
export function generate222ByMetric(
  metric: TwoByTwoMetric,
  lo: number,
  hi: number,
  rng: () => number,
  draws = 20_000,
): string {
  const range = Object.hasOwn(METRIC_RANGES_222, metric) ? METRIC_RANGES_222[metric] : undefined;
  if (!range || !Number.isSafeInteger(lo) || !Number.isSafeInteger(hi) || lo < range[0] || lo > hi || hi > range[1])
    throw new RangeError(`invalid 2x2 ${metric} range: ${lo}..${hi}`);
  const isWhole = metric === 'htm' || metric === 'qtm';
  if (isWhole && hi === 0) return '';
  const least = isWhole ? Math.max(lo, 1) : lo;
  if (metric === 'qtm' && least === 14) return QTM14_SCRAMBLE;
  const fits = (state: Cube222State): boolean => {
    const steps = measures[metric](state);
    return steps >= least && steps <= hi;
  };
  // A uniform draw hardly ever lands near solved; a walk of the wanted length mostly does.
  for (let walk = 0; isWhole && walk < Math.min(Math.max(draws, 1), MAX_WALKS); walk++) {
    const state = randomWalk(least + Math.floor(rng() * (hi - least + 1)), metric, rng);
    if (fits(state)) return scrambleFor222State(state);
  }
  for (let draw = 0; draw < draws; draw++) {
    const state = random222State(rng);
    if (fits(state)) return scrambleFor222State(state);
  }
  if (metric === 'qtm' && hi === 14) return QTM14_SCRAMBLE;
  throw new Error(`unable to generate 2x2 ${metric} in ${least}..${hi} after ${draws} draws`);
}
