/*
 * Checks the stored chains from three sides. The first tests compare each chain with the size of
 * its puzzle's group and let it undo random walks, without any search. The next go through the
 * worker service with patterns of the catalogue's puzzles, and the last provoke the errors of the
 * parser and the solver. The walks are random, so each run tries other states.
 */
import { expect, test } from 'vitest';
import { KPattern, type KPuzzle } from '../../model/kpuzzle.ts';
import { puzzles } from '../../puzzles/catalogue.ts';
import { enterWorker } from '../inside-worker.ts';
import { randomChoice } from '../random-below.ts';
import { SearchWorkerService } from '../search-worker-service.ts';
import {
  cachedData222,
  cachedSGSDataMegaminx,
  sgsDataFTO,
  sgsDataPyraminx,
  sgsDataPyraminxFixedOrientation,
  sgsDataSkewb,
  sgsDataSkewbFixedCorner,
} from './chain-data.ts';
import { cachedMegaminxKPuzzleWithoutMO, skewbKPuzzleWithoutMOCached } from './chain-models.ts';
import { parseSGS } from './stabiliser-chain.ts';
import cube2x2x2Text from './texts/2x2x2.txt?raw';
import { TrembleSolver } from './tremble-solver.ts';

// The solvers behind the worker service throw until this has been called.
enterWorker();

/**
 * These are bigints because the megaminx's order is far beyond what a number holds exactly.
 */
const factorial = (n: bigint): bigint => (n < 2n ? 1n : n * factorial(n - 1n));
/**
 * Half of all permutations are even, which is the count for pieces that turns can only permute
 * evenly.
 */
const even = (n: bigint) => factorial(n) / 2n;
const walk = (moves: string) => Array.from({ length: 150 }, () => randomChoice(moves.split(' '))).join(' ');
const megaminxMoves = 'U R F L BR BL FR FL DR DL B D Uv Rv';

// Keys that differ in every stage make all products of one alg a stage differ. As many as the group has are all of it.
test.each([
  ['2x2x2', puzzles['2x2x2'].kpuzzle, cachedData222, 'U R F x y', factorial(8n) * 3n ** 7n],
  ['pyraminx', puzzles.pyraminx.kpuzzle, sgsDataPyraminx, 'U L R B u l r b y F', 12n * 933_120n * 81n],
  ['upright pyraminx', puzzles.pyraminx.kpuzzle, sgsDataPyraminxFixedOrientation, 'L R u l r b', 103_680n * 81n],
  ['skewb', skewbKPuzzleWithoutMOCached, sgsDataSkewb, 'U L R B F y', 24n * 3_149_280n],
  ['upright skewb', skewbKPuzzleWithoutMOCached, sgsDataSkewbFixedCorner, 'U L R B', 3_149_280n],
  [
    'megaminx',
    cachedMegaminxKPuzzleWithoutMO,
    cachedSGSDataMegaminx,
    megaminxMoves,
    60n * even(20n) * 3n ** 19n * even(30n) * 2n ** 29n,
  ],
  ['FTO', puzzles.fto.kpuzzle, sgsDataFTO, 'U F BR BL D B R L T', 2n * even(6n) * 32n * even(12n) ** 3n],
])("the %s's chain has its group's order and undoes random moves", async (_, model, chain, moves, order) => {
  const [kpuzzle, sgs] = [await model(), await chain()];
  // For the 2x2x2 the stages multiply as 24 × 21 × 18 × 15 × 12 × 9 × 6 = 88,179,840, which is 8!
  // × 3^7. Two algs with one key would share a map entry and make the product too small.
  expect(sgs.ordering.reduce((product, { lookup }) => product * BigInt(lookup.size), 1n)).toBe(order);
  // With no search moves the solver has only the chain to work with, which is what is tested here.
  const solver = new TrembleSolver(kpuzzle, sgs, []);
  for (let run = 0; run < 20; run++) {
    const state = kpuzzle.algToTransformation(walk(moves));
    expect(state.applyAlg(solver.sgsPhaseSolve(state, 1000)!).isIdentityTransformation()).toBe(true);
  }
});

test.each([
  ['pyraminx', 'solvePyraminxToString', 'U L R B u l r b y F'],
  ['skewb', 'solveSkewbToString', 'U L R B F y'],
  ['megaminx', 'solveMegaminxToString', megaminxMoves],
] as const)("the worker solves the catalogue's %s, however its centres are twisted", async (id, operation, moves) => {
  const solved = (await puzzles[id].kpuzzle()).defaultPattern();
  const solve = ({ patternData }: KPattern) => new SearchWorkerService()[operation](patternData);
  // Centre twists are left out of the comparison, since the solvers set them to zero before they
  // search.
  const seen = ({ patternData }: KPattern) => ({ ...patternData, CENTERS: patternData.CENTERS?.pieces });
  const scrambled = solved.applyAlg(walk(moves));
  expect(seen(scrambled.applyAlg(await solve(scrambled)))).toEqual(seen(solved));
  // The one-move beginning R' already solves this, so the chain adds nothing to it.
  expect(await solve(solved.applyMove('R'))).toBe("R'");
  expect(await solve(solved)).toBe('');
});

test('a chain that lacks an alg, a search move with an amount and an impossible state are refused', async () => {
  const kpuzzle: KPuzzle = await puzzles['2x2x2'].kpuzzle();
  const sgs = await cachedData222();
  // Only the first such line goes, while the sizes still promise 105 − 7 = 98 algs.
  expect(() => parseSGS(kpuzzle, cube2x2x2Text.replace('Alg F\n', ''))).toThrow('Bad sgs; expected 98 algs but saw 97');
  expect(() => new TrembleSolver(kpuzzle, sgs, ['R2'])).toThrow('amount other than 1');
  const corners = kpuzzle.definition.defaultPattern.CORNERS!;
  // Turns keep the sum of the corner twists a multiple of 3, so one twisted corner can't be
  // reached and some stage has no entry for it.
  const twisted = new KPattern(kpuzzle, { CORNERS: { ...corners, orientation: corners.orientation.with(0, 1) } });
  await expect(new TrembleSolver(kpuzzle, sgs).solve(twisted)).rejects.toThrow('Missing algorithm in sgs or esgs?');
});
