/*
 * Checks the 2x2x2 code from the model up to the generators. Scrambles are mostly judged by a
 * round trip: the text is parsed or measured again and compared with the state, range or family
 * that was asked for. Random sources are seeded or scripted, so a failure repeats on the next run.
 */
import { describe, expect, test } from 'vitest';
import { generate222ByMetric } from './cube222-by-steps.ts';
import { classify222State, generate222Special, is222Family } from './cube222-families.ts';
import { count222Steps } from './cube222-metrics.ts';
import {
  inverseOf,
  MOVE_NAMES_222,
  parse222Scramble,
  random222State,
  solved222State,
  turn222,
} from './cube222-model.ts';
import { ergoCost222, randomScramble222Optimal, randomScramble222Wca, solve222InStyle } from './cube222-scrambles.ts';
import { scrambleFor222State } from './cube222-search.ts';

/**
 * A multiplicative generator modulo 2147483647. A seed from 1 to 2147483646 never leads to state
 * 0, so the results lie strictly between 0 and 1. The product stays near 10^14 at most, which a
 * double holds exactly. Seed 1 gives 48271 / 2147483647 first, about 0.00002.
 */
function seeded(seed = 1): () => number {
  let state = seed;
  return () => {
    state = (state * 48271) % 2147483647;
    return state / 2147483647;
  };
}
/**
 * Eleven moves, three of them half turns: 8 + 3 × 2 = 14 quarter turns.
 */
const QTM14_SCRAMBLE = "U R F' R2 U2 F' R' U R2 F' U'";
/**
 * Splitting an empty text gives one empty part, so an empty scramble counts as 1 here, not 0.
 */
const lengthOf = (scramble = '') => scramble.split(' ').length;

describe('the model', () => {
  test('has the known number of states at each distance', () => {
    const seen = new Set<string>();
    // The left size is read before `add` runs and the right one after it, so the comparison holds
    // only when the state was not yet in the set.
    const isNew = (state: ReturnType<typeof solved222State>) => seen.size < seen.add(`${state.cp}${state.co}`).size;
    // Sending the solved state through the filter also records it, so that no later layer counts
    // it again.
    let layer = [solved222State()].filter(isNew);
    // Each round turns the last layer by all the moves and keeps the states not met before, which
    // are exactly those one move further away.
    const counts = Array.from({ length: 5 }, () => {
      layer = layer.flatMap((state) => MOVE_NAMES_222.map((_, move) => turn222(state, move))).filter(isNew);
      return layer.length;
    });
    // A second move on one of the two other faces gives 9 × 6 = 54 states. The next layer has 321
    // instead of 54 × 6 = 324, because for each of the three pairs of faces two paths such as R2
    // F2 R2 and F2 R2 F2 meet.
    expect(counts).toEqual([9, 54, 321, 1847, 9992]);
  });

  test.each([
    ['', [0, 0, 0, 0]],
    ['R2', [0, 0, 1, 2]],
    ["R U R'", [2, 2, 3, 3]],
    ['R2 F2 R2', [0, 2, 3, 6]],
    ['R U D', [undefined, undefined, undefined, undefined]],
  ])('"%s" measures %j by face, layer, turns and quarter turns', (text, steps) => {
    expect(['face', 'layer', 'htm', 'qtm'].map((metric) => count222Steps(text, metric))).toEqual(steps);
  });

  test('knows its furthest state, and no other metric', () => {
    // `toString` is a name that plain objects inherit, so looking the metric up in an object
    // without care would find a function.
    expect(['htm', 'qtm', 'toString'].map((metric) => count222Steps(QTM14_SCRAMBLE, metric))).toEqual([
      11,
      14,
      undefined,
    ]);
  });
});

describe('scrambles', () => {
  test('lead to their state in every style, at the length of the style', () => {
    // One generator serves all five rounds; making it inside the loop would test the same state
    // five times.
    const rng = seeded();
    for (let i = 0; i < 5; i++) {
      const state = random222State(rng);
      const plain = scrambleFor222State(state);
      const [optimal = '', wca = ''] = ['optimal', 'wca'].map((style) => solve222InStyle(plain, style));
      expect([plain, optimal, wca].map(parse222Scramble)).toEqual([state, state, state]);
      expect([lengthOf(optimal), lengthOf(wca)]).toEqual([lengthOf(plain), 11]);
    }
    // A text that cannot be parsed gives undefined, not an error.
    expect([solve222InStyle('R', 'optimal'), solve222InStyle('x', 'wca')]).toEqual(['R', undefined]);
  });

  test.each([
    ["R U R'", 40],
    ["R' U R", 32],
    ["F' R2 F2", 39 + 10 + 30],
  ])('"%s" costs the hand %d', (scramble, cost) => {
    // The cost is that of the solution, so the moves are inverted here and put in reverse order
    // below: F' R2 F2 is costed as F2 R2 F.
    const solution = scramble.split(' ').map((name) => inverseOf(MOVE_NAMES_222.indexOf(name)));
    expect(ergoCost222(solution.reverse())).toBe(cost);
  });

  test('take the easier of two equally short ways', () => {
    // The first six moves undo themselves on a 2x2x2, which leaves only U.
    expect(solve222InStyle('F2 R2 F2 R2 F2 R2 U', 'optimal')).toBe('U');
    expect(solve222InStyle('F2 R2 F2', 'optimal')).toBe('R2 F2 R2');
  });

  test('a solved draw is drawn again, or written in 11 moves', () => {
    // The two zeros draw the solved state, and the two halves serve the second draw.
    const draws = [0, 0, 0.5, 0.5];
    expect(randomScramble222Optimal(() => draws.shift()!)).not.toBe('');
    // A source that stays at 0 would never end if the solved state were drawn again here; this
    // style has to write it out as a loop of moves.
    const loop = randomScramble222Wca(() => 0);
    expect([lengthOf(loop), parse222Scramble(loop)]).toEqual([11, solved222State()]);
  });

  test.each([
    ['face', 1, 2],
    ['layer', 4, 4],
    ['htm', 0, 3],
    ['qtm', 6, 6],
  ] as const)('by %s lie within %d..%d', (metric, lo, hi) => {
    const scramble = generate222ByMetric(metric, lo, hi, seeded(7));
    expect(scramble).not.toBe('');
    // An undefined count fails both comparisons, so a scramble that cannot be measured does not
    // pass.
    expect(count222Steps(scramble, metric)).toSatisfy((steps: number) => steps >= lo && steps <= hi);
  });

  test('by steps: the ends of the range, and beyond', () => {
    // Only the solved state is 0 moves away, so the empty scramble is the right answer and not a
    // failure.
    expect(generate222ByMetric('htm', 0, 0, seeded())).toBe('');
    expect(count222Steps(generate222ByMetric('qtm', 14, 14, seeded()), 'qtm')).toBe(14);
    expect(() => generate222ByMetric('face', 0, 6, seeded())).toThrow('invalid 2x2 face range: 0..6');
    expect(count222Steps(generate222ByMetric('layer', 0, 0, seeded()), 'layer')).toBe(0);
  });
});

describe('case sets', () => {
  test.each([
    ["R U R' U R U2 R'", ['eg', 'cll']],
    ['R2 F2 R2', ['eg', 'eg2']],
    ['R2 U F2 U2 R2 U R2', ['eg', 'eg1']],
    ["R U R'", ['ls']],
  ])('"%s" is %j', (scramble, families) => {
    const flags = Object.entries(classify222State(parse222Scramble(scramble)!));
    // The comparison depends on order: families must come out as the classification lists them,
    // with `eg` before `cll`.
    expect(flags.filter(([, isIt]) => isIt).map(([family]) => family)).toEqual(families);
  });

  test.each(['cll', 'eg1', 'tcllp', 'ls', 'nobar'])('a scramble of %s leads there in nine moves or more', (type) => {
    const scramble = generate222Special(type, seeded(3));
    expect([is222Family(scramble, type), lengthOf(scramble) >= 9]).toEqual([true, true]);
  });

  test('3-gen never turns a face twice in a row', () => {
    // Each of the 25 rounds captures its face letter, and the look-ahead after the space refuses
    // the same letter again: `U R U2` may go on, `U U2` may not.
    expect(generate222Special('3gen', seeded())).toMatch(/^(?:([URF])[2']?(?: (?!\1)|$)){25}$/);
  });
});
