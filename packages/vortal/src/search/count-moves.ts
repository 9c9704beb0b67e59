/*
 * Counts the moves of an alg by walking its tree and adding up what a metric gives for each move.
 * Groupings, commutators and conjugates are counted as if written out, without expanding them.
 */
import type { Alg, Commutator, Conjugate, Grouping, Move } from '../notation/alg.ts';
import { TraversalUp } from '../notation/traversal.ts';

type MoveMetric = (move: Move) => number;

class CountMoves extends TraversalUp<number> {
  constructor(private readonly metric: MoveMetric) {
    super();
  }

  override traverseAlg(alg: Alg): number {
    return alg.childAlgNodes().reduce((sum, node) => sum + this.traverseAlgNode(node), 0);
  }

  /**
   * A negative amount repeats the inverse, which is just as long: three times two moves is 6
   * either way.
   */
  override traverseGrouping({ alg, amount }: Grouping): number {
    return this.traverseAlg(alg) * Math.abs(amount);
  }

  override traverseMove(move: Move): number {
    return this.metric(move);
  }

  /**
   * Written out this is A B A' B', so both parts count twice.
   */
  override traverseCommutator({ A, B }: Commutator): number {
    return 2 * (this.traverseAlg(A) + this.traverseAlg(B));
  }

  /**
   * Written out this is A B A', so only A counts twice.
   */
  override traverseConjugate({ A, B }: Conjugate): number {
    return 2 * this.traverseAlg(A) + this.traverseAlg(B);
  }

  override traversePause = () => 0;
  override traverseNewline = () => 0;
  override traverseLineComment = () => 0;
}

export const countMovesByMetric = (alg: Alg, metric: MoveMetric): number => new CountMoves(metric).traverseAlg(alg);

/** Turns of the whole puzzle ("x", "Rv") are free, every other move counts 1. */
export const countTurns: MoveMetric = ({ family }) => (/^([xyzT]|[A-Z].*v)$/.test(family) ? 0 : 1);
