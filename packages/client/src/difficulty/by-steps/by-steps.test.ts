/*
 * Checks the distance tables, generators and measures of the small puzzles against each other and
 * against known counts. Most draws use a fixed random share, so a failure there repeats on the
 * next run. A scramble is generated for one exact step count and then measured again, by a search
 * or by counting its turns. The 2x2x2 has its own generator and tests, while the other puzzles go
 * through generateBySteps.
 */
import { expect, test } from 'vitest';
import { integerRange } from '../../base/number-ranges.ts';
import {
  pyraminxMetric,
  pyraminxTables,
  pyraminxVSolutions,
  randomPyraminxScramble,
  solvePyraminx,
} from '../../puzzles/small/pyraminx-solver.ts';
import { skewbDistance, skewbFacelets, skewbTables, solveSkewbFacelets } from '../../puzzles/small/skewb-solver.ts';
import { byStepsMetrics } from '../../records/settings/by-steps.ts';
import { byStepsSettingsOf } from '../../records/settings/by-steps-choice.ts';
import { generate222BySteps, stepTables222 } from '../cube222/cube222-by-steps.ts';
import { count222Steps } from '../cube222/cube222-metrics.ts';
import { acceptsBySteps, generateBySteps } from './non222-steps.ts';

// biome-ignore format: one row a table
test.each([
  ['2x2x2', stepTables222.htm, [1, 9, 54, 321, 1847, 9992, 50136, 227536, 870072, 1887748, 623800, 2644]],
  ['2x2x2 in quarter turns', stepTables222.qtm, [1, 6, 27, 120, 534, 2256, 8969, 33058, 114149, 360508, 930588, 1350852, 782536, 90280, 276]],
  ['pyraminx', pyraminxTables.cube, [1, 8, 48, 288, 1728, 9896, 51808, 220111, 480467, 166276, 2457, 32]],
  ['skewb', () => skewbTables().table, [1, 8, 48, 288, 1728, 10248, 59304, 315198, 1225483, 1455856, 81028, 90]],
])('the %s has the known number of states at each distance', (_, table, counts) => {
  // The entry at index d counts the states d moves from solved. The first row starts 1, 9 for the
  // solved state and the nine single moves, and adds up to 3,674,160.
  expect(table().counts).toEqual(counts);
});

test.each(byStepsMetrics['222'])('every count of 2x2x2 $key steps is drawn, and a search agrees', ({ key, range }) => {
  for (const steps of integerRange(...range)) {
    // With lo equal to hi, the draw can't pass by landing on a neighbouring distance.
    const settings = byStepsSettingsOf({ metric: key, lo: steps, hi: steps });
    // One step count is enough to show that the longer style keeps the state: its text has 11
    // moves, yet it still measures 3.
    const style = steps === 3 ? 'wca' : 'optimal';
    const scramble = generate222BySteps(settings, () => 0.6, style);
    expect(count222Steps(scramble, key)).toBe(steps);
    if (style === 'wca') expect(scramble.split(' ')).toHaveLength(11);
  }
});

test('eight 2x2x2 states are seven moves from a layer, and solved is not the empty text', () => {
  // The slice also proves that the table ends at seven.
  expect(stepTables222.layer().counts.slice(7)).toEqual([8]);
  expect(generate222BySteps(byStepsSettingsOf({ metric: 'htm', lo: 0, hi: 0 }), Math.random, 'optimal')).toBe("U U'");
});

const others = Object.entries(byStepsMetrics).flatMap(([event, metrics]) =>
  event === '222' ? [] : metrics.map(({ key, range }) => ({ event, metric: key, range })),
);

test.each(others)('every count of $event $metric steps is drawn', ({ event, metric, range }) => {
  // Starts at 1, since generateBySteps throws on an empty scramble.
  for (const steps of integerRange(1, range[1])) {
    const scramble = generateBySteps({ event, metric, lo: steps, hi: steps }, () => 0.6);
    // The distance to a V can be less than the number of turns in the text, so it is measured. For
    // the other metrics the capital letters are counted, which leaves out the small letters of
    // pyraminx tips.
    if (metric === 'v') expect(pyraminxMetric(scramble, metric)).toBe(steps);
    else expect(scramble.match(/[A-Z]/g)).toHaveLength(steps);
  }
});

test.each([
  ["u r' b", 0, 0],
  ['R2 U', 1, 2],
  ["L' B L' U R' B' L B U' L' U'", 7, 11],
])('the pyraminx after "%s" is %d moves from a V and %d from solved', (text, v, cube) => {
  // Tips count for nothing, so "u r' b" gives 0 and 0. R2 is one step, as it equals R' on a corner
  // with three positions.
  expect([pyraminxMetric(text, 'v'), pyraminxMetric(text, 'cube')]).toEqual([v, cube]);
});

test('pyraminx solutions solve, tips last', () => {
  const scramble = randomPyraminxScramble(Math.random);
  expect(solvePyraminx([scramble, ...solvePyraminx(scramble).moves].join(' ')).length).toBe(0);
  // Two turns of u are undone by a third, r by r' and L' by L; the tips come after the large turn.
  expect(solvePyraminx("u u r L'").moves).toEqual(['L ', "r'", 'u ']);
  // The index pairs each solution with its own V, which must need no moves once that solution is
  // applied.
  for (const [index, { moves }] of pyraminxVSolutions(scramble).entries())
    expect(pyraminxVSolutions([scramble, ...moves].join(' '))[index]?.moves).toEqual([]);
});

test('the skewb reads twos and small letters, and refuses other words and false stickers', () => {
  // Three turns of a corner cancel out, and "R2 r" is also three turns because the small letter
  // turns the same corner.
  expect(['', 'R R R', 'R2 r', 'R2 U'].map(skewbDistance)).toEqual([0, 0, 0, 2]);
  expect(() => skewbDistance('x U')).toThrow('No turn of a corner: x');
  expect(solveSkewbFacelets(skewbFacelets("R U'")).solution).toBe("U R'");
  expect(() => solveSkewbFacelets('U'.repeat(29))).toThrow('facelet 串不合法');
  // Thirty stickers is the right length, so this text gets past the length check and fails as a
  // state.
  expect(() => solveSkewbFacelets('U'.repeat(30))).toThrow('这个状态不可达');
});

test('an unreadable scramble is in no range, and a foreign metric generates nothing', () => {
  const gear = { event: 'gear', metric: 'ftm', lo: 0, hi: 6 };
  expect(['U7', 'U'].map((text) => acceptsBySteps(text, gear))).toEqual([false, true]);
  expect(() => generateBySteps({ ...gear, event: 'pyra' }, Math.random)).toThrow('unsupported Timer metric pyra/ftm');
});
