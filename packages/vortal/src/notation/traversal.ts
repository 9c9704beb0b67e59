/** The frame of every walk over a notation tree: one operation for each kind of node. */
import type { Alg, AlgNode, Commutator, Conjugate, Grouping, LineComment, Move, Newline, Pause } from './alg.ts';
import { type Direction, isAlgNode } from './alg-node-base.ts';

/** A walk that hands a data record down and a result up. */
export abstract class TraversalDownUp<Data, Up, NodeUp = Up> {
  /**
   * The dispatcher below never calls this. A subclass that wants to go into a nested alg, such as
   * the halves of a commutator, calls it from its own node methods.
   */
  abstract traverseAlg(alg: Alg, data: Data): Up;
  abstract traverseGrouping(grouping: Grouping, data: Data): NodeUp;
  abstract traverseMove(move: Move, data: Data): NodeUp;
  abstract traverseCommutator(commutator: Commutator, data: Data): NodeUp;
  abstract traverseConjugate(conjugate: Conjugate, data: Data): NodeUp;
  abstract traversePause(pause: Pause, data: Data): NodeUp;
  abstract traverseNewline(newline: Newline, data: Data): NodeUp;
  abstract traverseLineComment(comment: LineComment, data: Data): NodeUp;

  /**
   * Picks the operation by the kind field, which also narrows the node to the right type for each
   * call.
   */
  traverseAlgNode(node: AlgNode, data: Data): NodeUp {
    switch (node.kind) {
      case 'grouping':
        return this.traverseGrouping(node, data);
      case 'move':
        return this.traverseMove(node, data);
      case 'commutator':
        return this.traverseCommutator(node, data);
      case 'conjugate':
        return this.traverseConjugate(node, data);
      case 'pause':
        return this.traversePause(node, data);
      case 'newline':
        return this.traverseNewline(node, data);
      case 'line-comment':
        return this.traverseLineComment(node, data);
      default:
        // Reached only by a value that got past the type checker.
        throw new Error('unknown AlgNode');
    }
  }

  /**
   * For walks that must turn one node into exactly one node. NodeUp can be any type, so this is
   * checked at run time.
   */
  traverseIntoAlgNode(node: AlgNode, data: Data): AlgNode {
    const result = this.traverseAlgNode(node, data);
    if (!isAlgNode(result)) throw new Error('internal error: expected AlgNode');
    return result;
  }
}

/** A walk that only hands results up. */
export abstract class TraversalUp<Up, NodeUp = Up> extends TraversalDownUp<undefined, Up, NodeUp> {
  /**
   * Subclasses can leave out the data parameter in their own methods, since it is always undefined
   * here.
   */
  override traverseAlgNode(node: AlgNode): NodeUp {
    return super.traverseAlgNode(node, undefined);
  }

  /**
   * The base method calls back into the override above, so a subclass needs to change only the
   * node methods.
   */
  override traverseIntoAlgNode(node: AlgNode): AlgNode {
    return super.traverseIntoAlgNode(node, undefined);
  }
}

/** The walk of one new instance of the class, as a plain function. */
export function functionFromTraversal<Args extends unknown[], Rest extends unknown[], Up>(
  Traversal: new (...args: Args) => { traverseAlg(alg: Alg, ...rest: Rest): Up },
  ...[args]: Args extends [] ? [args?: Args] : [args: Args]
): (alg: Alg, ...rest: Rest) => Up {
  // One instance serves every later call of the returned function. State kept in its fields would
  // carry over from one alg to the next, so a walk with such state needs a new instance for each
  // run.
  const traversal = new Traversal(...((args ?? []) as Args));
  // Without the binding the method would lose its instance when called as a plain function.
  return traversal.traverseAlg.bind(traversal);
}

/** The nodes in walking order. */
export function orderDirected<T>(nodes: Iterable<T>, direction: Direction): T[] {
  // Copied first, because reverse works in place and would turn the caller's own array around.
  const ordered = Array.from(nodes);
  return direction === -1 ? ordered.reverse() : ordered;
}

/**
 * Forwards the nodes are passed on one at a time as they are asked for; backwards they must all be
 * read before the first can be yielded.
 */
export function* iterateDirected<T>(nodes: Iterable<T>, direction: Direction): Generator<T> {
  yield* direction === -1 ? orderDirected(nodes, direction) : nodes;
}
