/*
 * Checks the permutation tools against small groups and cube puzzles whose orders and counts are
 * known. Sticker permutations built from coordinates serve as generators for the stabiliser
 * chains, the canonical sequences and the subgroup solver. Random elements come from a seeded
 * source, so each run draws the same ones.
 */
import { describe, expect, test, vi } from 'vitest';
import { createRandomSource } from '../library-random.ts';
import { CanonSeqGen } from './canonical-sequences.ts';
import { extendMoves } from './extended-moves.ts';
import { identityPerm, type Permutation, permCmp, permHash, permInv, permMult } from './permutation-product.ts';
import { SchreierSims } from './schreier-sims.ts';
import { insertion, type Solution, SubgroupSolver } from './subgroup-solver.ts';

/** The quarter turns of a cube whose stickers lie at these coordinates of each face. */
function faceTurns(grid: readonly number[]) {
  // Rolling by the axis brings that axis to the front; rolling by 3 − axis puts it back.
  const rolled = (point: number[], by: number) => point.map((_, i) => point[(i + by) % 3]!);
  // The coordinate ±2 marks the face a sticker lies on, and cannot collide with the grid's −1 to
  // 1.
  const stickers = [0, 1, 2].flatMap((axis) =>
    [2, -2].flatMap((side) => grid.flatMap((a) => grid.map((b) => rolled([side, a, b], axis)))),
  );
  const turn = (axis: number, side: number) =>
    stickers.map((sticker, own) => {
      const [height, a, b] = rolled(sticker, axis) as [number, number, number];
      // Only the side's own layer moves: heights 1 and 2, so the rims of the neighbouring faces go
      // along. Height 0 is the middle layer.
      if (height * side <= 0) return own;
      // For R the sticker 2,1,0 goes to 2,0,−1. Comparing as text matches arrays by content and
      // makes −0 equal 0.
      return stickers.map(String).indexOf(String(rolled([height, b * side, -a * side], 3 - axis)));
    });
  return { R: turn(0, 1), L: turn(0, -1), U: turn(1, 1), D: turn(1, -1), F: turn(2, 1), B: turn(2, -1) };
}

const { R, L, U, D, F, B } = faceTurns([-1, 0, 1]);
const pocket = faceTurns([-1, 1]);
const twice = (move: Permutation) => permMult(move, move);
const cycle = (points: number) => identityPerm(points).map((i) => (i + 1) % points);
const swap = (points: number, a: number, b: number) => identityPerm(points).with(a, b).with(b, a);
const symmetric = (points: number) => [swap(points, 0, 1), cycle(points)];
const seeded = () => {
  const random = createRandomSource();
  random.setSeed(0, 'groups');
  return random.rn;
};

test('a product is its first factor, then its second', () => {
  expect(permMult([1, 0, 2], [0, 2, 1])).toEqual([2, 0, 1]);
  expect(
    [
      [0, 1, 2, 3],
      [1, 0, 2],
      [0, 2, 1],
    ]
      .sort(permCmp)
      .map(String),
  ).toEqual(['0,2,1', '1,0,2', '0,1,2,3']);
});

describe('stabiliser chains', () => {
  test.each([
    ['the identity', [identityPerm(4)], 1n],
    ['all permutations of seven', symmetric(7), 5040n],
    ['the 2x2x2', [pocket.U, pocket.R, pocket.F], 3_674_160n],
    ['half turns', [R, L, U, D, F, B].map(twice), 663_552n],
    ['U and R', [U, R], 73_483_200n],
    ['the 3x3x3', [R, L, U, D, F, B], 43_252_003_274_489_856_000n],
  ])('the order of %s', (_, generators, order) => {
    expect(new SchreierSims(generators).size(true)).toBe(order);
    expect(new SchreierSims(generators, cycle(generators[0]!.length)).size()).toBe(Number(order));
  });

  test('ranks number the elements, and cosets divide them', () => {
    // All orders of the points 0, 3, 4 times those of 1, 2: 6 · 2 = 12 elements, hence 120 / 12 =
    // 10 cosets below.
    const subgroup = new SchreierSims([swap(5, 0, 3), swap(5, 3, 4), swap(5, 1, 2)]);
    const group = new SchreierSims(subgroup);
    group.extend(symmetric(5));
    expect([subgroup.size(), group.size()]).toEqual([12, 120]);
    const elements = group.listCoset(new SchreierSims([group.e]));
    expect(elements.map((element) => group.isMember(element)).sort((a, b) => a - b)).toEqual(identityPerm(120));
    expect(elements.map((element) => group.isSubgroupMemberByKey(group.toKeyIdx(element), subgroup))).toEqual(
      elements.map((element) => subgroup.isMember(element)),
    );
    const cosetOf = (element: Permutation) => permHash(subgroup.minElem(element));
    expect(new Set(elements.map(cosetOf)).size).toBe(10);
    // The inverses of the listed elements must hit each coset that `minElem` tells apart exactly
    // once; the left list keeps duplicates, so a coset listed twice would fail.
    expect(group.listCoset(subgroup).map(permInv).map(cosetOf).sort()).toEqual(
      [...new Set(elements.map(cosetOf))].sort(),
    );
  });

  test('random elements are spread evenly and take one draw an orbit point', () => {
    const group = new SchreierSims(symmetric(4));
    const rn = vi.fn(seeded());
    const counts = new Array(24).fill(0);
    for (let i = 0; i < 2400; i++) counts[group.isMember(group.rndElem(rn))]++;
    // The mean is 2400 / 24 = 100; the seed fixes the counts, so the bounds do not fail by chance.
    expect(counts.filter((count) => count < 65 || count > 135)).toEqual([]);
    expect(rn).toHaveBeenCalledTimes(2400 * (4 + 3 + 2 + 1));
  });
});

describe('canonical sequences', () => {
  test.each([
    ['U and R', [U, R], [1, 6, 18, 54, 162]],
    ['the 3x3x3', [R, L, U, D, F, B], [1, 18, 243, 3240, 43_254]],
  ])('of %s', (_, generators, counts) => {
    const { canon, canoni } = extendMoves(generators);
    // For the 3x3x3, 18 · 18 pairs lose 54 on one face and 27 that repeat opposite faces in the
    // other order: 243. Undoing a sequence is one to one, so `canoni` must count the same.
    expect(canon.countSeq(4)).toEqual(counts);
    expect(canoni.countSeq(4, true)).toEqual(counts.map(BigInt));
  });

  test('skipping longer sequences leaves one for each element', () => {
    const canon = new CanonSeqGen([twice(U), twice(R)]);
    canon.initTrie(7);
    // These half turns generate 12 elements, the sum of the counts. The two alternating sequences
    // of six moves give the same element, so one is skipped, and nothing is left at seven.
    expect(canon.countSeq(7)).toEqual([1, 2, 2, 2, 2, 2, 1, 0]);
    const parityOfU = [
      [1, 0],
      [0, 1],
    ];
    // U then R and R then U both end at parity 1, so index 0 stays empty at length two, hence
    // ',2'.
    expect(canon.countSeqMove(3, parityOfU, 0).map(String)).toEqual(['1,1', '2', ',2', '2', '1,1', '2']);
  });
});

describe('the subgroup solver', () => {
  const solves = (solver: SubgroupSolver, element: Permutation, solution: Solution) => {
    // Without a marker the element stands first, so even an empty solution leaves one factor for
    // `reduce`.
    const factors = solution.includes(insertion) ? solution : ([insertion, ...solution] as Solution);
    const product = factors
      .flatMap((item) => (item === insertion ? [element] : new Array<Permutation>(item[1]).fill(solver.genG[item[0]]!)))
      .reduce((before, factor) => permMult(factor, before));
    return solver.checkPerm(product) === 1;
  };
  const { ONLY_IDA, ALLOW_PRE } = SubgroupSolver;
  const pair = [pocket.U, pocket.R];
  // 36 exchanges, each its own inverse, make 36 moves, so the masks need a second word. The first
  // 10 stay among points 0 to 4, the first 21 among 0 to 6.
  const swaps = identityPerm(9).flatMap((a) => identityPerm(a).map((b) => swap(9, a, b)));

  test.each([
    ['to the identity', () => new SubgroupSolver(pair), 0],
    ['into a subgroup', () => new SubgroupSolver(pair, [pocket.U], [pocket.U, twice(pocket.R)]), 0],
    ['with moves before', () => new SubgroupSolver(pair, [pocket.U], [pocket.U, twice(pocket.R)]), ALLOW_PRE],
    ['with exact distances', () => new SubgroupSolver(pair, [pocket.U, twice(pocket.R)]), ALLOW_PRE],
    ['with no distances', () => new SubgroupSolver(symmetric(6), [swap(6, 0, 1)]), ALLOW_PRE],
    ['with more than 32 moves', () => new SubgroupSolver(swaps, swaps.slice(0, 10), swaps.slice(0, 21)), 0],
  ])('%s: dissected solutions solve, and are as short as plain ones', (_, create, mask) => {
    const solver = create();
    solver.initTables(300);
    const rn = seeded();
    for (let i = 0; i < 5; i++) {
      const element = solver.sgsG.rndElem(rn);
      const [dissected, plain] = [mask, mask | ONLY_IDA].map(
        (mask) => solver.DissectionSolve(element, 0, 20, { mask })!,
      );
      expect([solves(solver, element, dissected!), solves(solver, element, plain!)]).toEqual([true, true]);
      expect(dissected).toHaveLength(plain!.length);
    }
  });

  test('the 2x2x2 has its known numbers of positions', () => {
    const solver = new SubgroupSolver([pocket.U, pocket.R, pocket.F]);
    solver.initTables(1000);
    // The counts are cumulative: 1 position, then 9 more after one move, from three powers of
    // three faces.
    expect([0, 1, 2, 3, 4, 5].map((length) => solver.godsAlgo(length))).toEqual([1, 10, 64, 385, 2232, 12_224]);
  });

  test('lengths, refusals and strangers', () => {
    const solver = new SubgroupSolver(pair);
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    expect(solver.DissectionSolve(solver.sgsG.e, 0, 5)).toEqual([]);
    expect(solver.DissectionSolve(pocket.R, 0, 5)).toEqual([[1, 3]]);
    expect(solver.DissectionSolve(pocket.R, 2, 3)).toBeUndefined();
    // A falsy answer from the callback lets the search go on to longer solutions; a truthy one
    // ends it and is returned.
    expect(solver.DissectionSolve(pocket.R, 0, 20, {}, ({ length }) => length > 15 && length)).toBe(16);
    expect([solver.checkPerm(pocket.R), solver.checkPerm(pocket.F)]).toEqual([0, 2]);
    expect(solver.DissectionSolve(pocket.F, 0, 20)).toBeUndefined();
    expect(warn).toHaveBeenCalledExactlyOnceWith('[Subgroup Solver] NOT A MEMBER OF G');
    // The powers of U stop at the half turn, which is already indexed, so the inverse of U has no
    // index.
    expect(() => new SubgroupSolver([twice(U), U]).initTables()).toThrow('overlap');
  });
});
