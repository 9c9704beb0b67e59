/*
 * Checks the small-puzzle scramblers against known position counts and against sticker models of
 * the real puzzles. Scrambles are replayed on such a model, and the result is compared with the
 * state that the random source had drawn, found again by rewinding or reseeding that source. The
 * tests share one library and so one stream of random numbers, which is why a draw has to be read
 * back straight after the scramble it belongs to. The rest look at case lists, their weights and
 * their images.
 */
import type { Solver } from '@tavrinel/puzzle-math/pruning-search.ts';
import { stickerCube, stickerPyraminx, stickerSkewb } from '@tavrinel/puzzle-math/sticker-fixtures.ts';
import { beforeEach, expect, test } from 'vitest';
import * as cube2x2x2 from './cube2x2x2.ts';
import { SVG } from './drawing.ts';
import { createScrambleLibrary } from './library.ts';
import * as pyraminx from './pyraminx.ts';
import type { CaseImage } from './registry.ts';
import * as skewb from './skewb.ts';

const { getScramble, setSeed, context } = createScrambleLibrary();
const { random, scrMgr } = context;
const lengthOf = (scramble: string) => scramble.match(/\S+/g)!.length;
const total = (numbers: readonly number[]) => numbers.reduce((sum, number) => sum + number, 0);

// Reseeding gives every test the same stream whatever ran before it, so the statistical limits
// below give the same result on each run.
beforeEach(() => setSeed('small'));

/** The well-known numbers of positions at each distance from solved. */
const positions = {
  cube: [1, 9, 54, 321, 1847, 9992, 50136, 227536, 870072, 1887748, 623800, 2644],
  skewb: [1, 8, 48, 288, 1728, 10248, 59304, 315198, 1225483, 1455856, 81028, 90],
  pyraminx: [1, 8, 48, 288, 1728, 9896, 51808, 220111, 480467, 166276, 2457, 32],
};

/**
 * Goes breadth first through the solver's own move tables. A position is numbered first × width +
 * second, with 0 as solved, and each round replaces the layer by the unseen positions one move
 * further, so the counts end with the last layer that isn't empty.
 */
function positionsByDistance(solver: Solver): number[] {
  solver.init();
  const [firsts, seconds] = solver.move as [Int32Array[], Int32Array[]];
  const width = seconds[0]!.length;
  const seen = new Uint8Array(firsts[0]!.length * width).fill(1, 0, 1);
  const counts: number[] = [];
  for (let layer = [0]; layer.length > 0; ) {
    counts.push(layer.length);
    const next: number[] = [];
    for (const position of layer) {
      for (let axis = 0; axis < firsts.length; axis++) {
        let first = Math.floor(position / width);
        let second = position % width;
        for (let power = 0; power < solver.N_POWER; power++) {
          // Both coordinates carry over from one power to the next, so the second pass gives the
          // double turn; resetting them here would reach single turns only.
          first = firsts[axis]![first]!;
          second = seconds[axis]![second]!;
          // Tested before it is marked, so a position reached twice within a layer is queued and
          // counted once.
          if (!seen[first * width + second]) next.push(first * width + second);
          seen[first * width + second] = 1;
        }
      }
    }
    layer = next;
  }
  return counts;
}

test.each([
  ['2x2x2', cube2x2x2.solver, positions.cube],
  ['Skewb', skewb.solv, positions.skewb],
  ['Pyraminx', pyraminx.solver, positions.pyraminx],
])('the model of the %s has the positions of the real puzzle at each distance', (_, solver, counts) => {
  expect(positionsByDistance(solver)).toEqual(counts);
});

/** Of four tips none, one… or all four are turned in so many ways. */
const tipWays = [1, 8, 24, 32, 16];
/**
 * Each turned tip adds one move, so a length of n splits into i tips and n - i moves of the body:
 * for n = 1 that makes 1 × 8 + 8 × 1 = 16. Distances beyond the list count as 0.
 */
const withTips = Array.from({ length: 16 }, (_, n) =>
  total(tipWays.map((ways, i) => ways * (positions.pyraminx[n - i] ?? 0))),
);

test.each([
  ['222o', positions.cube, 5],
  ['skbso', positions.skewb, 8],
  ['pyro', withTips, 7],
])('%s draws evenly from all positions far enough away', (type, counts, nearest) => {
  const lengths = Array.from({ length: 400 }, () => lengthOf(getScramble(type)));
  expect(Math.min(...lengths)).toBeGreaterThanOrEqual(nearest);
  for (let length = nearest; length < counts.length; length++) {
    const expected = (lengths.length * counts[length]!) / total(counts.slice(nearest));
    const found = lengths.filter((drawn) => drawn === length).length;
    // About three standard deviations, and 2 more for rare lengths: 222o expects some 0.29 of its
    // 400 draws at 11 moves, and the limit of 3.6 still admits three.
    expect(Math.abs(found - expected), `length ${length}`).toBeLessThan(3 * Math.sqrt(expected) + 2);
  }
});

/** The state behind the last scramble: the two draws that were made `back` draws ago. */
function drawnState(sizes: readonly [number, number], back: number): [number, number] {
  const [count, seed] = random.getSeed();
  random.setSeed(count - back, seed);
  const state = sizes.map((size) => random.rn(size));
  // Without this the next scramble would start from numbers that have already been used.
  random.setSeed(count, seed);
  return state as [number, number];
}

test.each(['222o', '222so', '222nb'])('%s leads a real cube to the state that was drawn', (type) => {
  const cube = stickerCube(2);
  for (let i = 0; i < 20; i++) {
    const colours = cube.colours(cube.after(getScramble(type)));
    expect(colours).toEqual(cube2x2x2.stickerColours(...drawnState([5040, 729], 2)));
    // A face has four stickers in a row of indices, so at ^ 1 and at ^ 2 are the two neighbours on
    // the same face: 5 has 4 and 7. Equal colours on the diagonal, at ^ 3, are no bar.
    const bars = colours.filter((colour, at) => colour === colours[at ^ 1] || colour === colours[at ^ 2]);
    if (type === '222nb') expect(bars).toEqual([]);
  }
});

test.each(['skbo', 'skbso', 'skbnb'])('%s leads a real Skewb to the state that was drawn', (type) => {
  const puzzle = stickerSkewb();
  for (let i = 0; i < 20; i++) {
    const colours = puzzle.colours(puzzle.after(getScramble(type)));
    const drawn = skewb.stickerColours(...drawnState([4320, 2187], 2));
    expect(puzzle.looks(colours)).toBe(puzzle.looks(drawn));
    // A face has five stickers, its centre first, so 13 is compared with 10. The centres
    // themselves are left out, or each would match itself.
    const bars = colours.filter((colour, at) => at % 5 > 0 && colour === colours[at - (at % 5)]);
    if (type === 'skbnb') expect(bars).toEqual([]);
  }
});

test.each(['pyro', 'pyrso', 'pyrnb', 'pyr4c'])('%s leads a real Pyraminx to the state that was drawn', (type) => {
  const puzzle = stickerPyraminx();
  for (let i = 0; i < 20; i++) {
    // Tips are written in small letters, so the match splits at the first of them and only the
    // body is replayed. The state lies six draws back because four more follow its two.
    const [, body, tips] = /^([ULRB' ]+)(.*)$/.exec(getScramble(type))!;
    expect(puzzle.colours(puzzle.after(body!))).toEqual(pyraminx.stickerColours(drawnState([360, 2592], 6)));
    if (type === 'pyr4c') expect(tips).toMatch(/^l'? r'? b'? u'? $/);
  }
});

test.each([
  ['222eg0', [12, 13, 14, 15, 6, 7, 10, 11, 18, 19, 22, 23]],
  ['222eg', [12, 13, 14, 15, 6, 7, 10, 11, 18, 19, 22, 23]],
  ['222tcp', [12, 14, 15, 7, 10, 18, 19, 22, 23]],
  ['222tcn', [12, 14, 15, 7, 10, 18, 19, 22, 23]],
  ['222lsall', [12, 14, 15, 7, 10, 18, 19, 22, 23]],
])('%s leaves what its cases have solved', (type, places) => {
  const cube = stickerCube(2);
  for (let i = 0; i < 15; i++) {
    const state = cube.after(getScramble(type));
    expect(places.map((place) => state[place])).toEqual(places);
    // Sticker 13 must be out of place wherever it isn't listed, so a scramble that leaves too much
    // solved fails as well.
    expect(state[13] === 13).toBe(places.includes(13));
  }
});

test.each([
  ['222eg1', 40, 156],
  ['222tcp', 43, 162],
  ['222tcn', 43, 162],
  ['222lsall', 81, 81],
  ['pyrl4e', 35, 95],
  ['sqrcsp', 90, 3678],
  ['sq1pll', 21, 71],
])('%s has %i cases that weigh %i', (type, count, weight) => {
  // Counting through a set means that a repeated name makes the number too small.
  expect(new Set(scrMgr.getExtra(type, 0) as string[]).size).toBe(count);
  expect(total(scrMgr.getExtra(type, 1) as number[])).toBe(weight);
});

test.each([
  ['222tc', 4 + 8],
  ['pyrl4e', 27],
  ['sq1pll', 20],
])('a case of %s is drawn with %i stickers', (type, polygons) => {
  const target = new SVG(100, 100);
  (scrMgr.getExtra(type, 2) as CaseImage)(0, target);
  expect(target.render().match(/<polygon/g)).toHaveLength(polygons);
});

test('clko sets a real clock to the hours that were drawn', () => {
  const pinsOf = (name: string) => ['UL', 'UR', 'DL', 'DR'].filter((pin) => name === 'ALL' || pin.includes(name));
  for (let i = 0; i < 5; i++) {
    setSeed(i);
    const drawn = Array.from({ length: 14 }, () => random.rn(12));
    setSeed(i);
    const scramble = getScramble('clko');
    const sides = [new Array(9).fill(0), new Array(9).fill(0)];
    scramble.split('y2').forEach((moves, side) => {
      for (const [, name, hours, way] of moves.matchAll(/([A-Z]+)(\d)([+-])/g)) {
        const amount = Number(way! + hours);
        // The upper left dial of the four around a pin: 0, 1, 3 and 4 for UL, UR, DL and DR.
        const firsts = pinsOf(name!).map((pin) => (pin[0] === 'D' ? 3 : 0) + (pin[1] === 'R' ? 1 : 0));
        // The set turns a dial once even if several raised pins touch it, as the centre does with
        // ALL.
        for (const dial of new Set(firsts.flatMap((first) => [first, first + 1, first + 3, first + 4]))) {
          sides[side]![dial] += amount;
          // Corner dials go through to the other side, where they sit mirrored (0 with 2, 6 with
          // 8) and run the opposite way.
          if (dial % 2 === 0 && dial !== 4) sides[1 - side]![dial + 2 - 2 * (dial % 3)] -= amount;
        }
      }
    });
    // The second side's corners follow from the first's, which leaves 9 + 5 = 14 free dials.
    const dials = [...sides[0]!, ...[1, 3, 4, 5, 7].map((dial) => sides[1]![dial])];
    // Adding twelve full rounds keeps the remainder from being negative: -5 becomes 139, which is
    // 7.
    expect(dials.map((hours) => (hours + 144) % 12)).toEqual(drawn);
    expect(scramble.match(/[+-]/g)!.length).toBeLessThanOrEqual(14);
  }
});
