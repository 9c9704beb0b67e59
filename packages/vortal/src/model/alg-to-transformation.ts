/** Turns moves and algs into what they do to a puzzle. */
import type { Alg, Commutator, Conjugate, Grouping, Move } from '../notation/alg.ts';
import { functionFromTraversal, TraversalDownUp } from '../notation/traversal.ts';
import type { KPuzzle, KTransformation } from './kpuzzle.ts';
import type { KTransformationData } from './puzzle-definition.ts';
import { repeatTransformationData } from './transformation-data.ts';

/**
 * Looks a move up in the puzzle's definition: first by what it turns, then by its whole text, then by its inverse,
 * because a definition may know "y2" without knowing "y".
 */
export function moveToTransformationData(puzzle: KPuzzle, move: Move): KTransformationData {
  // The quantum is the move without its amount. Where "U" is defined, "U2'" is found here and
  // repeated -2 times.
  const quantum = definedMove(puzzle, move.quantum.toString());
  if (quantum) return repeatTransformationData(puzzle, quantum, move.amount);
  // The amount is already part of the matched text, so nothing is repeated.
  const whole = definedMove(puzzle, move.toString());
  if (whole) return whole;
  // With "y2" defined and "y" not, "y2'" gets this far: its inverse "y2" is found and applied -1
  // times.
  const inverse = definedMove(puzzle, move.invert().toString());
  if (inverse) return repeatTransformationData(puzzle, inverse, -1);
  throw new Error(`Invalid move for KPuzzle (${puzzle.name()}): ${move}`);
}

/** Only the definition's own keys count: "constructor" is a legal move text. */
function definedMove(puzzle: KPuzzle, name: string): KTransformationData | undefined {
  const { moves, derivedMoves } = puzzle.definition;
  if (Object.hasOwn(moves, name)) return moves[name];
  // A derived move is stored as an alg, so its effect is worked out through the puzzle. Entries in
  // `moves` take precedence.
  if (!derivedMoves || !Object.hasOwn(derivedMoves, name)) return undefined;
  return puzzle.algToTransformation(derivedMoves[name]!).transformationData;
}

class AlgToTransformation extends TraversalDownUp<KPuzzle, KTransformation> {
  /**
   * Combines the nodes from left to right. The first result is taken as it is, and an alg without
   * nodes gives the identity.
   */
  override traverseAlg(alg: Alg, puzzle: KPuzzle): KTransformation {
    let result: KTransformation | undefined;
    for (const node of alg.childAlgNodes()) {
      const next = this.traverseAlgNode(node, puzzle);
      result = result ? result.applyTransformation(next) : next;
    }
    return result ?? puzzle.identityTransformation();
  }

  /**
   * The inner alg is traversed once and its result raised to the amount, however large that is.
   */
  override traverseGrouping(grouping: Grouping, puzzle: KPuzzle): KTransformation {
    return this.traverseAlg(grouping.alg, puzzle).selfMultiply(grouping.amount);
  }

  override traverseMove(move: Move, puzzle: KPuzzle): KTransformation {
    return puzzle.moveToTransformation(move);
  }

  /**
   * Expands to A B A' B', so [R, U] acts as R U R' U'. Each part is traversed once and then
   * inverted.
   */
  override traverseCommutator({ A, B }: Commutator, puzzle: KPuzzle): KTransformation {
    const [a, b] = [this.traverseAlg(A, puzzle), this.traverseAlg(B, puzzle)];
    return a.applyTransformation(b).applyTransformation(a.invert()).applyTransformation(b.invert());
  }

  /**
   * Expands to A B A': the setup, the alg, and the setup undone.
   */
  override traverseConjugate({ A, B }: Conjugate, puzzle: KPuzzle): KTransformation {
    const a = this.traverseAlg(A, puzzle);
    return a.applyTransformation(this.traverseAlg(B, puzzle)).applyTransformation(a.invert());
  }

  /**
   * `traverseAlg` needs a transformation from every node, so nodes that move nothing return the
   * identity.
   */
  override traversePause(_: unknown, puzzle: KPuzzle): KTransformation {
    return puzzle.identityTransformation();
  }

  override traverseNewline(_: unknown, puzzle: KPuzzle): KTransformation {
    return puzzle.identityTransformation();
  }

  override traverseLineComment(_: unknown, puzzle: KPuzzle): KTransformation {
    return puzzle.identityTransformation();
  }
}

/**
 * A function that takes an alg and the puzzle, for callers that need no traversal object.
 */
export const algToTransformationTraversal = functionFromTraversal(AlgToTransformation);
