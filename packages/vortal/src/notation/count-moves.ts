/** Counts what a sequence holds without expanding it: a group that is done a million times is still walked once. */
import type { Alg, Commutator, Conjugate, Grouping, LineComment, Move, Newline, Pause } from './alg.ts';
import { TraversalUp } from './traversal.ts';

export type MoveMetric = (move: Move) => number;
type Leaf = Move | Pause | Newline | LineComment;

class CountLeaves extends TraversalUp<number> {
  constructor(private readonly score: (leaf: Leaf) => number) {
    super();
  }

  override traverseAlg(alg: Alg): number {
    return alg.childAlgNodes().reduce((sum, node) => sum + this.traverseAlgNode(node), 0);
  }

  override traverseGrouping({ alg, amount }: Grouping): number {
    return this.traverseAlg(alg) * Math.abs(amount);
  }

  override traverseCommutator({ A, B }: Commutator): number {
    return 2 * (this.traverseAlg(A) + this.traverseAlg(B));
  }

  override traverseConjugate({ A, B }: Conjugate): number {
    return 2 * this.traverseAlg(A) + this.traverseAlg(B);
  }

  override traverseMove = (move: Move) => this.score(move);
  override traversePause = (pause: Pause) => this.score(pause);
  override traverseNewline = (newline: Newline) => this.score(newline);
  override traverseLineComment = (comment: LineComment) => this.score(comment);
}

function counter(score: (leaf: Leaf) => number): (alg: Alg) => number {
  const traversal = new CountLeaves(score);
  return (alg) => traversal.traverseAlg(alg);
}

export const countMovesByMetric = (metric: MoveMetric) => counter((leaf) => (leaf.kind === 'move' ? metric(leaf) : 0));

/** Whether a move turns the whole puzzle ("x", "Rv", the FTO's "T"). */
export const isRotation = ({ family }: Move): boolean => /^([xyzT]|[A-Z].*v)$/.test(family);

/** Rotations are free, every other move counts 1. */
export const countMoves = countMovesByMetric((move) => (isRotation(move) ? 0 : 1));

export const countAnimatedLeaves = counter(({ kind }) => (kind === 'move' || kind === 'pause' ? 1 : 0));

export const countAllLeaves = counter(() => 1);
