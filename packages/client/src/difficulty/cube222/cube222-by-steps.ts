/**
 * 2x2x2 scrambles that are as many steps from a goal as somebody asks.
 *
 * Only 8 of the 3,674,160 states are seven moves from a layer, and drawing until one turns up would take minutes.
 * So each metric has a table of all states, and the draw is made among those that fit.
 */
import { lazy } from '@tavrinel/puzzle-math/lazy.ts';
import { type DistanceTable, stateInBand } from '../../puzzles/small/distance-bands.ts';
import { distancesInGrid, type StateGrid } from '../../puzzles/small/state-grid.ts';
import {
  type ByStepsFilter,
  type ByStepsSettings,
  byStepsFilterFor,
  type TwoByTwoMetric,
} from '../../records/settings/by-steps.ts';
import { isTwoByTwoMetric, isValidByStepsFilter } from '../../records/settings/by-steps-choice.ts';
import { count222Steps } from './cube222-metrics.ts';
import {
  type Cube222State,
  MOVE_COUNT,
  MOVE_NAMES_222,
  PERMUTATIONS,
  quarterTurnsOf,
  stateOfPermutation,
  stateOfTwist,
  TWISTS,
  tables222,
} from './cube222-model.ts';
import { solve222InStyle } from './cube222-scrambles.ts';
import { scrambleFor222State } from './cube222-search.ts';
import { hasSolvedLayer, packTwists, solidFaceTwists } from './cube222-stickers.ts';

const grid = (): StateGrid => ({
  moveCount: MOVE_COUNT,
  rows: tables222().permutations.moved,
  columns: tables222().twists.moved,
});

const stateAt = (index: number): Cube222State => ({
  cp: stateOfPermutation(Math.floor(index / TWISTS)).cp,
  co: stateOfTwist(index % TWISTS).co,
});

const statesWithFace = lazy(() => {
  const packed = Array.from({ length: TWISTS }, (_, twist) => packTwists(stateOfTwist(twist)));
  const states: number[] = [];
  for (let permutation = 0; permutation < PERMUTATIONS; permutation++) {
    for (const { mask, twists } of solidFaceTwists(stateOfPermutation(permutation))) {
      for (let twist = 0; twist < TWISTS; twist++) {
        if ((packed[twist]! & mask) === twists) states.push(permutation * TWISTS + twist);
      }
    }
  }
  return states;
});

const hasLayerAt = (index: number): boolean => hasSolvedLayer(stateAt(index));
const quarterTurns = [...MOVE_NAMES_222.keys()].filter((move) => quarterTurnsOf(move) === 1);

export const stepTables222: Readonly<Record<TwoByTwoMetric, () => DistanceTable>> = Object.freeze({
  face: lazy(() => distancesInGrid(grid(), statesWithFace())),
  layer: lazy(() => distancesInGrid(grid(), statesWithFace().filter(hasLayerAt))),
  htm: lazy(() => distancesInGrid(grid())),
  qtm: lazy(() => distancesInGrid(grid(), [0], quarterTurns)),
});

/** The shortest scramble of any state that measures from `lo` to `hi`. */
export function generate222ByMetric(metric: TwoByTwoMetric, lo: number, hi: number, rng: () => number): string {
  if (!isValidByStepsFilter('222', { metric, lo, hi }))
    throw new RangeError(`invalid 2x2 ${metric} range: ${lo}..${hi}`);
  const isWhole = metric === 'htm' || metric === 'qtm';
  if (isWhole && hi === 0) return '';
  const least = isWhole ? Math.max(lo, 1) : lo;
  return scrambleFor222State(stateAt(stateInBand(stepTables222[metric](), least, hi, rng())));
}

export function acceptsBySteps222(text: string, { metric, lo, hi }: ByStepsFilter): boolean {
  const steps = count222Steps(text, metric);
  return steps !== undefined && steps >= lo && steps <= hi;
}

/** Never the empty text, which stands for a failure. It is the state that is measured, not the length of the style. */
export function generate222BySteps(settings: ByStepsSettings, rng: () => number, style: string): string {
  const filter = byStepsFilterFor('222', 'random', settings);
  if (!filter || !isTwoByTwoMetric(filter.metric))
    throw new Error('2x2 by-steps generation requires an active valid metric');
  const { metric, lo, hi } = filter;
  const scramble = solve222InStyle(generate222ByMetric(metric, lo, hi, rng), style) || "U U'";
  if (!acceptsBySteps222(scramble, filter)) throw new Error(`unable to generate 2x2 ${metric} in ${lo}..${hi}`);
  return scramble;
}
