/**
 * The length of a sequence in the standard metrics. "OB" counts outer blocks, so that a slice costs two; "RB" counts
 * any block of layers; "Q" counts by amount; "ETM" counts everything that is executed, rotations too.
 */
import type { Alg, Move } from '../notation/alg.ts';
import { countMovesByMetric, isRotation, type MoveMetric } from '../notation/count-moves.ts';
import { cube3x3x3Definition } from './cube3x3x3.ts';
import type { PuzzleLoader } from './puzzle-loader.ts';

type MoveClass = 'Rotation' | 'Outer' | 'Inner';
/**
 * An amount of zero costs zeroAmount; another costs the constant plus the factor times its
 * absolute value. M2 in OBQTM is 0 + 2 * 2 = 4.
 */
type Cost = readonly [constantFactor: number, amountFactor: number, zeroAmount: number];

/**
 * A Map has no inherited keys, so a metric called "constructor" finds no costs here.
 */
const cube3x3x3Costs = new Map<string, Readonly<Record<MoveClass, Cost>>>([
  ['OBTM', { Rotation: [0, 0, 0], Outer: [1, 0, 0], Inner: [2, 0, 0] }],
  ['RBTM', { Rotation: [0, 0, 0], Outer: [1, 0, 0], Inner: [1, 0, 0] }],
  ['OBQTM', { Rotation: [0, 0, 0], Outer: [0, 1, 0], Inner: [0, 2, 0] }],
  ['RBQTM', { Rotation: [0, 0, 0], Outer: [0, 1, 0], Inner: [0, 1, 0] }],
  ['ETM', { Rotation: [1, 0, 1], Outer: [1, 0, 1], Inner: [1, 0, 1] }],
]);

const cube3x3x3MoveNames = new Set(Object.keys({ ...cube3x3x3Definition.moves, ...cube3x3x3Definition.derivedMoves }));

/**
 * The quantum is the move without its amount, so R2' is looked up as "R". The check against the
 * known names has to come first: the pattern at the end would take 2Rw for an inner move.
 */
function cube3x3x3MoveClass(move: Move, metric: string): MoveClass {
  const name = move.quantum.toString();
  if (!cube3x3x3MoveNames.has(name)) throw new Error(`Invalid move for 3x3x3 ${metric}: ${name}`);
  if (isRotation(move)) return 'Rotation';
  return /^[2MES]/.test(name) ? 'Inner' : 'Outer';
}

/**
 * Chooses the cost function before a move is read, so an unsupported metric throws even for an
 * empty sequence, but an invalid move only when it is counted. The 3x3x3 table goes first, since
 * it also has its own ETM, which refuses unknown moves.
 */
function moveMetric({ id, pg }: Pick<PuzzleLoader, 'id' | 'pg'>, metric: string): MoveMetric {
  const costs = id === '3x3x3' && cube3x3x3Costs.get(metric);
  if (costs) {
    return (move) => {
      const [constantFactor, amountFactor, zeroAmount] = costs[cube3x3x3MoveClass(move, metric)];
      return move.amount === 0 ? zeroAmount : constantFactor + amountFactor * Math.abs(move.amount);
    };
  }
  if (metric === 'ETM') return () => 1;
  if (pg && metric === 'RBTM') return (move) => (isRotation(move) ? 0 : 1);
  if (pg && metric === 'RBQTM') return (move) => (isRotation(move) ? 0 : Math.abs(move.amount));
  throw new Error('Unsupported puzzle or metric.');
}

export const countMetricMoves = (puzzle: Pick<PuzzleLoader, 'id' | 'pg'>, metric: string, alg: Alg): number =>
  countMovesByMetric(moveMetric(puzzle, metric))(alg);
