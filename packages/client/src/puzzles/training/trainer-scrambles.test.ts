/*
 * Checks the algorithm sets as data, then the scrambles drawn from them. The list tests rebuild a
 * cube from each row's algorithm and test its facelets or pieces against the set's promise,
 * together with the row count. The scramble tests feed generateTimerTrainerScramble scripted
 * random values, because seeded scrambles depend on both the list order and the number of draws.
 */
import { describe, expect, test, vi } from 'vitest';
import { CMLL_CASES, COLL_CASES, EG1_CASES, EG2_CASES } from './corner-cases.ts';
import { caseKey, faceletsSolvedBy, stateSolvedBy, ZBLL_SET_ORIENTATIONS } from './last-layer-fixtures.ts';
import { OLL_CASES, PLL_CASES } from './oll-pll-cases.ts';
import { isStageSolved } from './stage-masks.ts';
import type { TrainerCaseEvent } from './trainer-case.ts';
import { generateTimerTrainerScramble } from './trainer-scrambles.ts';
import { ZBLL_CASES } from './zbll-cases.ts';

describe('the lists', () => {
  test.each([
    ['OLL', 'f2l', 'oll', 57, OLL_CASES],
    ['PLL', 'oll', 'solved', 21, PLL_CASES],
    ['COLL', 'eoll', 'oll', 40, COLL_CASES],
    ['CMLL', 'sb', 'cmll', 42, CMLL_CASES],
    ['ZBLL', 'eoll', 'oll', 472, ZBLL_CASES],
  ] as const)('every row of %s sets up a cube with %s done and %s not', (_, done, open, rows, cases) => {
    const cubes = cases.map(({ id, solutionAlg }) => ({ id, facelets: faceletsSolvedBy(solutionAlg) }));
    // Collects the offending rows instead of failing at the first, so a failure prints their ids.
    // An empty list would pass here, which is why the length is checked as well.
    expect(cubes.filter(({ facelets }) => !isStageSolved(done, facelets) || isStageSolved(open, facelets))).toEqual([]);
    expect(cases).toHaveLength(rows);
  });

  test.each([
    ['EG-1', 1, EG1_CASES],
    ['EG-2', 0, EG2_CASES],
  ])('every row of %s leaves a bottom of one colour with %i sides in order', (_, bars, cases) => {
    for (const { solutionAlg } of cases) {
      const facelets = faceletsSolvedBy(solutionAlg);
      // Faces follow each other in nines as U, R, F, D, L, B, so these are the lower left corners
      // of R, F, L and B, and +2 is the lower right one.
      const sidesInOrder = [15, 24, 42, 51].filter((corner) => facelets[corner] === facelets[corner + 2]);
      const bottom = [27, 29, 33, 35].map((corner) => facelets[corner]).join('');
      expect([bottom, sidesInOrder.length], solutionAlg).toEqual(['DDDD', bars]);
    }
    expect(cases).toHaveLength(40);
  });

  test('ZBLL has every case once, under the twist of its set and the corners of its pattern', () => {
    const names = ZBLL_CASES.map(({ name }) => name);
    expect(names).toEqual([...new Set(names)].sort());
    const layers = new Set<string>();
    const patterns = new Set<string>();
    for (const { name, solutionAlg } of ZBLL_CASES) {
      const [set = '', pattern] = name.split(' ');
      const state = stateSolvedBy(solutionAlg);
      const twist = OLL_CASES.find(({ id }) => id === ZBLL_SET_ORIENTATIONS[set])!;
      expect(caseKey(state, 'co'), name).toBe(caseKey(stateSolvedBy(twist.solutionAlg), 'co'));
      layers.add(caseKey(state, 'cp', 'co', 'ep'));
      // A pattern whose rows disagreed about the corners would add a second entry and push the
      // count past 40.
      patterns.add(`${set} ${pattern} ${caseKey(state, 'cp', 'co')}`);
    }
    expect([layers.size, patterns.size]).toEqual([472, 40]);
    const long = ZBLL_CASES.filter(({ solutionAlg }) => solutionAlg.split(' ').length > 16);
    expect(long.map(({ name }) => name)).toEqual(['H BBFF AsA']);
  });
});

// An index is floor(value * count), held within the list: for the 21 PLL cases 0.5 gives 10, while
// 1 and 7 both give 20, the last. NaN and -1 give 0. A subset keeps the order of the list, so E
// comes before Z however they are asked for.
test.each<[TrainerCaseEvent, string[] | undefined, number[], string]>([
  ['pll', undefined, [0.5], 'Jb'],
  ['pll', [], [1], 'Z'],
  ['pll', ['OLL 3'], [Number.NaN], 'Ab'],
  ['pll', ['Z', 'nothing', 'E'], [-1], 'E'],
  ['oll', ['OLL 9'], [0.9], 'OLL 9'],
  ['ll', undefined, [0, 7], 'OLL 1 + Z'],
  ['ll', ['OLL 21'], [0.99, 0.5], 'OLL 21 + Jb'],
  ['zbll', undefined, [0.9999], "y2 r' F R F' r U R'"],
])('%s of %j draws %j and gets %s', async (event, caseIds, draws, caseId) => {
  const left = [...draws];
  const random = vi.fn(() => left.shift()!);
  expect(await generateTimerTrainerScramble(event, { caseIds, random })).toMatchObject({ event, caseId });
  // A surplus draw would get undefined and quietly pick index 0, so only this count notices it.
  expect(random).toHaveBeenCalledTimes(draws.length);
});

// With one case left in each list any draw picks it, so Math.random will do. For "ll" the PLL is
// undone first: the scramble ends in F U R U' R' F', the inverse of OLL 45.
test.each<[TrainerCaseEvent, string[], string]>([
  ['oll', ['OLL 13'], "R' U' R y r U' r' U r U r'"],
  ['ll', ['T', 'OLL 45'], "D R2' D' F2' U F2' R2' U R2' U' R2' F U R U' R' F'"],
])('the scramble of %s %j undoes its algorithm move for move', async (event, caseIds, scramble) => {
  expect(await generateTimerTrainerScramble(event, { caseIds })).toMatchObject({ scramble });
});
