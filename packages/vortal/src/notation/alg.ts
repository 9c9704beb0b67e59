/**
 * Move sequences as the puzzle library holds them: an `Alg` is an immutable, ordered tree of nodes.
 *
 * Nodes are values and shared freely between trees. Only the two links of a NISS group are written after a node was
 * made. All kinds stand in this one file because each of them can hold an `Alg`, and an `Alg` any of them.
 */
import {
  AlgNodeBase,
  type Direction,
  flipDirection,
  isAlgNode,
  type PrintOptions,
  warnOnce,
  withCharRange,
} from './alg-node-base.ts';
import { type NodeClasses, parseAlg, parseMove } from './alg-parser.ts';
import { algText, nodeText } from './alg-text.ts';
import { QuantumMove, type QuantumMoveFields, QuantumWithAmount } from './quantum-move.ts';
import { type SimplifyOptions, simplifiedNodes } from './simplify.ts';
import { iterateDirected } from './traversal.ts';

export { QuantumMove };

export type AlgNode = Move | Grouping | Commutator | Conjugate | Pause | Newline | LineComment;
/** Whatever an alg can be made of: a text, another alg, or nodes. */
export type AlgSource = string | Alg | Iterable<AlgNode>;

export class Alg extends AlgNodeBase {
  readonly #nodes: readonly AlgNode[];

  constructor(source?: AlgSource | null) {
    super();
    this.#nodes = nodesOf(source ?? []);
  }

  static fromString(text: string): Alg {
    return text ? parseAlg(text, classes) : new Alg();
  }

  get kind(): 'alg' {
    return 'alg';
  }

  /** @deprecated Tell nodes apart with `is`. */
  get type(): string {
    warnOnce('deprecated: type');
    return 'sequence';
  }

  childAlgNodes(): readonly AlgNode[] {
    return this.#nodes;
  }

  units(): readonly AlgNode[] {
    return this.#nodes;
  }

  experimentalNumChildAlgNodes(): number {
    return this.#nodes.length;
  }

  experimentalNumUnits(): number {
    return this.#nodes.length;
  }

  experimentalIsEmpty(): boolean {
    return this.#nodes.length === 0;
  }

  concat(source: AlgSource): Alg {
    return new Alg([...this.#nodes, ...nodesOf(source)]);
  }

  override isIdentical(other: unknown): boolean {
    if (this === other) return true;
    if (!(other instanceof Alg) || other.#nodes.length !== this.#nodes.length) return false;
    return this.#nodes.every((node, i) => node.isIdentical(other.#nodes[i]));
  }

  override invert(): Alg {
    return new Alg(Array.from(iterateDirected(this.#nodes, -1), (node) => node.invert()));
  }

  override *experimentalExpand(direction: Direction = 1, depth = Number.POSITIVE_INFINITY): Generator<AlgNode> {
    for (const node of iterateDirected(this.#nodes, direction)) yield* node.experimentalExpand(direction, depth);
  }

  expand(options: { depth?: number | undefined } = {}): Alg {
    return new Alg(this.experimentalExpand(1, options.depth));
  }

  *experimentalLeafMoves(): Generator<Move> {
    for (const node of this.experimentalExpand()) if (node.kind === 'move') yield node;
  }

  experimentalSimplify(options: SimplifyOptions = {}): Alg {
    return new Alg(simplifiedNodes(this, options, classes));
  }

  simplify(options: SimplifyOptions = {}): Alg {
    return this.experimentalSimplify(options);
  }

  override toString(options?: PrintOptions): string {
    return algText(this, options);
  }
}

/** Algs share these lists and hand them out: they are never changed. */
function nodesOf(source: AlgSource): readonly AlgNode[] {
  if (typeof source === 'string') return Alg.fromString(source).childAlgNodes();
  if (source instanceof Alg) return source.childAlgNodes();
  if (typeof source?.[Symbol.iterator] !== 'function') throw new Error('Invalid AlgNode');
  const nodes = [...source];
  if (!nodes.every(isAlgNode)) throw new Error('An alg can only contain alg nodes.');
  return nodes;
}

const toAlg = (source: AlgSource): Alg => (source instanceof Alg ? source : new Alg(source));

abstract class PrintedNode extends AlgNodeBase {
  override toString(this: AlgNode, options?: PrintOptions): string {
    return nodeText(this, options);
  }
}

export class Move extends PrintedNode {
  readonly #turn: QuantumWithAmount<QuantumMove>;

  /** A text alone is a whole move ("R2'"); with an amount it names only what turns ("R"). */
  constructor(source: QuantumMove | string, amount?: number) {
    super();
    if (typeof source !== 'string') this.#turn = new QuantumWithAmount(source, amount);
    else if (amount === undefined) this.#turn = parseMove(source, classes).#turn;
    else this.#turn = new QuantumWithAmount(QuantumMove.fromString(source), amount);
  }

  static fromString(text: string): Move {
    return parseMove(text, classes);
  }

  get kind(): 'move' {
    return 'move';
  }

  /** @deprecated Tell nodes apart with `is`. */
  get type(): string {
    warnOnce('deprecated: type');
    return 'blockMove';
  }

  get quantum(): QuantumMove {
    return this.#turn.quantum;
  }

  get amount(): number {
    return this.#turn.amount;
  }

  get suffix(): string {
    return this.#turn.suffix;
  }

  get family(): string {
    return this.quantum.family;
  }

  get innerLayer(): number | null {
    return this.quantum.innerLayer;
  }

  get outerLayer(): number | null {
    return this.quantum.outerLayer;
  }

  /** The Square-1 slash, which undoes itself. */
  isSlash(): boolean {
    return this.family === '_SLASH_' && this.amount === 1 && this.innerLayer === null;
  }

  modified(fields: QuantumMoveFields & { amount?: number }): Move {
    return new Move(this.quantum.modified(fields), fields.amount ?? this.amount);
  }

  override isIdentical(other: unknown): boolean {
    return other instanceof Move && this.#turn.isIdentical(other.#turn);
  }

  override invert(): Move {
    if (this.isSlash()) return this;
    const inverse = new Move(this.quantum, -this.amount);
    const { startCharIndex, endCharIndex } = this;
    return startCharIndex === undefined ? inverse : withCharRange(inverse, startCharIndex, endCharIndex!);
  }

  override *experimentalExpand(direction: Direction = 1): Generator<AlgNode> {
    yield direction === 1 ? this : this.invert();
  }
}

export class Grouping extends PrintedNode {
  readonly #repetition: QuantumWithAmount<Alg>;
  /** The pause at which the text shows this grouping, when it is a NISS group. */
  experimentalNISSPlaceholder: Pause | null = null;

  constructor(alg: AlgSource, amount?: number) {
    super();
    this.#repetition = new QuantumWithAmount(toAlg(alg), amount);
  }

  static fromString(): never {
    throw new Error('unimplemented');
  }

  get kind(): 'grouping' {
    return 'grouping';
  }

  get alg(): Alg {
    return this.#repetition.quantum;
  }

  get amount(): number {
    return this.#repetition.amount;
  }

  get experimentalRepetitionSuffix(): string {
    return this.#repetition.suffix;
  }

  modified(fields: { alg?: AlgSource; amount?: number }): Grouping {
    return new Grouping(fields.alg ?? this.alg, fields.amount ?? this.amount);
  }

  /** The turns of the top and the bottom layer when this is a tuple such as "(1, 0)". */
  experimentalAsSquare1Tuple(): [top: Move, bottom: Move] | null {
    if (this.amount !== 1 || this.alg.experimentalNumChildAlgNodes() !== 2) return null;
    const [top, bottom] = this.alg.childAlgNodes();
    return isSquare1Layer(top, 'U_SQ_') && isSquare1Layer(bottom, 'D_SQ_') ? [top, bottom] : null;
  }

  override isIdentical(other: unknown): boolean {
    return other instanceof Grouping && this.#repetition.isIdentical(other.#repetition);
  }

  override invert(): Grouping {
    const tuple = this.experimentalAsSquare1Tuple();
    return tuple ? new Grouping(tuple.map((move) => move.invert())) : new Grouping(this.alg, -this.amount);
  }

  override *experimentalExpand(direction: Direction = 1, depth = Number.POSITIVE_INFINITY): Generator<AlgNode> {
    if (depth === 0) {
      yield direction === 1 ? this : this.invert();
      return;
    }
    const innerDirection = this.amount < 0 ? flipDirection(direction) : direction;
    for (let i = Math.abs(this.amount); i > 0; i--) yield* this.alg.experimentalExpand(innerDirection, depth - 1);
  }
}

const isSquare1Layer = (node: AlgNode | undefined, family: string): node is Move =>
  node?.kind === 'move' && node.family === family && node.innerLayer === null;

/** Two algs in square brackets. */
abstract class Bracket extends PrintedNode {
  readonly A: Alg;
  readonly B: Alg;

  constructor(A: AlgSource, B: AlgSource) {
    super();
    this.A = toAlg(A);
    this.B = toAlg(B);
  }

  override isIdentical(other: unknown): boolean {
    return (
      other instanceof Bracket && other.kind === this.kind && this.A.isIdentical(other.A) && this.B.isIdentical(other.B)
    );
  }
}

/** [A, B]: A, B, then both undone. */
export class Commutator extends Bracket {
  get kind(): 'commutator' {
    return 'commutator';
  }

  override invert(): Commutator {
    return new Commutator(this.B, this.A);
  }

  override *experimentalExpand(direction: Direction = 1, depth = Number.POSITIVE_INFINITY): Generator<AlgNode> {
    if (depth === 0) {
      yield direction === 1 ? this : this.invert();
      return;
    }
    const [first, second] = direction === 1 ? [this.A, this.B] : [this.B, this.A];
    yield* first.experimentalExpand(1, depth - 1);
    yield* second.experimentalExpand(1, depth - 1);
    yield* first.experimentalExpand(-1, depth - 1);
    yield* second.experimentalExpand(-1, depth - 1);
  }
}

/** [A: B]: A, B, then A undone. */
export class Conjugate extends Bracket {
  get kind(): 'conjugate' {
    return 'conjugate';
  }

  override invert(): Conjugate {
    return new Conjugate(this.A, this.B.invert());
  }

  override *experimentalExpand(direction: Direction = 1, depth = Number.POSITIVE_INFINITY): Generator<AlgNode> {
    if (depth === 0) {
      yield direction === 1 ? this : this.invert();
      return;
    }
    yield* this.A.experimentalExpand(1, depth - 1);
    yield* this.B.experimentalExpand(direction, depth - 1);
    yield* this.A.experimentalExpand(-1, depth - 1);
  }
}

/** Nodes that turn nothing read the same in either direction. */
abstract class StillNode extends PrintedNode {
  override invert(): this {
    return this;
  }

  override *experimentalExpand(): Generator<AlgNode> {
    if (isAlgNode(this)) yield this;
  }
}

export class Pause extends StillNode {
  /** The grouping that the text shows here, when this pause stands for a NISS group. */
  experimentalNISSGrouping: Grouping | null = null;

  get kind(): 'pause' {
    return 'pause';
  }

  override isIdentical(other: unknown): boolean {
    return other instanceof Pause;
  }
}

export class Newline extends StillNode {
  get kind(): 'newline' {
    return 'newline';
  }

  override isIdentical(other: unknown): boolean {
    return other instanceof Newline;
  }
}

export class LineComment extends StillNode {
  readonly text: string;

  constructor(text: string) {
    super();
    if (/[\n\r]/.test(text)) throw new Error('LineComment cannot contain newline');
    this.text = text;
  }

  get kind(): 'line-comment' {
    return 'line-comment';
  }

  override isIdentical(other: unknown): boolean {
    return other instanceof LineComment && other.text === this.text;
  }
}

/** Collects nodes one by one. */
export class AlgBuilder {
  #nodes: AlgNode[] = [];

  push(node: AlgNode): void {
    this.#nodes.push(node);
  }

  experimentalPushAlg(alg: Alg): void {
    for (const node of alg.childAlgNodes()) this.#nodes.push(node);
  }

  experimentalNumAlgNodes(): number {
    return this.#nodes.length;
  }

  toAlg(): Alg {
    return new Alg(this.#nodes);
  }

  reset(): void {
    this.#nodes = [];
  }
}

/** What the parser and the simplifier build with; they can't import this file, since it needs them. */
const classes: NodeClasses = { Alg, Move, Grouping, Commutator, Conjugate, Pause, Newline, LineComment };
