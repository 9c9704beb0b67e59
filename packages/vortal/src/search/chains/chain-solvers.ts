/** The search worker's solvers by stabiliser chain, each built once. */
import { KPattern, type KPuzzle } from '../../model/kpuzzle.ts';
import type { KPatternData } from '../../model/puzzle-definition.ts';
import type { Alg } from '../../notation/alg.ts';
import { puzzles } from '../../puzzles/catalogue.ts';
import { getCached } from '../../puzzles/lazy-value.ts';
import { mustBeInsideWorker } from '../inside-worker.ts';
import { cachedData222, cachedSGSDataMegaminx, sgsDataPyraminx, sgsDataSkewb } from './chain-data.ts';
import { cachedMegaminxKPuzzleWithoutMO, skewbKPuzzleWithoutMOCached } from './chain-models.ts';
import type { SGSData } from './stabiliser-chain.ts';
import { type QuantumMoveOrder, TrembleSolver } from './tremble-solver.ts';

/**
 * The chain must have been parsed with this same model, because its stored transformations are
 * applied to the model's states. The moves only make the beginnings of a search; the endings come
 * from the chain's algs.
 */
const solverOf = (model: () => Promise<KPuzzle>, chain: () => Promise<SGSData>, moves: string) =>
  getCached(async () => new TrembleSolver(await model(), await chain(), moves.split(' ')));

const cube2x2x2 = solverOf(puzzles['2x2x2'].kpuzzle, cachedData222, 'U R F L B D');
/**
 * Twelve faces with four amounts each give 48 search moves, so depth 2 tries 1 + 48 + 2304 = 2353
 * beginnings.
 */
const megaminx = solverOf(cachedMegaminxKPuzzleWithoutMO, cachedSGSDataMegaminx, 'U R F L BR BL FR FL DR DL B D');
const pyraminx = solverOf(puzzles.pyraminx.kpuzzle, sgsDataPyraminx, 'R L U B');
const skewb = solverOf(skewbKPuzzleWithoutMOCached, sgsDataSkewb, 'R L U B');

export async function preInitialize222(): Promise<void> {
  await cube2x2x2();
}

/**
 * The worker check comes first, so a refused call loads nothing. The pattern is built on the
 * solver's own model, which the chain's transformations belong to.
 */
async function solve(load: () => Promise<TrembleSolver>, data: KPatternData, depth: number, order: QuantumMoveOrder) {
  mustBeInsideWorker();
  const solver = await load();
  return solver.solve(new KPattern(solver.kpuzzle, data), depth, order);
}

/**
 * The chain's models know no centre twist, so the stage keys need zeros here. The caller's data is
 * copied and stays unchanged.
 */
function withUntwistedCenters(data: KPatternData): KPatternData {
  const { pieces } = data.CENTERS!;
  return { ...data, CENTERS: { pieces, orientation: pieces.map(() => 0) } };
}

export const solvePyraminx = (data: KPatternData): Promise<Alg> => solve(pyraminx, data, 3, () => 3);

/**
 * A `y` turns the whole skewb and repeats after 4, the other moves after 3.
 */
export const solveSkewb = (data: KPatternData): Promise<Alg> =>
  solve(skewb, withUntwistedCenters(data), 3, ({ family }) => (family === 'y' ? 4 : 3));

export const solveMegaminx = (data: KPatternData): Promise<Alg> =>
  solve(megaminx, withUntwistedCenters(data), 2, () => 5);
