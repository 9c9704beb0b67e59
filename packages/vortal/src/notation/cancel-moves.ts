/** Adds a move to a sequence so that it merges with the moves it follows. */
import type { AlgNode, Move } from './alg.ts';
import type { QuantumMove } from './quantum-move.ts';

export type DirectionalCancel = 'any-direction' | 'same-direction' | 'none';
/** Into which range an amount is brought, given how often a move returns to the start. */
export type ModWrap = 'none' | 'gravity' | 'canonical-centered' | 'canonical-positive' | 'preserve-sign';

export interface PuzzleSpecificSimplifyOptions {
  /** How many times the move must be done to return to the start. */
  quantumMoveOrder?: (quantum: QuantumMove) => number;
  axis?: {
    areQuantumMovesSameAxis: (a: QuantumMove, b: QuantumMove) => boolean;
    simplifySameAxisMoves: (moves: Move[], reduceAmounts?: boolean) => Move[];
  };
}

export interface SimplifyOptions {
  /** How many levels of the tree to work on; all of them when absent. */
  depth?: number | undefined;
  cancel?: boolean | { directional?: DirectionalCancel; puzzleSpecificModWrap?: ModWrap } | undefined;
  puzzleLoader?: { puzzleSpecificSimplifyOptions?: PuzzleSpecificSimplifyOptions | undefined } | undefined;
  puzzleSpecificSimplifyOptions?: PuzzleSpecificSimplifyOptions | undefined;
}

export class SimplifyConfig {
  readonly cancelQuantum: DirectionalCancel;
  readonly cancelPuzzleSpecificModWrap: ModWrap;
  readonly puzzleSpecificSimplifyOptions: PuzzleSpecificSimplifyOptions | undefined;

  constructor({ cancel, puzzleLoader, puzzleSpecificSimplifyOptions }: SimplifyOptions) {
    const choice = typeof cancel === 'object' ? cancel : ({ directional: cancel ? 'any-direction' : 'none' } as const);
    this.cancelQuantum = choice.directional ?? 'none';
    this.cancelPuzzleSpecificModWrap =
      ('puzzleSpecificModWrap' in choice && choice.puzzleSpecificModWrap) ||
      (this.cancelQuantum === 'same-direction' ? 'preserve-sign' : 'canonical-centered');
    this.puzzleSpecificSimplifyOptions = puzzleLoader?.puzzleSpecificSimplifyOptions ?? puzzleSpecificSimplifyOptions;
  }

  get cancelAny(): boolean {
    return this.cancelQuantum !== 'none';
  }

  /** Whether moves of the two can merge: the same layers, or the same axis when the puzzle knows its axes. */
  belongTogether(a: QuantumMove, b: QuantumMove): boolean {
    return a.isIdentical(b) || !!this.puzzleSpecificSimplifyOptions?.axis?.areQuantumMovesSameAxis(a, b);
  }
}

/** Changes `nodes`: what the move merges with is taken off the end, and what is left of them all is added. */
export function pushMoveWithCancellation(nodes: AlgNode[], move: Move, config: SimplifyConfig): void {
  const tail = config.cancelAny ? mergedRun([...takeRun(nodes, move, config), move], config) : [move];
  for (const merged of tail) {
    const wrapped = wrapAmount(merged, config);
    if (wrapped.amount !== 0) nodes.push(wrapped);
  }
}

function takeRun(nodes: AlgNode[], move: Move, config: SimplifyConfig): Move[] {
  const signs = new Map([[move.quantum.toString(), Math.sign(move.amount)]]);
  const run: Move[] = [];
  for (let node = nodes.at(-1); node?.kind === 'move'; node = nodes.at(-1)) {
    if (!config.belongTogether(move.quantum, node.quantum)) break;
    if (config.cancelQuantum === 'same-direction') {
      const quantum = node.quantum.toString();
      const sign = Math.sign(node.amount);
      if (sign * (signs.get(quantum) ?? 0) < 0) break;
      if (sign !== 0) signs.set(quantum, sign);
    }
    run.push(node);
    nodes.pop();
  }
  return run.reverse();
}

function mergedRun(run: Move[], config: SimplifyConfig): Move[] {
  const axis = config.puzzleSpecificSimplifyOptions?.axis;
  if (axis) return axis.simplifySameAxisMoves(run, config.cancelPuzzleSpecificModWrap !== 'none');
  const amount = run.reduce((sum, move) => sum + move.amount, 0);
  return [run.at(-1)!.modified({ amount })];
}

function wrapAmount(move: Move, config: SimplifyConfig): Move {
  const order = config.puzzleSpecificSimplifyOptions?.quantumMoveOrder?.(move.quantum);
  if (!order || config.cancelPuzzleSpecificModWrap === 'none') return move;
  const offset = wrapOffset(config.cancelPuzzleSpecificModWrap, order, move.amount < 0);
  const amount = modIntoRange(move.amount, order, offset);
  return amount === move.amount ? move : move.modified({ amount });
}

function wrapOffset(mode: ModWrap, order: number, isNegative: boolean): number {
  switch (mode) {
    case 'canonical-centered':
      return -Math.floor((order - 1) / 2);
    case 'canonical-positive':
      return 0;
    case 'gravity':
      return -Math.floor((isNegative ? order : order - 1) / 2);
    case 'preserve-sign':
      return isNegative ? 1 - order : 0;
    default:
      throw new Error('Unknown mod wrap');
  }
}

/** The one number in [offset, offset + modulus) that is congruent to the value. */
export function modIntoRange(value: number, modulus: number, offset = 0): number {
  return ((((value - offset) % modulus) + modulus) % modulus) + offset;
}
