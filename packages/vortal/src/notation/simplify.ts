/** Simplifies notation trees: one walk that merges moves as they are added and drops what turns nothing. */
import type { Alg, AlgNode, Commutator, Conjugate, Grouping, Pause } from './alg.ts';
import type { NodeClasses } from './alg-parser.ts';
import { pushMoveWithCancellation, SimplifyConfig, type SimplifyOptions } from './cancel-moves.ts';
import { TraversalDownUp } from './traversal.ts';

export type { SimplifyOptions } from './cancel-moves.ts';

/**
 * The entry point. Each call gets its own Simplifier, because the walk remembers pauses it has
 * replaced. Without a depth the count starts at infinity, which stays infinite however often one
 * is taken off.
 */
export function simplifiedNodes(alg: Alg, options: SimplifyOptions, classes: NodeClasses): Iterable<AlgNode> {
  const simplifier = new Simplifier(new SimplifyConfig(options), classes);
  return simplifier.traverseAlg(alg, options.depth ?? Number.POSITIVE_INFINITY);
}

/** Hands down how many levels are still to be worked on. */
class Simplifier extends TraversalDownUp<number, Iterable<AlgNode>> {
  readonly #config: SimplifyConfig;
  /**
   * The node modules are imported here for their types only, so the constructors arrive through
   * this field.
   */
  readonly #classes: NodeClasses;
  /** The new pause of each NISS grouping whose pause has been passed. */
  readonly #newPauses = new Map<Grouping, Pause>();

  constructor(config: SimplifyConfig, classes: NodeClasses) {
    super();
    this.#config = config;
    this.#classes = classes;
  }

  override traverseAlg(alg: Alg, depth: number): Iterable<AlgNode> {
    // At depth 0 the children are handed back untouched. For R0 (U0), depth 1 drops R0 but leaves
    // the group as it is.
    if (depth === 0) return alg.childAlgNodes();
    const nodes: AlgNode[] = [];
    for (const child of alg.childAlgNodes()) {
      for (const node of this.traverseAlgNode(child, depth - 1)) {
        // A child may come back as several nodes or none, and its bare moves are merged like
        // others: with cancelling on, [R R': U] U first yields U and then U2. The push may change
        // or remove nodes already at the end of the list.
        if (node.kind === 'move') pushMoveWithCancellation(nodes, node, this.#config);
        else nodes.push(node);
      }
    }
    return nodes;
  }

  override traverseGrouping(grouping: Grouping, depth: number): Iterable<AlgNode> {
    // This relies on the pause being walked before its grouping.
    const newPause = this.#newPauses.get(grouping);
    // A grouping whose pause was replaced is rebuilt even at depth 0, around its unchanged alg;
    // otherwise it would still point at the old pause.
    if (depth === 0 && !newPause) return [grouping];
    if (depth !== 0 && grouping.amount === 0) return [];
    const alg = depth === 0 ? grouping.alg : this.#simplified(grouping.alg, depth - 1);
    if (depth !== 0 && alg.experimentalIsEmpty()) return [];
    const result = grouping.modified({ alg });
    if (newPause) {
      // The link runs both ways and has to be set on both new nodes.
      result.experimentalNISSPlaceholder = newPause;
      newPause.experimentalNISSGrouping = result;
    }
    return [result];
  }

  /**
   * Merging is left to traverseAlg, which alone sees the nodes that came before.
   */
  override traverseMove(move: AlgNode): Iterable<AlgNode> {
    return [move];
  }

  override traverseCommutator(commutator: Commutator, depth: number): Iterable<AlgNode> {
    if (depth === 0) return [commutator];
    const A = this.#simplified(commutator.A, depth - 1);
    const B = this.#simplified(commutator.B, depth - 1);
    // A B A' B' turns nothing if one half is empty or the two commute.
    if (A.experimentalIsEmpty() || B.experimentalIsEmpty() || this.#commute(A, B)) return [];
    return [new this.#classes.Commutator(A, B)];
  }

  override traverseConjugate(conjugate: Conjugate, depth: number): Iterable<AlgNode> {
    if (depth === 0) return [conjugate];
    const A = this.#simplified(conjugate.A, depth - 1);
    const B = this.#simplified(conjugate.B, depth - 1);
    // With nothing in the middle, A meets its own inverse.
    if (B.experimentalIsEmpty()) return [];
    if (A.experimentalIsEmpty() || this.#commute(A, B)) return conjugate.B.childAlgNodes();
    return [new this.#classes.Conjugate(A, B)];
  }

  override traversePause(pause: Pause): Iterable<AlgNode> {
    const grouping = pause.experimentalNISSGrouping;
    if (!grouping) return [pause];
    // A new pause is made because linking the old one to the rebuilt grouping would alter the alg
    // that was passed in.
    const newPause = new this.#classes.Pause();
    this.#newPauses.set(grouping, newPause);
    return [newPause];
  }

  override traverseNewline(newline: AlgNode): Iterable<AlgNode> {
    return [newline];
  }

  override traverseLineComment(comment: AlgNode): Iterable<AlgNode> {
    return [comment];
  }

  #simplified(alg: Alg, depth: number): Alg {
    return new this.#classes.Alg(this.traverseAlg(alg, depth));
  }

  /** Whether the two can be seen to commute: equal, inverse, or one move each about one axis. */
  #commute(A: Alg, B: Alg): boolean {
    // With B equal to A' the commutator reads A A' A' A, as in [R, R'].
    if (A.isIdentical(B) || A.isIdentical(B.invert())) return true;
    if (A.experimentalNumChildAlgNodes() !== 1 || B.experimentalNumChildAlgNodes() !== 1) return false;
    const [a] = A.childAlgNodes();
    const [b] = B.childAlgNodes();
    // Amounts don't matter here, only the config's view of the two quantum moves: [R, L] vanishes
    // with the cube's options and stays without them. A false result means only that no commuting
    // was recognised.
    return a?.kind === 'move' && b?.kind === 'move' && this.#config.belongTogether(a.quantum, b.quantum);
  }
}
