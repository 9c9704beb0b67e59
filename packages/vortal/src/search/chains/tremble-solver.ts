/** Solves by a stabiliser chain, whose solutions are long; so every short beginning is tried, and the best end kept. */
import type { KPattern, KPuzzle, KTransformation } from '../../model/kpuzzle.ts';
import { Alg, AlgBuilder, Move } from '../../notation/alg.ts';
import { countMoves } from '../../notation/count-moves.ts';
import type { QuantumMove } from '../../notation/quantum-move.ts';
import { isDisturbed, type SGSData, stageKey } from './stabiliser-chain.ts';

interface SearchMove {
  readonly move: Move;
  readonly transformation: KTransformation;
}

/**
 * After how many quarter, fifth or other single steps a move repeats, as simplifying needs it to
 * wrap amounts.
 */
export type QuantumMoveOrder = (move: QuantumMove) => number;

/** Every amount of a move until it repeats. */
function amountsOf(kpuzzle: KPuzzle, name: string): SearchMove[] {
  const move = new Move(name);
  // The amounts below are counted from 1, so they would not match the powers of a transformation
  // that is already a double turn.
  if (move.amount !== 1) throw new Error('SGS cannot handle def moves with an amount other than 1 yet.');
  const once = kpuzzle.moveToTransformation(move);
  // A move that repeats after 5 gives the amounts 1 to 4; the full turn is left out because it
  // changes nothing.
  return Array.from({ length: once.repetitionOrder() - 1 }, (_, i) => ({
    move: move.modified({ amount: i + 1 }),
    transformation: once.selfMultiply(i + 1),
  }));
}

export class TrembleSolver {
  readonly searchMoves: readonly SearchMove[];

  constructor(
    readonly kpuzzle: KPuzzle,
    readonly sgs: SGSData,
    moveNames: readonly string[] = Object.keys(kpuzzle.definition.moves),
  ) {
    this.searchMoves = moveNames.flatMap((name) => amountsOf(kpuzzle, name));
  }

  /** Tries all beginnings of up to `depth` moves. */
  async solve(pattern: KPattern, depth = 2, quantumMoveOrder?: QuantumMoveOrder): Promise<Alg> {
    const start = pattern.experimentalToTransformation();
    if (!start) throw new Error('distinguishable pieces are not supported in tremble solver yt');
    let best: Alg | undefined;
    // Also the limit for the chain's endings, so it starts above any real solution.
    let bestCount = 1_000_000;

    // Only a beginning of the full length gets an ending, so the loop below must call this once
    // for each length.
    const tremble = (state: KTransformation, beginning: readonly Move[], left: number): void => {
      if (left > 0) {
        for (const { move, transformation } of this.searchMoves) {
          tremble(state.applyTransformation(transformation), [...beginning, move], left - 1);
        }
        return;
      }
      // The limit shrinks with each better solution, so a long ending is given up part of the way
      // through.
      const ending = this.sgsPhaseSolve(state, bestCount);
      if (!ending) return;
      // Moves may cancel where the beginning meets the ending, so the count is taken after
      // simplifying.
      const candidate = new Alg(beginning).concat(ending).experimentalSimplify({
        cancel: { directional: 'any-direction', puzzleSpecificModWrap: 'canonical-centered' },
        puzzleSpecificSimplifyOptions: quantumMoveOrder ? { quantumMoveOrder } : {},
      });
      const count = countMoves(candidate);
      // On a tie the earlier candidate stays, which is the one with the shorter or equal
      // beginning.
      if (count < bestCount) [best, bestCount] = [candidate, count];
    };
    for (let length = 0; length <= depth; length++) tremble(start, [], length);
    if (!best) throw new Error('SGS search failed.');
    return best;
  }

  /** The chain's own solution; nothing once it has `limit` moves. */
  sgsPhaseSolve(transformation: KTransformation, limit: number): Alg | undefined {
    const builder = new AlgBuilder();
    let state = transformation;
    for (const { pieceOrdering, lookup } of this.sgs.ordering) {
      // The key is read from the state as the earlier stages left it, so the stages must run in
      // order.
      const entry = lookup.get(stageKey(pieceOrdering, state));
      if (!entry) throw new Error('Missing algorithm in sgs or esgs?');
      builder.experimentalPushAlg(entry.alg);
      if (builder.experimentalNumAlgNodes() >= limit) return undefined;
      const next = state.applyTransformation(entry.transformation);
      // Tests this stage's pieces only; the earlier ones stay home if the chain is sound.
      if (pieceOrdering.some((piece) => isDisturbed(piece, next))) throw new Error('bad SGS :-(');
      state = next;
    }
    return builder.toAlg();
  }
}
